/*
 * Moves the game from screen to screen and turns the back key into the right way out of each. A
 * request goes through switchScreen, which replaces aliases, refuses or redirects, and then hands
 * the target's row to enter; that records where the player came from, sets the network rule and
 * the board, and reports the change last. Back presses are read in onFrame, which answers an open
 * dialog first and otherwise calls the back function of the current row. The constructor sets
 * MainApplication::screenSwitcher, so showLoading and hideLoading may be called only after it.
 */
#include "shell/ScreenSwitcherScript.h"

#include "app/MainApp.h"
#include "board/handScript.h"
#include "engine/Input.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "scene/GamePLayUIGoverner.h"
#include "scene/InGameUIGoverner.h"
#include "scene/MatchMakingScriptNew.h"
#include "scene/MultiPLayerIngameUIGovernor.h"
#include "scene/SinglePLayerUIGovernor.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "store/StoreGovernor.h"

namespace carrom {
namespace {

using enum screenItendifier;

constexpr float kBackPause = 0.3f;     // seconds in which a second press of the back key doesn't count
constexpr float kSearchAlone = 20.0f;  // seconds after which one may play while the search goes on

// The store's front page is left out on purpose: switchScreen has already returned when the store
// is asked for from there.
bool isStorePage(screenItendifier screen) {
  return screen == STORE_SCREEN_V2_BUY_CHIPS || screen == STORE_SCREEN_V2_BUY_DIAMONDS ||
         screen == STORE_SCREEN_V2_BUY_STRIKER;
}
bool isHub(screenItendifier screen) {
  return screen == MAIN_SCREEN || screen == ONE_PLAYER_CAMPAIGN || screen == MULTI_PLAYER;
}

}  // namespace

// With nothing stored the tutorial counts as ended; only a stored 0 sends the player to it.
bool tutorialEnded() { return AppSettings::GetValueOrDefault<int>("TutorialEnd", 1) != 0; }

// The panel gets the same empty text here and in hideLoading, so the alert state set just before
// is what tells the two apart. An ALERT outranks loading, and neither function touches it.
void showLoading() {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  if (navigator.GetAlertScreenState() == AlertScreenState::ALERT) return;
  navigator.SetAlertScreenState(AlertScreenState::LOADING);
  navigator.SetLoadingPanel("");
}
void hideLoading() {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  if (navigator.GetAlertScreenState() == AlertScreenState::ALERT) return;
  navigator.SetAlertScreenState(AlertScreenState::NONE);
  navigator.SetLoadingPanel("");
}
bool connected() {
  return MainApp::m_mainApp && Platform::get().phone.online() && MainApp::m_mainApp->IsLoggedIn();
}
// Unlike connected, which only answers, this also tells the player that the phone is offline, and
// it doesn't ask for a login.
bool online() {
  if (Platform::get().phone.online()) return true;
  if (const auto dialogs = MainApplication::screenSwitcher->getDialogManagerScript)
    dialogs->showNoNetworkAvaialbeDialog();
  return false;
}

ScreenSwitcherScript::ScreenSwitcherScript() { MainApplication::screenSwitcher = this; }

void ScreenSwitcherScript::onStart() {
  setTargetFrameRate(60);
  if (tutorialEnded()) return;
  AppSettings::AddOrUpdateValue<int>("FirstTime", 1);
  SwitchOnBoarding();
}

// --- From screen to screen

bool ScreenSwitcherScript::refuses(screenItendifier screen) const {
  // The lobby needs a network and a login, while the local screens need only the core object, so
  // they still open offline.
  if (screen == MULTI_PLAYER) return !connected();
  return (screen == LOCAL_MULTIPLAYER || screen == LOCAL_MULTIPLAYER_SELECTION) && !MainApp::m_mainApp;
}

void ScreenSwitcherScript::switchScreen(screenItendifier screen) {
  if (screen == GAMEMODE_SCREEN) screen = MULTI_PLAYER;
  if (screen == BET_INVITE_SCREEN) screen = BET_SCREEN;
  const ScreenRow& row = rowOf(screen);
  if (refuses(screen)) {
    // A refused local screen is dropped in silence. A refused lobby is explained by the dialog,
    // and a player on the profile is first taken to MAIN_SCREEN, which is never refused, so the
    // nested call ends.
    if (screen != MULTI_PLAYER) return;
    if (currentScreen == PROFILE_SCREEN) switchScreen(MAIN_SCREEN);
    if (getDialogManagerScript) getDialogManagerScript->showNoNetworkAvaialbeDialog();
    return;
  }
  if (screen == STORE_SCREEN_V2 && currentScreen == STORE_SCREEN_V2) return;
  if ((screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN || screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY) &&
      !tutorialEnded()) {
    Platform::get().analytics->event("Tutorial_Start");
    AppSettings::AddOrUpdateValue<int>("FirstTime", 1);
    return switchScreen(ONBOARDING_SCREEN);
  }
  if (screen == PROFILE_SCREEN) {  // it always leads back to a hub
    // The profile's row leaves previousScreen as it is, so it must be right before enter runs.
    // From MULTI_PLAYER it becomes MULTI_PLAYER, and the back key leads there.
    if (isHub(currentScreen))
      previousScreen = previousScreenForPlayerProfile = currentScreen;
    else
      switchScreen(previousScreenForPlayerProfile);
  }
  // Coming back from a page of the store must not overwrite the way out. From MAIN_SCREEN to the
  // store, on to STORE_SCREEN_V2_BUY_CHIPS and back, the value stays MAIN_SCREEN, and the next
  // press leaves the store for it.
  if (screen == STORE_SCREEN_V2 && !isStorePage(currentScreen))
    StoreGovernor::PreviousScreenBeforeStore = currentScreen;
  enter(row);
}

void ScreenSwitcherScript::enter(const ScreenRow& row) {
  // The row's function reads currentScreen and previousScreen, so it must run before either is
  // overwritten; fromLevel is taken early for the same reason.
  const auto before = row.previous(*this);
  const bool fromLevel = currentScreen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN;
  currentScreen = row.screen;
  previousScreen = before;
  if (const auto shell = MainApplication::mApp; shell && row.net != ScreenRow::kAsBefore) {
    // Without a core this is false, and a kUnlessLocal screen then requires the network.
    // MATCH_MAKING_SCREEN drops the requirement only when bIsLocalServer is set.
    const bool local = MainApp::m_mainApp && MainApp::m_mainApp->bIsLocalServer;
    shell->setNetworkRequired(row.net == ScreenRow::kOnline ||
                              (row.net == ScreenRow::kUnlessLocal && !local));
  }
  if (row.board == ScreenRow::kDestroy && gameManagerScript) gameManagerScript->DestroyCarromBoard();
  if (row.board == ScreenRow::kPlay && gameManagerScript) {
    gameManagerScript->gameTypeEnum = row.game;
    if (row.game == GameManager::PRACTICE_MODE) GameManager::isFreestyle = true;
    // GAMEPLAY_SCREEN is in none of these cases: it keeps the isRejoin that launchGame wrote
    // before the switch.
    if (row.game == GameManager::PRACTICE_MODE || row.game == GameManager::ONE_PLAYER_CAMPAIGN)
      gameManagerScript->isRejoin = false;
    if (row.game == GameManager::CASH_TOURNEY_CAMPAIGN) gameManagerScript->isRejoin = true;
    if (row.screen == GAMEPLAY_SCREEN) AppSettings::AddOrUpdateValue<int>("FirstTime", 1);
    if (row.screen == GAMEPLAY_SCREEN && fromLevel) {  // the level must have left the board first
      gameDirector->setActive(false);
      start(openBoardLater());
    } else {
      gameDirector->setActive(true);
    }
    // Runs in both cases, so after a level the board is set while the director is still off;
    // openBoardLater turns it on two frame ends later.
    gameManagerScript->SetCarromBoard();
  }
  OnScreenChange(row.screen);
}

Sequence ScreenSwitcherScript::openBoardLater() {
  co_await frameEnd();
  co_await frameEnd();
  gameDirector->setActive(true);
}

void ScreenSwitcherScript::leaveTo(screenItendifier screen) {
  const auto target = screen == GAMEMODE_SCREEN ? MULTI_PLAYER : screen;
  // Asked before any move, since a refused target must still get the player off the current
  // screen. Offline, with MULTI_PLAYER as the target, MAIN_SCREEN is entered first and the second
  // switch only brings up the dialog; a refused local screen ends at MAIN_SCREEN without a word.
  const bool refused = refuses(target);
  if (refused) switchScreen(MAIN_SCREEN);
  if (!refused || target == MULTI_PLAYER) switchScreen(target);  // says why
}

void ScreenSwitcherScript::onEventScreenBackPressed() { leaveTo(previousScreen); }

// --- The way into a game

void ScreenSwitcherScript::playWorld(MultiPlayerScreenState rules, std::int64_t bet) {
  // The result is dereferenced at once, so rules must be a state that has a rule set. The choice
  // is logged before the checks below, so the log also counts choices that don't lead to a table.
  const RuleSet& rule = *findRuleSet(&RuleSet::screenState, rules);
  if (gameManagerScript && gameManagerScript->isLocalMultiplayer) {
    Platform::get().analytics->event("offline_" + std::string(rule.word) + "_selected");
  } else {
    const std::string shown = DialogManagerUI::isDialogShown ? " True" : " False";
    const std::string name = rules == MultiPlayerScreenState::BLACK_AND_WHITE ? "BlackAndWhite"
                             : rules == MultiPlayerScreenState::FREESTYLE     ? "Freestyle" + shown
                                                                              : "potthequeen" + shown;
    Platform::get().analytics->event("GameMode_Menu", {{"Sub_Menu", name}});
  }
  if (DialogManagerUI::isDialogShown) return;
  const auto core = MainApp::m_mainApp;
  if (!core || !Platform::get().phone.online()) {
    switchScreen(MAIN_SCREEN);
    getDialogManagerScript->showNoNetworkAvaialbeDialog();
    return;
  }
  // Holding exactly the minimum isn't enough: with MinBetValue at 500, 500 chips are turned away
  // and 501 pass. The bet itself isn't compared here.
  if (core->chips() <= AppSettings::Instance().MinBetValue) {
    switchScreen(MAIN_SCREEN);
    if (core->IsLoggedIn()) getDialogManagerScript->showRunOutOfChips();
    return;
  }
  if (!tutorialEnded()) {
    AppSettings::AddOrUpdateValue<int>("FirstTime", rule.byColour ? 2 : 1);
    return switchScreen(ONBOARDING_SCREEN);
  }
  // Set before the table is joined. The matchmaking screen is then entered at once without an
  // opponent, which also starts the count towards kSearchAlone.
  GameManager::isFreestyle = !rule.byColour;
  core->joinTable(bet, std::string(rule.word), "", false);
  onOpponentFound(false);
}

void ScreenSwitcherScript::OpenGamePlayOnePLayerCampaign(int, SinglePlayerCampaignGameType,
                                                         Handle<SinglePlayerCampaignInfoData> Data) {
  singlePlayerCampaignInfoRecievedFromUI = std::move(Data);
  switchScreen(ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN);
}
void ScreenSwitcherScript::OpenCashTourneyGamePlayCampaign(CashTourneyCampaignGameType Mode,
                                                           Handle<Tourney> data) {
  DataReceived = std::move(data);
  // data has been moved from, so the mode is written through DataReceived, which must not be null.
  // Both come before the switch because enter sets up the board within that call.
  DataReceived->modeType = Mode;
  switchScreen(CASH_TOURNEY_CAMPAIGN_GAME_PLAY);
}

void ScreenSwitcherScript::onOpponentFound(bool oppFound) {
  IsOppFound_ = oppFound;
  switchScreen(MATCH_MAKING_SCREEN);
}

void ScreenSwitcherScript::OnMatchMakingFinished() {
  IsOppFound_ = false;
  launchGame(false);
}

void ScreenSwitcherScript::launchGame(bool isRejoin) {
  // Must come before the switch, as enter sets up the board within it. When the board is already
  // shown, a rejoin only resyncs it, and a plain launch does nothing beyond this line.
  if (gameManagerScript) gameManagerScript->isRejoin = isRejoin;
  if (currentScreen != GAMEPLAY_SCREEN) {
    if (MainApplication::mApp) MainApplication::mApp->isGamePlaying = true;
    switchScreen(GAMEPLAY_SCREEN);
  } else if (isRejoin && gameManagerScript) {
    gameManagerScript->setReSyncGame();
  }
}

void ScreenSwitcherScript::LeaveTable() {
  if (const auto core = MainApp::m_mainApp; core && !core->m_tableId.empty())
    core->leaveTable(core->m_tableId);
}

// --- The back key

void ScreenSwitcherScript::onFrame() {
  if (currentScreen == MATCH_MAKING_SCREEN && !IsOppFound_) {
    TimerMatchMaking_ += frameTime();
    // The switch changes currentScreen, so the next frame takes the other branch and resets the
    // timer; the move isn't repeated.
    if (TimerMatchMaking_ > kSearchAlone) switchScreen(SEARCH_OPPONENT_MODE_SCREEN);
  } else {
    TimerMatchMaking_ = 0;
  }
  backTimer_ += unscaledFrameTime();  // a paused game can be left, too
  // Only a press that counts restarts the pause. After one at 0 s, a press at 0.2 s is dropped and
  // one at 0.4 s counts, because the dropped press didn't reset the timer.
  if (!backPressed() || backTimer_ <= kBackPause) return;
  backTimer_ = 0;
  if (DialogManagerUI::isDialogShown)
    getDialogManagerScript->OnOkClicked(false);
  else
    rowOf(currentScreen).back(*this);
}

void ScreenSwitcherScript::quitGame() { Engine::get().quit(); }

void ScreenSwitcherScript::ShowGameLeaveWarningDialogInScreenSwitcher() {
  getDialogManagerScript->showQuitDialog("Quit Game", "Sure you want to quit.");
}

// Takes an open question whether to quit away, or asks it.
void ScreenSwitcherScript::answerQuitDialog() {
  if (DialogManagerUI::isDialogShown) return;
  if (getDialogManagerScript->isCurrentDialog(DialogManagerUI::dialogType::QUIT_DIALOG))
    getDialogManagerScript->OnOkClicked(false);
  else
    ShowGameLeaveWarningDialogInScreenSwitcher();
}

void ScreenSwitcherScript::backPressedMatchMakingScreen() {
  const auto core = MainApp::m_mainApp;
  // Without a table there is nothing to cancel, and the press is dropped. Once an opponent is
  // found, leaving needs the player's consent.
  if (!core || core->m_tableId.empty()) return;
  if (IsOppFound_)
    ShowGameLeaveWarningDialogInScreenSwitcher();
  else
    core->CancelMatchMaking(core->m_tableId);  // the answer leaves the screen
}

void ScreenSwitcherScript::backPressedRematchScreen() {
  if (const auto screen = MatchMakingScriptNew::m_MatchMakingScriptNew) screen->OnBackPressed();
}

void ScreenSwitcherScript::onBackPressedGamePlayScreen() {
  const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  if (DialogManagerUI::isDialogShown) return;
  if (hud && hud->ProfileScreen && hud->ProfileScreen->active())
    hud->OnCrossprofileClicked();
  else
    answerQuitDialog();
}

void ScreenSwitcherScript::onBackPressedOnePlayerCampaignScreen() {
  const auto hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  const auto screens = InGameUIGoverner::m_InGameUIGoverner;
  // With the pause screen open, back means resume and no question is asked; otherwise the level is
  // paused before the quit dialog comes up.
  if (const auto pause = screens ? screens->ReturnPauseScreen() : Ref<Object>();
      hud && pause && pause->active())
    return hud->ResumeGame();
  if (hud) hud->PauseGame();
  answerQuitDialog();
}

void ScreenSwitcherScript::onBackPressedCashTourneyScreen() { answerQuitDialog(); }

// --- What lies over the screens, board and HUD

void ScreenSwitcherScript::SetLoadingPanel(const std::string& text) {
  if (const auto canvas = CanvasScript::m_CanvasScript)
    canvas->SetLoadingPanel(text.empty() ? "Loading" : text);
}

void ScreenSwitcherScript::SetPowerStrikerAndOppHUD(bool setPowerStriker) {
  const bool match = currentScreen == GAMEPLAY_SCREEN;
  if (!match && rowOf(currentScreen).board != ScreenRow::kPlay) return;
  if (const auto root = GamePLayUIGoverner::m_GamePLayUIGoverner) {
    // In a match the slider stays hidden while the highlighter is on, even when asked for. Other
    // modes skip that test, and hiding is always granted.
    const bool refused = match && setPowerStriker && gameManagerScript->handScriptRef->GetIsHighlighterOn();
    root->SetPowerStriker(setPowerStriker && !refused, false);
  }
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor; match && hud)
    hud->SetOpponetScoreBoard(!isMyTurn_);
}

void ScreenSwitcherScript::UpdateMultiplayerScore(int myScore, int opponentScore) {
  const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  if (!hud) return;
  hud->MyScoreUpdate(GameManager::isFreestyle, myScore);
  hud->OppScoreUpdate(GameManager::isFreestyle, opponentScore);
}

bool ScreenSwitcherScript::ShowAdAfterSinglePlayer() {
  const auto core = MainApp::m_mainApp;
  // The result says whether an ad was asked for, not whether one was shown.
  if (!core || !core->gameFeatureAllowed) return false;
  Platform::get().ads->show(Ads::Kind::kInterstitial, "Game_Over");
  return true;
}

}  // namespace carrom
