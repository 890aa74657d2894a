/*
 * Takes the game through its screens and checks which screen, panels and dialog come of it. Many
 * checks are tables of short routes: enter() visits the listed screens in turn, then the back key,
 * a call on the navigator or an answer from the service acts, and the result is compared with the
 * table. The cases of a table share one running game, so a loop ends a case on the main screen or
 * with startOver() before the next begins. Static settings that a test changes are put back by
 * hand.
 */
#include <set>

#include "base/Log.h"
#include "board/CarromBoardScript.h"
#include "board/StrikerBehaviorNew.h"
#include "campaign/levels/Progress.h"
#include "campaign/levels/XMLHelper.h"
#include "game/MadeUpTable.h"
#include "game/ServedGame.h"
#include "game/ShellGame.h"
#include "scene/InGameUIGoverner.h"
#include "shell/navigation/OutGameUIGoverner.h"

using namespace carrom;
using enum screenItendifier;

namespace {

using Screens = std::vector<screenItendifier>;

// Reads the scene itself and not the navigator's record of it, so a screen that has changed in
// number but not in sight is noticed.
class NavigatorTest : public ShellGame {
 protected:
  // The panels that are to be seen, the lowest first.
  static std::string panels() {
    // Hidden panels are left out and the order is that of the children, so settings opened above
    // the menu give "MainMenu, Settings".
    std::string names;
    // Where the canvas has no such part the result is empty, the same as for a lobby with no panel
    // open.
    if (const auto lobby = canvas().ReturnOutGameUI())
      for (const Object* panel : lobby->children())
        if (panel->active()) names += (names.empty() ? "" : ", ") + panel->name;
    return names;
  }
  static bool hasBoard() { return shown("carromBoard"); }
  void confirmQuit() {
    // Runs the dialog's own Delay() as a coroutine in place of a press on its button; the ten
    // frames let its work take effect before the caller looks at the screen.
    navigator().start(dialogs().Delay());
    frames(10);
  }
};

using SearchTest = ServedGame;

}  // namespace

