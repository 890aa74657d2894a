/*
 * Plays through what a logged-in client does once its connection is gone: how it paces new logins,
 * what the player reads meanwhile and when a match is given up. The tests cut the connection, make
 * the service refuse or fall silent or take the phone's network away, let time pass and then look
 * at the screen, the alert and the dialog. Changes to the service go through service.run().
 */
#include <set>

#include "game/ServedGame.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"

using namespace carrom;
using enum screenItendifier;
using ::testing::Each;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::SizeIs;
using ::testing::StartsWith;

namespace {

class ReconnectTest : public ServedGame {
 protected:
  // Needs a login to have arrived already, because the account to refuse is read from the first
  // one recorded. Old refusals are cleared in both cases, so passing false lets everybody in.
  void refuseLogins(bool refuse) {
    service.run([&] {
      service.refusals.clear();
      if (refuse) service.refusals[Jid(logins.wait(1).front()).Node()] = "temporary-auth-failure";
    });
  }
  // With logins refused, each round waits for the next retry to fall due and then counts the
  // seconds until it is made, so the result lists the successive pauses.
  std::vector<int> intervals(int count) {
    std::vector<int> seconds;
    for (int i = 0; i < count; ++i) {
      untilRetryIsDue();
      seconds.push_back(secondsToNextLogin());
    }
    return seconds;
  }
  void setNetwork(bool up) {
    platform.phone.networkAllowed = up;
    MainApplication::mApp->isNetworkAvailable();
    settle();
  }
  static Ref<MultiPLayerIngameUIGovernor> hud() {
    return MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  }
  static std::string alert() {
    return navigator().GetAlertScreenState() == AlertScreenState::ALERT ? text("AlertScreen/Alert") : "";
  }
  static std::string overBoard() {
    const auto layer = hud()->TopLayerObj;
    return layer->activeSelf() ? layer->getBelow<engine::Text>()->text : "";
  }
};

}  // namespace

TEST_F(ReconnectTest, TheIntervalDoublesWhereNobodyWaitsAndStartsAnewAfterALogin) {
  refuseLogins(true);
  cut();
  // The pause doubles from 2 seconds and stops at 32: the sixth value is 32 again, not 64.
  EXPECT_THAT(intervals(6), ElementsAre(2, 4, 8, 16, 32, 32));
  untilRetryIsDue();
  refuseLogins(false);
  secondsToNextLogin();
  untilLoggedIn();

  navigator().SwitchToMultiPlayerScreen();
  // On this screen the network is required, so the pause stays at one second instead of doubling.
  // The first 1 also shows that nothing is left of the earlier 32.
  ASSERT_TRUE(MainApplication::mApp->isNetworkRequired());
  refuseLogins(true);
  cut();
  EXPECT_THAT(intervals(3), ElementsAre(1, 1, 1));
}

TEST_F(ReconnectTest, WithoutANetworkAMatchIsGivenUpAfter42Seconds) {
  sitAtATable();
  setNetwork(false);
  cut();
  elapse(5);
  EXPECT_EQ(overBoard(), "Trying to reconnect \n37");
  elapse(37);
  EXPECT_EQ(overBoard(), "Trying to reconnect \n0");
  // After 5 + 37 = 42 seconds the count is at 0 but the board still stands; the 43rd second leads
  // the player away.
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
  elapse(1);
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::NONE);
  EXPECT_THAT(logins.wait(0), SizeIs(1));

  setNetwork(true);
  untilLoggedIn();
  sitAtATable();
  setNetwork(false);
  cut();
  elapse(1);
  // 42 - 1: the second loss counts from the start again, not from where the first one ended.
  EXPECT_EQ(overBoard(), "Trying to reconnect \n41");
}

