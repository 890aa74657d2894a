/*
 * Plays the server for XMPP tasks: stanzas go in through a socket kept in memory, and both the
 * stanzas written and the events raised come out as text to compare. Connection logs a client in
 * and makes its calls on the thread of its Stack, whose clock moves only by pass(). Events given
 * to note() become text through the show() overloads and gather until receive() or pass() hands
 * them out and empties the list. After a request, sent() must come before receive(), as it stores
 * the id that "{0}" stands for.
 */
#include "base/Settings.h"
#include "base/Text.h"
#include "legacy/Stack.h"
#include "xmpp/legacy/tasks/EmptyStringTask.h"
#include "xmpp/legacy/tasks/PresencePushTask.h"
#include "xmpp/legacy/tasks/RosterTasks.h"
#include "xmpp/legacy/tasks/VCardTask.h"

using namespace carrom;
using namespace carrom::legacy;
using namespace carrom::testing;

namespace {

std::string show(const Jid& jid) { return jid.Str(); }
std::string show(RosterOutType type) { return std::to_string(type); }
// Empty fields keep their commas here, so an item without attributes reads ",,,,2".
std::string show(const RosterUpdateEventArgs& e) {
  return join({show(e.jid), e.subscribe, e.name, e.groupname, show(e.type)}, ",");
}
std::string show(const SubscriptionEventArgs& e) { return show(e.jid) + (e.iAdd ? " added" : " removed"); }
// The plus binds tighter than the conditional, so the jid is shown for a get alone.
std::string show(const VCardErrorEventArgs& e) { return e.set ? "set" : "get " + show(e.jid); }
std::string show(const MucErrorEventArgs& e) { return join({show(e.jid), e.msg, e.code}, ","); }
// What isn't set leaves no trace: a priority of 0 or a false flag gives an empty part, which is
// dropped before joining. A contact with show 2, a text and priority -3 reads "b@b,here,2,at
// work,-3".
std::string show(const Status& s) {
  Lines parts{show(s.jid),
              s.Available ? "here" : "gone",
              std::to_string(s.show),
              s.status,
              s.Priority ? std::to_string(s.Priority) : "",
              s.nick,
              s.photo_hash,
              s.sent_time,
              s.Version,
              s.know_capabilities ? "known" : "",
              s.is_google_client ? "ours" : "",
              s.phone_capability ? "voice" : "",
              s.video_capability ? "video" : "",
              s.fileshare_capability ? "share" : ""};
  std::erase(parts, "");
  return join(parts, ",");
}
std::string show(const MucAuthenticationRequestEventArgs& e) { return show(e.status) + " " + e.code; }

// A client that is logged in, with the test as its server.
class Connection {
 public:
  // The raw pointer is taken before the socket is moved into the pump, because the test goes on
  // using the socket that the client now holds. Connected() gets a run() of its own, so that
  // DoLogin() and all it posted are done by then.
  Connection() {
    auto wire = std::make_unique<Wire>();
    wire_ = wire.get();
    stack.run([&] { pump.DoLogin(annAt(1), std::move(wire)); });
    stack.run([&] { wire_->Connected(); });
    receive(
        "<stream:stream xmlns:stream='http://etherx.jabber.org/streams' xmlns='jabber:client' id='1' "
        "version='1.0'>"
        "<success xmlns='urn:ietf:params:xml:ns:xmpp-sasl'><jid>ann@players.test/Carrom</jid></success>");
    // Drops what the login wrote, so that the first sent() holds nothing but the stanza of the
    // task under test.
    wire_->written.clear();
  }

  // The task is prepared before Start(), so its events are noted before it can raise one. All
  // three steps are one call on the stack's thread.
  template <class T, class... Args>
  void start(std::function<void(T&)> prepare, Args... args) {
    stack.run([&] {
      T& task = pump.client().Create<T>(args...);
      prepare(task);
      task.Start();
    });
  }
  void run(std::function<void()> call) { stack.run(std::move(call)); }
  // The handler runs on the stack's thread. The test reads told_ only after run() or pass() has
  // waited for that thread, so no lock is needed. An event without arguments leaves just its name,
  // such as "end".
  template <class... Args>
  void note(const std::string& name, Event<Args...>& event) {
    event.add([this, name](Args... args) { told_.push_back((name + ... + (" " + show(args)))); });
  }
  // "{0}" is the id of the last request.
  std::string receive(const std::string& stanzas) {
    stack.run([&] {
      wire_->arrived = fill(stanzas, {id_});
      wire_->EventRead();
    });
    return join(std::exchange(told_, {}), "; ");
  }
  std::string pass(int milliseconds) {
    stack.pass(milliseconds);
    // Polled by hand once the clock has moved, so that a timeout which falls due in this step is
    // part of the text returned here.
    stack.run([&] { pump.PollTasks(); });
    return join(std::exchange(told_, {}), "; ");
  }
  // With single quotes, and without the number of its id.
  std::string sent() {
    std::string text = replaceAll(std::exchange(wire_->written, {}), "\"", "'");
    // An id "roster7" is stored whole but shown as "roster", so expected stanzas don't depend on a
    // counter. Only the first id in the text is treated. When nothing was written, id_ keeps its
    // value, so a request can still be answered some steps later.
    if (const auto id = text.find("id='"); id != text.npos) {
      id_ = text.substr(id + 4, text.find('\'', id + 4) - id - 4);
      text.replace(id + 4, id_.size(), id_.substr(0, id_.find_first_of("0123456789")));
    }
    return text;
  }

