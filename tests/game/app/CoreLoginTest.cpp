/*
 * Takes the game's core through logins, logouts, refusals and lost connections, and checks what
 * the player is told, what is kept and whether another login follows. The bytes of a broken or
 * refused session are written here: they are either put into a running stream, or given to a login
 * that a silenced service has left without an answer. The end of the session is awaited before
 * anything is checked. Guest and social logins differ in the outcome: a refused social player
 * falls back to a guest, while a refused guest stays logged out.
 */
#include "game/ServedGame.h"
#include "records/DeviceHelper.h"
#include "records/Serializer.h"
#include "service/CarromJabber.h"

using namespace carrom;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::SizeIs;

namespace {

// The test for leaks searches the log and all files for this text, so it must not occur anywhere
// for another reason.
const std::string kToken = "EAAtokenOfAnn";
// A stream opening the game accepts. One test spoils it by replacing "1.0" and "id='1'", so both
// must stay spelled as they are.
const std::string kHeader =
    "<stream:stream xmlns:stream='http://etherx.jabber.org/streams' xmlns='jabber:client' id='1' "
    "version='1.0'>";

// Comes without the stream header: sent into a running stream it stands alone, and as the answer
// to a login the caller puts kHeader before it.
std::string streamError(const std::string& text) {
  return "<stream:error><text xmlns='urn:ietf:params:xml:ns:xmpp-streams'>" + text + "</text></stream:error>";
}
// The condition becomes the name of an element, not its text: "not-authorized" gives
// <not-authorized/>.
std::string refusal(const std::string& condition) {
  return "<failure xmlns='urn:ietf:params:xml:ns:xmpp-sasl'><" + condition + "/></failure>";
}

class CoreLoginTest : public ServedGame {
 protected:
  static std::string guestAddress() {
    return DeviceHelper::CalculateMD5Hash(settings().GuestId()) + "@guests.localhost";
  }
  // The logout is awaited first, so that the session that is about to end is not taken for the new
  // one.
  void logInAgain() {
    core().DoLogout(true);
    until([] { return !core().IsLoggedIn(); });
    untilLoggedIn();
  }
  // Both settings must be there before the login starts, since its address and its secret come
  // from them.
  void becomeSocial() {
    settings().FacebookAccountId = "77";
    settings().FacebookAccessToken = kToken;
    logInAgain();
  }
  // The next login gets these bytes for an answer.
  void answerLoginWith(const std::string& bytes) {
    // A silent service gives no answer of its own. Once the count of logins has grown, the new one
    // is waiting and the bytes are the first thing it gets.
    const std::size_t before = logins.wait(0).size();
    service.run([&] { service.silent = true; });
    core().DoLogout(true);
    until([&] { return logins.wait(0).size() > before; });
    say(bytes);
  }
  // Use this with bytes that end the session; with others the wait for the logout is not met. The
  // listener is in place before the bytes leave, so that a quick end is not missed.
  void say(const std::string& bytes) {
    bool ended = false;
    const auto listener = core().OnLoggedOutHit.listen([&] { ended = true; });
    service.run([&] {
      service.silent = false;
      service.garble(bytes);
    });
    until([&] { return ended; });
  }
};

}  // namespace