TEST_F(ReconnectTest, AMatchDoesNotWaitForEverForAServiceThatRefusesOrIsSilent) {
  for (const bool silent : {false, true}) {
    SCOPED_TRACE(silent ? "silent" : "refuses");
    sitAtATable();
    refuseLogins(!silent);
    service.run([&] { service.silent = silent; });
    std::set<std::string> shown;  // also between two frames
    auto watch = core().OnJabberStateChange.listen([&](XmppState) { shown.insert(alert()); });
    cut();
    // What was seen during cut() is dropped, since the alert need not have been up yet. From here
    // on a gap in it would put an empty string into the set.
    shown.clear();
    elapse(5);
    EXPECT_EQ(alert(), "Trying to reconnect (37 s)");
    elapse(37);
    EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
    EXPECT_THAT(shown, Each(StartsWith("Trying to reconnect")));
    watch.end();
    elapse(1);
    EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
    EXPECT_FALSE(CarromGame::getInstance());
    EXPECT_EQ(alert(), "");
    EXPECT_THAT(dialog(), HasSubstr("doesn't answer"));

    refuseLogins(false);
    service.run([&] { service.silent = false; });
    until([&] { return elapse(1), core().IsLoggedIn(); });
    untilLoggedIn();
    EXPECT_EQ(dialog(), "");
  }
}

TEST_F(ReconnectTest, WhoComesBackToNoTableIsToldSo) {
  sitAtATable();  // of which the service knows nothing
  cut();
  secondsToNextLogin();
  untilLoggedIn();
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
  EXPECT_EQ(alert(), "");
  EXPECT_THAT(dialog(), StartsWith("Match Over"));
}

TEST_F(ReconnectTest, ATableThatClosesBeforeThePlayerIsBackLeavesNobodyAtADeadBoard) {
  sitAtATable();
  nameAClosedTable(1);
  cut();
  secondsToNextLogin();
  untilLoggedIn();
  ASSERT_THAT(requestsOf("game:iq:joinactivetable"), SizeIs(1));
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
  pass(5.5f);
  roundTrip();
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
  EXPECT_THAT(dialog(), StartsWith("Match Over"));
}

TEST_F(ReconnectTest, ATableIsAskedForOnceMoreAndOnlyWhileItHasNotCome) {
  const auto rejoins = [&](bool tableComes) {
    const std::size_t before = requestsOf("game:iq:joinactivetable").size();
    core().GetActiveTables();
    roundTrip();
    if (tableComes) sitAtATable();
    // Three rounds leave room for several repeats, so a count of 2 means the first request and a
    // single repeat.
    for (int i = 0; i < 3; ++i) pass(5.5f), roundTrip(), roundTrip();
    return requestsOf("game:iq:joinactivetable").size() - before;
  };
  nameAClosedTable(100);
  EXPECT_EQ(rejoins(false), 2u);
  EXPECT_EQ(rejoins(true), 1u);
}

TEST_F(ReconnectTest, ATableThatComesJustBeforeTheSecondAnswerIsNotJoinedAgain) {
  CarromTableData table = Game::onlineTable();
  table.playerInfo[1].playerJid = core().CurrentUser->FriendJid;
  table.tableState = ETableState::eTBLStateWaitingForTurn;
  nameAClosedTable(100);
  service.run([&, &app = core()] {
    auto& answer = service.answers["game:iq:activetable"];
    // Wraps the usual answer: at the second request the table is posted to the app before the
    // reply is returned, so it gets there just ahead of that reply.
    answer = [&app, table, usual = answer, count = 0](auto& request) mutable {
      if (++count == 2) app.BeginInvoke(CallbackMessages::MSG_TABLE_INFORMATION_RECEIVED, table);
      return usual(request);
    };
  });
  core().GetActiveTables();
  for (int i = 0; i < 3; ++i) roundTrip(), roundTrip(), pass(5.5f);
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
  EXPECT_THAT(requestsOf("game:iq:joinactivetable"), SizeIs(1));
}

TEST_F(ReconnectTest, OutsideAMatchTheWaitForANetworkEndsWithOneDialog) {
  navigator().SwitchToMultiPlayerScreen();
  setNetwork(false);
  dialogs().HideAllDialogs();  // the shell's own
  cut();
  elapse(42);
  // The alert outlasts the 42nd second and gives way to the dialog in the 43rd.
  EXPECT_EQ(alert(), "Reconnecting");
  EXPECT_EQ(dialog(), "");
  elapse(1);
  EXPECT_EQ(alert(), "");
  EXPECT_EQ(dialog(), "Connection Error: You have lost Internet connection.");
  dialogs().HideAllDialogs();
  elapse(2);
  EXPECT_EQ(alert() + dialog(), "");
}

