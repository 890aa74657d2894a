#pragma once

#include "platform/DeviceSheet.h"
#include "platform/Platform.h"

namespace carrom {

// Stands in for a phone's advertisements: its video is a few seconds of a shot at the queen, and can be
// closed at any time. It has no interstitial.
class DesktopAds : public Ads {
 public:
  ~DesktopAds() override;

  bool ready(Kind kind) const override { return kind == Kind::kRewardedVideo; }
  void show(Kind kind, const std::string& placement) override;

 private:
  engine::Sequence play();

  engine::Ref<DeviceSheet> sheet_;
};

}  // namespace carrom
