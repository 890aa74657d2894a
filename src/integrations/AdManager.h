#pragma once

#include <functional>
#include <string>

#include "platform/Platform.h"

namespace carrom {

class AdManager {
 public:
  // The device's ads don't tell whether a video was watched to its end, so neither answer comes.
  static void ShowRewardVideoAd(const std::string& placementName, const std::function<void()>& /*OnSuccess*/,
                                const std::function<void(const std::string&)>& /*OnError*/ = {}) {
    Platform::get().ads->show(Ads::Kind::kRewardedVideo, placementName);
  }
};

}  // namespace carrom