TEST_F(ReconnectTest, WithoutANavigatorTheMainSceneIsLoadedAgainOnce) {
  navigator().SwitchToMultiPlayerScreen();
  setNetwork(false);
  cut();
  const std::string before = crashes();
  navigator().object().destroy();
  frames(1);
  waitUntil([] { return static_cast<bool>(MainApplication::screenSwitcher); });
  // Taken as soon as the new scene is there. If it is still valid a second later, the scene was
  // not loaded a second time.
  const auto loaded = MainApplication::screenSwitcher;
  pass(1);
  ASSERT_TRUE(loaded);
  EXPECT_EQ(navigator().currentScreen, MAIN_SCREEN);
  EXPECT_EQ(alert(), "Reconnecting");
  press("PLAY OFFLINE");
  EXPECT_EQ(alert(), "");
  setNetwork(true);
  untilLoggedIn();
  EXPECT_EQ(crashes(), before);
}

TEST_F(ReconnectTest, OnlyTheExactWordMeansMaintenance) {
  int told = 0;
  const auto listener = core().OnInMaintainanceMode.listen([&] { ++told; });
  // The exact word comes last because told is not reset: it stays 0 for the first three replies
  // and is 1 after the fourth.
  for (const auto& reply : std::vector<std::optional<std::string>>{std::nullopt, "True", "true ", "true"}) {
    SCOPED_TRACE(reply.value_or("no reply"));
    core().OnMaintainanceModeChecked(reply);
    until([] { return core().PdmList.empty(); });
    EXPECT_EQ(told, reply == "true");
    EXPECT_EQ(core().IsRetryingLogin(), reply != "true");  // a final logout logs in anew at once
    secondsToNextLogin();
    untilLoggedIn();
  }
}

TEST_F(ReconnectTest, ASilentServiceIsLoggedOutOfAndTriedAgain) {
  service.run([&] { service.silent = true; });
  core().GetActiveTables();
  elapse(29);
  EXPECT_TRUE(core().IsLoggedIn());
  elapse(7);  // deadlines are looked after every five seconds
  EXPECT_FALSE(core().IsLoggedIn());

  secondsToNextLogin();
  until([&] { return logins.wait(0).size() == 2 && core().GetJabberState() == XmppState::STATE_OPENING; });
  // The login that hangs at the silent service has to be given up by the client itself; the bound
  // makes the test fail instead of looping for ever.
  for (int waited = 0; !core().IsRetryingLogin(); ++waited) {
    ASSERT_LE(waited, 31);
    elapse(1);
  }
  service.run([&] { service.silent = false; });
  secondsToNextLogin();
  untilLoggedIn();
  EXPECT_GT(core().chips(), 0);
}

TEST_F(ReconnectTest, TheRefusedLobbyTellsWhenItIsTheServiceThatIsMissing) {
  refuseLogins(true);
  cut();
  for (const bool network : {true, false}) {
    setNetwork(network);
    navigator().OpenMultiplayerScreen();
    EXPECT_THAT(dialog(), HasSubstr("NO INTERNET"));
    // The heading is the same both times, but the service is named as the cause only while the
    // phone has a network.
    EXPECT_EQ(dialog().find("service doesn't answer") != std::string::npos, network);
  }
}

TEST_F(ReconnectTest, NoLoginDisturbsAGameOnThisDevice) {
  cut();
  core().StartLocalGame("Ann", "Bob", MultiPlayerScreenState::FREESTYLE);
  elapse(40);
  ASSERT_TRUE(core().bIsLocalServer);
  EXPECT_EQ(navigator().currentScreen, GAMEPLAY_SCREEN);
  // Forty seconds would be enough for several retries, yet the count stays at the first login.
  // Leaving the local table lets them start again.
  EXPECT_THAT(logins.wait(0), SizeIs(1));
  core().leaveTable("");
  until([] { return !core().bIsLocalServer; });
  untilRetryIsDue();
  secondsToNextLogin();
  untilLoggedIn();
}

TEST_F(ReconnectTest, TheDeathOfTheConnectionsThreadEndsTheGame) {
  core().HandleExceptionOnThread();
  // The dialog stands for about five seconds: the game still runs at 4.9 and has quit by 5.2.
  pass(4.9f);
  EXPECT_THAT(dialog(), HasSubstr("Application will now exit"));
  EXPECT_FALSE(engine.quitting());
  pass(0.3f);
  EXPECT_TRUE(engine.quitting());
}
