/*
 * Brings the lobby's buttons in and passes taps on to the navigator, a dialog or the platform. The
 * first coming in waits a few frames after onStart(); later ones follow from onEnable() or from
 * news of the service, and they all go through comeIn(). That settles the tourney button, then
 * hides the buttons and shows them again one panel after another. Handlers that need something ask
 * tapped() or passes(), and a refusal ends them there.
 */
#include "shell/lobby/mainMenuScriptNew.h"

#include "app/MainApp.h"
#include "integrations/AdManager.h"
#include "integrations/NotificationPanel.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "records/TimeHelper.h"
#include "scene/CanvasScript.h"
#include "shell/LoginActivity.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/OutGameParent.h"
#include "shell/navigation/Tap.h"
#include "shell/profile/ProfileScreenUI.h"

namespace carrom {
namespace {

using Page = ProfileScreenUI::screenType;

bool tourneysRun() { return MainApp::m_mainApp && MainApp::m_mainApp->isTourneyActive; }

// The button must already carry a TweenScale: none is added here.
void scaleIn(Object& button) {
  button.get<TweenScale>()->restart();
  button.setActive(true);
}

}  // namespace

bool hasSocialAccount() { return !AppSettings::Instance().FacebookAccessToken().empty(); }

// The flag is read right after LoginViaFBClicked() returns, so a login has to set it within that
// call; one that sets it later would run behind the dialog.
void onPlayerNotloggedIn() {
  if (hasSocialAccount()) return;
  LoginActivity& login = *CanvasScript::m_CanvasScript->object().get<LoginActivity>();
  login.LoginViaFBClicked();
  if (login.isTryingToLogin) return;
  navigator().getDialogManagerScript->showDefaultDialog(
      "SOCIAL ACCOUNT",
      "This needs a social account. To log in to one, start the game with <color=yellow>--social "
      "NAME</color>.\n"
      "As a guest you find your friends under Play online, Friends.");
}

void mainMenuScriptNew::onEnable() {
  // On the first enabling onStart() hasn't run yet and will bring the buttons in itself, so only
  // later ones do it here.
  if (IsStartCalled) comeIn(tourneysRun());
  if (const auto shell = MainApplication::mApp) {
    // onDisable() ends these subscriptions. Without that, each return to the lobby would add
    // another listener for the same event.
    news_ += shell->onUpdateUserInMainApplicationRecieved.listen(
        [this] { HandleUpdateUserInMainApplicationRecieved(); });
    news_ += shell->onGamestuffInMainApplicationRecieved.listen(
        [this](const GameStuffData& data) { MApp_OnGamestuffInMainApplicationRecieved(data); });
    shell->hideMsgDialog(false);
  }
  if (const auto director = navigator().gameManagerScript) director->object().setActive(false);
  updateUserInfo();
  SetNotificationCount();
}

void mainMenuScriptNew::onStart() {
  using enum TimerType;
  IsStartCalled = true;
  start(comeInFirstTime());
  TimeHelper& timeHelper = TimeHelper::getInstance();
  // The timers are set up before any of them is started below.
  timeHelper.InitTimers();
  for (const auto timer : {MainMenu_Play, MainMenu_Settings, MainMenu_Profile, MainMenu_Achievements,
                           MainMenu_Leaderboards, MainMenu_BuyChips, PurchaseCancelled_SinceStarting})
    timeHelper.startTimer(timer);
  if (const auto core = MainApp::m_mainApp) core->defaultTexture = core->defatultTexture2D = defaultTexture;
}

void mainMenuScriptNew::SetNotificationCount() {
  const int count = NotificationPanel::ReturnNotificationListCount();
  NotificationCountText->text = std::to_string(count);
  NotificationCountText->object().parent()->setActive(count > 0);
}

// --- Coming in

Sequence mainMenuScriptNew::comeInFirstTime() {
  // News of the service may call comeIn() during this wait. The tourney flag is read only after
  // it, so the value then in force counts.
  for (int i = 0; i < 4; ++i) co_await frameEnd();
  comeIn(tourneysRun());
}

void mainMenuScriptNew::MApp_OnGamestuffInMainApplicationRecieved(const GameStuffData& data) {
  comeIn(data.tourneyActive);
}

// The argument decides only about tourneyButton. AnimateScreen() afterwards switches off the
// centre panel's children and brings "Tourneys" back by the flag in MainApp.
void mainMenuScriptNew::comeIn(bool tourneyActive) {
  ActivateTourneyButton(tourneyActive);
  AnimateScreen();
}

void mainMenuScriptNew::ActivateTourneyButton(bool tourneyActive) {
  tourneyButton->setActive(tourneyActive);
  const auto core = MainApp::m_mainApp;
  // Without a message the status label keeps both its text and its visibility.
  if (!core || core->tourneyMsg.empty()) return;
  tourneyStatus->object().setActive(true);
  tourneyStatus->text = core->tourneyMsg;
}

// The centre panel itself stays active and only its buttons go. The bottom panel is the reverse:
// its buttons keep their state and return together with it. onCreate() calls this too, so nothing
// shows before the first coming in.
void mainMenuScriptNew::DeactivatePanels() {
  for (const auto& panel : {CenterPanel, LeftPanel, RightPanel})
    for (Object* button : panel->children()) button->setActive(false);
  for (const auto& panel : {LeftPanel, RightPanel, BottomPanel}) panel->setActive(false);
}

void mainMenuScriptNew::AnimateScreen() {
  DeactivatePanels();
  AnimateCenterPanel();
  AnimateLeftRightPanel();
  AnimateBottomPanel();
  // Comes last, so that listeners find the buttons in their final state and can still change it.
  arranging();
}

void mainMenuScriptNew::AnimateCenterPanel() {
  if (tourneysRun()) scaleIn(*CenterPanel->child("Tourneys"));
  // These names must match the children in the layout, since the result of child() is used
  // unchecked.
  for (const char* way : {"PlayOnline", "TwoPlayers", "Campaign"}) scaleIn(*CenterPanel->child(way));
}

void mainMenuScriptNew::AnimateLeftRightPanel() {
  for (const auto& panel : {RightPanel, LeftPanel}) {
    panel->setActive(true);
    for (Object* button : panel->children()) scaleIn(*button);
  }
}

// --- Buttons

void mainMenuScriptNew::OnSinglePLayerClicked() {
  if (!tapped(kTutorial)) return;
  // Sent after the gate, so refused taps aren't counted.
  Platform::get().analytics->event("SinglePlayer_Clicked");
  navigator().OpenOnePlayerCampaign();
}
void mainMenuScriptNew::OnMultiPlayerClicked() {
  if (tapped(kTutorial)) navigator().OpenMultiplayerScreen();
}
void mainMenuScriptNew::OnLocalMultiplayerBtnClicked() {
  if (!tapped(kTutorial)) return;
  navigator().SwitchToLocalMultiplayerSelection();
  Platform::get().analytics->event("Initiated_Local_Multiplayer_Game");
}
void mainMenuScriptNew::CashTourneyBtnClick() {
  // Sent before the gate, unlike the other events here, so it counts refused taps too.
  Platform::get().analytics->event("cashTourney_Clicked");
  // Without a connection the player is first taken from the profile back to the main screen, and
  // only then do the gates below answer.
  if (!connected() && navigator().currentScreen == screenItendifier::PROFILE_SCREEN)
    navigator().SwitchMainScreen();
  if (!passes(kService | kTutorial)) return;
  MainApp::m_mainApp->getTourneyInfo();
  showLoading();
}
void mainMenuScriptNew::OnStoreButtonClicked() {
  if (tapped(kOnline)) navigator().SwitchToStoreV2();
}
void mainMenuScriptNew::OnSettingButtonClicked() {
  if (tapped()) navigator().SwitchSettingScreen();
}
void mainMenuScriptNew::onClickChallangeButton() {
  if (!tapped(kOnline)) return;
  if (MainApp::m_mainApp->isGuestLoggedIn()) return onPlayerNotloggedIn();
  // Set before the navigator opens the list, so that the friend type is in place when that screen
  // comes up.
  OutGameParent::m_OutGameParent->FriendType_ = OutGameParent::FriendType::MY_FRIEND;
  navigator().InviteFriendClicked();
}
void mainMenuScriptNew::OnAcheivementClicked() {
  if (tapped(kService)) ProfileScreenUI::open(Page::ACHIEVEMENTS);
}
void mainMenuScriptNew::OnLeaderBoardButtonClicked() {
  if (tapped(kService)) ProfileScreenUI::open(Page::LEADERBOARD);
}
void mainMenuScriptNew::OnPlayerProfileClicked() {
  if (tapped()) ProfileScreenUI::open(Page::PROFILE);
}
void mainMenuScriptNew::OnMessageButtonClicked() {
  if (!tapped(kOnline)) return;
  // Asks the list itself and not the badge, which is only as fresh as the last
  // SetNotificationCount().
  if (NotificationPanel::ReturnNotificationListCount() > 0) return navigator().SwitchToNotificationScreen();
  navigator().getDialogManagerScript->showDefaultDialog("NO NOTIFICATION", "No Notification To Show");
}
void mainMenuScriptNew::OnShareButtonClicked() {
  if (tapped()) Platform::get().phone.call("share");
}
void mainMenuScriptNew::OnFaceBookButtonClicked() {
  if (!tapped(kNoDialog | kOnline)) return;
  if (hasSocialAccount()) return navigator().getDialogManagerScript->showDialogAlreadyLoggedIn();
  onPlayerNotloggedIn();
}
void mainMenuScriptNew::OnWatchVideoClicked() {
  if (passes(kService)) AdManager::showVideoForChips();
}

void mainMenuScriptNew::onStoreClicked() {
  if (tapped()) navigator().SwitchToStoreV2();
}
void mainMenuScriptNew::OnTapjoyClicked() { tapped(); }
Sequence mainMenuScriptNew::SetSinglePLayerScreen() {
  // Asking for the panel builds it if need be. It is switched on and off directly, so the
  // governor's current and previous panels stay as they are.
  const auto campaign = OutGameUIGoverner::m_OutGameUIGoverner->ReturnSinglePlayerObject();
  campaign->setActive(true);
  co_await seconds(2);
  campaign->setActive(false);
}
void mainMenuScriptNew::SwitchToLiveLocal() {
  // A missing entry counts as 0, so the first call stores 1, the next one 0, and so on. The game
  // quits after each change.
  const bool live = AppSettings::GetValueOrDefault<int>("IS_LIVE_SERVER", 0) == 1;
  AppSettings::AddOrUpdateValue<int>("IS_LIVE_SERVER", live ? 0 : 1);
  Engine::get().quit();
}

}  // namespace carrom