TEST_F(CoreLoginTest, AGuestComesUnderTheDigestOfTheIdAndIsWholeAgainAfterALostConnection) {
  EXPECT_THAT(logins.wait(1), ElementsAre(guestAddress() + " " + settings().GuestId()));
  EXPECT_EQ(core().CurrentUser->FriendJid->Str(), guestAddress());
  EXPECT_TRUE(core().IsMyId(Jid(guestAddress())));
  EXPECT_EQ(settings().LastLoginID(), Jid(guestAddress()).Node());
  EXPECT_THAT(settings().FirstLoggedInTime(), ::testing::MatchesRegex("[0-9]{8}T[0-9:]{8}"));
  const std::string name = core().CurrentUser->FriendName;
  const std::int64_t chips = core().chips();
  EXPECT_THAT(cardRequests(), ElementsAre(HasSubstr("<NICKNAME>" + name + "</NICKNAME>")));
  EXPECT_THAT(requestsOf("jabber:iq:devicetoken"), ElementsAre(HasSubstr("android_fcm")));

  // No login would write this text, so finding it again after the second login shows that the
  // first time is kept and not overwritten.
  settings().FirstLoggedInTime = "long ago";
  showLoading();
  // While logged out the core has no chips and knows no id as its own; the profile must come from
  // the saved file, which is read below. The loading screen has to go as well.
  cut();
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
  EXPECT_EQ(core().chips(), 0);
  EXPECT_FALSE(core().IsMyId(Jid(guestAddress())));
  const auto saved = Serializer::Load<CurrentUser>(data.folder.path / "CurrentUserSerialized");
  EXPECT_EQ(saved->Money(), chips);
  EXPECT_EQ(saved->FriendName(), name);

  secondsToNextLogin();
  untilLoggedIn();
  EXPECT_EQ(core().CurrentUser->FriendName(), name);
  EXPECT_EQ(core().chips(), chips);
  EXPECT_EQ(settings().FirstLoggedInTime(), "long ago");
  // Preferences outlive this test in the same run, and the marker would fail the check of the
  // time's format elsewhere.
  settings().FirstLoggedInTime = "";
  EXPECT_THAT(requestsOf("carrom:iq:invitations"), SizeIs(2));
  EXPECT_FALSE(core().GetGameInvitationsList());
}

TEST_F(CoreLoginTest, ASocialTokenReachesTheServiceAndNoLogOrFile) {
  std::vector<Phone::Texts> notified;
  platform.phone.methods["notifyUser"] = [&](const Phone::Texts& texts) {
    return notified.push_back(texts), "";
  };
  logInAgain();
  becomeSocial();
  // The third login: one from the start of the test, one more as a guest, then the social one.
  EXPECT_EQ(logins.wait(3).back(), "fb_77@players.localhost " + kToken);
  EXPECT_EQ(core().CurrentUser->FriendJid->Str(), "fb_77@players.localhost");
  EXPECT_THAT(cardRequests(), Contains(HasSubstr("<PHOTO")).Times(2));  // the guest has sent these
  EXPECT_THAT(notified, ElementsAre(ElementsAre("playstore", Jid(guestAddress()).Node(), ""),
                                    ElementsAre("playstore", "fb_77", kToken)));

  // Preferences still held in memory have to reach the folder before its files are searched.
  engine::preferences().flush();
  std::string all = join(logged.wait(0), "\n");
  for (const auto& file : std::filesystem::recursive_directory_iterator(data.folder.path))
    if (file.is_regular_file()) all += engine::readFile(file).value_or("");
  // Shows that the logs and files were really collected; without it, an empty text would pass the
  // search for secrets.
  ASSERT_THAT(all, HasSubstr("fb_77"));
  // The token may also leak in the base64 form used for the login. The part before it,
  // "\0fb_77\0", is 7 bytes long, hence the explicit length for a text with zeros. Characters 12
  // to 23 encode bytes 9 to 17, so they come from the token alone, whatever the prefix.
  for (const std::string& secret : {kToken, toBase64(std::string("\0fb_77\0", 7) + kToken).substr(12, 12)})
    EXPECT_EQ(all.find(secret), all.npos) << secret;
}

TEST_F(CoreLoginTest, AGuestIsToldWhyNoOtherLoginFollows) {
  // Lets time go by and compares the count of logins, so a retry that is merely late is caught
  // too. The dialog is closed so that the next case cannot pass with the old one.
  const auto expectTheEnd = [&](const std::string& told) {
    EXPECT_EQ(dialog(), "Connection Error: " + told);
    const std::size_t before = logins.wait(0).size();
    elapse(5);
    EXPECT_TRUE(core().isLoggedOut());
    EXPECT_FALSE(core().IsRetryingLogin());
    EXPECT_THAT(logins.wait(0), SizeIs(before));
    dialogs().HideAllDialogs();
  };
  say(streamError("Replaced by new connection"));
  expectTheEnd("You have signed in from some other location.");
  answerLoginWith(kHeader + refusal("not-authorized"));
  expectTheEnd("User is not authorized .");
  // An error text the game does not know ends in the general message.
  answerLoginWith(kHeader + streamError("Go away"));
  expectTheEnd("Unable to connect or disconnect from the server. Check your connection settings.");
}

