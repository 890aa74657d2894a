#pragma once

#include <string>

#include "base/Event.h"

namespace carrom {

class InAppBilling;

// Stands between `InAppBilling` and the billing service of one kind of device.
class GeneralEvents {
 public:
  virtual ~GeneralEvents() = default;
  virtual void consumeProduct(const std::string& /*sku*/) {}
  virtual void registerEvents() {}
  virtual void unRegisterEvents() {}
  virtual void init(const std::string& /*publicKey*/) {}
  virtual void queryInventory() {}
};

// Turns what the device's store reports into the game's records. A product that is still owned makes it ask
// for the inventory again, and each consumed purchase makes it hand on the next one that is owned.
class AndroidEventsSubscription : public GeneralEvents {
 public:
  explicit AndroidEventsSubscription(InAppBilling& glue) : inAppBilling(glue) {}

  void consumeProduct(const std::string& sku) override;
  void registerEvents() override;
  void unRegisterEvents() override { events_.end(); }
  void init(const std::string& publicKey) override;
  void queryInventory() override;

  void purchaseCompleteAwaitingVerificationEvent(const std::string& purchaseData,
                                                 const std::string& signature);

 private:
  static constexpr int BILLING_RESPONSE_RESULT_ITEM_ALREADY_OWNED = 7;

  InAppBilling& inAppBilling;
  Subscriptions events_;
};

class IPhoneEventsSubscription : public GeneralEvents {};

}  // namespace carrom
