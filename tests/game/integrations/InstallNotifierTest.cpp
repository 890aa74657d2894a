#include "integrations/legacy/InstallNotifier.h"

#include <gmock/gmock.h>

#include "LoopbackServer.h"
#include "TemporaryFolder.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "integrations/legacy/LocalStorage.h"
#include "platform/Platform.h"
#include "support/Player.h"

using namespace carrom;
using namespace ZelvoInstallNotifier;
using ::testing::ElementsAre;

namespace {

struct Data {
  TemporaryFolder folder;
  Data() { engine::setDataDirectory(folder.path); }
  ~Data() { engine::setDataDirectory(std::filesystem::temp_directory_path()); }
};

class Installs : public ::testing::Test {
 protected:
  Data data;
  carrom::testing::Record<std::string> asked, logged;
  std::atomic<bool> refuses = false;
  LoopbackServer endpoint{[this](const std::string& request) {
    const std::string reply = LoopbackServer::reply(refuses ? "503 Busy" : "200 OK", request);
    asked.add(split(request, ' ').at(1));
    return reply;
  }};
  engine::Engine engine;
  Platform& platform = engine.add<Platform>();
  InstallNotifier& notifier = InstallNotifier::Instance;
  const DeviceInfo info{"Carrom Å", "1.0", "A&B", "Maker", "OS 9", "M=1", "dev1"};

  Installs() {
    const std::string root = endpoint / "";
    setSetting("install_address", root.substr(0, root.size() - 1));
    setLog([this](const std::string& line) { logged.add(line); });
  }
  ~Installs() override { setLog({}); }