 private:
  // Read() ignores the size asked for: it hands over all that has arrived at once, and nothing the
  // next time until the test puts in more.
  struct Wire : XmppAsyncSocket {
    std::string written, arrived;
    SocketState state() const override { return STATE_OPEN; }
    int GetError() const override { return 0; }
    bool Connect(const TalkSocketAddress&) override { return true; }
    std::string Read(std::size_t) override { return std::exchange(arrived, {}); }
    bool Write(std::string_view bytes) override { return !(written += bytes).empty(); }
    bool Close() override { return true; }
  };

  // The members above the stack outlive it. The pump ends on the stack's thread while the Stack is
  // destroyed, and an event raised then still finds told_.
  Lines told_;
  std::string id_;
  Wire* wire_;
  Stack stack;
  // Made on the stack's thread, and kept by the Stack so that it also ends there.
  XmppPump& pump = stack.make<XmppPump>();
};

using Ask = std::function<void(Connection&)>;
const Jid kBob("bob@b.test/phone");

// Each call of the returned function makes a new task, so one row can ask several times. The build
// step comes last because it already sends, and the events should be noted by then.
Ask roster(std::function<void(RosterOutTask&)> build) {
  return [=](Connection& c) {
    c.start<RosterOutTask>(
        [&](auto& task) {
          c.note("contact", task.RosterUpdate);
          c.note("end", task.EndBuddyList);
          c.note("changed", task.Subscription);
          c.note("not added", task.RosterAddError);
          c.note("error", task.RosterError);
          build(task);
        },
        ADDCALLBUDDY);
  };
}
// Works as roster() does, with the events of a vCard request.
Ask card(std::function<void(VCardTask&)> build) {
  return [=](Connection& c) {
    c.start<VCardTask>(
        [&](auto& task) {
          c.note("stored", task.VCardSetOk);
          c.note("error", task.VCardError);
          build(task);
        },
        true);
  };
}

}  // namespace

TEST(Requests, SendTheirStanzaAndTellOfAnswerRefusalAndSilence) {
  VCardInfoStrt nick;
  nick.m_nick = "Ann & co";
  const std::string query = "<query xmlns='jabber:iq:roster'";
  // The answer is put inside a result stanza. In the first row an item with two groups is told
  // with the first, A, and an item without attributes is told all the same. The row for
  // SubscriptionOutTask notes no events, so it checks only what is sent.
  const struct {
    Ask ask;
    std::string sent, answer, answered, refused, unanswered;
    int seconds;
  } rows[] = {
      {roster([](auto& task) { task.Send(); }), "<iq type='get' id='roster'>" + query + "/></iq>",
       query + "><item jid='b@b' subscription='both' "
               "name='Bob'>x<group>A</group><group>B</group></item><item/></query>",
       "contact b@b,both,Bob,A,2; contact ,,,,2; end", "error", "error", 45},
      {roster([](auto& task) { task.SendRequest(kBob, true, "Bob"); }),
       "<iq type='set' id='roster'>" + query + "><item jid='bob@b.test' name='Bob'/></query></iq>", "",
       "changed bob@b.test/phone added", "not added 2", "error", 45},
      {roster([](auto& task) { task.SendRequest(kBob, false, ""); }),
       "<iq type='set' id='roster'>" + query + "><item jid='bob@b.test' subscription='remove'/></query></iq>",
       "", "changed bob@b.test/phone removed", "error", "error", 45},
      {[](Connection& c) { c.start<SubscriptionOutTask>([](auto& task) { task.Send(kBob, "c@c/d"); }); },
       "<iq type='set' to='bob@b.test/phone' id='ADD'>" + query + "><item jid='c@c/d'/></query></iq>", "", "",
       "", "", 45},
      {card([](auto& task) { task.SendGet(kBob, "file"); }),
       "<iq type='get' to='bob@b.test' id='vcard'><vCard xmlns='vcard-temp'/></iq>", "", "",
       "error get bob@b.test/phone", "error get bob@b.test/phone", 30},
      {card([&](auto& task) { task.SendSet(nick); }),
       "<iq type='set' id='vcard'><vCard xmlns='vcard-temp'><NICKNAME>Ann &amp; co</NICKNAME></vCard></iq>",
       "", "stored", "error set", "error set", 30},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(row.sent);
    Connection c;
    // Each round needs a request of its own: the answer, the refusal or the silence ends the one
    // before, and sent() picks up the id for the next reply.
    const auto ask = [&] {
      row.ask(c);
      EXPECT_EQ(c.sent(), row.sent);
    };
    ask();
    // A result with a foreign id must leave the request open, or the real answer after it would
    // tell nothing.
    EXPECT_EQ(c.receive("<iq type='result' id='other'/>"), "");
    EXPECT_EQ(c.receive("<iq type='result' id='{0}'>" + row.answer + "</iq>"), row.answered);
    ask();
    EXPECT_EQ(c.receive("<iq type='error' id='{0}'/>"), row.refused);
    ask();
    // The limit itself is still in time: for 45 seconds, 45000 ms tell nothing and one more brings
    // the error.
    EXPECT_EQ(c.pass(row.seconds * 1000), "");
    EXPECT_EQ(c.pass(1), row.unanswered);
  }
}

