/*
 * Runs the navigation of the game: a request names a screen, switchScreen checks and redirects it,
 * and enter makes it the current one. What a screen needs, where it leads back to and what the
 * back key does there come from its row in the table behind rowOf. Going back takes leaveTo, which
 * unwinds the trail of earlier visits so that a screen keeps the way back it had. The board is
 * torn down or set up before OnScreenChange fires. onFrame drives the matchmaking timeout and the
 * back key, which goes to the layers on top before the screen gets it.
 */
#include "shell/navigation/ScreenSwitcherScript.h"

#include <algorithm>
#include <filesystem>

#include "app/MainApp.h"
#include "base/Log.h"
#include "base/Text.h"
#include "board/handScript.h"
#include "campaign/levels/XMLHelper.h"
#include "campaign/tutorial/OnBoardingNew.h"
#include "campaign/tutorial/OnBoardingUIScript.h"
#include "engine/system/Input.h"
#include "integrations/AdManager.h"
#include "integrations/WebViewManager.h"
#include "platform/DeviceSheet.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "records/TimeHelper.h"
#include "scene/CanvasScript.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "store/items/StoreManager.h"
#include "store/shop/StoreGovernor.h"
#include "store/wheel/SpinWheel.h"
#include "tourney/play/CashTourneyUI.h"

