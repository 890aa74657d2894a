/*
 * Runs the whole app against a service with a second guest, Bob, and lets things that come unasked
 * meet whatever the player is doing. Evening holds the steps: begin and end functions for
 * activities, and functions for invitations, notices and lost connections. Meeting combines the
 * two by member pointers, Boards compares the settings of one board before and after each other
 * kind, and the remaining tests cover prizes and a start without network. goHome() closes the
 * activities and checks that nothing is left running. Profile and caches outlive a test, so the
 * destructor of Evening resets them.
 */
#include "board/Pieces.h"
#include "board/holeDetectionScript.h"
#include "campaign/levels/Progress.h"
#include "campaign/levels/XMLHelper.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "game/tourney/TourneyGame.h"
#include "match/CarromGame.h"
#include "program/GameScript.h"
#include "records/AppData.h"
#include "records/DeviceHelper.h"
#include "scene/versus/LocalMultiplayerScreen.h"
#include "shell/navigation/OutGameParent.h"
#include "support/Guest.h"

// What is built apart, met with each other: whatever comes unasked during whatever the player does, and each
// kind of board after each other.
namespace carrom {
namespace {

using ::testing::Contains;
using ::testing::HasSubstr;
using ::testing::Not;

// Frames take no real time here, so the other threads get theirs in between: no answer is late because the
// machine is slow.
struct InStep : engine::Module {
  // Has to be set before frames run, since calling an empty std::function throws.
  std::function<void()> catchUp;
  void frameDone() override {
    // Every tenth frame is enough to keep the threads together without waiting in each one.
    if (frameCount() % 10 == 0) catchUp();
  }
};

// The player at a service, and Bob, who is there too.
struct Evening : TourneyGame {
  testing::Record<std::string> bobsTables;
  testing::Guest bob{service.port(), "bob"};
  // Counts Bob's tables so far, so that invite() can wait for the next one and not take an earlier
  // one.
  std::size_t invitations = 0;
  // Moves the clock on for each new tourney, so that no event is met twice.
  int tourneys = 0;

  Evening() {
    // Waits in turn for the app's connection, for Bob and for the service, where the empty job
    // only has to get its turn. The app is asked only if it exists, since it can be started anew
    // during a test.
    engine.add<InStep>().catchUp = [this] {
      if (MainApp::m_mainApp) core().waitForConnection();
      bob.jabber.waitUntilIdle();
      service.run([] {});
    };
    // Added before Bob logs in, so that no table of his goes unrecorded.
    bob.jabber.OnCreatePriveteTableSuccess.add(
        [this](const TableData& made) { bobsTables.add(made.tableId_); });
    EXPECT_TRUE(bob.logIn());
    goHome();
  }
  ~Evening() override {  // the profile is that of the next test too
    // A failure that was merely logged makes the test fail too, even if the player noticed
    // nothing.
    EXPECT_THAT(logged.wait(0), Not(Contains(HasSubstr(" failed: "))));
    std::filesystem::remove_all(campaignCacheFile());
    std::filesystem::remove(downloadedLevelFile());
    for (const char* key : {"TutorialPlayed", "showAdAfter"}) AppSettings::AddOrUpdateValue<int>(key, 0);
    AppSettings::AddOrUpdateValue<int>(AppData::HAS_BEEN_USED, 0);
  }

  static GameManager& director() { return *navigator().gameManagerScript; }
  // whereToPress throws if the widget can't be pressed, and the try around the whole function
  // turns that into false. The comma drops the place that was found.
  bool canPress(const std::string& widget) try {
    return widgets.whereToPress(widget), true;
  } catch (const std::runtime_error&) {
    return false;
  }