// Enters each route, then presses back until the main screen is reached and compares the screens
// met on the way. From the shop's chips page, entered from the lobby, the first press gives
// kStore, the second MULTI_PLAYER and the third the main screen, so the way is {kStore,
// MULTI_PLAYER}.
TEST_F(NavigatorTest, EveryScreenIsLeftByTheBackKeyUntilTheMainScreenIsReached) {
  constexpr auto kStore = STORE_SCREEN_V2, kTourneys = CASH_TOURNEY_CAMPAIGN;
  constexpr auto kLevel = ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN;
  const struct {
    Screens there, back;  // the last step back, to the main screen, isn't listed
  } cases[] = {
      {{GAMEMODE_SCREEN}, {}},
      {{MULTI_PLAYER, INVITE_SCREEN}, {}},
      {{PROFILE_SCREEN}, {}},
      {{MULTI_PLAYER, PROFILE_SCREEN}, {MULTI_PLAYER}},
      {{ONE_PLAYER_CAMPAIGN, PROFILE_SCREEN}, {ONE_PLAYER_CAMPAIGN}},
      {{MULTI_PLAYER, PROFILE_SCREEN, kStore, PROFILE_SCREEN}, {}},
      {{MULTI_PLAYER, SETTING_SCREEN}, {MULTI_PLAYER}},
      {{ONBOARDING_SCREEN}, {ONBOARDING_SCREEN /* its welcome was shown */}},
      {{MULTI_PLAYER, MATCH_MAKING_SCREEN, SEARCH_OPPONENT_MODE_SCREEN}, {MULTI_PLAYER}},
      {{MULTI_PLAYER, GAMEPLAY_SCREEN, REMATCH_SCREEN}, {PROMOTION_SCREEN}},
      {{PROMOTION_SCREEN, PROFILE_SCREEN}, {MULTI_PLAYER}},
      {{PRACTICE_MODE}, {}},
      {{MULTI_PLAYER, kStore, kStore}, {MULTI_PLAYER}},
      {{MULTI_PLAYER, kStore, STORE_SCREEN_V2_BUY_CHIPS}, {kStore, MULTI_PLAYER}},
      {{STORE_SCREEN_V2_BUY_DIAMONDS}, {kStore}},
      {{kStore, STORE_SCREEN_V2_BUY_STRIKER, kStore}, {}},
      {{kStore, SETTING_SCREEN}, {kStore}},
      {{kStore, NOTIFICATION_SCREEN}, {kStore}},
      {{NOTIFICATION_SCREEN, STORE_SCREEN_V2_BUY_CHIPS}, {kStore, NOTIFICATION_SCREEN}},
      {{NEARBY_SCREEN}, {MULTI_PLAYER}},
      {{kLevel}, {kLevel /* its rules were shown */, ONE_PLAYER_CAMPAIGN}},
      {{MULTI_PLAYER, BET_SCREEN}, {MULTI_PLAYER}},
      {{INVITE_SCREEN, BET_INVITE_SCREEN}, {INVITE_SCREEN}},
      {{LOCAL_MULTIPLAYER}, {LOCAL_MULTIPLAYER_SELECTION}},
      {{LOCAL_MULTIPLAYER_SELECTION, LOCAL_MULTIPLAYER}, {LOCAL_MULTIPLAYER_SELECTION}},
      {{CASH_TOURNEY_CAMPAIGN_GAME_PLAY}, {kTourneys}},
      {{kTourneys, EVENT_LEADER_BOARD}, {kTourneys}},
      {{INFORMATION_SCREEN, EVENT_LEADER_BOARD}, {INFORMATION_SCREEN, kTourneys}},
      {{WALLET_SCREEN, EVENT_LEADER_BOARD}, {}},
      {{NUMBER_SCREEN}, {kTourneys}},
      {{WALLET_SCREEN, REWARD_SCREEN}, {TOURNEY_PROFILE, kTourneys}},
      {{TOURNEY_PROFILE, WALLET_SCREEN, TOKEN_TRANSACTION_SCREEN},
       {WALLET_SCREEN, TOURNEY_PROFILE, kTourneys}},
  };
  // Set once for the whole table, so that the level and the tourney exist when the routes that
  // play them come up.
  navigator().singlePlayerCampaignInfoRecievedFromUI = levelNumbered(campaign(), 1);
  navigator().DataReceived = make<Tourney>();
  navigator().DataReceived->carromen_Data = "Queen^0^0";
  navigator().DataReceived->timeAllocated = 60;
  // Starts with the main screen, which no row of the table names.
  std::set<screenItendifier> entered{MAIN_SCREEN};
  for (const auto& [there, expected] : cases) {
    SCOPED_TRACE(::testing::PrintToString(there));
    enter(there);
    entered.insert(there.begin(), there.end());
    entered.insert(expected.begin(), expected.end());
    Screens way;
    // Six steps are more than the longest expected way, which has three. Two screens that lead
    // back to one another therefore fail the comparison below instead of looping for ever.
    while (screen() != MAIN_SCREEN && way.size() < 6) {
      // Has to be looked up before the key is pressed, as it describes the screen that is about to
      // be left.
      const ScreenRow& row = rowOf(screen());
      EXPECT_EQ(hasBoard(), row.board == ScreenRow::kPlay);
      EXPECT_EQ(canvas().InGameUI->active(), row.side == ScreenRow::kIn);
      // The lobby's panels and the in-game interface exclude each other: a screen of the kIn side
      // shows no panel, another one shows at least one.
      EXPECT_EQ(panels().empty(), row.side == ScreenRow::kIn);
      const std::string before = panels();
      const bool inShop = shown("Shop");  // the store's pages are one panel
      back();
      // A screen inside the game has no lobby panels, so an empty list before the press is let
      // through. Between two pages of the store the list stays the same, and the change of "Shop"
      // has to prove the step.
      EXPECT_TRUE(before.empty() || panels() != before || shown("Shop") != inShop)
          << "the key has done nothing that can be seen";
      if (dialog() == Dialog::QUIT_DIALOG) confirmQuit();
      // Plays the service's answer to leaving a tourney. It is given after each step, also where
      // no tourney was left, and must not disturb the way back there.
      MainApp::m_mainApp->OnTourneyLeaveSuccess("");
      frames(1);
      if (screen() != MAIN_SCREEN) way.push_back(screen());
    }
    EXPECT_EQ(way, expected);
    EXPECT_EQ(panels(), "MainMenu");
    EXPECT_EQ(overlay(), "");
    EXPECT_FALSE(shell().isNetworkRequired());
    // Stops the test here, since the cases that follow would mean nothing in a game that is
    // closing.
    ASSERT_FALSE(engine.quitting());
  }
  // Fails as soon as a screen is added that no route enters or comes back through, so a new screen
  // needs a row in the table.
  EXPECT_EQ(entered.size(), kScreens);
  // On the main screen there is nothing left to go back to, and the same key ends the game.
  back();
  EXPECT_TRUE(engine.quitting());
}

