#include <ctime>

#include "app/CrashReport.h"
#include "app/MainApp.h"
#include "base/Clock.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/Storage.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppRater.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "scene/CanvasScript.h"
#include "scene/MultiPLayerIngameUIGovernor.h"
#include "service/CarromJabber.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainActivity.h"
#include "shell/MainApplication.h"

// Logging in and out, and what happens while the connection is lost.
namespace carrom {
namespace {

using enum screenItendifier;

constexpr int kLongestRetry = 60000;     // ms; the interval between two logins doubles up to it
constexpr std::int64_t kGiveUp = 42000;  // ms after which nobody is kept waiting for the connection

template <class F>
void withDialogs(const F& act) {
  const auto navigator = MainApplication::screenSwitcher;
  if (navigator && navigator->getDialogManagerScript) act(*navigator->getDialogManagerScript);
}

std::string now() {
  const std::time_t seconds = std::time(nullptr);
  std::tm local{};
  localtime_r(&seconds, &local);
  char text[32];
  return {text, std::strftime(text, sizeof text, AppData::DATE_TIME_FORMAT, &local)};
}

}  // namespace

XmppClientSettings MainApp::networkConfiguration() const {
  XmppClientSettings settings;
  settings.Server = TalkSocketAddress::CreateTalkSocketAddress(
      setting("service_host"), static_cast<std::uint16_t>(toInt(setting("service_port"))));
  settings.Host = AppData::HOST_GUEST();
  settings.PlayerDomains = {AppData::HOST_GUEST(), AppData::HOST_FACEBOOK()};
  settings.UseTLS = false;
  settings.Version = AppData::VERSION();
  settings.Platform = AppData::PLATFORM;
  settings.Resource = "Carrom";
  settings.DeviceId = DeviceHelper::GetDeviceId();
  return settings;
}

// --- Logging in

bool MainApp::isGuestLoggedIn() const { return AppSettings::Instance().FacebookAccountId().empty(); }

bool MainApp::isLoggedOut() const {
  const XmppState state = m_jabber->GetJabberState();
  return state == XmppState::STATE_NONE || state == XmppState::STATE_CLOSED;
}

// A game on this device goes on to know its player by the old address.
void MainApp::setUser(const Handle<carrom::CurrentUser>& user) {
  if (bIsLocalServer && CurrentUser) user->FriendJid = CurrentUser->FriendJid();
  CurrentUser = user;
}

void MainApp::doLoginAsGuest(const std::string& name, const std::string& avatarPath) {
  const std::string id = AppSettings::Instance().GuestId(), user = DeviceHelper::CalculateMD5Hash(id);
  guestAvatarData_ = {name, avatarPath};
  setUser(make<carrom::CurrentUser>(Gender::Unknown, name, user));
  if (!isLoggedOut() || id.empty()) return;
  auto& settings = m_jabber->GetSettings();
  settings.User = user;
  settings.Pass = id;
  settings.Host = AppData::HOST_GUEST();
  DoLogin();
}

void MainApp::DoLoginAsFacebook() {
  const AppSettings& kept = AppSettings::Instance();
  setUser(make<carrom::CurrentUser>(Gender::Unknown, "", kept.FacebookAccountId()));
  if (!isLoggedOut()) return;
  auto& settings = m_jabber->GetSettings();
  settings.User = "fb_" + kept.FacebookAccountId();
  settings.Pass = kept.FacebookAccessToken();
  settings.Host = AppData::HOST_FACEBOOK();
  DoLogin();
}

void MainApp::DoLogin() {
  if (!isLoggedOut() && m_bIsLogginIn) return;
  if (bIsLocalServer) return loseConnection();  // tried again until the game on this device has ended
  if (!DeviceNetworkInformation::isNetworkAvailableBool) return;  // the shell logs in when there is one
  nextLogin_.reset();
  m_bIsLogginIn = true;
  if (const auto lobby = object().get<MainActivity>()) lobby->setEnabled(true);
  m_jabber->DoLogin();
}

void MainApp::takeAddress() {
  if (!addressDue_ || bIsLocalServer) return;
  addressDue_ = false;
  if (!CurrentUser && MainApplication::mApp) CurrentUser = MainApplication::mApp->m_currentUser;
  const Jid own = m_jabber->GetMyJid();
  if (CurrentUser && own.IsValid()) CurrentUser->FriendJid = own.BareJid();
}

// Shows the guest's name and face to others.
void MainApp::sendOwnCard() {
  const auto picture = engine::readFile(guestAvatarData_.fileName_);
  if (!isGuestLoggedIn() || !picture || !CurrentUser) return;
  VCardInfoStrt card;
  card.m_imagePath = guestAvatarData_.fileName_;
  card.m_nick = guestAvatarData_.name_;
  card.m_id = CurrentUser->FriendId();
  card.m_mine = true;
  card.image = std::make_shared<const std::string>(*picture);
  m_jabber->SetVCard(card);
}

void MainApp::HandleLoggedIn() {
  loggedIn_ = addressDue_ = true;
  retryInterval_ = kFirstRetry;
  deactivateGameUITimer();
  static const std::function<void(MainApp&)> steps[] = {
      &MainApp::takeAddress,
      &MainApp::GetActiveTables,
      &MainApp::GetGameInvitationsList,
      [](MainApp&) {
        auto& first = AppSettings::Instance().FirstLoggedInTime;
        if (first().empty()) first = now();
      },
      &MainApp::sendOwnCard,
      [](MainApp& app) { app.m_jabber->GetPromotionalGames(AppData::PLATFORM); },
      [](MainApp& app) { app.m_jabber->GetPdmsList(); },
      [](MainApp&) { AppRater::onAppLaunched(); },
      [](MainApp& app) {
        if (app.CurrentUser) AppSettings::Instance().LastLoginID = app.CurrentUser->FriendId();
      },
      [](MainApp&) {
        withDialogs([](DialogManagerUI& dialogs) {
          if (dialogs.isAnyDialogOpen()) dialogs.HideAllDialogs();
        });
      },
      [](MainApp& app) { app.OnLoggedInComplete(); },
  };
  for (const auto& step : steps) try {
      step(*this);
    } catch (const std::exception& failure) {
      reportCrash("login_step", failure);
    }
}

// --- Logging out

void MainApp::DoLogout(bool logout) {
  if (!logout && isLoggedOut())  // there is no connection left to lose
    return BeginInvoke(CallbackMessages::MSG_LOGGEDOUT, LoggedOutEventArgs{.login = m_jabber->LoginNumber()});
  m_jabber->DoLogout(logout);
}

void MainApp::HandleLoggedOut(const LoggedOutEventArgs& out) {
  if (out.login != m_jabber->LoginNumber()) return;  // another login runs by now
  const bool isFinal = m_jabber->IsLogoutFinal();
  log("Logged out: error " + std::to_string(static_cast<int>(out.error)) + ", " +
      std::to_string(out.subcode) + (isFinal ? ", for good" : ""));
  loggedIn_ = m_bIsLogginIn = addressDue_ = gotinvitationList_ = false;
  OnLoggedOutHit();
  withDialogs([](DialogManagerUI& dialogs) { dialogs.hideInviteDialog(); });
  m_jabber->ClearJabber(false);
  if (MainApplication::screenSwitcher) hideLoading();
  PdmList.clear();
  invitations_.clear();
  FriendStore.ClearStore();
  // The shell's own record is the player's progress.
  if (CurrentUser && !(MainApplication::mApp && CurrentUser == MainApplication::mApp->m_currentUser)) {
    CurrentUser->FriendName = "";
    CurrentUser->Money = 0;
    CurrentUser->Level = 1;
  }
  lostOnline_ = false;
  if (!isFinal) return loseConnection();
  m_jabber->SetDoLogout(false);
  endLogin(out);
}

// The service, or the player, wants no other login like the last one.
void MainApp::endLogin(const LoggedOutEventArgs& out) {
  const auto tell = [](const std::string& text, bool stay = true) {
    withDialogs([&](DialogManagerUI& dialogs) { dialogs.showConnectionErrorDialog(text, stay); });
  };
  MainApplication& shell = *MainApplication::mApp;
  const bool guest = isGuestLoggedIn();
  switch (out.error) {
    case XmppError::ERROR_STREAM:
      if (out.subcode != LoggedOutEventArgs::REPLACED)
        return tell("Unable to connect or disconnect from the server. Check your connection settings.");
      tell("You have signed in from some other location.", false);
      AppSettings::Instance().clearFbLoginCredentials();
      if (!guest) shell.showLoginPanel();  // a guest would only throw the other one out again
      if (const auto navigator = MainApplication::screenSwitcher) navigator->SwitchMainScreen();
      return;
    case XmppError::ERROR_VERSION:
      return tell("This version of Jabber running on the remote sever is not supported.");
    case XmppError::ERROR_TLS:
      return tell(connectionLostText);
    case XmppError::ERROR_UNAUTHORIZED:
      if (guest) return tell("User is not authorized .");
      Platform::get().analytics->error("FACEBOOK_ERROR",
                                       "error from server authorization  ERROR_UNAUTHORIZED code " +
                                           std::to_string(out.subcode) + " isTryingFacebookLogin False");
      AppSettings::Instance().clearFbLoginCredentials();
      break;
    default:
      break;
  }
  shell.checkLogin();
}

// --- While the connection is lost

void MainApp::loseConnection() {
  const auto shell = MainApplication::mApp;
  lostOnline_ = shell && shell->isNetworkRequired();
  if (!lostOnline_ && 2 * retryInterval_ < kLongestRetry) retryInterval_ *= 2;
  nextLogin_ = steadyMilliseconds() + retryInterval_;
  if (!lostSince_) lostSince_ = steadyMilliseconds();
}

void MainApp::deactivateGameUITimer() {
  lostSince_.reset();
  lostOnline_ = false;
}

void MainApp::stepReconnect() try {
  takeAddress();
  if (nextLogin_ && steadyMilliseconds() >= *nextLogin_) {
    nextLogin_.reset();
    if (isLoggedOut()) DoLogin();
  }
  const auto shell = MainApplication::mApp;
  if (lostSince_ && lostOnline_ && !DeviceNetworkInformation::isNetworkAvailableBool && shell &&
      shell->isNetworkRequired())
    showMainPageUI();
} catch (const std::exception& failure) {
  log(std::string("exception caught ") + failure.what());
}

// Tells the player that the game tries to connect again. After a while a match is given up.
void MainApp::showMainPageUI() {
  const auto navigator = MainApplication::screenSwitcher;
  if (!navigator) return;
  MainApplication& shell = *MainApplication::mApp;
  const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor;
  const auto screen = navigator->currentScreen;
  const bool inGame = screen == GAMEPLAY_SCREEN || screen == SEARCH_OPPONENT_MODE_SCREEN;
  const std::int64_t left = kGiveUp - (steadyMilliseconds() - *lostSince_);
  if (screen != MAIN_SCREEN && left < 0) {
    if (inGame) {
      isShowNoNetwork = true;
      if (hud) hud->OnConnectionLost(false, "");
      navigator->SwitchMainScreen();
    } else if (!std::exchange(isConnectionErrorInitialized_, true)) {
      shell.hideMsgDialog(false);
      navigator->getDialogManagerScript->showConnectionErrorDialog(connectionLostText, false);
    }
  } else if (inGame && navigator->gameManagerScript &&
             navigator->gameManagerScript->getCarromBoardScriptRef()) {
    if (const auto canvas = CanvasScript::m_CanvasScript) canvas->ReturnAlertScreen()->setActive(false);
    if (hud) hud->OnConnectionLost(true, "Trying to reconnect \n" + std::to_string(left / 1000));
  } else {
    shell.showMsgDialog("Reconnecting");
  }
}

void MainApp::ApplicationPause(bool paused) {
  if (paused) return;
  for (std::size_t waiting = waitingEvents(); waiting > 0; --waiting) PumpEvents();
}

}  // namespace carrom