  // Lines of a script, none of which waits for the service.
  void perform(const std::string& lines) {
    bool done = false;
    ScriptWords words = gameScriptWords();
    // The condition sets done while it is being checked, which tells the loop below that the lines
    // before it have been passed.
    words.conditions["done"] = {"", "", [&](const ScriptArguments&) { return done = true; }};
    // The wait at the end keeps the script alive after "done", so that it is still there to be
    // destroyed here and not by its own end.
    replaceFile(data.folder.path / "test.script", lines + "\nexpect done\nwait 100");
    auto& script = Object::create("script").add<ScriptRunner>(data.folder.path / "test.script", words);
    while (!done && !script.failed()) frames(1);
    // The words refer to the local done, so the script has to go before this function returns.
    script.object().destroy();
    if (!done) throw std::runtime_error(logged.wait(0).back());
  }

  // By the back key and a yes. Nothing is left over there.
  void goHome() {
    // Both the main screen and the absence of a dialog are needed. Ten tries are the limit, so a
    // screen without a way out fails instead of hanging.
    for (int tries = 0; screen() != MAIN_SCREEN || DialogManagerUI::isDialogShown; ++tries) {
      if (tries == 10) throw std::runtime_error("there is no way out; " + dialog());
      canPress("YES") ? press("YES") : back();
      pass(0.3f);
      // Without a connection there would be no answer to wait for.
      if (connected()) roundTrip();
      frames(2);
    }
    // Leaves time for a late dialog or screen change to show itself before the checks.
    pass(1.5f);
    EXPECT_TRUE(canPress("Campaign"));
    EXPECT_EQ(dialog(), "");
    EXPECT_EQ(timeScale(), 1);
    EXPECT_FALSE(director().running() || OnBoardingNew::m_OnBoarding || core().bIsLocalServer);
  }

  // --- What the player does

  void beginTutorial() {
    // Both marks are cleared, because a finished tutorial would not start again.
    for (const char* key : {"TutorialEnd", "TutorialPlayed"}) AppSettings::AddOrUpdateValue<int>(key, 0);
    navigator().startTutorial();
    perform("press OK\ntutorial-place 0\nwait tutorial aim");
  }
  void endTutorial() { perform("tutorial-aim\ntutorial-shoot 0.6\nwait shows \"Well Done!!!\""); }

  void beginLevel() {
    // The levels are read in the background, and the button for level 1 needs them.
    until([] { return !XMLHelper::isParsingInProgress; });
    perform("press Campaign\nwait 1\npress 1\nwait shows \"Level Number 1\"\npress OK\nwait turn");
  }
  void endLevel() { perform("aim 26.3\nshoot 0.6\nwait shows \"LEVEL CLEARED\""); }

  void beginTourney() {
    // The third tourney, for example, starts 3 * 900 = 2700 after noon.
    setClock(testing::kNoon + 15 * 60 * ++tourneys);  // new events, with new chances
    openHome();
    begin(TIMER_MODE, "White^20^20|Black^-20^20", 600);
  }
  void endTourney() {
    playToEnd();
    untilRanked();
  }

  void beginSpin() {
    ask("Tourneys");
    perform("press SPIN\nwait 0.5");
  }
  void endSpin() {
    // The prize is there as long as spinData is set. If it has been claimed already, waiting for
    // the button would never end.
    if (core().spinData) perform("wait shows CLAIM\nwait 1\npress CLAIM");  // the back key has claimed it
    roundTrip();
    goHome();
    // Asking anew shows whether the service has recorded the prize: if not, it would offer the
    // wheel again.
    ask("Tourneys");
    EXPECT_FALSE(shown("SpinWheel")) << "the prize wasn't taken";
  }

  void beginPractice() { navigator().SwitchToPracticeMode(); }
  void beginSearch() {
    navigator().SwitchToMultiPlayerScreen();
    navigator().PlayFreeStyle(100);
    roundTrip();
    roundTrip();
    navigator().switchScreen(SEARCH_OPPONENT_MODE_SCREEN);
  }
  void beginLocalMatch() {
    // The names have to be there before Start is pressed, because the match takes them over.
    LocalMultiplayerScreen::player_1_Name = "Ann";
    LocalMultiplayerScreen::player_2_Name = "Ben";
    perform(
        "rules potthequeen\nscreen LOCAL_MULTIPLAYER\nwait 0.5\npress Start\nwait screen GAMEPLAY_SCREEN");
  }
  void beginOnlineMatch() { accept(invite()); }