// Tries five answers from ten screens. An answer may change the screen only where the row says
// kOut; a board, a search or the onboarding, where the row says otherwise, has to stay as it is.
TEST_F(NavigatorTest, AnAnswerLeadsToItsScreenButTakesNobodyOutOfAGame) {
  using enum CallbackMessages;
  // The answers below hold this by reference, so it has to outlive the loop that calls them.
  const MoneyTransactionStruct history;
  const std::string none;
  const std::pair<screenItendifier, std::function<void()>> answers[] = {
      {CASH_TOURNEY_CAMPAIGN, [] { core().BeginInvoke(MSG_CASH_TOURNEY_SUCCESS, CashTourneyStruct()); }},
      {WALLET_SCREEN, [&] { core().BeginInvoke(MSG_CASH_TOURNEY_MONEY_TRANSACTION_SUCCESS, history); }},
      {TOKEN_TRANSACTION_SCREEN,
       [&] { core().BeginInvoke(MSG_CASH_TOURNEY_TOKEN_TRANSACTION_SUCCESS, history); }},
      {REWARD_SCREEN, [] { core().BeginInvoke(MSG_REWARD_DATA_SUCCESS, std::vector<RewardItemInfo>()); }},
      {EVENT_LEADER_BOARD,
       [&] {
         core().BeginInvoke(MSG_EVENT_LEADER_BOARD_SUCCESS, LeaderboardItemInfoList(), none, none, none);
       }},
  };
  navigator().singlePlayerCampaignInfoRecievedFromUI = levelNumbered(campaign(), 1);
  for (const auto& [wanted, answer] : answers)
    for (const auto from : {ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN, PRACTICE_MODE, GAMEPLAY_SCREEN,
                            SEARCH_OPPONENT_MODE_SCREEN, ONBOARDING_SCREEN, MATCH_MAKING_SCREEN,
                            PROFILE_SCREEN, CASH_TOURNEY_CAMPAIGN, TOURNEY_PROFILE, MAIN_SCREEN}) {
      SCOPED_TRACE(::testing::Message() << static_cast<int>(from) << " to " << static_cast<int>(wanted));
      enter({from});
      answer();
      // The message is handed over with BeginInvoke, so some frames are run before the result is
      // read.
      frames(3);
      EXPECT_EQ(screen(), rowOf(from).side == ScreenRow::kOut ? wanted : from);
      startOver();
    }
}

