/*
 * Builds the core of the app, ties it to the phone and the connection, and works through the
 * events meant for the main thread. The constructor prepares the folder and the listeners, OnStart
 * sets up the connection and the phone's callbacks, and onStart sees to the screen and analytics.
 * Events wait in a queue behind a mutex, and PumpEvents takes out one per call. When the app
 * returns from the background, ApplicationPause pumps many at once before play goes on or the app
 * quits.
 */
#include "app/MainApp.h"

#include "app/CrashReport.h"
#include "app/ShellAccess.h"
#include "app/UnsentReports.h"
#include "base/Enumerators.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Storage.h"
#include "integrations/DeepLink.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "service/CarromJabber.h"

// Start and end of the core, and the queue of the main thread.
namespace carrom {
namespace {

constexpr const char* kStepFailed = "mainappupdate_exception";

// Runs at the start and again on each return from the background that doesn't end in quitting.
void startAnalytics() {
  logged([] {
    Platform::get().analytics->start(AppData::ANALYTICS_API_KEY_IOS(), AppData::ANALYTICS_API_KEY_ANDROID());
  });
}

// The try covers the whole function, so a failing phone call can't stop the constructor that makes
// it.
void notifyInstall() try {
  Platform::get().phone.call("notifyInstall", {AppData::INSTALL_SOURCE});
} catch (const std::exception& failure) {
  log(std::string("Exception while notifying install ") + failure.what());
}

}  // namespace

// The ledger's function reads m_jabber only when a batch is sent, not while the ledger is built.
MainApp::MainApp()
    : isShowNoNetwork(!DeviceNetworkInformation::isNetworkAvailableBool),
      ledger_([this](Text records, bool singlePlayer) {
        m_jabber->setLedgerData(records, singlePlayer, AppData::PLATFORM);
      }) {
  notifyInstall();
  DeviceHelper::preventFileFromCloudStorage();
  m_mainApp = this;
  // An existing folder is no error; if it can't be made, the app starts without it.
  logged([] { std::filesystem::create_directories(AppData::AVATAR_DIRECTORY()); });
  subscriptions +=
      VCardManager::OnGetVCard.listen([this](const VCardGetData& request) { vCardQueue.push_back(request); });
}

MainApp::~MainApp() {
  m_jabber.reset();
  // The handler set in OnStart holds `this`, so it is taken back before the object is gone.
  TalkThread::SetFailureHandling({}, {});
}

XmppClientSettings MainApp::InitNetworkConfiguration() {
  XmppClientSettings settings;
  settings.Server = TalkSocketAddress::CreateTalkSocketAddress(
      setting("service_host"), static_cast<std::uint16_t>(toInt(setting("service_port"))));
  settings.Host = AppData::HOST_FACEBOOK();
  settings.PlayerDomains = {AppData::HOST_GUEST(), AppData::HOST_FACEBOOK()};
  settings.UseTLS = false;
  settings.Version = AppData::VERSION();
  settings.Platform = AppData::PLATFORM;
  settings.Resource = "Carrom";
  settings.DeviceId = DeviceHelper::GetDeviceId();
  return settings;
}

void MainApp::OnStart() {
  // Looks up the app and its user at every call, so a later login is seen; without a user the
  // address is empty.
  KnownPlayers::ownAddress = [] {
    return m_mainApp && m_mainApp->CurrentUser ? m_mainApp->CurrentUser->FriendJid->BareJid().Str() : "";
  };
  KnownPlayers::friends = [] {
    // Gives callers a valid, empty store to point to while there is no app.
    static const carrom::FriendStore nobody;
    return m_mainApp ? &m_mainApp->FriendStore : &nobody;
  };
  TalkThread::SetFailureHandling(engine::dataDirectory(), [this] { HandleExceptionOnThread(); });
  InitJabber();
  InitLocalServer();
  listenToPhone();
  object().add<UnsentReports>(*this);
  DeepLink::Instance();
  Coins = Texture::named("spinWheel_chips");
  Diamonds = Texture::named("spinWheel_diamonds");
}

void MainApp::listenToPhone() {
  // Each name is the one the phone side calls; a further callback needs a row here and a member
  // that takes one Text.
  static constexpr std::pair<const char*, void (MainApp::*)(Text)> callbacks[] = {
      {"setGoogleServiceAvailable", &MainApp::setGoogleServiceAvailable},
      {"NearByPublishedSuccess", &MainApp::NearByPublishedSuccess},
      {"NearByPublishedFailed", &MainApp::NearByPublishedFailed},
      {"NearByDisconnectSuccess", &MainApp::NearByDisconnectSuccess},
      {"NearByDisconnectFailed", &MainApp::NearByDisconnectFailed},
      {"onNearByFriendFound", &MainApp::onNearByFriendFound},
      {"onNearByFriendLost", &MainApp::onNearByFriendLost},
      {"SetPushTokenFromDevice", &MainApp::SetPushTokenFromDevice},
      {"setLocalContry", &MainApp::setLocalContry},
  };
  for (const auto& [name, callback] : callbacks)
    subscriptions += Platform::get().phone.listen(name, std::bind_front(callback, this));
}

// Differs from OnStart only in its first letter, and is a separate step: this one leaves the
// connection alone.
void MainApp::onStart() {
  const vec2 screen = Engine::get().screen;
  aspectRatio = screen.x / screen.y;
  Platform::get().attribution->setUser(DeviceHelper::GetDeviceId());
  logged([] { Platform::get().analytics->configure({.logs = true, .capturesUncaughtErrors = false}); });
  startAnalytics();
  checkIsGoogleServiceAvaiable();
}

void MainApp::ApplicationPause(bool paused) {
  bIsApplicationRunningInBackground = paused;
  if (paused) return;
  // The wish to quit is cleared as it is read, so it counts for one return only.
  const bool quit = std::exchange(bNeedToQuitApplication, false);
  if (!quit) {
    // Publishing starts anew only if the connection is open and nearby play had worked before.
    isNearBySubscribed = false;
    if (GetJabberState() == XmppState::STATE_OPEN && bIsNearbySuccess)
      logged([this] { StartNearBYPublishing(); });
    startAnalytics();
  }
  // What comes during the drain is handled too, but a flood can't keep the game from coming back.
  constexpr std::size_t kMostLatecomers = 1000;
  // With 20 events waiting, at most 1020 passes follow; the loop ends sooner once the queue is
  // empty.
  for (std::size_t left = waitingEvents() + kMostLatecomers; left > 0 && waitingEvents() > 0; --left)
    PumpEvents();
  // Quitting comes after the drain, so events that were waiting get their turn first.
  if (quit) QuitApp();
}

void MainApp::QuitApp() {
  if (AppSettings::Instance().NearbyEnable) disconnectGoogleNearByClient();
  Engine::get().quit();
}

// Only passes on a message; the log line, the notice and the exit are left to HandleException.
void MainApp::HandleExceptionOnThread() { BeginInvoke(CallbackMessages::MSG_EXCEPTION); }

void MainApp::HandleException() {
  log("The thread of the connection has died");
  // Started before the notice is shown, so the exit is already under way if showing it fails.
  start(quitSoon());
  showConnectionError("We faced a unrecoverable error\nApplication will now exit", true);
}

Sequence MainApp::quitSoon() {
  // Leaves the player time to read the notice, without blocking the main thread.
  co_await realSeconds(5);
  QuitApp();
}

// --- What has come for the main thread

void MainApp::queue(JabberEvent event) {
  const std::lock_guard lock(queueMutex_);
  m_jabberMessagesQueue.push_back(std::move(event));
}

// The check and the removal share one lock, so no other taker can come between them. The lock is
// free again before the event is handled, so its handler may queue more.
std::optional<JabberEvent> MainApp::takeEvent() {
  const std::lock_guard lock(queueMutex_);
  if (m_jabberMessagesQueue.empty()) return {};
  JabberEvent event = std::move(m_jabberMessagesQueue.front());
  m_jabberMessagesQueue.pop_front();
  return event;
}

// The count can be out of date as soon as it is returned, since other threads may add events.
std::size_t MainApp::waitingEvents() {
  const std::lock_guard lock(queueMutex_);
  return m_jabberMessagesQueue.size();
}

// Adopting the user and reconnecting are guarded separately, so a failure in one keeps neither the
// other nor the next event from its turn.
void MainApp::PumpEvents() {
  guarded(kStepFailed, [this] { adoptUser(); });
  guarded(kStepFailed, [this] { stepReconnect(); });
  startNextVCard();
  const auto event = takeEvent();
  // The event has already left the queue, so one whose handling throws is reported and not tried
  // again.
  if (event && !guarded(kStepFailed, [&] { dispatch(*event); }))
    log("Message " + nameOf(event->kind) + " is lost");
}

void MainApp::waitForConnection() { m_jabber->waitUntilIdle(); }

// This overload doesn't use the queue: it runs the call at once on the caller's thread, and
// ignores an empty one.
void MainApp::BeginInvoke(const std::function<void()>& act) {
  if (act) act();
}

}  // namespace carrom