  // --- What comes unasked

  std::string invite() {  // gives the table
    // The table is made by Bob for the player as his friend, and that is what makes the service
    // send the invitation.
    TableData table;
    table.friendId_ = core().CurrentUser->FriendJid->BareJid().Str();
    table.bootValue_ = "100";
    bob.jabber.CreateCarromTable(table, "android", false, 100, "blackandwhite");
    const std::string made = bobsTables.wait(++invitations).back();
    // It is enough that the invitation is in the queue, since another dialog may lie above it.
    until([] { return dialogs().isQueueContainDialogType(DialogManagerUI::dialogType::FRIEND_INVITE); });
    pass(1);
    return made;
  }
  // Bob misses, and it is the player's turn.
  void accept(const std::string& table) {
    const auto turns = [&] {
      return std::ranges::count_if(bob.told.wait(0), [](auto& line) { return line.starts_with("turn "); });
    };
    // Counted before the acceptance, so that turns from an earlier match don't pass for those of
    // this one.
    const auto before = turns();
    press("ACCEPT");
    until([&] { return CarromGame::getInstance() && CarromGame::getInstance()->tableId == table; });
    roundTrip();
    waitUntil([] { return screen() == GAMEPLAY_SCREEN; });
    // The introduction is skipped on the service's clock. The first new turn that Bob hears of is
    // his own, and his empty shot brings the second, which is the player's.
    service.run([&] { service.clock.advance(server::TableTimes().introduction); });
    until([&] { return turns() > before; });
    bob.shoot(Jid(table), {});
    until([&] { return turns() > before + 1; });
    roundTrip();
    waitUntil([&] { return player.mayShoot(); });
  }

