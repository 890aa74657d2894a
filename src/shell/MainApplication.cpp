#include "shell/MainApplication.h"

#include <random>

#include "app/MainApp.h"
#include "base/Text.h"
#include "engine/Assets.h"
#include "engine/Storage.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "records/Serializer.h"
#include "records/TimeHelper.h"
#include "scene/CanvasScript.h"
#include "scene/MultiPLayerIngameUIGovernor.h"
#include "shell/DialogManagerUI.h"
#include "social/InvitationReceived.h"

namespace carrom {
namespace {

std::filesystem::path userFile() { return dataDirectory() / "CurrentUserSerialized"; }
std::filesystem::path avatarFile() { return dataDirectory() / "player_avatar.png"; }

Handle<CurrentUser> newUser() { return make<CurrentUser>(Gender::Unknown, " name ", ""); }

Ref<DialogManagerUI> dialogs() {
  const auto navigator = MainApplication::screenSwitcher;
  return navigator ? navigator->getDialogManagerScript : Ref<DialogManagerUI>();
}

}  // namespace

const std::vector<std::string>& MainApplication::guestAvatarArray() {
  static const std::vector<std::string> all = {"guests/guest1", "guests/guest2", "guests/guest3",
                                               "guests/guest4", "guests/guest5", "guests/guest6",
                                               "guests/guest7", "guests/guest8"};
  return all;
}

void MainApplication::onCreate() {
  if (AppSettings::GetValueOrDefault<std::string>(AppData::HASH_CURRENT_XML, AppData::DEFAULT_STRING) ==
      AppData::DEFAULT_STRING)
    AppSettings::AddOrUpdateValue(AppData::HASH_CURRENT_XML, AppData::LEVEL_DEFAULT_HASH_ID());
  subscriptions += Platform::get().phone.listen(
      "NetworkAvailableListner", [this](const std::string& answer) { NetworkAvailableListner(answer); });
}

void MainApplication::onEnable() {
  if (MainApp::m_mainApp) isNetworkAvailable();
}

void MainApplication::onStart() {
  isNetworkAvailable();
  ensureCore();
  loadSerializedCurrentUser();
  AppSettings::Instance().PowerStrikerPosition = true;
}

void MainApplication::ensureCore() {
  if (!MainApp::m_mainApp) object().add<MainApp>().OnStart();
  if (const auto canvas = CanvasScript::m_CanvasScript; canvas && !popUpScript) {
    popUpScript = canvas->ReturnInvitationScript();
    popUpScript->SubscribeEvent();
  }
}

void MainApplication::onFrame() {
  if (!screenSwitcher || screenSwitcher->currentScreen != screenItendifier::ONBOARDING_SCREEN)
    TimeHelper::getInstance().Update(frameTime());
  if (DeviceNetworkInformation::isNetworkAvailableBool && MainApp::m_mainApp)
    MainApp::m_mainApp->PumpEvents();
}

void MainApplication::onPause(bool paused) {
  if (const auto core = MainApp::m_mainApp) core->ApplicationPause(paused);
  if (!paused && MainApp::m_mainApp) isNetworkAvailable();
}

// --- Network and login

void MainApplication::isNetworkAvailable() {
  Platform::get().phone.call("isNetworkAvailable", {"ScreenController"});
}

void MainApplication::NetworkAvailableListner(const std::string& answer) {
  const auto core = MainApp::m_mainApp;
  const bool network = lower(answer) == "true";
  DeviceNetworkInformation::isNetworkAvailableBool = network;
  if (network) {
    if (core) core->isShowNoNetwork = false;
    if (dialogs()) dialogs()->hideConnectionErrorDialog();
    Login();
  } else if (dialogs()) {
    dialogs()->hideInviteDialog();
    if (core && isNetworkRequired_ && screenSwitcher->currentScreen != screenItendifier::GAMEPLAY_SCREEN)
      dialogs()->showConnectionErrorDialog(MainApp::connectionLostText, false);
  }
}

void MainApplication::setNetworkRequired(bool required) {
  if (required && !isNetworkRequired_ && !Platform::get().phone.online() && dialogs())
    dialogs()->showNoNetworkAvaialbeDialog();
  isNetworkRequired_ = required;
}

void MainApplication::Login() {
  ensureCore();
  if (MainApp::m_mainApp->IsLoggedIn()) return;
  isGamePlaying = false;
  checkLogin();
}

void MainApplication::checkLogin() {
  if (AppSettings::Instance().FacebookAccessToken().empty())
    showLoginPanel();
  else
    MainApp::m_mainApp->DoLoginAsFacebook();
}

void MainApplication::showLoginPanel() {
  AppSettings& settings = AppSettings::Instance();
  const std::string nameKey = AppData::GUEST_NAME;
  if (settings.GuestId().empty()) {
    if (AppSettings::GetValueOrDefault<int>("Norms", 0) != 1) {
      CanvasScript::m_CanvasScript->MsgDialog->setActive(true);  // it calls this again
      return;
    }
    const std::string device = DeviceHelper::GetDeviceId();
    constexpr std::size_t kShown = 8;
    settings.GuestId = "guest_" + device;
    AppSettings::AddOrUpdateValue(nameKey,
                                  "guest_" + device.substr(device.size() - std::min(kShown, device.size())));
  }
  static std::mt19937 random{std::random_device{}()};
  const auto& faces = guestAvatarArray();
  const std::string& face = faces[std::uniform_int_distribution<std::size_t>(0, faces.size() - 1)(random)];
  if (const auto picture = readAsset("pictures/" + face + ".png")) replaceFile(avatarFile(), *picture);
  MainApp::m_mainApp->doLoginAsGuest(AppSettings::GetValueOrDefault<std::string>(nameKey, ""),
                                     avatarFile().string());
}

// --- The player

void MainApplication::loadSerializedCurrentUser() {
  m_currentUser = Serializer::Load<CurrentUser>(userFile());
  if (!m_currentUser) {
    m_currentUser = newUser();
    m_currentUser->FriendName = "guest";
    m_currentUser->gems = 10;
    m_currentUser->Money = 100;
    m_currentUser->Level = 1;
  }
  if (const auto core = MainApp::m_mainApp) core->CurrentUserData(m_currentUser);
  onUpdateUserInMainApplicationRecieved();
}

void MainApplication::updateCurrentUser(const Handle<CurrentUser>& user) {
  if (!m_currentUser) m_currentUser = newUser();
  if (m_currentUser != user) {
    CurrentUser& own = *m_currentUser;
    const auto core = MainApp::m_mainApp;
    own.FriendName = core && core->CurrentUser ? core->CurrentUser->FriendName() : user->FriendName();
    own.gems = user->gems();
    own.Money = user->Money();
    own.Level = user->Level();
    own.AvatarImage = user->AvatarImage.own();
    own.Xp = user->Xp();
    own.Wins = user->Wins();
    own.Loses = user->Loses();
    own.WinStreak = user->WinStreak();
    own.PotScored = user->PotScored();
    own.xpNextLevel = user->xpNextLevel();
  }
  onUpdateUserInMainApplicationRecieved();
}

void MainApplication::saveSerializedCurrentUser() {
  if (!m_currentUser) m_currentUser = newUser();
  Serializer::Save(userFile(), *m_currentUser);
}

// --- A message over all screens

void MainApplication::showMsgDialog(const std::string& msg) {
  const auto core = MainApp::m_mainApp;
  const auto queue = dialogs();
  const bool shown = screenSwitcher->GetAlertScreenState() == AlertScreenState::ALERT && shownMessage_ == msg;
  if (!core || core->isShowNoNetwork || !isNetworkRequired_ || shown || !queue ||
      queue->isCurrentDialog(DialogManagerUI::dialogType::CONNECTION_ERROR))
    return;
  queue->HideCurrentDialog();
  shownMessage_ = msg;
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor)
    hud->OnConnectionLost(false, "");
  screenSwitcher->SetAlertScreenState(AlertScreenState::ALERT);
  screenSwitcher->SetLoadingPanel(msg);
}

void MainApplication::hideMsgDialog(bool isCalledFromDialogManager) {
  screenSwitcher->SetAlertScreenState(AlertScreenState::NONE);
  screenSwitcher->SetLoadingPanel("");
  if (!isCalledFromDialogManager && dialogs()) dialogs()->ShowDialogFromInactiveState();
}

}  // namespace carrom
