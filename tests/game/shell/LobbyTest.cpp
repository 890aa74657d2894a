/*
 * Checks the lobby's main menu, the multiplayer screen and the set-up for two players by pressing
 * their buttons and reading the screen, labels and dialogs that result. The fixture plays the
 * service's part: it pushes money, tourney news and logouts, to which the screens must react. Many
 * tests go back to a known screen with enter() between steps, since a button can only be pressed
 * on the screen that shows it.
 */
#include "game/Lobby.h"
#include "records/AppData.h"
#include "scene/versus/LocalMultiplayerScreen.h"
#include "service/JabberRecords.h"
#include "shell/lobby/MultiPLayerScreen.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "shell/navigation/OutGameUIGoverner.h"
#include "shell/profile/ProfileScreenUI.h"

using namespace carrom;
using enum screenItendifier;

namespace {

// Reaches the screens through the static pointers they keep to themselves and dereferences these
// unchecked, so the lobby must be standing before a helper is called.
class LobbyTest : public Lobby {
 protected:
  static mainMenuScriptNew& menu() { return *mainMenuScriptNew::m_mainMenuScript; }
  static OutGameUIGoverner& panels() { return *OutGameUIGoverner::m_OutGameUIGoverner; }
  static MultiPLayerScreen& online() {
    return *panels().ReturnMultiPlayerGameObj()->get<MultiPLayerScreen>();
  }
  // Delivers the service's news as an event and lets a second pass, so that the menu has taken it
  // in when this returns.
  void offerTourneys(const std::string& message) {
    GameStuffData stuff;
    stuff.tourneyActive = true;
    stuff.tourneyMsg = message;
    core().BeginInvoke(CallbackMessages::MSG_GAME_STUFF_DATA_RECIEVED, stuff);
    pass(1);
  }
};

}  // namespace

TEST_F(LobbyTest, WithoutANetworkOnlyWhatNeedsNoneOpens) {
  const struct {
    const char* button;
    screenItendifier leadsTo;
  } cases[] = {{"TwoPlayers", LOCAL_MULTIPLAYER_SELECTION},
               {"Campaign", ONE_PLAYER_CAMPAIGN},
               {"Settings", SETTING_SCREEN},
               {"Player", PROFILE_SCREEN},
               {"PlayOnline", MAIN_SCREEN},
               {"Tourneys", MAIN_SCREEN},
               {"Store", MAIN_SCREEN},
               {"Friends", MAIN_SCREEN},
               {"Ranks", MAIN_SCREEN},
               {"Awards", MAIN_SCREEN},
               {"Messages", MAIN_SCREEN},
               {"Account", MAIN_SCREEN}};
  // The tourney button is hidden until the service has spoken, so it is offered before the network
  // goes; otherwise that row would have nothing to press.
  offerTourneys("");
  platform.phone.networkAllowed = false;
  for (const auto& [button, leadsTo] : cases) {
    press(button);
    EXPECT_EQ(screen(), leadsTo) << button;
    // MAIN_SCREEN as target means the button was refused, and only then must the network dialog
    // appear. closeDialog() gives an empty string when none was open.
    EXPECT_EQ(closeDialog(), leadsTo == MAIN_SCREEN ? "NO INTERNET" : "") << button;
    enter(MAIN_SCREEN);
  }
}