  void refuseInvitation() {
    invite();
    press("CANCEL");
  }
  void acceptInvitation() {
    beginOnlineMatch();
    // Accepting leaves the tutorial or the board behind completely. A slowed time scale would
    // otherwise go on into the online match.
    EXPECT_FALSE(OnBoardingNew::m_OnBoarding);
    EXPECT_EQ(timeScale(), 1);
    shoot(player.plan());
    roundTrip();
    // One shot must not decide the match; a winner here would mean that something of the board
    // before was counted.
    EXPECT_THAT(bob.told.wait(0), Not(Contains(HasSubstr("winner"))));
  }
  void readNotice() {
    push("zelvo:game:adminmessage", "<type>dailyrewards</type><message>Chips</message>");
    pass(1);
    EXPECT_EQ(dialog(), "Reward: Chips");
    press("OK");
  }
  void sendNotice(const std::string& words) {
    // The words are put into the XML as they are, so they must not contain markup.
    push("zelvo:game:adminmessage", "<type>default</type><message>" + words + "</message>");
  }
  // Closes the dialogs from the top down and checks at the end that there were no more than
  // expected.
  void readInTurn(const std::vector<std::string>& texts) {
    for (const std::string& words : texts) {
      pass(0.5f);
      EXPECT_THAT(dialog(), HasSubstr(words));
      press("OK");
    }
    EXPECT_EQ(dialog(), "");
  }
  void readTwoNotices() {
    // The same notice sent twice is shown once.
    for (const char* words : {"First", "First", "Second"}) sendNotice(words);
    readInTurn({"First", "Second"});
  }
  void loginBelowNotice() {
    sendNotice("First");
    // This dialog is above the notice when the connection breaks. After the login it has lost its
    // reason and is gone, while the notice is kept.
    dialogs().showNoNetworkAvaialbeDialog();
    invite();
    loseConnection();
    EXPECT_EQ(answerDialog(), "Message: First");
    EXPECT_EQ(answerDialog(), "Friend Invite: ") << "the service still has it, and has told it anew";
    EXPECT_EQ(dialog(), "");
  }
  void errorOverNotice() {
    sendNotice("First");
    // Shown later but read first: the error covers the notice, which comes back once the error is
    // closed.
    dialogs().showConnectionErrorDialog("Trouble", true);
    readInTurn({"Trouble", "First"});
  }
  void loseConnection() {
    // The id is read here because the lambda is run by the service, which must not reach into the
    // app.
    const Jid me = core().MyId();
    service.run([&] { service.cut(me); });
    untilRetryIsDue();
    pass(0.2f);
    secondsToNextLogin();
    untilLoggedIn();
  }
  void setNetwork(bool on) {
    // The app learns of the change by its own checks, so the next step may come only after it has
    // noticed.
    platform.phone.networkAllowed = on;
    waitUntil([&] { return DeviceNetworkInformation::isNetworkAvailableBool == on; });
  }
  void loseNetwork() {
    // The network goes first. If the connection were cut earlier, a quick retry could succeed and
    // the offline time would be missed.
    setNetwork(false);
    const Jid me = core().MyId();
    service.run([&] { service.cut(me); });
    until([] { return core().isLoggedOut(); });
    pass(1);
    setNetwork(true);
    // The condition also acts: whenever the app is counting down to a retry, the countdown is
    // skipped, as often as it takes.
    until([&] {
      if (core().IsRetryingLogin()) secondsToNextLogin();
      return connected();
    });
    untilLoggedIn();
  }
  void loginBelowQuestion() {
    back();
    pass(0.5f);
    roundTrip();
    // Remembered before the connection breaks. The question has to be still there after the login,
    // so that it can be answered with NO.
    const bool asks = canPress("NO");  // the wheel just closes
    loseConnection();
    pass(0.5f);
    if (asks) press("NO");
  }
  // It leads home, where only the prize is still of interest.
  void loginElsewhere() {
    sendNotice("First");
    push("zelvo:game:adminmessage", "<type>dailyrewards</type><message>Chips</message>");
    const std::string id = settings().GuestId();
    // The same id logs in a second time, and the service then ends the player's own session. The
    // ordinary notice is dropped on the way home, the prize is not.
    testing::Guest other(service.port(), DeviceHelper::CalculateMD5Hash(id), id);
    EXPECT_TRUE(other.logIn());
    until([] { return !core().IsLoggedIn(); });
    readInTurn({"some other location", "Reward: Chips"});
  }