namespace carrom {
namespace {

using enum screenItendifier;

constexpr float kBackPause = 0.3f;     // seconds in which a second press of the back key doesn't count
constexpr float kSearchAlone = 20.0f;  // seconds after which one may play while the search goes on

struct StoreManagerOwner : Component {
  StoreManager manager;
};

bool isHub(screenItendifier screen) {
  return screen == MAIN_SCREEN || screen == ONE_PLAYER_CAMPAIGN || screen == MULTI_PLAYER;
}

// An alert outranks the other states: while it is up the call changes nothing, so code that ends
// its wait can't wipe the message. Otherwise the state is set first, as the panel is shown by it,
// and the empty text becomes "Loading" in SetLoadingPanel.
void showOverlay(AlertScreenState state) {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  if (navigator.GetAlertScreenState() == AlertScreenState::ALERT) return;
  navigator.SetAlertScreenState(state);
  navigator.SetLoadingPanel("");
}

}  // namespace

bool tutorialEnded() { return AppSettings::GetValueOrDefault<int>("TutorialEnd", 0) != 0; }

void showLoading() { showOverlay(AlertScreenState::LOADING); }
void hideLoading() { showOverlay(AlertScreenState::NONE); }

bool connected() {
  return MainApp::m_mainApp && Platform::get().phone.online() && MainApp::m_mainApp->IsLoggedIn();
}
bool online() {
  if (Platform::get().phone.online()) return true;
  if (const auto dialogs = MainApplication::screenSwitcher->getDialogManagerScript)
    dialogs->showNoNetworkAvaialbeDialog();
  return false;
}

ScreenSwitcherScript::ScreenSwitcherScript() { MainApplication::screenSwitcher = this; }

void ScreenSwitcherScript::onCreate() {
  // Moves the guest id out of the old setting without its prefix, so "guest_42" is handed over as
  // "42". The cut is limited to the length, since substr throws when it starts beyond the end.
  // Clearing the setting keeps the block from running again.
  if (auto& old = AppSettings::Instance().GuestIdOLD; !old().empty()) {
    constexpr std::size_t kPrefix = 6;  // "guest_"
    DeviceHelper::SetiOSDeviceIDInKeyChainDeviceHelper(old().substr(std::min(kPrefix, old().size())));
    old = "";
  }
  if (Input* input = Engine::get().find<Input>()) input->multiTouch = false;
  std::error_code ignored;  // pictures that stay do no harm
  std::filesystem::remove_all(AppData::OPPONENT_AVATAR_DIRECTORY(), ignored);
}

void ScreenSwitcherScript::onStart() {
  setTargetFrameRate(60);
  if (!tutorialEnded()) startTutorial();
  object().add<StoreManagerOwner>();
}

// --- From screen to screen

bool ScreenSwitcherScript::refuses(screenItendifier screen) const {
  switch (screen) {
    case MULTI_PLAYER:
      return !connected();
    case ONE_PLAYER_CAMPAIGN:
      return XMLHelper::isParsingInProgress;
    case LOCAL_MULTIPLAYER:
    case LOCAL_MULTIPLAYER_SELECTION:
      return !MainApp::m_mainApp;
    default:
      return false;
  }
}

void ScreenSwitcherScript::switchScreen(screenItendifier screen) {
  // The cast turns a negative value into a huge one, so a single comparison rejects both ends of
  // the range before the table is indexed.
  if (static_cast<unsigned>(screen) >= kScreens) return;
  if (refuses(screen)) {
    // The campaign and the local game are refused silently. Only the lobby gives a reason, and
    // from the profile it moves to the main screen first, so that the dialog appears there.
    if (screen != MULTI_PLAYER) return;
    if (currentScreen == PROFILE_SCREEN) switchScreen(MAIN_SCREEN);
    if (getDialogManagerScript) getDialogManagerScript->showNoNetworkAvaialbeDialog();
    return;
  }
  // The aliases are resolved after the refusal test, so GAMEMODE_SCREEN reaches the lobby without
  // the connection that MULTI_PLAYER asks for. Resolved earlier, it would be refused offline.
  if (screen == GAMEMODE_SCREEN) screen = MULTI_PLAYER;
  if (screen == BET_INVITE_SCREEN) screen = BET_SCREEN;
  if (screen == STORE_SCREEN_V2 && currentScreen == STORE_SCREEN_V2) return;
  const bool isLevel =
      screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN || screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY;
  if (isLevel && !tutorialEnded()) return startTutorial();
  if (screen == PROFILE_SCREEN) {  // it always leads back to a hub
    // The promotions lie over the lobby, so a profile opened from there counts as opened from
    // MULTI_PLAYER. From any other screen that is no hub, leaveTo first returns to the hub
    // remembered last, and only then is the profile entered.
    const auto from = currentScreen == PROMOTION_SCREEN ? MULTI_PLAYER : currentScreen;
    if (isHub(from))
      previousScreen = previousScreenForPlayerProfile = from;
    else
      leaveTo(previousScreenForPlayerProfile);
  }
  // Remembers the way out of the store only on entry from outside. Moves between its pages must
  // not overwrite it, as beforeStore reads it for them.
  if (isStoreScreen(screen) && !isStoreScreen(currentScreen))
    StoreGovernor::PreviousScreenBeforeStore = currentScreen;
  // The way back is worked out before enter runs, because the functions in the table read
  // currentScreen and previousScreen, which enter overwrites.
  enter({screen, rowOf(screen).previous(*this)});
}

void ScreenSwitcherScript::leaveTo(screenItendifier screen) {
  // A goal that refuses must not keep the player on the screen they are leaving, so the main
  // screen is entered first. The second call is refused again and shows the dialog if the goal is
  // the lobby.
  if (refuses(screen)) {
    switchScreen(MAIN_SCREEN);
    return switchScreen(screen);  // says why
  }
  // Entered anew, a screen would lead back to the one that is left now, and the two to each other for ever.
  if (!trail_.empty() && trail_.back().screen == currentScreen) trail_.pop_back();
  // One that was skipped on the way here, as the store by a link to its page, leaves the trail as it is.
  if (std::ranges::count(trail_, screen, &Visit::screen) == 0) return switchScreen(screen);
  while (trail_.back().screen != screen) trail_.pop_back();
  // With a trail of TOURNEY_PROFILE, WALLET_SCREEN and TOKEN_TRANSACTION_SCREEN, going back to the
  // wallet drops the last visit and finds the wallet's own, whose previous screen is
  // TOURNEY_PROFILE. Entering that visit again keeps this way back, where switchScreen would have
  // put the token screen. It is taken off the trail here because enter adds it again.
  const Visit earlier = trail_.back();
  trail_.pop_back();
  enter(earlier);
}

void ScreenSwitcherScript::enter(Visit visit) {
  const ScreenRow& row = rowOf(visit.screen);
  const auto from = std::exchange(currentScreen, visit.screen);
  previousScreen = visit.previous;
  // The trail begins anew at a hub and ends when a board or the tutorial is entered.
  // MATCH_MAKING_SCREEN is neither kIn nor kOut, so it leaves the trail untouched, and the lobby's
  // visits are still there when a search is given up.
  if (isHub(visit.screen) || row.side == ScreenRow::kIn) trail_.clear();
  if (row.side == ScreenRow::kOut) trail_.push_back(visit);

  // kAsBefore keeps the requirement of the screen before. Without a core the game doesn't count as
  // local, so kUnlessLocal then asks for a network.
  if (const auto shell = MainApplication::mApp; shell && row.net != ScreenRow::kAsBefore) {
    const bool local = MainApp::m_mainApp && MainApp::m_mainApp->bIsLocalServer;
    shell->setNetworkRequired(row.net == ScreenRow::kOnline ||
                              (row.net == ScreenRow::kUnlessLocal && !local));
  }
  if (currentScreen != visit.screen) return;  // a dialog that came up has led elsewhere
  if (row.board == ScreenRow::kDestroy && gameManagerScript) gameManagerScript->DestroyCarromBoard();
  if (visit.screen == ONBOARDING_SCREEN && gameManagerScript) {  // its HUD is built by these, as any other
    gameManagerScript->gameTypeEnum = row.game;
    gameManagerScript->isLocalMultiplayer = false;
  }
  if (row.board == ScreenRow::kPlay && gameManagerScript) openBoard(row, from);
  FireOnScreenChange(visit.screen);
}

void ScreenSwitcherScript::openBoard(const ScreenRow& row, screenItendifier from) {
  GameManager& director = *gameManagerScript;
  director.gameTypeEnum = row.game;
  // isRejoin is set here only for offline games: true for a tourney game, false for practice and
  // levels. For GAMEPLAY_SCREEN it keeps what launchGame wrote just before.
  if (row.net == ScreenRow::kOffline) {  // a game alone, which no lost connection disturbs
    director.isRejoin = row.game == GameManager::CASH_TOURNEY_CAMPAIGN;
    if (const auto core = MainApp::m_mainApp) core->deactivateGameUITimer();
  }
  if (row.screen == PRACTICE_MODE) GameManager::isFreestyle = true;
  if (row.screen == GAMEPLAY_SCREEN) AppSettings::AddOrUpdateValue<int>("FirstTime", 1);
  // A match that follows a level directly switches the director off now and has openBoardLater
  // switch it on after two frame ends, if a board is still shown by then. On all other ways it is
  // active at once. SetCarromBoard doesn't wait in either case.
  const bool levelMustLeave = row.screen == GAMEPLAY_SCREEN && from == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN;
  gameDirector->setActive(!levelMustLeave);
  if (levelMustLeave) start(openBoardLater());
  director.SetCarromBoard();
}

Sequence ScreenSwitcherScript::openBoardLater() {
  co_await frameEnd();
  co_await frameEnd();
  if (rowOf(currentScreen).board == ScreenRow::kPlay) gameDirector->setActive(true);
}

void ScreenSwitcherScript::showPreviousScreenFromMatchMaking() {
  switch (previousScreen) {
    case GAMEMODE_SCREEN:
    case MULTI_PLAYER:
    case INVITE_SCREEN:
    case NEARBY_SCREEN:
    case LOCAL_MULTIPLAYER:
      return leaveTo(previousScreen);
    case PROMOTION_SCREEN:
      return leaveTo(MULTI_PLAYER);
    default:
      return leaveTo(MAIN_SCREEN);
  }
}

void ScreenSwitcherScript::onEventScreenBackPressed() {
  const auto core = MainApp::m_mainApp;
  leaveTo(core && !core->tourneyList.empty() ? previousScreen : MAIN_SCREEN);
}

void ScreenSwitcherScript::onInviteBackPressed() {
  leaveTo(MULTI_PLAYER);
  isInviteScreenClicked = false;
}

bool ScreenSwitcherScript::GetIsNetworkRequired() const {
  // Goes by this list and not by the net column that enter reads, so a new screen has to be
  // considered in both places.
  constexpr screenItendifier kOffline[] = {MAIN_SCREEN,
                                           PROFILE_SCREEN,
                                           SETTING_SCREEN,
                                           ONBOARDING_SCREEN,
                                           PRACTICE_MODE,
                                           ONE_PLAYER_CAMPAIGN,
                                           ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN};
  return std::ranges::count(kOffline, currentScreen) == 0;
}

std::string ScreenSwitcherScript::ConvertTimeOfDayToRequiredFormat(const std::string& hour) {
  // Each number is the last hour of its span: 11 still gives "08-12", 12 gives "12-17", and 20 or
  // more gets "20-00".
  return bucket(toInt(hour), {{4, "00-05"}, {7, "05-08"}, {11, "08-12"}, {16, "12-17"}, {19, "17-20"}},
                "20-00");
}
// A step of 0.2 becomes 0.05 and one of -0.2 becomes -0.05, while 0.01 passes unchanged.
float ScreenSwitcherScript::checkDelta(float delta) { return std::clamp(delta, -0.05f, 0.05f); }
void ScreenSwitcherScript::LogError(const std::string& text) { log(text); }

// --- The way into a game

void ScreenSwitcherScript::playWorld(MultiPlayerScreenState rules, std::int64_t bet) {
  const RuleSet& rule = *findRuleSet(&RuleSet::screenState, rules);
  if (gameManagerScript && gameManagerScript->isLocalMultiplayer) {
    Platform::get().analytics->event("offline_" + std::string(rule.word) + "_selected");
  } else {
    const std::string shown = DialogManagerUI::isDialogShown ? " True" : " False";
    const std::string name = rules == MultiPlayerScreenState::BLACK_AND_WHITE ? "BlackAndWhite"
                             : rules == MultiPlayerScreenState::FREESTYLE     ? "Freestyle" + shown
                                                                              : "potthequeen" + shown;
    LogAnalyticsEventOnGameModeMenu(name);
  }
  if (DialogManagerUI::isDialogShown) return;
  const auto core = MainApp::m_mainApp;
  if (!core || !Platform::get().phone.online()) {
    switchScreen(MAIN_SCREEN);
    getDialogManagerScript->showNoNetworkAvaialbeDialog();
    return;
  }
  // The balance has to exceed the minimum: with a minimum of 500, 500 chips are turned away and
  // 501 pass. The bet itself isn't compared here.
  if (core->chips() <= AppSettings::Instance().MinBetValue) {
    switchScreen(MAIN_SCREEN);
    if (core->IsLoggedIn()) getDialogManagerScript->showRunOutOfChips();
    return;
  }
  if (!tutorialEnded()) {
    AppSettings::AddOrUpdateValue<int>("FirstTime", rule.byColour ? 2 : 1);
    return switchScreen(ONBOARDING_SCREEN);
  }
  // Must be right before the search begins: openBoard leaves it alone for a match, and
  // UpdateMultiplayerScore hands it to the HUD with the scores.
  GameManager::isFreestyle = !rule.byColour;
  core->joinTable(bet, std::string(rule.word), "", false);
  onOpponentFound(false);
}

void ScreenSwitcherScript::LogAnalyticsEventOnGameModeMenu(const std::string& subMenuValue) const {
  Platform::get().analytics->event("GameMode_Menu", {{"Sub_Menu", subMenuValue}});
}

void ScreenSwitcherScript::OpenGamePlayOnePLayerCampaign(int, SinglePlayerCampaignGameType,
                                                         Handle<SinglePlayerCampaignInfoData> Data) {
  // Stored before the switch, because switchScreen sets up the board within the same call. While
  // the tutorial hasn't ended, the level is stored but the tutorial is entered.
  singlePlayerCampaignInfoRecievedFromUI = std::move(Data);
  switchScreen(ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN);
}
void ScreenSwitcherScript::OpenCashTourneyGamePlayCampaign(CashTourneyCampaignGameType Mode,
                                                           Handle<Tourney> data) {
  DataReceived = std::move(data);
  DataReceived->modeType = Mode;
  switchScreen(CASH_TOURNEY_CAMPAIGN_GAME_PLAY);
}

void ScreenSwitcherScript::onOpponentFound(bool oppFound) {
  // When this is called again with true, the flag stops the search clock in onFrame, and
  // beforeMatch keeps the old way back although the screen is entered a second time.
  IsOppFound_ = oppFound;
  switchScreen(MATCH_MAKING_SCREEN);
}

void ScreenSwitcherScript::OnMatchMakingFinished() {
  IsOppFound_ = false;
  launchGame(false);
}

void ScreenSwitcherScript::launchGame(bool isRejoin) {
  // Has to precede switchScreen, as openBoard doesn't set the value for a match. If the board is
  // already shown, a plain start does no more than clear this flag, while a rejoin brings the game
  // up to date.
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

// --- The tutorial

void ScreenSwitcherScript::startTutorial() {
  Platform::get().analytics->event("Tutorial_Start");
  AppSettings::AddOrUpdateValue<int>("FirstTime", 1);
  SwitchOnBoarding();
}

void ScreenSwitcherScript::skipTutorial() {
  if (const auto tutorial = OnBoardingUIScript::m_OnBoardingUIScript) tutorial->OnSkipPressed();
}

void ScreenSwitcherScript::SetOnBoarding(bool set) {
  if (OnboardingNewGameObj) OnboardingNewGameObj->destroy();
  if (!set) return;
  OnboardingNewGameObj = instantiate("OnBoardingNew");
  OnboardingNewGameObj->name = "OnBoarding";
}

void ScreenSwitcherScript::SetOnBoardingScript(bool set) {
  if (OnboardingNewGameObj) OnboardingNewGameObj->get<OnBoardingNew>()->setEnabled(set);
}

// --- The back key

void ScreenSwitcherScript::onFrame() {
  if (currentScreen == MATCH_MAKING_SCREEN && !IsOppFound_) {
    // Counts only while no opponent is there. Past 20 seconds the player gets a board to play on,
    // and having left MATCH_MAKING_SCREEN resets the clock on the next frame.
    TimerMatchMaking_ += frameTime();
    if (TimerMatchMaking_ > kSearchAlone) switchScreen(SEARCH_OPPONENT_MODE_SCREEN);
  } else {
    TimerMatchMaking_ = 0;
  }
  backTimer_ += unscaledFrameTime();  // a paused game can be left, too
  // The order matters: a device sheet uses up the press even when EnableAndroidBackButton is
  // false, and dismissTopmost isn't called on frames without a press.
  if (backPressed() && !DeviceSheet::dismissTopmost() && EnableAndroidBackButton) answerBackKey();
}

// It is for whatever lies on top.
void ScreenSwitcherScript::answerBackKey() {
  const auto tourney = CashTourneyUI::m_CashTourneyUI;
  if (currentScreen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY && tourney && tourney->closeOverlay()) return;
  // An ignored press doesn't restart the clock: after a press that counted, one at 0.2 seconds is
  // dropped and one at 0.4 counts.
  if (backTimer_ <= kBackPause) return;
  backTimer_ = 0;
  if (AlertScreenState_ == AlertScreenState::ALERT) {
    // Only the alert's own button gives up a match that the connection may still bring back.
    const bool match =
        currentScreen == GAMEPLAY_SCREEN || (currentScreen == MATCH_MAKING_SCREEN && IsOppFound_);
    if (!match) MainApplication::mApp->playOffline();
    return;
  }
  // The first layer that takes the press uses it up, in the order dialog, web page, wheel, HUD
  // overlay. closePage and closeOverlay report whether they took it; the screen's own action runs
  // only when no layer did.
  if (DialogManagerUI::isDialogShown)
    getDialogManagerScript->onBackPressed();
  else if (WebViewManager::closePage())
    return;
  else if (const auto wheel = find<SpinWheel>(); wheel && currentScreen == CASH_TOURNEY_CAMPAIGN)
    wheel->onCrossClick();
  else if (const auto hud = GamePLayUIGoverner::m_GamePLayUIGoverner; !hud || !hud->closeOverlay())
    goBack();
}

// Callers other than the back key skip the pause and the layers on top, and get the action in the
// row of the current screen at once.
void ScreenSwitcherScript::goBack() { rowOf(currentScreen).back(*this); }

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
  for (const auto timer : {TimerType::PlayMenu_Back, TimerType::PlayMenu_BlackAndWhite,
                           TimerType::PlayMenu_Freestyle, TimerType::PlayMenu_Invite})
    TimeHelper::getInstance().RestartTimer(timer);
  // A search that was called off is left to its own screen. Otherwise an empty table id means that
  // there is nothing to cancel, and the press has no effect beyond the timers.
  if (const auto screen = MatchMakingScriptNew::m_MatchMakingScriptNew; screen && screen->isCalledOff())
    return screen->OnBackPressed();
  const auto core = MainApp::m_mainApp;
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
  else if (currentScreen != GAMEPLAY_SCREEN &&
           currentScreen != SEARCH_OPPONENT_MODE_SCREEN)  // no table to lose
    start(getDialogManagerScript->Delay());
  else
    answerQuitDialog();
}

void ScreenSwitcherScript::onBackPressedOnePlayerCampaignScreen() {
  const auto hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor;
  const auto screens = InGameUIGoverner::m_InGameUIGoverner;
  if (const auto pause = screens ? screens->ReturnPauseScreen() : Ref<Object>();
      hud && pause && pause->active())
    return hud->ResumeGame();
  const auto tourney = CashTourneyUI::m_CashTourneyUI;
  // Pausing comes before the question, and a later press that finds the pause screen open resumes
  // the game instead of asking again.
  if (currentScreen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN && hud) hud->PauseGame();
  if (currentScreen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY && tourney) tourney->PauseGame();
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
    // Only showing can be refused, and only in a match: with the highlighter on, a call with true
    // arrives as false. Hiding goes through either way.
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
  // True says that an ad was asked for, not that one was shown.
  if (!core || !core->gameFeatureAllowed) return false;
  AdManager::ShowInterstitialAd("Game_Over");
  return true;
}

// --- For the phone

void ScreenSwitcherScript::NetworkAvailableListner(const std::string& answer) {
  MainApplication::mApp->NetworkAvailableListner(answer);
}
void ScreenSwitcherScript::SetPushToken(const std::string& token) {
  AppSettings::Instance().PushToken = token;
}

}  // namespace carrom
