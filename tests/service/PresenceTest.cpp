/*
 * Checks the exact stanzas that the presence and message tasks write, and the rules by which a
 * Status is shown and compared. For the stanzas, a logged-in player runs a task on its client and
 * a handler on the service records the text that arrives. The Status test needs no connection.
 */
#include "service/Presence.h"

#include "service/ConnectionTasks.h"
#include "support/Conversation.h"

using namespace carrom;
using namespace carrom::testing;

namespace {

// Only T is named by the caller, Build is deduced. The returned function keeps its own copy of
// build, because it is called long after this one has returned. The form has to be filled in
// before Start sends it.
template <class T, class Build>
std::function<void(XmppClient&)> sending(Build build) {
  return [=](XmppClient& client) {
    T& task = client.Create<T>();
    EXPECT_EQ(build(task), XMPP_RETURN_OK);
    task.Start();
  };
}

struct PresenceTest : ::testing::Test {
  Record<std::string> sent;
  server::GameService service;
  Player ann{service.port()};

  void SetUp() override {
    service.run(
        [&] { service.received.add([&](const Jid&, const XmlElement& stanza) { sent.add(stanza.Str()); }); });
    ann.logIn();
    ASSERT_TRUE(ann.reached(XmppState::STATE_OPEN));
  }
};

}  // namespace

TEST_F(PresenceTest, EachFormHasItsStanza) {
  using P = PresenceOutTask;
  using M = MessageOutTask;
  // Static, so that the lambdas below can use it without a capture.
  static const Jid to("r@g.test/x");
  // An empty Status counts as not available, which is why SendDirected and SendHash write
  // type='unavailable' here.
  const struct {
    std::function<void(XmppClient&)> send;
    const char* stanza;
  } cases[] = {
      {sending<P>([](P& p) { return p.SendDirected(to, {}); }),
       "<presence type='unavailable' to='r@g.test/x'/>"},
      {sending<P>([](P& p) { return p.SendHash(to, "h", {}); }),
       "<presence type='unavailable'><x xmlns='vcard-temp:x:update'><photo>h</photo></x></presence>"},
      {sending<P>([](P& p) { return p.SendSubscribe(to, false); }),
       "<presence to='r@g.test/x' type='unsubscribe'/>"},
      {sending<P>([](P& p) { return p.SendSubscribed(to, true); }),
       "<presence to='r@g.test' type='subscribed'/>"},
      {sending<P>([](P& p) { return p.SendRejoinRoom(to, "9"); }),
       "<presence to='r@g.test/x'><x xmlns='http://jabber.org/protocol/muc'><history "
       "seconds='9'/></x></presence>"},
      {sending<P>([](P& p) { return p.SendJoinRoom(to); }),
       "<presence to='r@g.test/x'><x xmlns='http://jabber.org/protocol/muc'/></presence>"},
      {sending<P>([](P& p) { return p.SendLeaveRoom(to); }),
       "<presence to='r@g.test/x' type='unavailable'/>"},
      {sending<P>([](P& p) { return p.SendProbe(to); }), "<presence to='r@g.test/x' type='probe'/>"},
      {sending<M>([](M& m) { return m.SendGroup(to, "hi"); }),
       "<message to='r@g.test/x' type='groupchat'><body>hi</body><x xmlns='jisp:x:jep-0038'/></message>"},
      {sending<M>([](M& m) { return m.SendBot(to, "hi"); }),
       "<message to='r@g.test/x' type='groupchat'><body>hi</body><bot/></message>"},
  };
  std::vector<std::string> expected;
  for (const auto& [send, stanza] : cases) {
    ann.run([&] { send(ann.client()); });
    // The literal is parsed inside an element with the stream's namespace and written out again,
    // so that both sides come from the same writer and differ only in content.
    expected.push_back(XmlElement::ForStr("<s xmlns='jabber:client'>" + std::string(stanza) + "</s>")
                           ->FirstElement()
                           ->Str());
    // Waiting after each stanza ties a mismatch to the form that caused it.
    ASSERT_EQ(sent.wait(expected.size()), expected);
  }
}

TEST(Status, SaysWhatAPersonWroteOrElseHowAvailableTheyAre) {
  const struct {
    const char *resource, *text;
    bool available;
    const char* shown;
  } cases[] = {{"x", "  at \t lunch\n", true, "at lunch"},
               {"x", " ", true, "Busy"},
               {"x", "", false, "Offline"},
               {"Psi+", "Auto Status (idle)", true, "Busy"},
               {"x", "Online", true, "Online"}};
  for (const auto& [resource, text, available, shown] : cases) {
    Status status;
    status.jid = Jid("b", "p.test", resource);
    // All cases are set to "do not disturb", so "Busy" means that the text was passed over. That
    // happens for blank text and for Psi+'s automatic one; other text is shown with its runs of
    // white space made into single spaces.
    status.show = Status::SHOW_DND;
    status.status = text;
    status.Available = available;
    EXPECT_EQ(status.ExplicitStatus(), shown);
  }
  Status video, phone;
  video.video_capability = phone.phone_capability = true;
  // Video ranks above phone, and phone above neither.
  EXPECT_FALSE(video < phone);
  EXPECT_TRUE(Status() < phone);
  EXPECT_FALSE(phone < Status());
  EXPECT_FALSE(phone.Equals(phone)) << "not without a picture";
}