// Compares whole lists of panels, so a panel that should have gone is found as well as one that is
// missing. Settings lie above the menu, while the store replaces both the lobby and the settings.
// The bet screen brings MultiPlayer with it from the main screen but keeps Friends below it when
// it was opened from there.
TEST_F(NavigatorTest, APanelTakesThePlaceOfTheOneBeforeOrLiesAboveIt) {
  const struct {
    Screens there;
    const char* seen;
  } cases[] = {
      {{SETTING_SCREEN}, "MainMenu, Settings"},
      {{MULTI_PLAYER, PROFILE_SCREEN}, "MultiPlayer, Profile"},
      {{MULTI_PLAYER, SETTING_SCREEN, STORE_SCREEN_V2}, "Store"},
      {{SETTING_SCREEN, NOTIFICATION_SCREEN, SETTING_SCREEN}, "MainMenu, Settings"},
      {{BET_SCREEN}, "MultiPlayer, Bet"},
      {{INVITE_SCREEN, BET_SCREEN}, "Friends, Bet"},
      {{INVITE_SCREEN, BET_SCREEN, MATCH_MAKING_SCREEN}, "MultiPlayer, MatchMaking"},
      {{PRACTICE_MODE, REMATCH_SCREEN, PROMOTION_SCREEN}, "MultiPlayer"},
  };
  for (const auto& [there, seen] : cases) {
    enter(there);
    EXPECT_EQ(panels(), seen);
    startOver();
  }
}

// The sign must not stay above the new screen, nor may it count as a step of the way: one press
// leads to the lobby where it was shown.
TEST_F(NavigatorTest, AScreenTakesTheLoadingSignDownAndLeadsBack) {
  enter({MULTI_PLAYER});
  showLoading();
  enter({NOTIFICATION_SCREEN});
  EXPECT_EQ(overlay(), "");
  back();
  EXPECT_EQ(screen(), MULTI_PLAYER);
}

// The warning is the same in all rows, the screen reached is not. The lobby isn't opened: from the
// settings one stays there, from the profile one lands on the main screen. The store opens in
// spite of the warning.
TEST_F(NavigatorTest, WithoutANetworkTheLobbyRefusesAndOtherOnlineScreensWarn) {
  const struct {
    Screens before;
    std::function<void()> act;
    screenItendifier reached;
  } cases[] = {
      {{SETTING_SCREEN}, [] { navigator().OpenMultiplayerScreen(); }, SETTING_SCREEN},
      {{PROFILE_SCREEN}, [] { navigator().OpenMultiplayerScreen(); }, MAIN_SCREEN},
      {{}, [] { navigator().SwitchToStoreV2(); }, STORE_SCREEN_V2},
      {{}, [] { navigator().getToMainScreen(); }, MULTI_PLAYER},
      {{MULTI_PLAYER, SETTING_SCREEN}, [] { navigator().goBack(); }, MAIN_SCREEN},
      {{MULTI_PLAYER, PROFILE_SCREEN}, [] { navigator().onProfileBackPressed(); }, MAIN_SCREEN},
      {{NEARBY_SCREEN}, [] { navigator().goBack(); }, MAIN_SCREEN},
      {{MULTI_PLAYER, BET_SCREEN}, [] { navigator().PlayFreeStyle(100); }, MAIN_SCREEN},
  };
  for (const auto& [before, act, reached] : cases) {
    SCOPED_TRACE(::testing::PrintToString(before));
    enter(before);
    // Switched off only after the route was entered, because the routes themselves pass through
    // online screens, and switched on again before startOver().
    platform.phone.networkAllowed = false;
    act();
    EXPECT_EQ(screen(), reached);
    EXPECT_EQ(dialog(), Dialog::NO_NETWORK_DIALOG);
    platform.phone.networkAllowed = true;
    startOver();
  }
}

