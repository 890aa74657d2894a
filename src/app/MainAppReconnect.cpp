#include "app/CrashReport.h"
#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "engine/widgets/Tween.h"
#include "records/DeviceHelper.h"
#include "scene/GameManager.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "service/CarromJabber.h"

// What happens while the connection is lost.
namespace carrom {
namespace {

using enum screenItendifier;

constexpr int kGiveUp = 42;  // seconds after which nobody is kept waiting for the connection
constexpr int kMainScene = 1;

bool screenNeedsNetwork() { return MainApplication::mApp && MainApplication::mApp->isNetworkRequired(); }

// Of an online match, or of the game that one plays while its opponent is looked for.
bool onOnlineBoard() {
  const auto navigator = MainApplication::screenSwitcher;
  return navigator && screenNeedsNetwork() &&
         (navigator->currentScreen == GAMEPLAY_SCREEN ||
          navigator->currentScreen == SEARCH_OPPONENT_MODE_SCREEN);
}

void showOverBoard(bool lost, const std::string& text) {
  hideAlert();
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor)
    hud->OnConnectionLost(lost, text);
}

}  // namespace

// As if the connection had been lost just now.
void MainApp::postLoggedOut() {
  BeginInvoke(CallbackMessages::MSG_LOGGEDOUT,
              LoggedOutEventArgs{.subcode = -1, .login = m_jabber->LoginNumber()});
}

void MainApp::loseConnection() {
  timers_.lost(screenNeedsNetwork());
  if (screenNeedsNetwork()) page = SHOW_PAGE::MAIN_PAGE;
}

void MainApp::HandleTryLogin() {
  timers_.stopRetry();
  if (isLoggedOut()) DoLogin();
}

void MainApp::deactivateGameUITimer() {
  timers_.stopCounting();
  startRetryLoginUI = false;
}

void MainApp::stepReconnect() {
  if (timers_.takeDueRetry()) BeginInvoke(CallbackMessages::MSG_TRY_LOGIN);
  if (!isPlayerWaiting()) return;
  if (!DeviceNetworkInformation::isNetworkAvailableBool)
    logged([this] { showMainPageUI(); });
  else if (isCountingDown())
    logged([this] { waitForService(); });
}

bool MainApp::isPlayerWaiting() const {
  return startRetryLoginUI && page == SHOW_PAGE::MAIN_PAGE && screenNeedsNetwork();
}

bool MainApp::isCountingDown() const {
  return isPlayerWaiting() && onOnlineBoard() && GetJabberState() != XmppState::STATE_OPEN;
}

// The device has a network, but the service doesn't answer. A match doesn't wait for it for ever.
void MainApp::waitForService() {
  MainApplication& shell = *MainApplication::mApp;
  if (const int left = kGiveUp - timers_.secondsWaited(); left >= 0)
    return shell.showMsgDialog("Trying to reconnect (" + std::to_string(left) + " s)");
  shell.playOffline();
  showConnectionError("The game service doesn't answer.\nYou can play on this device until it is back.",
                      true);
}

// Tells the player that the game tries to connect again. After a while a match is given up.
void MainApp::showMainPageUI() {
  const auto navigator = MainApplication::screenSwitcher;
  if (!navigator) {
    if (!mainSceneLoad_ || mainSceneLoad_->done) mainSceneLoad_ = loadScene(kMainScene);
    return;
  }
  const bool inGame = onOnlineBoard();
  const bool atBoard =
      inGame && navigator->gameManagerScript && navigator->gameManagerScript->getCarromBoardScriptRef();
  const int left = kGiveUp - timers_.secondsWaited();
  if (left >= 0 && atBoard) {
    showOverBoard(true, "Trying to reconnect \n" + std::to_string(left));
  } else if (left >= 0 || navigator->currentScreen == MAIN_SCREEN) {
    MainApplication::mApp->showMsgDialog("Reconnecting");
  } else if (inGame) {
    isShowNoNetwork = true;
    showOverBoard(false, "");
    MainApplication::mApp->playOffline();
  } else {
    hideAlert();
    if (!std::exchange(isConnectionErrorInitialized, true) &&
        !navigator->getDialogManagerScript->isCurrentDialog(DialogManagerUI::dialogType::CONNECTION_ERROR))
      showConnectionError(connectionLostText, false);
  }
}

bool MainApp::isReconnectBannerShown() const {
  return ReconnecttweenAlpha && ReconnecttweenAlpha->factor() == 1;
}

void MainApp::fadeOutTryingToReconnect() {
  if (isReconnectBannerShown()) ReconnecttweenAlpha->playReverse();
}

void MainApp::OnMaintainanceModeChecked(const std::optional<std::string>& reply) {
  const bool maintenance = reply == "true";
  if (maintenance) m_jabber->SetDoLogout(true);
  postLoggedOut();
  if (maintenance) OnInMaintainanceMode();
}

}  // namespace carrom
