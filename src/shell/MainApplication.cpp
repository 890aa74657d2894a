/*
 * Brings the app up and keeps it in step with the network, the login and the player's record. Each
 * answer of the phone about the network arrives in NetworkAvailableListner, which either goes on
 * to Login or puts up a connection dialog. Login makes sure of the core and leaves the choice to
 * checkLogin: the social token if one is kept, else the guest's way through showLoginPanel. The
 * record is read from its file into m_currentUser, later changed in place, and its listeners are
 * told after each change. Code that uses the core without testing for it relies on ensureCore
 * having run.
 */
#include "shell/MainApplication.h"

#include <random>

#include "app/MainApp.h"
#include "app/UnsentReports.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Storage.h"
#include "integrations/AdManager.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "records/PhoneHooks.h"
#include "records/Serializer.h"
#include "records/TimeHelper.h"
#include "scene/CanvasScript.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "shell/LoginActivity.h"
#include "shell/SoundManager.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "social/InvitationReceived.h"

namespace carrom {
namespace {

std::filesystem::path userFile() { return dataDirectory() / "CurrentUserSerialized"; }
std::filesystem::path avatarFile() { return dataDirectory() / "player_avatar.png"; }

Handle<CurrentUser> newUser() { return make<CurrentUser>(Gender::Unknown, " name ", ""); }

// After the end of the device's id.
std::string firstGuestName() {
  // The last eight characters, or the whole id if it is shorter. Without the minimum an id of five
  // would make the unsigned difference wrap, and substr would throw.
  constexpr std::size_t kShown = 8;
  const std::string device = DeviceHelper::GetDeviceId();
  return "guest_" + device.substr(device.size() - std::min(kShown, device.size()));
}

std::string chooseGuestFace() {
  // Seeded once, at the first call. The distribution includes its upper bound, hence size - 1:
  // eight faces give 0 to 7.
  static std::mt19937 random{std::random_device{}()};
  const auto& faces = MainApplication::guestAvatarArray();
  const std::string& face = faces[std::uniform_int_distribution<std::size_t>(0, faces.size() - 1)(random)];
  try {
    replaceFile(avatarFile(), Texture::named(face)->toJpeg());
  } catch (const std::exception& error) {  // one can play without
    log(std::string("The guest's picture isn't kept: ") + error.what());
  }
  return face;
}

// A board that goes on without a login, with what belongs to a match on this device.
bool playsOffline() {
  // Either sign is enough: the core's local server is on, or the current screen is a board for
  // play whose row says offline. Both the navigator and the core must exist by now.
  const ScreenRow& screen = rowOf(MainApplication::screenSwitcher->currentScreen);
  return MainApp::m_mainApp->bIsLocalServer ||
         (screen.board == ScreenRow::kPlay && screen.net == ScreenRow::kOffline);
}

// The network is looked at only after the game, since it may have gone meanwhile. In that case
// nothing happens here, and the phone's next "true" leads to Login. It goes through checkLogin, so
// a social token that was kept in the meantime is used.
Sequence logInAfterGame() {
  co_await until([] { return !playsOffline(); });
  if (DeviceNetworkInformation::isNetworkAvailableBool) MainApplication::mApp->checkLogin();
}

// Empty while there are no screens, so that callers can test the result before using it.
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
  // A missing entry and one that holds the default text look alike here, and both get the hash of
  // the levels that come with the game.
  if (AppSettings::GetValueOrDefault<std::string>(AppData::HASH_CURRENT_XML, AppData::DEFAULT_STRING) ==
      AppData::DEFAULT_STRING)
    AppSettings::AddOrUpdateValue(AppData::HASH_CURRENT_XML, AppData::LEVEL_DEFAULT_HASH_ID());
  object().add<PushMessagingHelper>();
  Phone& phone = Platform::get().phone;
  // The listener is there before onStart asks its question, so the answer can't be missed.
  subscriptions += phone.listen("NetworkAvailableListner",
                                [this](const std::string& answer) { NetworkAvailableListner(answer); });
  for (const char* name : {"SetPushToken", "SetPushTokenFromAndroid"})
    subscriptions += phone.listen(name, [this](const std::string& token) { SetPushTokenFromAndroid(token); });
}

void MainApplication::onEnable() {
  // Without a core the question is left to onStart.
  if (MainApp::m_mainApp) isNetworkAvailable();
}

void MainApplication::onStart() {
  isNetworkAvailable();
  ensureCore();
  // After ensureCore, because loading also hands the record to the core.
  loadSerializedCurrentUser();
  AdManager::Instance().Init(DeviceHelper::GetDeviceId());
  // Repeated at each start for as long as HAS_BEEN_USED is 0.
  if (AppSettings::GetValueOrDefault<int>(AppData::HAS_BEEN_USED, 0) == 0)
    AppSettings::Instance().PowerStrikerPosition = true;
}

// Can be called as often as one likes. The core and the invitation script are tested separately,
// since the canvas may come later than the core; a later call then fetches the script and
// subscribes it just once. Mp stays empty if somebody else made the core.
void MainApplication::ensureCore() {
  if (!MainApp::m_mainApp) {
    Mp = object().add<MainApp>();
    Mp->OnStart();
  }
  if (const auto canvas = CanvasScript::m_CanvasScript; canvas && !popUpScript) {
    popUpScript = canvas->ReturnInvitationScript();
    popUpScript->SubscribeEvent();
  }
}

void MainApplication::onFrame() {
  // The onboarding screen holds this clock still; before there are screens it runs.
  if (!screenSwitcher || screenSwitcher->currentScreen != screenItendifier::ONBOARDING_SCREEN)
    TimeHelper::getInstance().Update(frameTime());
  // While the phone reports no network the core's events aren't pumped.
  if (DeviceNetworkInformation::isNetworkAvailableBool && MainApp::m_mainApp)
    MainApp::m_mainApp->PumpEvents();
}

void MainApplication::onPause(bool paused) {
  if (const auto core = MainApp::m_mainApp) core->ApplicationPause(paused);
  // The network may have changed while the app was away, so the phone is asked again, and its
  // answer may bring a new login.
  if (!paused && MainApp::m_mainApp) isNetworkAvailable();
}

// --- Network and login

void MainApplication::isNetworkAvailable() {
  Platform::get().phone.call("isNetworkAvailable", {"ScreenController"});
}

void MainApplication::NetworkAvailableListner(const std::string& answer) {
  const auto core = MainApp::m_mainApp;
  // Case doesn't matter, and whatever isn't "true", even an empty answer, counts as no network.
  const bool network = lower(answer) == "true";
  DeviceNetworkInformation::isNetworkAvailableBool = network;
  if (network) {
    // Cleared before the login, because showMsgDialog shows nothing while it is set.
    if (core) core->isShowNoNetwork = false;
    if (dialogs()) dialogs()->hideConnectionErrorDialog();
    Login();
  } else if (dialogs()) {
    dialogs()->hideInviteDialog();
    // The match screen is left out, as are screens that don't need the network.
    if (core && isNetworkRequired_ && screenSwitcher->currentScreen != screenItendifier::GAMEPLAY_SCREEN)
      dialogs()->showConnectionErrorDialog(MainApp::connectionLostText, false);
  }
}

void MainApplication::setNetworkRequired(bool required) {
  // The phone is asked only when the need is new, and directly, not through the flag from its last
  // answer. A message that is up goes as soon as a screen doesn't need the network.
  const bool before = std::exchange(isNetworkRequired_, required);
  if (required && !before && !Platform::get().phone.online() && dialogs())
    dialogs()->showNoNetworkAvaialbeDialog();
  if (!required && screenSwitcher->GetAlertScreenState() == AlertScreenState::ALERT) hideMsgDialog(false);
}

void MainApplication::Login() {
  ensureCore();
  // Every "true" from the phone ends up here, also after a resume, so a login that stands is kept.
  if (MainApp::m_mainApp->IsLoggedIn()) {
    if (popUpScript) popUpScript->ConnectingToFb->setActive(false);
    unsentReports().send();  // the connection may have outlasted the network
    return;
  }
  isGamePlaying = false;
  checkLogin();
}

void MainApplication::checkLogin() {
  if (AppSettings::Instance().FacebookAccessToken().empty())
    showLoginPanel();
  else
    MainApp::m_mainApp->DoLoginAsFacebook();
}

void MainApplication::OnInitComplete() { MainApp::m_mainApp->DoLoginAsFacebook(); }

// The account id decides here, whereas checkLogin goes by the access token.
bool MainApplication::isGuestLoggedIn() const { return AppSettings::Instance().FacebookAccountId().empty(); }

void MainApplication::showLoginPanel() {
  AppSettings& settings = AppSettings::Instance();
  // Ends an earlier wait for the end of a game, so that repeated calls don't pile up.
  stopSequences("consent");
  // Drawn anew at each call. The picture is written to the same file whose path goes to the core
  // below.
  _scale_tex = chooseGuestFace();
  if (settings.GuestId().empty()) {
    // "Norms" becomes 1 when the player agrees, and that button calls this method again. The
    // second pass gets by this test and makes the id; later logins skip the whole block.
    if (AppSettings::GetValueOrDefault<int>("Norms", 0) != 1) {
      // A game stands still below a dialog, from which the player may have asked for the login.
      if (playsOffline() && !DialogManagerUI::isDialogShown)
        start(logInAfterGame(), "consent");
      else
        CanvasScript::m_CanvasScript->MsgDialog->setActive(true);  // it calls this again
      return;
    }
    // The id takes the device's whole id, the name only its end: "abcdef0123456789" gives
    // "guest_abcdef0123456789" and "guest_23456789".
    settings.GuestId = "guest_" + DeviceHelper::GetDeviceId();
    AppSettings::AddOrUpdateValue(AppData::GUEST_NAME, firstGuestName());
  }
  MainApp::m_mainApp->doLoginAsGuest(AppSettings::GetValueOrDefault(AppData::GUEST_NAME, firstGuestName()),
                                     avatarFile().string());
}

void MainApplication::showGuestPanel() {
  // While a panel is there, another call builds none.
  if (!guestPanel) guestPanel = buildGuestPanel(CanvasScript::m_CanvasScript->object());
}

// --- The player

void MainApplication::loadSerializedCurrentUser() {
  // Null when no record could be loaded; the player then starts with the values below.
  m_currentUser = Serializer::Load<CurrentUser>(userFile());
  if (!m_currentUser) {
    m_currentUser = newUser();
    m_currentUser->FriendName = "guest";
    m_currentUser->gems = 10;
    m_currentUser->Money = 100;
    m_currentUser->Level = 1;
  }
  PropertyChanged("CurrentUser");
  if (const auto core = MainApp::m_mainApp) core->CurrentUserData(m_currentUser);
  onUpdateUserInMainApplicationRecieved();
}

void MainApplication::updateCurrentUser(const Handle<CurrentUser>& user) {
  if (!m_currentUser) m_currentUser = newUser();
  // Given the shell's own record there is nothing to copy, only listeners to tell. Otherwise the
  // fields are written into the existing record, so whoever holds its handle sees the new values
  // and PropertyChanged isn't needed.
  if (m_currentUser != user) {
    CurrentUser& own = *m_currentUser;
    const auto core = MainApp::m_mainApp;
    // The name of the core's current user goes before the one in the given record.
    const std::string name = core && core->CurrentUser ? core->CurrentUser->FriendName() : user->FriendName();
    if (!name.empty()) own.FriendName = name;  // after a login the chips are told before the name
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
  // The same text is left alone while it is up; a different one replaces it.
  const bool shown = screenSwitcher->GetAlertScreenState() == AlertScreenState::ALERT && shownMessage_ == msg;
  if (!core || core->isShowNoNetwork || !isNetworkRequired_ || shown || !queue ||
      queue->isCurrentDialog(DialogManagerUI::dialogType::CONNECTION_ERROR))
    return;
  queue->HideCurrentDialog();
  // On the match screen the flag stays up although the queue's dialog has just been hidden.
  DialogManagerUI::SetIsDialogShown(screenSwitcher->currentScreen == screenItendifier::GAMEPLAY_SCREEN);
  shownMessage_ = msg;
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor)
    hud->OnConnectionLost(false, "");
  screenSwitcher->SetAlertScreenState(AlertScreenState::ALERT);
  screenSwitcher->SetLoadingPanel(msg);
}

void MainApplication::hideMsgDialog(bool) {
  // This also makes shownMessage_ stale, so the same text can be shown again later.
  screenSwitcher->SetAlertScreenState(AlertScreenState::NONE);
  screenSwitcher->SetLoadingPanel("");
  enableColliders();
}

void MainApplication::enableColliders() {
  if (dialogs()) dialogs()->EnableCameras();
}

void MainApplication::backButtonFunctionalityForDialog() {
  if (!dialogs() || !dialogs()->isAnyDialogOpen()) return;
  dialogs()->onBackPressed();
  dialogs()->SetDialogState(false);
}

void MainApplication::playOffline() {
  forgetMatch();
  screenSwitcher->SwitchMainScreen();
}

void MainApplication::forgetMatch() {
  isGamePlaying = false;
  // The table is turned off before its game is destroyed, so it doesn't go on over a game that is
  // gone.
  if (const auto table = CarromViewController::Instance) table->setEnabled(false);
  if (CarromGame* game = CarromGame::getInstance()) game->destroy();
}

// --- The phone

// The phone may have the token before there is a core.
void MainApplication::SetPushTokenFromAndroid(const std::string& token) {
  if (const auto core = MainApp::m_mainApp) return core->SetPushToken(token);
  screenSwitcher->SetPushToken(token);
}

void MainApplication::ShareVia(const std::string& message, const std::string& header,
                               const std::string& package) {
  SoundManager::Play(SoundManager::ButtonTabNormal, object().position(), 1);
  // Only the answer "error", in whatever case, is taken as a failure.
  if (lower(Platform::get().phone.call("sharevia", {message, header, package})) == "error")
    dialogs()->showDefaultDialog("ERROR", "Whatsapp not found on your device");
}

}  // namespace carrom
