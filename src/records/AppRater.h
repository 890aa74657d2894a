#pragma once

#include "records/AppSettings.h"

namespace carrom {

// Counts the games played, for a request to rate the game that is never made.
struct AppRater {
  static void onAppLaunched() {}
  static void IncrementGameCount() {
    auto& count = AppSettings::Instance().GameCount;
    count = count + 1;
  }
  static void showRateDialog() {}
};

}  // namespace carrom