TEST(RosterPush, CountsFromTheOwnAccountOnly) {
  Connection c;
  c.start<SubscriptionPushTask>([&](auto& task) { c.note("contact", task.RosterUpdate); });
  for (const std::string from :
       {"", " from='ann@players.test'", " from='eve@players.test'", " from='ann@players.test/x'"}) {
    // A push counts if it names no sender or the bare jid of the account. The same account with a
    // resource is passed over like a stranger.
    const bool own = from.empty() || from == " from='ann@players.test'";
    EXPECT_EQ(c.receive("<iq type='set' id='push'" + from +
                        "><query xmlns='jabber:iq:roster'><item jid='a@a' subscription='remove'/>"
                        "<item jid='b@b' subscription='to'/></query></iq>"),
              own ? "contact b@b,to,,,0" : "");
    // A push that is passed over must not be acknowledged either, so the result stanza is expected
    // exactly when the push counts.
    EXPECT_EQ(c.sent() == "<iq type='result' id='push'/>", own) << from;
  }
}

TEST(Presence, FollowsTheFirstRuleThatApplies) {
  const std::string occupant = "<x xmlns='http://jabber.org/protocol/muc#user'>";
  const std::string room = "<x xmlns='http://jabber.org/protocol/muc'/>";
  // This text and caps below are left open: each row adds the attribute values it needs and closes
  // the element.
  const std::string sync =
      fill("<x xmlns='{0}' subscription=", {std::string(XmppConstants::NS_ROSTERSUBSYNC)});
  const std::string caps = "<c xmlns='http://jabber.org/protocol/caps' ver='2' ";
  // An occupant element wins over the type and over a room element, as the first row shows. A room
  // element tells something only if the type is "error" and there is an error element too.
  // Priority 2147483648 is one more than a 32-bit int holds; it counts as 0 and so isn't shown.
  // Abilities are whole words split at white space, tabs included: "novoice-v1" and "video-v10"
  // give nothing, "voice-v1" and "share-v1" do.
  const struct {
    std::string type, content, told;
  } rows[] = {
      {"subscribe", room + occupant + "<item nick='Bo'/></x>", "occupant b@b,here,5,Bo"},
      {"unavailable", occupant + "<status code='307'/></x>", "code b@b,gone,1 307"},
      {"error",
       room + "<error code='401'><text xmlns='urn:ietf:params:xml:ns:xmpp-stanzas'>No</text></error>",
       "room b@b,No,401"},
      {"error", room, ""},
      {"unavailable", room + "<error/>", ""},
      {"unavailable", "<status>bye</status>", "status b@b,gone,0"},
      {"subscribed", "", ""},
      {"subscribe", "", "asks b@b"},
      {"subscribe", sync + "'both'><item/></x>", "gateway b@b"},
      {"subscribe", sync + "'to'><item/></x>", "gateway b@b"},
      {"subscribe", sync + "'both'/>", ""},
      {"subscribe", sync + "'from'><item/></x>", "asks b@b"},
      {"probe", "", ""},
      {"error", "", ""},
      {"", "<show>busy</show><priority>2147483648</priority>", "status b@b,here,5"},
      {"", "<show>xa</show><priority>-3</priority><status>at work</status>", "status b@b,here,2,at work,-3"},
      {"", "<show>away</show><x xmlns='jabber:x:delay' stamp='noon'/>", "status b@b,here,3,noon"},
      {"", "<show>dnd</show><x xmlns='vcard-temp:x:update'><nickname>Bo</nickname><photo>ab</photo></x>",
       "status b@b,here,4,Bo,ab"},
      {"", "<show>chat</show>" + caps + "ext='novoice-v1 voice-v1&#9;share-v1 video-v10'/>",
       "status b@b,here,6,2,known,voice,share"},
      {"", caps + "ext='video-v1' node='" + setting("client_abilities") + "'/>",
       "status b@b,here,5,2,known,ours,video"},
  };
  Connection c;
  // With all six events noted, an empty text in a row means that none of them was raised.
  c.start<PresencePushTask>([&](auto& task) {
    c.note("status", task.StatusUpdate);
    c.note("asks", task.SubscriptionReceived);
    c.note("gateway", task.SubscriptionReceivedAuto);
    c.note("occupant", task.MucStatusUpdate);
    c.note("code", task.MucAuthenticationRequest);
    c.note("room", task.MucError);
  });
  for (const auto& [type, content, told] : rows) {
    const auto stanza =
        "<presence from='b@b'" + (type.empty() ? "" : " type='" + type + "'") + ">" + content + "</presence>";
    EXPECT_EQ(c.receive(stanza), told) << stanza;
  }
}

