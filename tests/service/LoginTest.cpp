/*
 * Runs the client facade against a GameService in the same process and checks what it tells about
 * logins, logouts and lost connections. Handlers added in SetUp append one text per event to a
 * shared record. A test acts, waits until the record has a given number of entries and compares
 * the whole history so far, so the numbers passed to wait count from the start of the test. Faults
 * are staged on the service through run, and deadlines pass by moving a hand-driven clock.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "base/Clock.h"
#include "engine/system/Storage.h"
#include "server/StandardAnswers.h"
#include "service/CarromJabber.h"
#include "support/Player.h"
#include "xmpp/XmppConstants.h"

using namespace carrom;
using carrom::testing::Record;
using server::GameService;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::Not;

namespace {

// Host is the domain in the account's address, while Server is where the socket goes, so
// guests.localhost never has to be resolved.
XmppClientSettings settingsFor(std::uint16_t port, const std::string& user = "ann") {
  XmppClientSettings settings;
  settings.User = user;
  settings.Pass = "secret";
  settings.Host = "guests.localhost";
  settings.Resource = "Carrom";
  settings.Server = TalkSocketAddress::CreateTalkSocketAddress("127.0.0.1", port);
  return settings;
}

// The facade as the application uses it: after each lost connection it logs in again.
class LoginTest : public ::testing::Test {
 protected:
  TemporaryFolder folder;
  // What other threads write to outlives them.
  Record<std::string> told;  // "in", or "out" with the error, the subcode and whether that was final
  // Has to be declared before jabber, whose settings ask for the port. Members go in reverse
  // order, so the client is destroyed before the service.
  std::unique_ptr<GameService> service = serve(0);
  CarromJabber jabber{settingsFor(service->port())};

  // A restart passes the old port, because the client's settings still point to it.
  static std::unique_ptr<GameService> serve(std::uint16_t port) {
    auto running = std::make_unique<GameService>(port);
    running->run([&] { server::addStandardAnswers(*running); });
    return running;
  }
  // The data directory is set before any login, since the traffic log that InAndOut reads is
  // written there.
  void SetUp() override {
    engine::setDataDirectory(folder.path);
    jabber.LoggedIn.add([this] { told.add("in"); });
    jabber.LoggedOut.add([this](const LoggedOutEventArgs& out) {
      // Whether the logout is final is asked inside the handler, at the moment it is told. Error 4
      // with subcode 0 gives "out 4 0 final".
      told.add("out " + std::to_string(static_cast<int>(out.error)) + " " + std::to_string(out.subcode) +
               (jabber.IsLogoutFinal() ? " final" : " again"));
    });
  }
};

}  // namespace

TEST_F(LoginTest, InAndOut) {
  jabber.DoLogin();
  EXPECT_THAT(told.wait(1), ElementsAre("in"));
  EXPECT_EQ(jabber.GetJabberState(), XmppState::STATE_OPEN);
  EXPECT_EQ(jabber.GetMyJid().Str(), "ann@guests.localhost/Carrom");
  jabber.DoLogout(true);
  EXPECT_THAT(told.wait(2).at(1), HasSubstr("final"));
  jabber.ClearJabber(false);
  EXPECT_EQ(jabber.GetJabberState(), XmppState::STATE_NONE);

  // A logout without a connection is still told, with error 0 and subcode 0.
  jabber.SetDoLogout(false);
  jabber.DoLogout(true);  // between two logins
  EXPECT_EQ(told.wait(3).at(2), "out 0 0 final");
  const std::string traffic = engine::readFile(folder.path / "logs.txt").value_or("");
  // This check fails too if nothing was logged, so the next one can't pass merely for want of text
  // to search.
  EXPECT_THAT(traffic, HasSubstr("## TEXT REMOVED ##"));
  EXPECT_THAT(traffic, Not(HasSubstr("c2VjcmV0")));  // the password in Base64
}

TEST_F(LoginTest, ARefusalIsFinal) {
  service->run([&] { service->refusals["ann"] = "not-authorized"; });
  jabber.DoLogin();
  EXPECT_THAT(told.wait(1), ElementsAre("out 4 0 final"));
}

TEST_F(LoginTest, ANewerLoginIsFinal) {
  jabber.DoLogin();
  told.wait(1);
  CarromJabber other(settingsFor(service->port()));
  other.DoLogin();
  // The other client has the same user and resource and so takes the place of the first. Were this
  // not final, the two would keep throwing each other out by logging in again.
  EXPECT_THAT(told.wait(2), ElementsAre("in", "out 2 100 final"));
}

TEST_F(LoginTest, ComesBackAfterACutAndARestart) {
  jabber.DoLogin();
  told.wait(1);
  const int first = jabber.LoginNumber();
  service->run([&] { service->cut(); });
  EXPECT_THAT(told.wait(2).at(1), HasSubstr("again"));
  jabber.DoLogin();  // also ends what is left of the one before
  EXPECT_EQ(told.wait(3).at(2), "in");
  EXPECT_GT(jabber.LoginNumber(), first);

  const auto port = service->port();
  // The old service must be gone before another can listen at its port, which is why the port was
  // read first.
  service.reset();
  EXPECT_THAT(told.wait(4).at(3), HasSubstr("again"));
  jabber.DoLogin();
  EXPECT_THAT(told.wait(5).at(4), HasSubstr("out 10"));  // nobody listens there now
  service = serve(port);
  jabber.DoLogin();
  EXPECT_EQ(told.wait(6).at(5), "in");
}

TEST_F(LoginTest, KeepsToOneAddressOfTheServiceUntilItFails) {
  for (const char* ip : {"127.0.0.2", "127.0.0.1"}) TalkSocketAddress::AddCachedHost("service.test", ip);
  jabber.SetServer(TalkSocketAddress::CreateTalkSocketAddress("service.test", service->port()));
  // Runs after the handler from SetUp, so from here on each logout adds two entries: the "out"
  // text and then this one.
  jabber.LoggedOut.add([this](auto& out) { told.add(out.checkMaintainance ? "none left" : "more left"); });
  // Two logins in a row succeed without a failed attempt between them, so the second kept to the
  // address that had worked.
  for (const std::size_t logins : {1u, 2u}) {
    jabber.DoLogin();
    ASSERT_EQ(told.wait(logins).back(), "in");
  }
  service->run([&] { service->cut(); });
  // Entries 1 and 2 are the logins, 3 and 4 come from the cut. The failed attempt at the other
  // address adds 5 and 6.
  EXPECT_EQ(told.wait(4).back(), "more left");
  jabber.DoLogin();  // nobody listens at the other address
  EXPECT_EQ(told.wait(6).back(), "none left");
}

// A service that says nothing any more is found out by a ping.
TEST_F(LoginTest, ASilentConnectionCountsAsLost) {
  stepClockByHand();
  jabber.DoLogin();
  told.wait(1);
  service->run([&] { service->silent = true; });
  jabber.StartSinglePing();
  jabber.waitUntilIdle();  // its deadline is set
  // The clock may only move once the deadline is set. Moved earlier, it would have the deadline
  // counted from the later time, and nothing would expire.
  advanceClock(36000);
  jabber.waitUntilIdle();
  EXPECT_THAT(told.wait(2).at(1), HasSubstr("again"));
}

// One ping is waited for, and the next follows as soon as it was answered.
TEST_F(LoginTest, PingsFromTheStart) {
  Record<std::string> pings;
  service->run([&] {
    service->received.add([&](const Jid&, const XmlElement& stanza) {
      if (stanza.FirstNamed(XmppConstants::QN_RELAY_QUERY)) pings.add(stanza.Attr(XmppConstants::QN_ID));
    });
  });
  jabber.DoLogin();
  EXPECT_EQ(pings.wait(2).size(), 2u);
  // Ends the connection while pings still exists, because the handler on the service refers to it
  // and the service lives longer than this function.
  jabber.ClearJabber(false);
}

TEST_F(LoginTest, AnotherAccountMayFollow) {
  jabber.DoLogin();
  told.wait(1);
  jabber.GetSettings().User = "fb_7";
  jabber.GetSettings().Pass = "token of the social service";
  jabber.GetSettings().Host = "players.localhost";
  jabber.DoLogin();
  // Replacing a live connection tells no logout, hence two "in" with nothing between them.
  EXPECT_THAT(told.wait(2), ElementsAre("in", "in"));
  EXPECT_EQ(jabber.GetMyJid().Str(), "fb_7@players.localhost/Carrom");
}

TEST_F(LoginTest, NothingIsAskedWithoutALogin) {
  jabber.OnGetLeaderBoardSuccess.add([this](auto&...) { told.add("leaders"); });
  // Asked before the login, this is dropped and not kept for later; the one "leaders" answers the
  // second call.
  jabber.getLeaderBoard();
  jabber.DoLogin();
  told.wait(1);
  jabber.getLeaderBoard();
  EXPECT_THAT(told.wait(2), ElementsAre("in", "leaders"));
}

// What was asked is told to have failed first. A picture that doesn't come is no reason to leave.
TEST_F(LoginTest, AMissingAnswerCountsAsALostConnection) {
  stepClockByHand();
  const auto unanswered = [this](const std::function<void()>& ask) {
    service->run([&] { service->silent = true; });
    ask();
    jabber.waitUntilIdle();  // its deadline is set
    advanceClock(36000);
    jabber.waitUntilIdle();
  };
  jabber.VCardError.add([this](auto&) { told.add("no picture"); });
  jabber.OnCreatePriveteTableError.add([this](auto& text) { told.add("no table" + text); });
  jabber.OnGetPdmsListSuccess.add([this](auto&) { told.add("phrases"); });
  // The argument counts all entries up to and including this login's "in" and "phrases". For
  // logIn(5), three are there already, the fourth is "in" and the fifth "phrases".
  const auto logIn = [this](std::size_t toldByThen) {  // and waits until the first pings are answered
    service->run([&] { service->silent = false; });
    jabber.DoLogin();
    told.wait(toldByThen - 1);
    jabber.waitUntilIdle();
    jabber.GetPdmsList();
    told.wait(toldByThen);
  };
  logIn(2);
  unanswered([this] { jabber.GetVCard("bob", "", "", ""); });
  // wait(0) returns what is there at once. That is enough after waitUntilIdle, and it shows that
  // no "out" followed the missing picture.
  EXPECT_THAT(told.wait(0), ElementsAre("in", "phrases", "no picture"));
  logIn(5);
  unanswered([this] { jabber.CreateCarromTable({}, "android", false, 0, ""); });
  EXPECT_THAT(told.wait(0),
              ElementsAre("in", "phrases", "no picture", "in", "phrases", "no table", "out 8 0 again"));
}