TEST_F(NavigatorTest, WhatCannotBeEnteredChangesNothing) {
  enter({SETTING_SCREEN});
  // While the levels are being parsed the campaign can't be entered. The flag is static and has to
  // be cleared again, or it would hold back later tests too.
  XMLHelper::isParsingInProgress = true;
  // The last two are numbers just outside the screens at either end; they must be ignored without
  // a dialog.
  enter({ONE_PLAYER_CAMPAIGN, screenItendifier{kScreens}, screenItendifier{-1}});
  XMLHelper::isParsingInProgress = false;
  EXPECT_EQ(screen(), SETTING_SCREEN);
  EXPECT_EQ(dialog(), Dialog::NONE);
}

TEST_F(NavigatorTest, ATableWantsMoreChipsThanTheLeastBetAndNoOpenDialog) {
  AppSettings::Instance().MinBetValue = 100;
  // Exactly the least bet isn't enough: 100 chips against a bet of 100 are refused, 101 are
  // accepted further down.
  core().CurrentUser->Money = 100;
  enter({MULTI_PLAYER});
  navigator().PlayBlackAndWhite(0);
  EXPECT_EQ(screen(), MAIN_SCREEN);
  EXPECT_EQ(dialog(), Dialog::RUN_OUT_OF_CHIPS);

  core().CurrentUser->Money = 101;
  // There are enough chips now, but the dialog of the first refusal is still open and that alone
  // holds the table back. After startOver() the same call succeeds.
  navigator().PlayPotQueenStyle(0);
  EXPECT_EQ(screen(), MAIN_SCREEN);

  startOver();
  navigator().PlayPotQueenStyle(0);
  EXPECT_EQ(screen(), MATCH_MAKING_SCREEN);
  EXPECT_TRUE(GameManager::isFreestyle);
  // The settings are one shared instance, so the limit is lifted for the tests that follow.
  AppSettings::Instance().MinBetValue = 0;
}

// A search that began on the match-making or the bet screen doesn't lead back to that screen but
// to the lobby below it: the friends' list for a bet made there, MultiPlayer otherwise. From the
// settings, which belong to no lobby, it ends on the main screen.
TEST_F(NavigatorTest, ACancelledSearchLeadsBackToTheLobbyThatItCameFrom) {
  const struct {
    Screens there;
    screenItendifier lobby;
  } cases[] = {
      {{MULTI_PLAYER}, MULTI_PLAYER},
      {{MULTI_PLAYER, MATCH_MAKING_SCREEN}, MULTI_PLAYER},
      {{MULTI_PLAYER, BET_SCREEN}, MULTI_PLAYER},
      {{INVITE_SCREEN, BET_SCREEN}, INVITE_SCREEN},
      {{NEARBY_SCREEN}, NEARBY_SCREEN},
      {{PROMOTION_SCREEN}, MULTI_PLAYER},
      {{SETTING_SCREEN}, MAIN_SCREEN},
  };
  for (const auto& [there, lobby] : cases) {
    enter(there);
    navigator().onOpponentFound(false);
    navigator().showPreviousScreenFromMatchMaking();
    EXPECT_EQ(screen(), lobby) << ::testing::PrintToString(there);
    startOver();
  }
}

TEST_F(NavigatorTest, AfterTwentySecondsOfSearchingOneMayPlayMeanwhile) {
  navigator().onOpponentFound(false);
  // The two waits lie on either side of the limit, at 19.9 and 20.1 seconds.
  pass(19.9f);
  EXPECT_EQ(screen(), MATCH_MAKING_SCREEN);
  pass(0.2f);
  EXPECT_EQ(screen(), SEARCH_OPPONENT_MODE_SCREEN);
  EXPECT_TRUE(hasBoard());
  back();
  EXPECT_EQ(dialog(), Dialog::QUIT_DIALOG) << "the search isn't given up without a question";
  EXPECT_EQ(screen(), SEARCH_OPPONENT_MODE_SCREEN);
}

