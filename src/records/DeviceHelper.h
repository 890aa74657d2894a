#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace carrom {

// What the game asks of the device itself. The platform layer may put its own answers in before the game
// starts.
struct Device {
  static std::function<std::string()> id;  // by default made once for each data folder, and kept there
  static std::function<std::string()> applicationVersion;
  static std::function<bool()> hasFacebookApp;
};

struct DeviceHelper {
  static std::string GetDeviceId();  // in lower case
  static std::string GetApplicationVersion() { return Device::applicationVersion(); }
  static std::string CalculateMD5Hash(std::string_view text);  // 32 hexadecimal digits in lower case
  static std::string getCarrierName() { return {}; }
  static void preventFileFromCloudStorage() {}
  static void SetiOSDeviceIDInKeyChainDeviceHelper(std::string_view) {}
};

// Whether the device has a network. The app shell keeps it up to date; whatever needs the network asks first.
struct DeviceNetworkInformation {
  static inline bool isNetworkAvailableBool = false;
};

struct Util {
  static bool IfFacebookAppPresentOnMobile() { return Device::hasFacebookApp(); }
};

}  // namespace carrom