TEST_F(CoreLoginTest, ALastLogoutEndsAnOnlineMatchAndSaysWhy) {
  const std::pair<XmppError, const char*> cases[] = {
      {XmppError::ERROR_VERSION, "This version of Jabber running on the remote sever is not supported."},
      {XmppError::ERROR_TLS, "You have lost Internet connection."},
      {XmppError::ERROR_UNAUTHORIZED, "User is not authorized ."}};
  // Goes up with each pass, as each pass ends with one more login.
  int login = 0;
  for (const auto& [error, told] : cases) {
    sitAtATable();
    // The stream never ends with the first two, so the reason is made up; it comes before the real one.
    core().BeginInvoke(CallbackMessages::MSG_LOGGEDOUT, LoggedOutEventArgs{.error = error, .login = ++login});
    core().DoLogout(true);
    // Handles the queued events at once, the made-up reason before the real logout.
    core().PumpEvents();
    EXPECT_EQ(dialog(), std::string("Connection Error: ") + told);
    EXPECT_EQ(navigator().currentScreen, screenItendifier::MAIN_SCREEN);
    EXPECT_FALSE(CarromGame::getInstance());
    MainApplication::mApp->Login();
    untilLoggedIn();
  }
}

// Being replaced ends the login but not a match against a player at the same device. Only after
// that match is left does the multiplayer screen offer RETRY.
TEST_F(CoreLoginTest, AReplacedGuestPlaysOnAtThisDeviceAndLogsInAgainWhenAsked) {
  core().StartLocalGame("Ann", "Bob", MultiPlayerScreenState::FREESTYLE);
  waitUntil([] { return navigator().currentScreen == screenItendifier::GAMEPLAY_SCREEN; });
  say(streamError("Replaced by new connection"));
  pass(1);
  press("OK");
  EXPECT_EQ(navigator().currentScreen, screenItendifier::GAMEPLAY_SCREEN);
  core().leaveTable("");
  waitUntil([] { return !core().bIsLocalServer; });

  navigator().SwitchToMultiPlayerScreen();
  pass(1);
  EXPECT_TRUE(core().isLoggedOut());
  press("RETRY");
  settle();
  // Stops here if RETRY did nothing, instead of waiting for a login that has not begun.
  ASSERT_FALSE(core().isLoggedOut());
  untilLoggedIn();
  EXPECT_EQ(dialog(), "");
}

TEST_F(CoreLoginTest, ASocialPlayerWhoIsRefusedOrReplacedGoesOnAsAGuest) {
  const auto expectAGuest = [&] {
    untilLoggedIn();
    EXPECT_EQ(settings().FacebookAccessToken(), "");
    EXPECT_EQ(core().CurrentUser->FriendJid->Str(), guestAddress());
  };
  becomeSocial();
  answerLoginWith(kHeader + refusal("not-authorized"));
  EXPECT_EQ(dialog(), "");
  expectAGuest();
  // The fallback has erased the token, so the player has to become social again before the second
  // case.
  becomeSocial();
  say(streamError("Replaced by new connection"));
  EXPECT_THAT(dialog(), HasSubstr("some other location"));
  expectAGuest();
}

// The counterpart of the refusal above: "not-authorized" costs the player the token, while these
// answers say nothing about it and must leave it in place for the retry.
TEST_F(CoreLoginTest, AServiceThatIsNotReadyErasesNoLogin) {
  becomeSocial();
  // In order: an old version, a stream without an id, no stream at all, features that offer no way
  // to log in, and a failure that calls itself temporary.
  for (const std::string& answer :
       {replaceAll(kHeader, "1.0", "0.9"), replaceAll(kHeader, "id='1'", ""), std::string("<html>"),
        kHeader + "<stream:features/>", kHeader + refusal("temporary-auth-failure")}) {
    SCOPED_TRACE(answer);
    answerLoginWith(answer);
    ASSERT_EQ(settings().FacebookAccessToken(), kToken);
    ASSERT_TRUE(core().IsRetryingLogin());
    secondsToNextLogin();
    untilLoggedIn();
    EXPECT_EQ(core().MyId().Node(), "fb_77");
  }
}

