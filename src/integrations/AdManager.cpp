/*
 * Shows rewarded videos and interstitials through the platform's ads, with one component for each
 * kind on a lasting object. The static calls go through `Instance()` to these components, which
 * `AddAdUnits` makes. Each listens for the end of its ad while one is shown and drops its
 * listeners when it comes.
 */
#include "integrations/AdManager.h"

#include "app/MainApp.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "platform/Platform.h"
#include "records/Singleton.h"
#include "shell/MainApplication.h"

namespace carrom {
namespace {

using enum Ads::Kind;

Ads& ads() { return *Platform::get().ads; }

}  // namespace

class AdManager::RewardedVideo : public Component {
 public:
  void show(const std::string& placement, Success closed, Error failed) {
    // A held call means that a video is awaited or shown. The new request is dropped and neither
    // of its callbacks is called.
    if (call_) return;
    call_ = {std::move(closed), std::move(failed)};
    start(showWhenAvailable(placement));
  }

 private:
  struct Call {
    Success closed;
    Error failed;
  };

  Sequence showWhenAvailable(std::string placement) {
    if (MainApplication::screenSwitcher) showLoading();
    // Ten waits of 0.2 seconds make the two seconds at most; a video that is ready at once costs
    // no wait.
    for (int waits = 10; waits > 0 && !hasVideo(); --waits) co_await realSeconds(0.2f);
    if (MainApplication::screenSwitcher) hideLoading();
    if (!hasVideo()) co_return fail("Not Available");
    subscriptions += ads().rewarded.listen([] { log("The video was watched to its end"); });
    subscriptions += ads().closed.listen([this](Ads::Kind kind) {
      if (kind != kRewardedVideo) return;
      // `end` moves the callbacks into a local, so they outlive the emptied `call_`, and a
      // callback may call `show` again.
      if (const Call call = end(); call.closed) call.closed();
    });
    subscriptions += ads().failed.listen([this](Ads::Kind kind, const std::string& reason) {
      if (kind == kRewardedVideo) fail(reason);
    });
    ads().show(kRewardedVideo, placement);
  }
  void fail(const std::string& reason) {
    if (const Call call = end(); call.failed) call.failed(reason);
  }
  Call end() {  // before the caller is told, who may ask for the next one
    subscriptions.end();
    // Needs a call to be held. The listeners exist only while there is one.
    return *std::exchange(call_, {});
  }

  std::optional<Call> call_;
};

class AdManager::Interstitial : public Component {
 public:
  void show(const std::string& placement) {
    if (!ads().ready(kInterstitial)) return log("No interstitial is ready for " + placement);
    // Listeners left from an earlier show would make `ended` load more than once.
    subscriptions.end();
    subscriptions += ads().closed.listen([this](Ads::Kind kind) { ended(kind); });
    subscriptions += ads().failed.listen([this](Ads::Kind kind, const std::string&) { ended(kind); });
    ads().show(kInterstitial, placement);
  }
  void load() { ads().load(kInterstitial); }

 private:
  void ended(Ads::Kind kind) {
    if (kind != kInterstitial) return;
    subscriptions.end();
    load();
  }
};

AdManager& AdManager::Instance() {
  static Ref<AdManager> instance;
  if (!instance) instance = makeLasting<AdManager>();
  return *instance;
}

std::string AdManager::appKey() { return setting("ads_key"); }

void AdManager::Init(const std::string& userID) {
  ads().useClientSideCallbacks();
  if (const std::string id = ads().advertiserId(); !id.empty()) log("Advertiser id: " + id);
  ads().validateIntegration();
  ads().start(appKey(), userID);
  AddAdUnits();
}

void AdManager::AddAdUnits() {
  // Existing components are reused, so this may be called repeatedly, though each call asks for an
  // interstitial again.
  _RewardScript = object().getOrAdd<RewardedVideo>();
  _InterstitialScript = object().getOrAdd<Interstitial>();
  _InterstitialScript->load();
}

void AdManager::onPause(bool paused) { ads().setPaused(paused); }

void AdManager::ShowInterstitialAd(const std::string& placementName) {
  // Until `AddAdUnits` has run there is no script, and the request is passed over. A rewarded
  // video makes the units itself.
  if (const auto script = Instance()._InterstitialScript) script->show(placementName);
}

void AdManager::ShowRewardVideoAd(const std::string& placementName, Success OnSuccess, Error OnError) {
  if (!Instance()._RewardScript) Instance().AddAdUnits();
  Instance()._RewardScript->show(placementName, std::move(OnSuccess), std::move(OnError));
}

void AdManager::showVideoForChips() {
  // No error callback is given; `fail` skips an empty one, so a missing video passes silently
  // here.
  ShowRewardVideoAd("IAP_Store", [] { core().SendPacketForVideo(); });
}

bool AdManager::hasVideo() { return ads().ready(kRewardedVideo); }

}  // namespace carrom
