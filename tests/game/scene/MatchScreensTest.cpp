#include "board/handScript.h"
#include "game/MadeUpTable.h"
#include "game/WholeGame.h"
#include "match/CarromGame.h"
#include "records/AppSettings.h"
#include "scene/GameManager.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "scene/versus/LocalMultiplayerScreen.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/OutGameParent.h"

using namespace carrom;
using enum screenItendifier;

namespace {

class MatchScreensTest : public WholeGame {
 protected:
  static GamePLayUIGoverner& hud() { return *GamePLayUIGoverner::m_GamePLayUIGoverner; }
  static MultiPLayerIngameUIGovernor& match() {
    return *MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  }
  static bool mayShoot() {
    return hud().object().active() && hud().ReturnSliderState() == GamePLayUIGoverner::SliderStateEnum::ON;
  }

  void begin(MultiPlayerScreenState rules) {
    OutGameParent::m_OutGameParent->MultiplayerState = rules;
    LocalMultiplayerScreen::player_1_Name = "Ann";
    LocalMultiplayerScreen::player_2_Name = "Ben";
    navigator().SwitchToLocalMultiplayer();
    pass(0.5f);
    press("Start");
    waitForShot();
  }
  void waitForShot() {
    waitUntil([] {
      return navigator().currentScreen == GAMEPLAY_SCREEN && GamePLayUIGoverner::m_GamePLayUIGoverner;
    });
    waitUntil(mayShoot);
  }
  void pot(const std::vector<int>& pieces) {
    MainApp::m_mainApp->getAppDelegate().sendStrikerShot("", pieces, CarromenState::NO_STATE, 1, {}, 0, false,
                                                         {}, false);
    pass(0.2f);
  }
  // With eight white pieces potted.
  void win() {
    pot({19});
    pot({9});
    waitUntil([] { return navigator().currentScreen == REMATCH_SCREEN; });
    pass(0.5f);
  }
  static int pieces(const char* panel) {
    int count = 0;
    engine::findObject(panel, true)->visit([&](const Object& object) {
      count += object.name == "Piece" && object.activeSelf();
    });
    return count;
  }
};

}  // namespace

TEST_F(MatchScreensTest, TwoPeopleOnOneDevicePlayAMatchAndAnother) {
  LocalMultiplayerScreen::player_1_Name = "Ann";
  LocalMultiplayerScreen::player_2_Name = "";
  navigator().SwitchToLocalMultiplayer();
  pass(0.5f);
  press("Start");
  pass(0.5f);
  EXPECT_TRUE(shown("Dialogs") && DialogManagerUI::isDialogShown) << "one has no name";
  navigator().getDialogManagerScript->OnOkClicked(true);
  pass(0.5f);

  begin(MultiPlayerScreenState::BLACK_AND_WHITE);
  EXPECT_EQ(findObject("BaseImage")->descendant("Name")->get<Text>()->text, "Ann");
  EXPECT_EQ(text("NameOfMode"), "BLACK AND WHITE");
  EXPECT_FALSE(shown("BaseImageOpp")) << "the slider of the other player stands there";
  pot({1, 2, 3, 12});
  EXPECT_EQ(pieces("BaseImage"), 3);
  EXPECT_EQ(pieces("BaseImageOpp"), 1);
  pot({});
  waitForShot();
  EXPECT_TRUE(shown("BaseImageOpp"));
  EXPECT_FALSE(shown("BaseImage"));

  pot({});
  pot({4, 5, 6, 7, 8});
  win();
  EXPECT_TRUE(MatchMakingScriptNew::m_MatchMakingScriptNew->me.winner->active());
  EXPECT_EQ(MatchMakingScriptNew::m_MatchMakingScriptNew->me.score->text, "10 pieces");
  EXPECT_FALSE(shown("BottomRematch")) << "nobody has to be asked";

  press("PlayAgain");
  waitForShot();
  EXPECT_EQ(pieces("BaseImage"), 0);
  EXPECT_EQ(findObject("BaseImage")->descendant("Name")->get<Text>()->text, "Ann");

  pot({1, 2, 3, 4, 5, 6, 7, 8});
  win();
  press("Back");
  pass(1);
  EXPECT_EQ(navigator().currentScreen, LOCAL_MULTIPLAYER);
  EXPECT_EQ(CarromGame::getInstance(), nullptr);
  EXPECT_EQ(LocalMultiplayerScreen::player_2_Name, "Ben") << "the names stay for the next match";
}

TEST_F(MatchScreensTest, TheResultOfPotTheQueenHasThePointsAndSaysWhatWins) {
  begin(MultiPlayerScreenState::POT_THE_QUEEN);
  win();
  const MatchMakingScriptNew& result = *MatchMakingScriptNew::m_MatchMakingScriptNew;
  EXPECT_EQ(result.me.score->text, "70 points");
  EXPECT_EQ(result.opponent.score->text, "0 points");
  EXPECT_TRUE(result.wonGoal->object().active() && result.wonGoal->text.starts_with("Pocket the queen"));
}

