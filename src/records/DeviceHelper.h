#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace carrom {

// What the game asks of the device itself. The platform layer may put its own answers in before the game
// starts.
struct Device {
  static std::function<std::string()> id;  // by default made once for each data folder, and kept there
  // Calls a method of the app's phone side by its name. The answer is empty where there is no such method.
  static std::function<std::string(const std::string& method, const std::vector<std::string>& arguments)>
      call;
};

struct DeviceHelper {
  static std::string GetDeviceId();  // in lower case
  static std::string GetApplicationVersion();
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
  static bool IfFacebookAppPresentOnMobile();
};

}  // namespace carrom
