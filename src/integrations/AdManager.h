#pragma once

#include <functional>
#include <string>

#include "ui/Script.h"

namespace carrom {

// All advertisements of the game go through here. It is made when it is first needed, and lasts for the run.
class AdManager : public Component {
 public:
  using Success = std::function<void()>;
  using Error = std::function<void(const std::string& reason)>;

  static AdManager& Instance();
  static std::string appKey();

  void Init(const std::string& userID);  // starts the device's ads
  void AddAdUnits();                     // and loads an interstitial

  // Nothing when none is ready. The next one is loaded when it has ended.
  static void ShowInterstitialAd(const std::string& placementName);
  // Waits up to two seconds for a video, and calls one of the two, once: `OnSuccess` when the video is
  // closed, however early. A call while a video is awaited or shown is ignored.
  static void ShowRewardVideoAd(const std::string& placementName, Success OnSuccess, Error OnError = {});
  static void showVideoForChips();  // the service pays for it
  static bool hasVideo();           // now, without a wait

 protected:
  void onPause(bool paused) override;

 private:
  class RewardedVideo;
  class Interstitial;
  Ref<RewardedVideo> _RewardScript;
  Ref<Interstitial> _InterstitialScript;
};

}  // namespace carrom