  static LocalStorage& storage() { return *LocalStorage::Instance(); }
  void until(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (!condition()) {
      if (std::chrono::steady_clock::now() > end) throw std::runtime_error("waited in vain");
      engine.frame(0);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }
};

struct Somewhere : Location {
  Reading reading{12.971598765, -77.5};
  bool enabledByUser() const override { return true; }
  Reading last() override { return reading; }
};

}  // namespace

TEST_F(Installs, AnInstallIsReportedOnceAndAUserEachTime) {
  notifier.NotifyInstall("store", info);
  until([] { return storage().IsServerNotified(); });
  notifier.NotifyInstall("other", "store", info);
  auto& place = static_cast<Somewhere&>(*(platform.location = std::make_unique<Somewhere>()));
  notifier.NotifyUser("store", "ann b", "to&ken", info);
  until([] { return storage().IsUserNotifiedOnServer(); });
  place.reading.longitude = 0;
  setSetting("guest_token_prefix", "a");
  setSetting("guest_token_suffix", "c");
  notifier.NotifyUser("store", "b", std::nullopt);

  const auto escaped = [](const std::string& text) { return replaceAll(escapeUrl(text), "%20", "+"); };
  EXPECT_THAT(
      asked.wait(3),
      ElementsAre("/it.php?deviceId=dev1&referral=NO_REF&app=Carrom+%C3%85&operator=A%26B&source=store"
                  "&platform=android&version=1.0&device_oem=Maker&device_model=M%3D1&device_osver=OS+9"
                  "&user=&fbToken=&guestToken=",
                  "/it.php?deviceId=dev1&user=ann+b&app=Carrom+%C3%85&operator=A%26B&platform=android"
                  "&source=store&version=1.0&device_oem=Maker&device_model=M%3D1&device_osver=OS+9"
                  "&referral=NO_REF&fbToken=to%26ken&guestToken=&lat=12.9716&long=-77.5",
                  fill("/it.php?deviceId={0}&user=b&app=&operator=&platform=android&source=store&version="
                       "&device_oem={1}&device_model={2}&device_osver={3}&referral=NO_REF"
                       "&guestToken=900150983cd24fb0d6963f7d28e17f72&fbToken=",
                       {DeviceHelper::GetDeviceId(), escaped(deviceName()), escaped(deviceModel()),
                        escaped(systemName())})));
}

TEST_F(Installs, EachTransportSetsItsFlagOrLogsWithoutTheQuery) {
  using N = InstallNotifier;
  const std::string path = "it.php?user=ann+b&fbToken=to%26ken", url = endpoint / path;
  const auto www = [&](auto member) { return [=, this] { storage().start((notifier.*member)(url)); }; };
  const auto plain = [&](auto member) { return [=, this] { (notifier.*member)(url); }; };
  const struct {
    std::function<void()> send;
    bool install;
    const char* failure;
  } transports[] = {
      {www(&N::StartInstallNotificationWWW), true, "Install Tracking Error On Install Notification 503"},
      {www(&N::StartUserNotificationWWW), false, "Install Tracking Error On User Notification 503"},
      {plain(&N::StartInstallNotificationClient), true, "Install Tracking Error On Install Notification 503"},
      {plain(&N::StartUserNotificationClient), false, "Install Tracking Error On User Notification 503"},
      {plain(&N::StartInstallNotificationWebRequest), true, "HttpStatusCode 503, HttpStatusMessage"},
      {plain(&N::StartUserNotificationWebRequest), false, "HttpStatusCode 503, HttpStatusMessage"}};
  for (const auto& transport : transports) {
    for (const char* flag : {LocalStorage::SERVER_NOTIFIED_KEY, LocalStorage::USER_NOTIFIED_KEY})
      LocalStorage::AddOrUpdateValue(flag, false);
    const auto lines = logged.wait(0).size();
    refuses = true;
    transport.send();
    until([&] { return logged.wait(0).size() > lines; });
    engine.frame(0);
    EXPECT_EQ(logged.wait(0).back(), transport.failure + std::string(" Service Unavailable"));
    EXPECT_FALSE(storage().IsServerNotified() || storage().IsUserNotifiedOnServer());

    refuses = false;
    transport.send();
    until([] { return storage().IsServerNotified() || storage().IsUserNotifiedOnServer(); });
    EXPECT_EQ(storage().IsServerNotified(), transport.install);
  }
  EXPECT_EQ(asked.wait(0), std::vector(12, "/" + path));
}

TEST_F(Installs, AnotherThreadsReportsWaitForAFrameOfTheStorage) {
  std::thread([&] {
    notifier.NotifyInstall(std::string(40, 'r'), "store", info);
    notifier.NotifyUser("store", "ann", info);
    notifier.StartUserNotificationWebRequest(endpoint / "bare");
  }).join();
  EXPECT_FALSE(engine::find<LocalStorage>()) << "only the main thread may touch the scene";
  LocalStorage::AddHostObject();
  until([] { return storage().IsServerNotified() && storage().IsUserNotifiedOnServer(); });
  using ::testing::HasSubstr;
  EXPECT_THAT(asked.wait(3), ::testing::UnorderedElementsAre(HasSubstr("referral=" + std::string(40, 'r')),
                                                             HasSubstr("user=ann"), "/bare"));
}

TEST_F(Installs, WritesReachTheStoreOneAFrameAndNoneIsLost) {
  LocalStorage& kept = storage();
  std::thread([&] {
    for (const char* referrer : {"first", "second", "third"}) kept.StoredReferrer(referrer);
  }).join();
  LocalStorage::AddHostObject();
  EXPECT_EQ(kept.StoredReferrer(), "");
  engine.frame(0);
  EXPECT_EQ(kept.StoredReferrer(), "first");
  engine.quit();
  EXPECT_EQ(kept.StoredReferrer(), "third");

  LocalStorage::AddOrUpdateValue("none", -1);
  EXPECT_EQ(LocalStorage::GetValueOrDefault("none", 7), 7);
  EXPECT_EQ(LocalStorage::GetValueOrDefault("missing", 7), 0);
  EXPECT_EQ(LocalStorage::GetValueOrDefault("missing", 0.5f), 0.5f);
}