  // All by which one board could differ from another of its kind.
  std::vector<std::string> boardSettings() {
    std::vector<std::string> all;
    const auto add = [&](const std::string& name, float value) {
      all.push_back(name + " " + std::to_string(std::lround(value * 10)));
    };
    add("time", timeScale());
    add("accuracy", holeDetectionScript::ACCURACY);
    if (director().running()) {
      const CarromBoardScript& board = *director().carromBoardScript;
      add("force", board.strikerBehaviorScript->strikerForce);
      add("line", board.handScriptRef->raylineCarrommenLength);
      add("local", director().isLocalMultiplayer);
      add("potted", static_cast<float>(board.pottedCarromMen.size()));
      add("baseline", board.striker->position().z);
      // The cosine makes 0 and 360 degrees equal, which are the same direction with different
      // numbers.
      add("aim", std::cos(glm::radians(board.hand->angles().y)));
      // As a share of the screen height, so that it doesn't depend on the size of the window.
      add("near", board.handScriptRef->camera->toScreen(board.striker->position()).y / engine.screen.y);
      if (screen() == GAMEPLAY_SCREEN) {
        add("score", static_cast<float>(board.ReturnMyScore() + board.ReturnOppScore()));
        add("freestyle", GameManager::isFreestyle);
        add("queen", GameManager::gameModeForGamePlay != GameManager::GamePlayMode::eGamePlayModeNone);
      }
    }
    for (const Body* body : findAll<Body>())
      if (body->running() && isPiece(body->object().tag)) {
        add(body->object().tag + " drag", body->drag);
        // The distance from the middle tells whether the pieces lie as at the start, whichever way
        // the board is turned.
        add(body->object().tag + " out", glm::length(body->object().position()));
      }
    for (const Camera* camera : findAll<Camera>())
      if (camera->running()) all.push_back("camera " + camera->object().name);
    for (const Widget* widget : CanvasScript::m_CanvasScript->InGameUI->getAllBelow<Widget>(false))
      all.push_back("widget " + widget->object().name);
    // The objects are found in no fixed order, and the comparison in Boards needs sorted lists.
    std::ranges::sort(all);
    return all;
  }
  void untilTurn() {
    // The tutorial has no turn to wait for, since its own steps decide when to shoot.
    if (screen() != ONBOARDING_SCREEN) waitUntil([&] { return player.mayShoot(); });
    pass(1);
  }
  // Leaves while pieces are still moving, which is when a board has the most to put back for the
  // next one.
  void leaveInMidShot() {
    if (screen() != ONBOARDING_SCREEN) {
      player.playAtOnce(player.plan());
      pass(0.3f);
    }
    goHome();
  }
};

using Step = void (Evening::*)();
// An end of nullptr marks an activity that is just visited. Such a one must not get into Meeting,
// which calls end.
struct Doing {
  const char* name;
  Step begin, end = nullptr;
};
// With goesOn false the arrival ends the activity, so there is no end to be played.
struct Arrival {
  const char* name;
  Step happens;
  bool goesOn = true;  // what the player was doing
};
// GoogleTest finds these by name and shows the words instead of the bytes of the struct.
void PrintTo(const Doing& doing, std::ostream* out) { *out << doing.name; }
void PrintTo(const Arrival& arrival, std::ostream* out) { *out << arrival.name; }

constexpr Doing kTutorial{"Tutorial", &Evening::beginTutorial, &Evening::endTutorial},
    kLevel{"Level", &Evening::beginLevel, &Evening::endLevel},
    kTourney{"Tourney", &Evening::beginTourney, &Evening::endTourney},
    kWheel{"Wheel", &Evening::beginSpin, &Evening::endSpin};
// The wheel isn't among them because it has no board to compare.
constexpr Doing kBoards[] = {kTutorial,
                             kLevel,
                             kTourney,
                             {"Practice", &Evening::beginPractice},
                             {"Search", &Evening::beginSearch},
                             {"LocalMatch", &Evening::beginLocalMatch},
                             {"OnlineMatch", &Evening::beginOnlineMatch}};
constexpr Arrival kArrivals[] = {{"RefusedInvitation", &Evening::refuseInvitation},
                                 {"AcceptedInvitation", &Evening::acceptInvitation, false},
                                 {"Notice", &Evening::readNotice},
                                 {"TwoNotices", &Evening::readTwoNotices},
                                 {"LoginBelowANotice", &Evening::loginBelowNotice},
                                 {"ErrorOverANotice", &Evening::errorOverNotice},
                                 {"LostConnection", &Evening::loseConnection},
                                 {"LostNetwork", &Evening::loseNetwork},
                                 {"LoginBelowAQuestion", &Evening::loginBelowQuestion},
                                 {"LoginElsewhere", &Evening::loginElsewhere, false}};

struct Meeting : Evening, ::testing::WithParamInterface<std::tuple<Doing, Arrival>> {};

TEST_P(Meeting, ThePlayerGetsToTheEndAndHome) {
  const auto [doing, arrival] = GetParam();
  (this->*doing.begin)();
  // Taken before the arrival, because the player has to be on the same screen after it.
  const auto before = screen();
  (this->*arrival.happens)();
  if (arrival.goesOn) {
    pass(0.5f);
    ASSERT_EQ(screen(), before);
    ASSERT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
    (this->*doing.end)();
  }
  goHome();
}

// Four activities with ten arrivals each make 40 meetings.
INSTANTIATE_TEST_SUITE_P(, Meeting,
                         ::testing::Combine(::testing::Values(kTutorial, kLevel, kTourney, kWheel),
                                            ::testing::ValuesIn(kArrivals)));

using Gains = Evening;

TEST_F(Gains, APrizeThatIsClaimedWithoutAConnectionIsPaidAndToldAfterTheLogin) {
  beginSpin();
  perform("wait shows CLAIM\nwait 1");
  // Cut before the press, so the claim can't reach the service until the login.
  cut();
  press("CLAIM");
  perform(
      "wait shows \"Your prize comes\"\npress CloseWheel\npress OpenProfile\nback-to CASH_TOURNEY_CAMPAIGN");
  EXPECT_FALSE(shown("SpinWheel")) << "it has nothing to offer";
  EXPECT_TRUE(core().isLoggedOut());
  secondsToNextLogin();
  untilLoggedIn();
  // The prize is told exactly once. endSpin() then asks the service again, which must not offer
  // the wheel a second time.
  readInTurn({"You earned a daily spin reward"});
  EXPECT_FALSE(shown("SpinWheel"));
  endSpin();
}

TEST_F(Gains, TheyAreToldOnEveryScreenWhateverComesBetween) {
  navigator().SwitchToMultiPlayerScreen();
  core().SendPacketForVideo();
  roundTrip();
  sendNotice("Only a notice");
  loseNetwork();
  // The chips for the video are told although the connection was lost meanwhile. The plain notice
  // isn't, since readInTurn() accepts nothing beyond its list.
  readInTurn({"awarded by 500 chips"});
}

struct Boards : Evening, ::testing::WithParamInterface<Doing> {};

TEST_P(Boards, OneIsTheSameAfterEveryOther) {
  // The settings are read at a defined moment, with the turn reached and nothing shot yet, and the
  // board is then left in motion.
  const auto visit = [&](const Doing& board) {
    (this->*board.begin)();
    untilTurn();
    const auto found = boardSettings();
    leaveInMidShot();
    return found;
  };
  const auto first = visit(GetParam());
  for (const Doing& other : kBoards) {
    // The begin function serves as the identity of a board, as no two of them share one.
    if (other.begin == GetParam().begin) continue;
    SCOPED_TRACE(std::string("after ") + other.name);
    visit(other);
    const auto again = visit(GetParam());
    std::vector<std::string> differences;
    // Shows what is on one side only: a changed value appears twice, with its old and its new
    // number, and a missing widget once.
    std::ranges::set_symmetric_difference(first, again, std::back_inserter(differences));
    EXPECT_THAT(differences, ::testing::IsEmpty());
  }
}

INSTANTIATE_TEST_SUITE_P(, Boards, ::testing::ValuesIn(kBoards));

struct NoNetwork : Evening {};

TEST_F(NoNetwork, FromTheFirstStartOnOneCanPlayAndNothingIsLostWhenItComes) {
  platform.phone.networkAllowed = false;
  // Without an id, with the tutorial and the norms unmarked, the app starts as on a new device.
  settings().GuestId = "";
  for (const char* key : {"TutorialEnd", "Norms"}) AppSettings::AddOrUpdateValue<int>(key, 0);
  // The new start loads the scenes again. The player is kept, but its board belongs to the old
  // scene and is set anew below.
  player.object().surviveSceneLoads();
  startAnew();
  player.board = director().carromBoardScript;

  perform("press OK\ntutorial-place 0");
  endTutorial();
  goHome();
  for (const char* button : {"PlayOnline", "Store"}) {
    press(button);
    EXPECT_THAT(dialog(), HasSubstr("NO INTERNET")) << button;
    goHome();
  }
  beginLocalMatch();
  untilTurn();
  leaveInMidShot();
  beginLevel();

  // The network comes in the middle of a level, which has to be finished undisturbed before the
  // login is asked for.
  setNetwork(true);
  endLevel();
  navigator().SwitchMainScreen();
  perform("press Agree");
  untilLoggedIn();
  goHome();
  // The level won before the first login still counts after it.
  EXPECT_EQ(campaign().CurrentLevel, 2);
}

}  // namespace
}  // namespace carrom
