/*
 * Runs the life of a login: it prepares the user and the credentials, connects, starts the work
 * that follows a successful login, and cleans up after a logout. A login goes from setUser and
 * setCredentials to DoLogin, and on success HandleLoggedIn runs its list of steps. HandleLoggedOut
 * first forgets what belonged to the login and then either retries or ends it for good, depending
 * on whether the logout was final. The flags m_bIsLogginIn, loggedIn_ and addressDue_ tell these
 * parts where the login stands, so they must change in the order shown.
 */
#include "app/CrashReport.h"
#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "app/UnsentReports.h"
#include "base/LocalTime.h"
#include "base/Text.h"
#include "campaign/levels/XMLHelper.h"
#include "engine/system/Storage.h"
#include "integrations/NotificationPanel.h"
#include "match/CarromGame.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppRater.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "records/NumberFormatter.h"
#include "scene/CanvasScript.h"
#include "service/CarromJabber.h"
#include "shell/LoginActivity.h"
#include "shell/MainActivity.h"
#include "shell/SoundManager.h"
#include "social/friends/InviteFriendNewUI.h"

// Logging in and out.
namespace carrom {
namespace {

// The time is written only while the field is empty, so later logins leave the first one in place.
void keepFirstLoginTime() {
  auto& first = AppSettings::Instance().FirstLoggedInTime;
  if (first().empty()) first = localTimeText(AppData::DATE_TIME_FORMAT);
}

void closeDialogs() {
  withDialogs([](DialogManagerUI& dialogs) {
    if (dialogs.isAnyDialogOpen()) dialogs.sweepDialogs();
  });
}

// One that fails is reported, and the rest run.
void runSteps(const char* id, std::initializer_list<std::function<void()>> steps) {
  for (const auto& step : steps) guarded(id, step);
}

}  // namespace

// --- How the login stands

XmppState MainApp::GetJabberState() const { return m_jabber->GetJabberState(); }

bool MainApp::isLoggedOut() const {
  const XmppState state = GetJabberState();
  return state == XmppState::STATE_NONE || state == XmppState::STATE_CLOSED;
}

bool MainApp::IsLoggingIn() const {
  // While there is no connection, the host decides: one with "guest" in its name still counts as
  // logging in. With a connection under way, any state short of open does.
  if (isLoggedOut()) return m_jabber->GetSettings().Host.find("guest") != std::string::npos;
  return GetJabberState() != XmppState::STATE_OPEN;
}

// A guest is whoever has no Facebook account id in the settings, whatever the connection's state.
bool MainApp::isGuestLoggedIn() const { return AppSettings::Instance().FacebookAccountId().empty(); }

// Gives an empty address unless the connection is open, so IsMyId needs a live login to say yes.
Jid MainApp::MyId() const { return GetJabberState() == XmppState::STATE_OPEN ? m_jabber->GetMyJid() : Jid(); }
bool MainApp::IsMyId(const Jid& jid) const { return jid.IsValid() && MyId().BareEquals(jid); }

// Compares with the kept record and not with the connection, so it also works offline. Bare
// addresses are compared, so the resource plays no part.
bool MainApp::isCurrentUser(const Jid& jid) const {
  return CurrentUser && CurrentUser->FriendJid->IsValid() && CurrentUser->FriendJid->BareEquals(jid);
}

// --- The user

// A game on this device, or an open connection, goes on to know the player by the old address.
void MainApp::setUser(const Handle<carrom::CurrentUser>& user) {
  if (CurrentUser && (bIsLocalServer || loggedIn_)) user->FriendJid = CurrentUser->FriendJid();
  CurrentUser = user;
  PropertyChanged("CurrentUser");
}

void MainApp::CurrentUserData(const Handle<carrom::CurrentUser>& user) {
  // A record that comes in during a login, or while one is being made, doesn't replace the user
  // already there. The service gets the data in either case.
  if (!CurrentUser || !(m_bIsLogginIn || loggedIn_)) setUser(user);
  m_jabber->CurrentUserData(*user);
}

// There is always a "me": the shell's record while no login has made one. It takes the address of the login
// as soon as no game on this device knows it by another.
void MainApp::adoptUser() {
  if (!CurrentUser && MainApplication::mApp) CurrentUser = MainApplication::mApp->m_currentUser;
  // The flag stays set while a game on this device runs, so a later call can still take the
  // address. HandleLoggedIn sets it anew for each login.
  if (!addressDue_ || bIsLocalServer || !CurrentUser) return;
  addressDue_ = false;
  if (const Jid own = m_jabber->GetMyJid(); own.IsValid()) CurrentUser->FriendJid = own.BareJid();
}

// --- Logging in

void MainApp::doLoginAsGuest(Text name, Text avatarPath) {
  // Kept for sendOwnCard, which shows this name and picture to others once the login has
  // succeeded.
  guestAvatarData_ = {name, avatarPath};
  const std::string id = DeviceHelper::CalculateMD5Hash(AppSettings::Instance().GuestId());
  // The user's id is the same hash of the guest id that the login below uses as its user name.
  setUser(make<carrom::CurrentUser>(Gender::Unknown, name, id));
  doLoginAsGuest();
}

void MainApp::doLoginAsGuest() {
  const std::string id = AppSettings::Instance().GuestId();
  // Does nothing while a connection exists or before there is a guest id, so an established login
  // isn't given other credentials.
  if (!isLoggedOut() || id.empty()) return;
  setCredentials(DeviceHelper::CalculateMD5Hash(id), id);
  m_jabber->GetSettings().Host = AppData::HOST_GUEST();
  DoLogin();
}

void MainApp::DoLoginAsFacebook() {
  const AppSettings& kept = AppSettings::Instance();
  // The name is left empty here; takeOwnEntry fills it in when the friend list brings the user's
  // own entry.
  setUser(make<carrom::CurrentUser>(Gender::Unknown, "", kept.FacebookAccountId()));
  setCredentials("fb_" + kept.FacebookAccountId(), kept.FacebookAccessToken());
  // The host has to be set before DoLogin, since a guest login may have left its own there.
  SetLoggingInAsFacebook();
  DoLogin();
}

void MainApp::SetLoggingInAsFacebook() { m_jabber->GetSettings().Host = AppData::HOST_FACEBOOK(); }

void MainApp::setCredentials(Text user, Text password) {
  XmppClientSettings& settings = m_jabber->GetSettings();
  settings.User = user;
  settings.Pass = password;
}

void MainApp::DoLogin() {
  // A second call during an attempt does nothing. Once the state is NONE or CLOSED, a flag that is
  // still set doesn't hold up a new attempt.
  if (!isLoggedOut() && m_bIsLogginIn) return;
  if (bIsLocalServer) return postLoggedOut();  // tried again until the game on this device has ended
  if (!DeviceNetworkInformation::isNetworkAvailableBool) return;  // the shell logs in when there is one
  // Reached only when the attempt really goes ahead, so a call turned away above leaves the retry
  // timer running.
  timers_.stopRetry();
  m_bIsLogginIn = true;
  logged([this] {
    m_jabber->DoLogin();
    if (const auto lobby = object().get<MainActivity>()) lobby->setEnabled(true);
  });
}

void MainApp::HandleStateChange() { OnJabberStateChange(GetJabberState()); }

void MainApp::HandleLoggedIn() {
  // Both flags are set before the steps run: adoptUser does nothing without addressDue_, and
  // setUser keeps the user's address while loggedIn_ is set.
  loggedIn_ = addressDue_ = true;
  timers_.resetInterval();
  deactivateGameUITimer();
  // The order matters. adoptUser comes first because later steps read CurrentUser, as sendOwnCard
  // does for its id. Open dialogs are closed before OnLoggedInComplete, so what its listeners open
  // stays open.
  runSteps("login_step", {
                             [this] { adoptUser(); },
                             [this] { getLeaderBoard(); },
                             [this] { GetActiveTables(); },
                             VCardManager::Clear,
                             [this] { SetPushToken(); },
                             [this] { GetGameInvitationsList(); },
                             keepFirstLoginTime,
                             [this] { sendOwnCard(); },
                             [this] { GetInAppProductList(); },
                             [this] { GetAchievementList(); },
                             [this] { m_jabber->GetPromotionalGames(AppData::PLATFORM); },
                             NumberFormatter::SetLocale,
                             AppRater::onAppLaunched,
                             [this] { GetPdmsList(); },
                             XMLHelper::ParseData,
                             [this] { start(trackUserLocation()); },
                             [this] { notifyUser(); },
                             [this] { ledger_.uploadWaiting(); },
                             [this] {
                               if (CurrentUser) AppSettings::Instance().LastLoginID = CurrentUser->FriendId();
                             },
                             closeDialogs,
                             [this] {
                               logDetail("Inside FireOnloggedInEvent Hit >>>>>>>>");
                               OnLoggedInComplete();
                             },
                             [] { unsentReports().send(); },
                         });
}

// Shows the guest's name and face to others.
void MainApp::sendOwnCard() {
  const auto picture = engine::readFile(guestAvatarData_.fileName_);
  // Only a guest whose picture file can be read sends a card; for others this step ends quietly.
  if (!isGuestLoggedIn() || !picture) return;
  VCardInfoStrt card;
  card.m_imagePath = guestAvatarData_.fileName_;
  card.m_nick = guestAvatarData_.name_;
  card.m_id = CurrentUser->FriendId();
  card.m_mine = true;
  card.image = make<const std::string>(*picture);
  const std::string& face = MainApplication::mApp->_scale_tex;
  // Takes the digits at the end of the text: "face12" gives "12". A text of digits only is taken
  // whole, because npos + 1 wraps to 0, and one that ends in no digit gives an empty id.
  card.id = face.substr(face.find_last_not_of("0123456789") + 1);
  m_jabber->SetVCard(card);
}

// Tells the phone who has come to the game. A guest's password stays here.
void MainApp::notifyUser() {
  // The user name and password are those DoLogin used, so this must run while the settings still
  // hold this login's values.
  const XmppClientSettings& login = m_jabber->GetSettings();
  Platform::get().phone.call("notifyUser",
                             {AppData::INSTALL_SOURCE, login.User, isGuestLoggedIn() ? "" : login.Pass});
}

// --- Logging out

void MainApp::DoLogout(bool logout) {
  // A logout the player asked for always goes to the service object, even without a connection;
  // only a lost connection takes the short way.
  if (!logout && isLoggedOut()) return postLoggedOut();  // there is no connection left to lose
  m_jabber->DoLogout(logout);
}

void MainApp::HandleLoggedOut(const LoggedOutEventArgs& out) {
  // The news is about an earlier login. The connection of the present one must not be cleared, so
  // only what the earlier login left behind is forgotten, and only if it had succeeded.
  if (out.login != m_jabber->LoginNumber()) {  // another login runs by now
    if (loggedIn_) forgetLogin();
    return;
  }
  // Read before the calls below clear the connection and withdraw the wish to log out.
  const bool isFinal = m_jabber->IsLogoutFinal();
  logDetail(fill("HandleLoggedOut Hit >>>>>> error : {0}, code {1}{2}{3}",
                 {std::to_string(static_cast<int>(out.error)), std::to_string(out.subcode),
                  out.checkMaintainance ? ", no address left" : "", isFinal ? ", for good" : ""}));
  m_jabber->ClearJabber(false);
  m_jabber->SetDoLogout(false);
  m_bIsLogginIn = false;
  startRetryLoginUI = true;
  // Serves as a marker: if endLogin hasn't chosen a page by the end, the sounds go on.
  page = SHOW_PAGE::NONE;
  // Must come before endLogin, which may start a new login with a new user. Done afterwards, it
  // would wipe that user's name and money.
  forgetLogin();
  isFinal ? endLogin(out) : loseConnection();
  if (page != SHOW_PAGE::NONE) SoundManager::stopAllSound();
}

// Whatever fails here, the next login still comes.
void MainApp::forgetLogin() {
  // With gotinvitationList_ cleared, the next login asks for its invitations again.
  loggedIn_ = addressDue_ = gotinvitationList_ = false;
  const auto resetUser = [this] {
    // The shell's own record is the player's progress.
    if (!CurrentUser || (MainApplication::mApp && CurrentUser == MainApplication::mApp->m_currentUser))
      return;
    // The record is emptied in place, so holders of the handle see no name or money of the old
    // account. This step is last in the list, which lets listeners of OnLoggedOutHit still read
    // them.
    CurrentUser->FriendName = "";
    CurrentUser->Money = 0;
    CurrentUser->Level = 1;
  };
  m_gameInvitationList.clear();
  runSteps("logout_step",
           {
               [this] { ReSetOutGameUI(); },
               [this] { OnLoggedOutHit(); },
               [this] {
                 if (AppSettings::Instance().NearbyEnable) disconnectGoogleNearByClient();
               },
               [] { withDialogs([](DialogManagerUI& dialogs) { dialogs.hideInviteDialog(); }); },
               [] {
                 if (MainApplication::screenSwitcher) hideLoading();
               },
               resetUser,
           });
  isStoreLoaded = isNearBySubscribed = false;
  isInsideGetLeaderBoard = LoginActivity::isResponseAvaialable = false;
  // The kept lists must go: isFresh looks only at their age and would serve them to the next
  // account within half an hour.
  RevengeList.reset();
  LeaderBoard.reset();
  GlobalLeaderBoard.reset();
  ThemeStore = nullptr;
  DestroyDealers();
  PdmList.clear();
  VCardManager::Clear();
  FriendStore.ClearStore();
  ledger_.giveUp();
}

void MainApp::ReSetOutGameUI() {
  // Canvas, login and friends' window may each be absent, so each is checked. The static lists are
  // cleared without any window.
  if (const auto canvas = CanvasScript::m_CanvasScript)
    if (const auto login = canvas->object().get<LoginActivity>()) login->isTryingToLogin = false;
  NotificationPanel::ClearList();
  NotificationPanel::ClearTextureList();
  if (const auto friends = InviteFriendNewUI::m_InviteFriendNewUI) friends->ClearLists();
  InviteFriendNewUI::NotPlayingfriend.clear();
}

// The service, or the player, wants no other login like the last one.
void MainApp::endLogin(const LoggedOutEventArgs& out) {
  MainApplication& shell = *MainApplication::mApp;
  // Shows the reason on the login page. A match that ran over the connection is first turned into
  // an offline one, while a game on this device goes on untouched.
  const auto tell = [&](Text text, bool stay = true) {
    page = SHOW_PAGE::LOGIN_PAGE;
    if (CarromGame::getInstance() && !bIsLocalServer) shell.playOffline();  // nothing will take it up again
    showConnectionError(text, stay);
  };
  // Read before a case below clears the Facebook login, as isGuestLoggedIn could answer otherwise
  // afterwards.
  const bool guest = isGuestLoggedIn();
  switch (out.error) {
    // Any cause but REPLACED is a plain connection error and only shows its text. REPLACED means
    // the same account has logged in elsewhere, so the login is dropped and not tried again here.
    case XmppError::ERROR_STREAM:
      if (out.subcode != LoggedOutEventArgs::REPLACED)
        return tell("Unable to connect or disconnect from the server. Check your connection settings.");
      tell("You have signed in from some other location.", false);
      AppSettings::Instance().clearFbLoginCredentials();
      XMLHelper::ParseData();              // of the guest
      if (!guest) shell.showLoginPanel();  // a guest would only throw the other one out again
      // A game on this device isn't interrupted by the change of screen.
      if (const auto navigator = MainApplication::screenSwitcher; navigator && !bIsLocalServer)
        navigator->SwitchMainScreen();
      return;
    case XmppError::ERROR_VERSION:
      return tell("This version of Jabber running on the remote sever is not supported.");
    case XmppError::ERROR_TLS:
      return tell(connectionLostText);
    case XmppError::ERROR_UNAUTHORIZED:
      // A guest has no other credentials to fall back on, so the message is all. A Facebook user's
      // are cleared, and checkLogin then decides how to go on.
      if (guest) return tell("User is not authorized .");
      AppSettings::Instance().clearFbLoginCredentials();
      XMLHelper::ParseData();  // of the guest
      Platform::get().analytics->error("FACEBOOK_ERROR",
                                       "error from server authorization  ERROR_UNAUTHORIZED code " +
                                           std::to_string(out.subcode) + " isTryingFacebookLogin True");
      return shell.checkLogin();
    default:
      // For other errors a Facebook token still in the settings is tried once more; without one
      // the shell decides.
      if (AppSettings::Instance().FacebookAccessToken().empty()) return shell.checkLogin();
      logDetail("Handle Logged out Case : Before DoLoginAsFacebook Hit >>>>>>>>>>>>>");
      return DoLoginAsFacebook();
  }
}

// --- For who looks into the connection

void MainApp::SetServer(Text host) {
  constexpr std::uint16_t kTestPort = 9999;
  m_jabber->SetServer(TalkSocketAddress::CreateTalkSocketAddress(host, kTestPort));
}
void MainApp::ShowServer() {
  // Without a server set there is nothing to show, and the call does nothing.
  if (const auto& server = m_jabber->GetSettings().Server)
    m_appDelegate.showMessageNotification(server->ToString());
}
void MainApp::ShowLoginPage() { logDetail(" ShowLoginPage "); }
void MainApp::StartSinglePing() { m_jabber->StartSinglePing(); }

// Holds dialogs back for ten seconds and then lets them through again. The manager is looked up
// anew after the wait, so none is held across it.
Sequence MainApp::disableDialogs(float) {
  withDialogs([](DialogManagerUI& dialogs) { dialogs.isDialogEnabled = false; });
  co_await seconds(10);
  withDialogs([](DialogManagerUI& dialogs) {
    dialogs.isDialogEnabled = true;
    dialogs.ShowDialogFromInactiveState();
  });
}

}  // namespace carrom