TEST_F(NavigatorTest, TheBackKeyIsForADialogFirstAndASecondQuickPressDoesNotCount) {
  enter({MULTI_PLAYER, SETTING_SCREEN});
  dialogs().showDefaultDialog("Message", "Hello");
  back();
  EXPECT_EQ(dialog(), Dialog::NONE);
  // A raw press, two frames after the one that closed the dialog, is swallowed. The later back()
  // counts again and leaves the settings.
  input.pressBack();
  frames(2);
  EXPECT_EQ(screen(), SETTING_SCREEN);
  back();
  EXPECT_EQ(screen(), MULTI_PLAYER);
}

// The back key asks the question and, pressed again, takes it away without leaving. Only the
// confirmed question ends the match, and it leads to the local players' screen, not to the main
// one.
TEST_F(NavigatorTest, AMatchIsOnlyLeftAfterAQuestion) {
  beginLocalMatch();
  back();
  EXPECT_EQ(dialog(), Dialog::QUIT_DIALOG);
  back();
  EXPECT_EQ(dialog(), Dialog::NONE);
  EXPECT_EQ(screen(), GAMEPLAY_SCREEN);
  back();
  confirmQuit();
  EXPECT_EQ(screen(), LOCAL_MULTIPLAYER);
  EXPECT_EQ(overlay(), "");
}

TEST_F(NavigatorTest, PlayersWhoAreBeingIntroducedOnlyLeaveAfterAQuestion) {
  core().StartLocalGame("Ann", "Ben", MultiPlayerScreenState::FREESTYLE);
  waitUntil([] { return screen() == MATCH_MAKING_SCREEN; });
  back();
  ASSERT_EQ(dialog(), Dialog::QUIT_DIALOG);
  press("YES");
  // Long enough for an introduction that was still running to lead to the board, so a match that
  // starts in spite of the answer would be seen.
  pass(10);
  EXPECT_EQ(screen(), LOCAL_MULTIPLAYER);
  EXPECT_EQ(overlay(), "");
  EXPECT_FALSE(core().bIsLocalServer);
}

TEST_F(NavigatorTest, NobodyIsLeftAtABoardWhoseTableHasClosedWithoutAWinner) {
  enter({MULTI_PLAYER});
  MadeUpTable::seat({MadeUpTable::kBob, MadeUpTable::me()}, "freestyle");
  waitUntil([] { return screen() == GAMEPLAY_SCREEN; });
  pass(0.5f);  // the first turn hasn't come yet
  // An update without a single seat, sent while the introduction is still on and before anybody
  // has had a turn.
  core().getAppDelegate().OnTableSeatUpdateReceived(MadeUpTable::kId, {}, true, "", "");
  advanceClock(5000);  // of the introduction
  pass(1);
  EXPECT_EQ(screen(), MULTI_PLAYER);
  EXPECT_EQ(dialog(), Dialog::DEFAULT_DIALOG);
}

// Runs against a served game, so a real table is found and must be given up there as well, not
// just on the screen.
TEST_F(SearchTest, TheBackKeyGivesUpTheTableAndLeadsToTheLobby) {
  navigator().OpenMultiplayerScreen();
  navigator().PlayBlackAndWhite(0);
  until([] { return !core().m_tableId.empty(); });
  pass(0.35f);
  ASSERT_EQ(navigator().currentScreen, MATCH_MAKING_SCREEN);
  input.pressBack();
  until([] { return navigator().currentScreen != MATCH_MAKING_SCREEN; });
  EXPECT_EQ(navigator().currentScreen, MULTI_PLAYER);
  EXPECT_EQ(dialog(), "");

  core().GetActiveTables();  // one that is still kept would be rejoined
  // If the service still had a seat for the player, the answer to the request would bring the
  // table back within these trips.
  roundTrip();
  roundTrip();
  EXPECT_EQ(navigator().currentScreen, MULTI_PLAYER);
}