// One listener of the logout and the notifier of the login both throw. The steps after them must
// still run: the results are uploaded, the old dialog is closed and completion is reported once.
TEST_F(CoreLoginTest, EachStepOfALoginAndALogoutStandsAlone) {
  platform.phone.methods["notifyUser"] = [](const Phone::Texts&) -> std::string {
    throw std::runtime_error("no notifier");
  };
  const auto broken = core().OnLoggedOutHit.listen([] { throw std::runtime_error("a broken screen"); });
  int completed = 0;
  const auto listener = core().OnLoggedInComplete.listen([&] { ++completed; });
  // Gives the upload something to send, so that its request can be counted.
  settings().LedgerDataToUpload = "a";
  cut();
  dialogs().showDefaultDialog("Old", "news");
  secondsToNextLogin();
  untilLoggedIn();
  EXPECT_THAT(crashes(), ::testing::AllOf(HasSubstr("a broken screen"), HasSubstr("no notifier")));
  EXPECT_THAT(requestsOf("carrom:iq:ledgerdata"), SizeIs(1));
  EXPECT_EQ(dialog(), "");
  EXPECT_EQ(completed, 1);
}

TEST_F(CoreLoginTest, ResultsOfOfflineGamesWaitUntilTheServiceHasTakenThem) {
  // Refuses an upload whose request contains the given text and accepts the others. A later call
  // replaces the rule.
  const auto refuse = [&](std::string what) {
    service.run([&] {
      service.answers["carrom:iq:ledgerdata"] = [what](const server::Request& request) {
        if (request.query.Str().find(what) != std::string::npos) throw server::Refusal("Not now");
        return XmlElement::ForStr("<query xmlns='carrom:iq:ledgerdata'/>");
      };
    });
  };
  // Counts requests from the start of the test, not from the last call. The round trip lets the
  // answers arrive before the settings are checked.
  const auto uploads = [&](std::size_t count) {
    until([&] { return requestsOf("carrom:iq:ledgerdata").size() >= count; });
    roundTrip();
    return requestsOf("carrom:iq:ledgerdata");
  };
  settings().LedgerDataToUpload = "a|b";
  settings().SPLedgerDataToUpload = "level";
  refuse("<data>b<");
  logInAgain();
  EXPECT_THAT(uploads(2), ElementsAre(HasSubstr("</platform><ledgerlist><data>a</data><data>b</data>"),
                                      HasSubstr("<sp/><ledgerlist><data>level</data>")));
  // The two lists are sent apart and settled apart: the refused one stays whole, the accepted one
  // is emptied.
  EXPECT_EQ(settings().LedgerDataToUpload(), "a|b");
  EXPECT_EQ(settings().SPLedgerDataToUpload(), "");

  // Equal results are separate games. Accepting one "a" takes out the first and leaves "b|a";
  // removing all equal ones would lose a game.
  settings().LedgerDataToUpload = "a|b|a";  // a game has ended as an earlier one did
  core().SetLedgerData("a", false);
  uploads(3);
  EXPECT_EQ(settings().LedgerDataToUpload(), "b|a");

  // No request contains this word, so from here on all are accepted.
  refuse("nothing");
  service.run([&] { service.silent = true; });
  core().SetLedgerData("a", false);  // its answer is lost with the connection
  cut();
  service.run([&] { service.silent = false; });
  EXPECT_EQ(settings().LedgerDataToUpload(), "b|a");
  secondsToNextLogin();
  // The next login sends what was left, and the list empties once the service has taken it.
  until([] { return settings().LedgerDataToUpload().empty(); });
}