TEST_F(LobbyTest, RanksAndAwardsOpenTheirPageOfTheProfileOnlyAfterALogin) {
  using enum ProfileScreenUI::screenType;
  for (const auto& [button, page] :
       {std::pair{"Ranks", LEADERBOARD}, {"Awards", ACHIEVEMENTS}, {"Player", PROFILE}}) {
    press(button);
    EXPECT_EQ(screen(), PROFILE_SCREEN);
    EXPECT_EQ(panels().ReturnProfileGameObj()->get<ProfileScreenUI>()->toEnableScreen, page);
    enter(MAIN_SCREEN);
  }
  // After a logout the network itself is still there, yet the ranks are refused with the same
  // dialog. The heading thus stands for a missing login too.
  core().BeginInvoke(CallbackMessages::MSG_LOGGEDOUT, LoggedOutEventArgs{});
  closeDialog();
  ASSERT_FALSE(core().IsLoggedIn());
  enter(MAIN_SCREEN);
  press("Ranks");
  EXPECT_EQ(closeDialog(), "NO INTERNET");
  // Called from the profile, the refused tourney button also brings the player back to the main
  // screen.
  enter(PROFILE_SCREEN);
  menu().CashTourneyBtnClick();
  EXPECT_EQ(screen(), MAIN_SCREEN);
  EXPECT_EQ(closeDialog(), "NO INTERNET");
}

TEST_F(LobbyTest, UntilTheTutorialHasEndedEachWayToPlayBeginsIt) {
  using Menu = mainMenuScriptNew;
  for (const auto press : {&Menu::OnSinglePLayerClicked, &Menu::OnMultiPlayerClicked,
                           &Menu::OnLocalMultiplayerBtnClicked, &Menu::CashTourneyBtnClick}) {
    // Both values are set back in each round, because the round before has marked the tutorial as
    // begun and ended.
    AppSettings::AddOrUpdateValue<int>("TutorialEnd", 0);
    AppSettings::AddOrUpdateValue<int>("FirstTime", 0);
    (menu().*press)();
    EXPECT_EQ(screen(), ONBOARDING_SCREEN);
    EXPECT_EQ(AppSettings::GetValueOrDefault<int>("FirstTime", 0), 1);
    AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1);
    enter(MAIN_SCREEN);
  }
  EXPECT_EQ(timesTold("Tutorial_Start"), 4);
}

// An empty message after the first neither hides the button nor wipes its text, and both last
// through a change of screen.
TEST_F(LobbyTest, TheTourneyButtonComesWithTheServicesWordAndStays) {
  EXPECT_FALSE(shown("Tourneys"));
  offerTourneys("2 events live");
  offerTourneys("");
  enter(LOCAL_MULTIPLAYER_SELECTION);
  enter(MAIN_SCREEN);
  EXPECT_EQ(text("Tourneys/Text"), "2 events live");
  press("Tourneys");
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::LOADING);

  // With an alert already up, the click must not replace it by the loading state. Entering the
  // main screen then clears the alert, so that the next dialog can show.
  navigator().SetAlertScreenState(AlertScreenState::ALERT);
  menu().CashTourneyBtnClick();
  EXPECT_EQ(navigator().GetAlertScreenState(), AlertScreenState::ALERT);
  enter(MAIN_SCREEN);
  press("Messages");
  EXPECT_EQ(closeDialog(), "NO NOTIFICATION") << "no alert is left for dialogs to wait behind";
}

TEST_F(LobbyTest, BothLobbiesFollowThePlayersMoney) {
  pushMoney(24500);
  // The label runs up to the new amount, so right after the push it must still differ. A second
  // later 24500 reads "24.5k", while 900 further down is written out in full.
  EXPECT_NE(menu().PlayerChips->text, "24.5k") << "it counts up";
  pass(1);
  EXPECT_EQ(menu().PlayerChips->text, "24.5k");
  EXPECT_FALSE(menu().PlayerLevel || menu().PlayerDiamonds);
  press("PlayOnline");
  EXPECT_EQ(online().PlayerLevel->text, "Lv. 12");
  EXPECT_FLOAT_EQ(online().PlayerProgress->fill(), 0.45f);
  EXPECT_EQ(online().PlayerChips->text, "24.5k");
  pass(1.3f);
  pushMoney(900, {"200"}, "200");
  pass(1);
  EXPECT_EQ(online().PlayerChips->text, "900");
  EXPECT_EQ(text("DefaultBet"), "200");
}