TEST_F(MatchScreensTest, AnOnlineOpponentIsShownDuringTheirTurnAndMayBeAskedForAnotherMatch) {
  AppDelegate& service = MainApp::m_mainApp->getAppDelegate();
  const std::string me = MadeUpTable::me(), bob = MadeUpTable::kBob;
  MadeUpTable::seat({me, bob}, "blackandwhite");
  const auto takesTurn = [&](const std::string& player, int number) {
    MadeUpTable::giveTurn(player, number);
    pass(1);
  };
  waitUntil([] { return shown("BaseImage"); });
  takesTurn(me, 1);
  waitForShot();
  EXPECT_FALSE(shown("BaseImageOpp"));
  takesTurn(bob, 2);
  EXPECT_TRUE(shown("BaseImageOpp"));
  EXPECT_TRUE(shown("BaseImage"));

  WinnerReceivedStruct winner;
  winner.winnerJid = me;
  service.OnWinnerReceived(MadeUpTable::kId, winner);
  pass(4);
  MatchMakingScriptNew& screen = *MatchMakingScriptNew::m_MatchMakingScriptNew;
  EXPECT_EQ(screen.me.bet->text, "1000") << "the pot";
  press("Rematch");
  EXPECT_TRUE(shown("BottomWaitingForOppResponce"));
  screen.DisableRematchButton();
  pass(0.5f);
  press("AnotherOpponent");
  EXPECT_EQ(navigator().currentScreen, PROMOTION_SCREEN);
}

TEST_F(MatchScreensTest, TheMenuHidesThePowerSliderWhileItIsOpen) {
  begin(MultiPlayerScreenState::FREESTYLE);
  const auto openAndClose = [&] {
    press("MenuButton");
    pass(0.4f);
    EXPECT_FALSE(shown("PowerStriker"));
    press("Beside");
    pass(0.4f);
    EXPECT_FALSE(shown("IngameMenuOpen"));
  };
  openAndClose();
  EXPECT_TRUE(shown("PowerStriker"));

  press("MenuButton");
  pass(0.4f);
  navigator().SetPowerStrikerAndOppHUD(false);  // the turn ends meanwhile
  press("CloseMenu");
  pass(0.4f);
  EXPECT_FALSE(shown("PowerStriker"));
}

TEST_F(MatchScreensTest, TheMatchIsDecidedWhereItsRulesSaySo) {
  const struct {
    MultiPlayerScreenState rules;
    int score;
    bool decided;
  } cases[] = {{MultiPlayerScreenState::FREESTYLE, 155, false},
               {MultiPlayerScreenState::FREESTYLE, 160, true},
               {MultiPlayerScreenState::POT_THE_QUEEN, 170, false},
               {MultiPlayerScreenState::BLACK_AND_WHITE, 8, false},
               {MultiPlayerScreenState::BLACK_AND_WHITE, 9, true}};
  begin(MultiPlayerScreenState::FREESTYLE);
  for (const auto& [rules, score, decided] : cases) {
    const RuleSet& rule = *findRuleSet(&RuleSet::screenState, rules);
    GameManager::gameMode = rule.word;
    match().deActieWinOverlLay();
    match().OppScoreUpdate(!rule.byColour, score);
    EXPECT_EQ(match().winOverlay->active(), decided) << rule.word << ' ' << score;
  }
}

TEST_F(MatchScreensTest, ALineOfChatStaysForFourSeconds) {
  begin(MultiPlayerScreenState::FREESTYLE);
  match().createChatMessage("first");
  pass(3);
  match().createChatMessage("second");
  pass(3);
  ASSERT_TRUE(shown("chatMessage")) << "the second one has its own time";
  EXPECT_EQ(text("chatMessage"), "second");
  pass(1.2f);
  EXPECT_FALSE(shown("chatMessage"));
}

// The table may tell of itself several times meanwhile.
TEST_F(MatchScreensTest, BothPlayersAreShownOnceAndThenTheGameBegins) {
  MainApp::m_mainApp->StartLocalGame("Ann", "Ben", MultiPlayerScreenState::FREESTYLE);
  waitUntil([] { return navigator().currentScreen == MATCH_MAKING_SCREEN; });
  pass(2);
  MatchMakingScriptNew::m_MatchMakingScriptNew->OpponentFound();
  int launched = 0;
  const auto listening = navigator().OnScreenChange.listen(
      [&](screenItendifier screen) { launched += screen == GAMEPLAY_SCREEN; });
  pass(2.5f);
  EXPECT_EQ(launched, 1) << "the first turn doesn't wait";
  pass(5);
  EXPECT_EQ(launched, 1);
}
