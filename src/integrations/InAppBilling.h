#pragma once

#include <optional>
#include <set>
#include <string>

#include "integrations/GeneralEvents.h"
#include "platform/Inventory.h"
#include "ui/Script.h"

namespace carrom {

// Purchases for real money. The core makes it when the service first answers about products. A purchase stays
// in the device's store, and in the core's inventory, until the service has credited its receipt; only then
// is it consumed. One receipt is on its way at a time, and every login sends again what is still owned.
class InAppBilling : public Component {
 public:
  InAppBilling() { cameFromForPurchase.clear(); }

  std::vector<std::string> SKU;  // the product ids to ask the store about: chips, then diamonds
  bool IsBillingSupported = false;

  // --- From the core

  void onProductList();                         // another one has come
  void consumeProduct(const std::string& sku);  // the service has credited it; nothing without an inventory
  void receiptRefused(const std::string& sku);  // it is passed over until the next inventory

  // --- From the device's store

  void queryInventorySucceededEvent(Handle<Inventory> inventory);
  void purchaseSucceededEvent(const Purchase& purchase);
  void purchaseFailedEvent(const std::string& errorMessage, int response);
  void consumePurchaseSucceededEvent(const Purchase& purchase);
  void consumePurchaseFailedEvent(const std::string& error);
  void sendNextReceipt();  // of the first owned product in the order of `SKU`

  Sequence OnProductsReceived();
  void MapSku();
  void InitializeStore();

  // --- For the analytics

  static std::string ConvertToRequiredMoney(std::int64_t chips);
  static std::string ConvertToRequiredFormatTime(const std::string& seconds);
  // What led the player to the store; it is reported with a purchase.
  static void setcameFrom(std::string cameFromPassed) { cameFromForPurchase = std::move(cameFromPassed); }
  static const std::string& getcameFrom() { return cameFromForPurchase; }

  void SetSkuAttemptedForPurchase(std::string sku) { SKUAttemptToPurchase = std::move(sku); }
  void awake() { object().surviveSceneLoads(); }

 protected:
  void onEnable() override;
  void onDisable() override;
  void onDestroy() override;

 private:
  static inline std::string cameFromForPurchase;

  std::unique_ptr<GeneralEvents> generalEvents;
  std::string SKUAttemptToPurchase;
  std::optional<Purchase> inFlight_;  // whose receipt waits for its answer
  std::set<std::string> refused_;
  SequenceHandle waiting_;
};

}  // namespace carrom