TEST(Ping, WaitsFifteenSecondsAndRestsThirty) {
  const std::string ping = "<iq type='get' id='zelvo_ping'><query xmlns='zelvo:ping'/></iq>";
  // The clock stands at 15 s when a stranger's answer is ignored and the real one brings the
  // second ping at once. That ping may stay unanswered for 30 s without an error, and the third
  // leaves at 45.001 s. Silence for 15 s after it is allowed, one more millisecond is the error,
  // and then the task is over.
  const struct {
    int milliseconds;
    const char* answer;
    std::string sent, told;
  } steps[] = {
      {0, "", ping, ""},
      {15000, "<iq type='result' id='{0}' from='eve@players.test'/>", "", ""},
      {0, "<iq type='result' id='{0}'/>", ping, ""},
      {30000, "<iq type='result' id='{0}'/>", "", ""},  // the answer doesn't end the quiet phase
      {1, "", ping, ""},
      {15000, "", "", ""},
      {1, "", "", "error"},
      {60000, "", "", ""},
  };
  Connection c;
  c.start<EmptyStringTask>([&](auto& task) { c.note("error", task.Error); });
  for (const auto& step : steps) {
    // Time moves first, then the answer comes, and only then is the output read, so "sent" covers
    // what either of them caused.
    EXPECT_EQ(c.pass(step.milliseconds), step.told) << &step - steps;
    c.receive(step.answer);
    EXPECT_EQ(c.sent(), step.sent) << &step - steps;
  }
}

TEST(Ping, ADelayedOneWaitsThreeMinutesAndASuspendedOneEndsInSilence) {
  const std::string ping = "<iq type='get' id='ping'><query xmlns='google:relay'/></iq>";
  for (const bool suspended : {false, true}) {
    SCOPED_TRACE(suspended);
    Connection c;
    // The client holds the task. The pointer is used on the stack's thread only, and while the
    // task is still waiting.
    PeriodicPingOutTask* pinging = nullptr;
    c.start<PeriodicPingOutTask>([&](auto& task) {
      c.note("error", task.Error);
      task.changeTimeout(true);
      pinging = &task;
    });
    EXPECT_EQ(c.sent(), ping);
    c.receive("<iq type='result' id='{0}'/>");
    EXPECT_EQ(c.sent(), ping);
    EXPECT_EQ(c.pass(30001), "");  // the quiet phase is as short as ever
    EXPECT_EQ(c.sent(), ping);
    ASSERT_EQ(c.pass(180000), "");
    // The wait has reached its limit here without passing it, so the suspension comes just before
    // the error would.
    if (suspended) c.run([&] { pinging->Suspend(); });
    EXPECT_EQ(c.pass(1), suspended ? "" : "error");
    // Longer than another full wait, to show that neither an error nor a ping follows once the
    // task has ended.
    EXPECT_EQ(c.pass(200000), "");
    EXPECT_EQ(c.sent(), "");
  }
}
