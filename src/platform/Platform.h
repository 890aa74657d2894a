#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Engine.h"
#include "platform/Phone.h"

namespace carrom {

// The services that come with a phone. What stands here is their place on a desktop, which has none: calls
// have no effect. A device that has one brings a class of its own.

// Reports how the game is played.
class Analytics {
 public:
  using Values = std::vector<std::pair<std::string, std::string>>;
  struct Manner {
    bool logs, capturesUncaughtErrors;
  };
  virtual ~Analytics() = default;
  virtual void configure(Manner) {}
  virtual void start(const std::string& /*iosKey*/, const std::string& /*androidKey*/) {}
  virtual void event(const std::string& /*name*/, const Values& = {}) {}
  virtual void endTimedEvent(const std::string& /*name*/) {}
  virtual void error(const std::string& /*id*/, const std::string& /*message*/) {}
};

// Finds out how a player came to the game.
class Attribution {
 public:
  virtual ~Attribution() = default;
  virtual void setUser(const std::string& /*id*/) {}
  virtual void event(const std::string& /*name*/) {}
};

// Shows advertisements. Each one that is asked for ends with `closed` or with `failed`.
class Ads {
 public:
  enum class Kind { kInterstitial, kRewardedVideo };
  virtual ~Ads() = default;
  Event<Kind> closed;
  Event<Kind, const std::string&> failed;  // with the reason
  Event<> rewarded;                        // a video was watched to its end
  virtual void useClientSideCallbacks() {}
  virtual std::string advertiserId() { return {}; }
  virtual void validateIntegration() {}
  virtual void start(const std::string& /*key*/, const std::string& /*user*/) {}
  virtual void setPaused(bool) {}
  virtual void load(Kind) {}
  virtual bool ready(Kind) const { return false; }
  virtual void show(Kind, const std::string& /*placement*/) {}
};

struct BilledPurchase;
struct ProductDetails;

// Sells for real money. A product that was bought is owned, and can't be bought again, until it is consumed.
// Each call is answered by one event of its pair, on the main thread; the texts are reasons.
class Billing {
 public:
  static constexpr int kCancelled = 1, kUnavailable = 4, kError = 6, kAlreadyOwned = 7;  // a purchase failed

  virtual ~Billing() = default;
  Event<> supported;
  Event<const std::vector<BilledPurchase>&, const std::vector<ProductDetails>&> inventoryReceived;
  Event<const BilledPurchase&> purchased, consumed;
  Event<const std::string&> notSupported, inventoryFailed, consumeFailed;
  Event<const std::string&, int> purchaseFailed;

  virtual void start(const std::string& /*publicKey*/) { notSupported("There is no store on this device"); }
  virtual void queryInventory(const std::vector<std::string>& /*productIds*/) {}
  virtual void purchase(const std::string& /*productId*/) {}
  virtual void consume(const std::string& /*productId*/) {}
};

// Shows a web page, or begins a mail: in another program, or in a view that lies over the game.
class WebView {
 public:
  virtual ~WebView() = default;
  virtual bool open(const std::string& /*url*/) { return false; }  // outside; whether the device could
  virtual void step() {}                                           // once a frame

  // For an address from outside the game. Only those of the web (http, https) are opened, and pages of the
  // device's store (market:) where such a one may be meant.
  enum class Allowed { kWeb, kWebAndStore };
  static bool allows(const std::string& url, Allowed allowed);
  bool openChecked(const std::string& url, Allowed allowed);

  // The view lasts from `init` to `close`. Its page sends a message to the bridge by loading kBridgeScheme
  // with the message behind it. A device that has no view opens the page outside.
  struct Margins {
    int left, top, right, bottom;  // pixels
  };
  using Bridge = std::function<void(const std::string& message)>;
  static constexpr const char* kBridgeScheme = "bridge:";
  virtual bool hasView() const { return false; }
  virtual void init(const Bridge&) {}
  virtual void setMargins(Margins) {}
  virtual void setVisible(bool) {}
  virtual bool load(const std::string& url) { return openChecked(url, Allowed::kWeb); }
  virtual void evaluate(const std::string& /*script*/) {}
  virtual void close() {}
};

// Tells where the device is.
class Location {
 public:
  enum class Status { kStopped, kInitializing, kRunning, kFailed };
  struct Reading {
    double latitude = 0, longitude = 0, altitude = 0, horizontalAccuracy = 0;
  };
  virtual ~Location() = default;
  virtual bool enabledByUser() const { return false; }
  virtual void start(float /*accuracy*/, float /*updateDistance*/) {}  // both in metres
  virtual void stop() {}
  virtual Status status() const { return Status::kStopped; }
  virtual Reading last() { return {}; }
};

// All that the game asks of the device outside itself.
class Platform : public engine::Module {
 public:
  // The engine's, or one that never calls back when the engine has none.
  static Platform& get();

  Phone phone;
  std::unique_ptr<Analytics> analytics = std::make_unique<Analytics>();
  std::unique_ptr<Attribution> attribution = std::make_unique<Attribution>();
  std::unique_ptr<Ads> ads = std::make_unique<Ads>();
  std::unique_ptr<Billing> billing = std::make_unique<Billing>();
  std::unique_ptr<WebView> webView = std::make_unique<WebView>();
  std::unique_ptr<Location> location = std::make_unique<Location>();

  Event<const std::string&> linkNotOpened;  // the player is told

  void readInput() override;
};

}  // namespace carrom