// Goes through practice twice, once left by the menu and once by the back key, with two shots each
// time. The second shot proves that the striker becomes ready again, the second round that a board
// can be set up after one was left.
TEST_F(NavigatorTest, ThePracticeBoardTakesShotAfterShotAndIsLeftByItsMenuOrTheBackKey) {
  const GameManager& director = *navigator().gameManagerScript;
  const auto state = [&] { return director.m_strikerBehaviorScript->strikerState; };
  for (const bool byMenu : {true, false}) {
    enter({PRACTICE_MODE});
    for (int shot = 0; shot < 2; ++shot) {
      waitUntil([&] { return shown("PowerStriker") && state() == StrikerState::READY_TO_SHOOT; });
      pass(0.5f);
      const Object& queen = CarromBoardScript::rigidBodies.at(18)->object();
      const vec3 before = queen.position();
      const Object& slider = *InGameUIGoverner::m_InGameUIGoverner->ReturnPowerStrikerGameObj();
      // A point half across and four fifths up the slider, in the world's measure. For a slider
      // from -100 to 100 in height that is -100 + 200 * 0.8 = 60.
      const vec2 high(
          slider.toWorld(vec3(slider.rect()->min() + slider.rect()->size() * vec2(0.5f, 0.8f), 0)));
      input.press(0, high - vec2(0, 30));
      frames(1);
      input.drag(0, high);
      pass(0.4f);
      input.release(0, high);
      // Waits for the shot to begin before waiting for its end; the second wait alone could pass
      // at once, while the striker is still ready.
      waitUntil([&] { return state() == StrikerState::STRIKER_SHOT; });
      waitUntil([&] { return state() != StrikerState::STRIKER_SHOT; });
      // Only the first shot has to move the queen; a later one may miss it.
      EXPECT_TRUE(shot > 0 || queen.position() != before);
    }
    if (byMenu) {
      press("MenuButton");
      pass(0.4f);
      press("LEAVE");
      frames(8);
    } else {
      back();
    }
    EXPECT_EQ(panels(), "MainMenu");
    EXPECT_FALSE(director.carromBoard || DialogManagerUI::isDialogShown);
    EXPECT_EQ(overlay(), "");
  }
}

TEST_F(NavigatorTest, TheLeaderboardAndTheSavedCampaignAreWrittenToTheDetailedLog) {
  const auto row = make<LeaderboardItemInfo>();
  row->Name = "Ann";
  row->totalWins = "5";
  row->totalLoses = "4";
  row->winStreak = "3";
  row->potScored = "2";
  core().GlobalLeaderBoard.emplace().push_back(row);
  // The levels are loaded while frames go by, and the log below is expected to reach as far as
  // level 60.
  waitUntil([] { return levelNumbered(campaign(), 60); });
  const auto lines = std::make_shared<std::string>();
  // The function shares ownership of the text, which therefore lasts as long as either of them.
  // The log is taken away again before the text is searched.
  setLog([lines](const std::string& line) { *lines += line + "\n"; });
  navigator().OnGlobalLeaderBoardListClicked();
  navigator().onXmlHelperClicked();
  setLog({});
  // The line break in the first text makes the order part of the check: the player's line must end
  // after the pots, and the next line must begin the campaign.
  for (const char* told : {"Ann: wins 5, losses 4, streak 3, pots 2\nMode ", "Level 60 ", "opens pocket",
                           "pocket timer", "takes white", ": queen"})
    EXPECT_NE(lines->find(told), std::string::npos) << told;
}

// One frame after entering, the board may still have work waiting. The five frames after leaving
// give it the chance to show the in-game interface above the menu, which must not happen.
TEST_F(NavigatorTest, ABoardThatIsLeftAtOnceNeverShowsItsHud) {
  navigator().SwitchToPracticeMode();
  frames(1);
  navigator().SwitchMainScreen();
  frames(5);
  EXPECT_FALSE(canvas().InGameUI->active());
  EXPECT_EQ(panels(), "MainMenu");
}
