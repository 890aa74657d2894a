#include "base/Settings.h"
#include "legacy/Stack.h"
#include "service/Jabber.h"
#include "service/Presence.h"
#include "xmpp/legacy/login/XmppAuth.h"
#include "xmpp/legacy/login/XmppThread.h"

using namespace carrom;
using namespace carrom::legacy;
using namespace carrom::testing;
using enum XmppError;
using enum XmppState;
using ::testing::ElementsAre;

namespace {

// Takes its time, and then wants a captcha.
struct Doubter : XmppAuth {
  using XmppAuth::XmppAuth;
  bool decided = false;
  bool IsAuthDone() const override { return decided; }
  bool IsAuthorized() const override { return false; }
  bool HadError() const override { return false; }
  CaptchaChallenge GetCaptchaChallenge() const override { return {"token", "url"}; }
};

}  // namespace

TEST(PreLogin, ACookieLetsTheClientLogIn) {
  server::GameService service;
  service.run([&] {
    service.admits = [](auto& jid, auto& password) {
      return jid.Resource() == "Carrom" && password == "secret";
    };
  });
  for (const std::string cookie : {"cookie", ""}) {
    auto settings = annAt(service.port());
    settings.AuthCookie = cookie;
    settings.AllowPlain = false;  // so the client's own handler would make no login
    Record<XmppState> states;
    Stack stack;
    auto& pump = stack.make<XmppPump>();
    pump.client().StateChange.add([&](XmppState state) { states.add(state); });
    stack.run([&] {
      pump.DoLogin(settings, std::make_unique<XmppSocket>(), std::make_unique<XmppAuth>(settings));
    });
    if (cookie.empty()) {
      EXPECT_THAT(states.wait(2), ElementsAre(STATE_START, STATE_CLOSED));
    } else {
      EXPECT_THAT(states.wait(3), ElementsAre(STATE_START, STATE_OPENING, STATE_OPEN));
    }
    int subcode = -1;
    stack.run([&] { EXPECT_EQ(pump.client().GetError(subcode), cookie.empty() ? ERROR_AUTH : ERROR_NONE); });
    EXPECT_EQ(subcode, 0);
  }
}

TEST(PreLogin, TheClientWaitsForTheDecisionAndKeepsTheCaptcha) {
  Stack stack;
  auto& pump = stack.make<XmppPump>();
  auto doubter = std::make_unique<Doubter>(annAt(1));
  Doubter& auth = *doubter;
  stack.run([&] { pump.DoLogin(annAt(1), std::make_unique<XmppSocket>(), std::move(doubter)); });
  stack.run([&] {
    EXPECT_EQ(pump.client().GetState(), STATE_START);
    auth.decided = true;
    auth.AuthDone();
  });
  int subcode = 0;
  EXPECT_EQ(pump.client().GetError(subcode), ERROR_UNAUTHORIZED);
  EXPECT_EQ(pump.client().GetCapchaChallenge().captcha_image_url(), "url");
  EXPECT_TRUE(pump.client().IsDone());
}

TEST(Mechanisms, AreChosenAndBegin) {
  const std::string auth = "<auth xmlns=\"urn:ietf:params:xml:ns:xmpp-sasl\" mechanism=";
  const struct {
    std::string domain;
    Lines offered;
    const char* chosen;
  } rows[] = {{"d", {"PLAIN", "X-GOOGLE-COOKIE", "X-GOOGLE-TOKEN"}, "X-GOOGLE-TOKEN"},
              {"d", {"PLAIN", "X-GOOGLE-COOKIE"}, "X-GOOGLE-COOKIE"},
              {setting("token_only_domain"), {"PLAIN"}, ""},
              {"d", {"plain", "DIGEST-MD5"}, ""},
              {"d", {"DIGEST-MD5", "PLAIN"}, "PLAIN"}};
  XmppAuth handler({});
  for (const auto& row : rows) {
    handler.StartPreXmppAuth(Jid("u", row.domain, "r"), {}, "p<", "c");
    EXPECT_EQ(handler.ChooseBestSaslMecjanism(row.offered, true), row.chosen);
  }
  EXPECT_EQ(handler.CreateSaslMechanism("X-GOOGLE-COOKIE"), nullptr);
  EXPECT_EQ(handler.CreateSaslMechanism("X-GOOGLE-TOKEN")->StartSaslAuth().Str(),
            auth + "\"X-GOOGLE-TOKEN\">AHVAZC9yAGM=</auth>");
  EXPECT_EQ(SaslMD5Mechanism({}, "p").StartSaslAuth().Str(), auth + "\"DIGEST-MD5\"/>");
  EXPECT_THAT(
      handler.CreateSaslMechanism("REGISTER")->StartSaslAuth().Str(),
      ::testing::AllOf(::testing::HasSubstr("type=\"set\" id=\"register\""),
                       ::testing::HasSubstr("<query xmlns=\"jabber:iq:register\"><username>u</username>"
                                            "<password>p&lt;</password></query>")));
}

TEST(XmppThread, LogsInAndOutWhenItIsTold) {
  Record<std::string> told;
  server::GameService service;
  service.run([&] {
    service.arrived.add([&](const Jid& player) { told.add("in " + player.Node()); });
    service.left.add([&](const Jid&) { told.add("out"); });
  });
  std::size_t lines = 0;
  for (const bool disconnects : {true, false}) {  // or just ends
    auto thread = std::make_unique<XmppThread>();
    thread->Start();
    thread->Disconnect();
    thread->Login(annAt(service.port()), disconnects);
    EXPECT_EQ(told.wait(++lines).back(), "in ann");
    disconnects ? thread->Disconnect() : thread.reset();
    EXPECT_EQ(told.wait(++lines).back(), "out");
  }
}

TEST(Facade, SubscribesToTheBareAddressAndRepeatsItsPresence) {
  Record<std::string> presences;
  server::GameService service;
  service.run([&] {
    service.received.add([&](const Jid&, const XmlElement& stanza) {
      if (stanza.Name() == XmppConstants::QN_PRESENCE)
        presences.add(stanza.Attr(XmppConstants::QN_TYPE) + ">" + stanza.Attr(XmppConstants::QN_TO));
    });
  });
  Jabber jabber(annAt(service.port()));
  jabber.LoggedIn.add([&] {
    jabber.DoSubscription({Jid("b@b/r"), true});
    jabber.DoSubscription({Jid("c@c"), false});
    jabber.OnEndBuddyList();
  });
  EXPECT_FALSE(jabber.GetJabberStatus().Available);
  jabber.DoLogin();
  EXPECT_THAT(presences.wait(4), ElementsAre("subscribe>b@b", "unsubscribe>c@c", ">", ">"));
  EXPECT_TRUE(jabber.GetJabberStatus().Available);
}
