// The game reports no install today.
#pragma once

#include <optional>
#include <string>

#include "engine/system/Http.h"
#include "platform/DeviceFacts.h"
#include "records/DeviceHelper.h"

namespace carrom::ZelvoInstallNotifier {

// What a caller knows better than the platform.
struct DeviceInfo {
  std::string AppName, AppVersion, Operator, DeviceOEM, DeviceOSVersion, DeviceModel, DeviceId;
};

// What the platform knows of the device.
struct Helper {
  struct Position {
    float latitude, longitude;
  };

  static std::string GetApplicationPackageName() { return {}; }
  static std::string GetAppVersionName() { return {}; }
  static std::string GetOperator() { return {}; }
  static bool IsNetworkAvailable() { return true; }
  static std::string getDeviceOEM() { return deviceName(); }
  static std::string GetOSVersion() { return systemName(); }
  static std::string GetDeviceModel() { return deviceModel(); }
  static std::string GetDeviceId() { return DeviceHelper::GetDeviceId(); }
  static std::optional<Position> GetLocation();  // the last known one, if the user allows it
  static std::string CalculateMD5Hash(std::string_view text) { return DeviceHelper::CalculateMD5Hash(text); }
};

// Reports the game's install, once for a device, and its user, each time, with one GET to the setting
// `install_address`. A report that fails is logged, without its query, and not repeated. Any thread may start
// one; from another than the main thread it waits for a frame of `LocalStorage`, which must have been made.
class InstallNotifier {
 public:
  using Text = const std::string&;
  using Info = const std::optional<DeviceInfo>&;  // none: the platform is asked

  static constexpr const char* PLATFORM = "android";
  static constexpr const char* NO_REFERRER = "NO_REF";
  static std::string NOTIFY_URL();  // with "{0}" in the place of the query
  static InstallNotifier Instance;

  virtual ~InstallNotifier() = default;

  void NotifyInstall(Text source, Info info);  // with the stored referrer
  virtual void NotifyInstall(Text referer, Text source, Info info);
  void NotifyUser(Text source, Text user, Info info) { NotifyUser(source, user, "", info); }
  void NotifyUser(Text source, Text user, Text token, Info info);  // without a token: as a guest

  // Three ways to send each. The reports take the first; the last ends in the completions below.
  virtual engine::Sequence StartInstallNotificationWWW(Text url);
  virtual void StartInstallNotificationClient(Text url);
  virtual void StartInstallNotificationWebRequest(Text url);
  virtual void OnInstallNotificationRequestStarted(const engine::HttpReply& result);
  virtual engine::Sequence StartUserNotificationWWW(Text url);
  virtual void StartUserNotificationWebRequest(Text url);
  virtual void OnUserNotificationRequestStarted(const engine::HttpReply& result);
  virtual void StartUserNotificationClient(Text url);
};

}  // namespace carrom::ZelvoInstallNotifier