TEST_F(LobbyTest, TheRulesComeInOneAfterAnotherAndActOnlyWhenAllStand) {
  pushMoney(1000);
  navigator().OpenMultiplayerScreen();
  const MultiPLayerScreen::Slide cards[] = {online().LeftGameObj, online().CenterGameObj,
                                            online().RightGameObj};
  // The cards arrive one by one: none after 0.1 seconds, then one more with each further 0.28.
  // Even when the third is active it is still moving, so a click must have no effect in any round.
  for (int come = 0; come <= 3; ++come) {
    pass(come == 0 ? 0.1f : 0.28f);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(cards[i].part->active(), i < come) << come;
    online().OnPlayWithFreeStyleClicked();
    ASSERT_EQ(screen(), MULTI_PLAYER);
  }
  // Leaving in the middle of the movement must not strand a card: after the return each one stands
  // at its target and can be pressed.
  enter(MAIN_SCREEN);  // while the last one is on its way
  enter(MULTI_PLAYER);
  for (const auto& card : cards) EXPECT_EQ(card.part->localPosition(), card.to->localPosition());
  press("Play Free style");
  EXPECT_EQ(screen(), MATCH_MAKING_SCREEN);
}

TEST_F(LobbyTest, EachRuleSetLooksForAnybodyAtTheDefaultBet) {
  AppSettings::AddOrUpdateValue<int>(AppData::PLAY_WITH_WORLD_CLICKED_FIRST_TIME, 0);
  pushMoney(1000);
  for (const RuleSet& rules : ruleSets) {
    enter(MULTI_PLAYER);
    // Leftovers of an earlier challenge are planted in the set-up. Starting a game with anybody
    // must replace the bet of 1 by the default of 500 and clear the friend flag.
    setUp().IsChallengeFriend = true;
    setUp().BetAmount = 1;
    press("Play " + titleOf(rules));
    EXPECT_EQ(timesTold("Start_Multiplayer_Game " + std::string(rules.word)), 1);
    EXPECT_EQ(setUp().BetAmount, 500);
    EXPECT_FALSE(setUp().IsChallengeFriend);
  }
  // Three screens of play, one per rule set, still report the first click only once, as the stored
  // value was reset before the loop.
  EXPECT_EQ(timesTold("Play_With_World_First_Click "), 1);
}

TEST_F(LobbyTest, TwoPlayersChooseTheirRulesAndBothNeedAName) {
  // The names are static and may remain from an earlier game. Cleared, they let the first field
  // fall back to the user's own name.
  LocalMultiplayerScreen::player_1_Name = LocalMultiplayerScreen::player_2_Name = "";
  enter(LOCAL_MULTIPLAYER_SELECTION);
  for (const RuleSet& rules : ruleSets) {
    press("Play " + titleOf(rules));
    ASSERT_EQ(screen(), LOCAL_MULTIPLAYER);
    EXPECT_EQ(shown("ColourMarks"), !rules.byColour);
    press("Back");
    pass(1.3f);
  }
  press("Play Pot the queen");
  const auto names = findObject("LocalMultiplayer")->get<LocalMultiplayerScreen>();
  EXPECT_EQ(names->player1Input->value(), shownUser()->FriendName());
  // With both fields empty, "Start" complains about player 1 first. The loop then fills that
  // field, so the second press complains about player 2. A single space is enough to count as a
  // name.
  names->player1Input->setValue("");
  for (const auto& [who, field] :
       {std::pair{"Player 1", names->player1Input}, {"Player 2", names->player2Input}}) {
    press("Start");
    EXPECT_EQ(closeDialog(), "Error");
    EXPECT_EQ(dialogText, "Please enter " + std::string(who) + " name to play the game.");
    field->setValue(" ");
  }
  // The shared state is overwritten after the choice was made, and the game must still start with
  // the rules picked on the screen before.
  setUp().MultiplayerState = MultiPlayerScreenState::FREESTYLE;  // as the service's defaults do at a login
  press("Start");
  EXPECT_EQ(timesTold("Start_Local_Multiplayer_Game POT_THE_QUEEN"), 1);
}
