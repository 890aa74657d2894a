/*
 * Takes a purchase from the store's report to its consumption. A purchase is first recorded in the
 * core's inventory, then its receipt goes to the server, and the server's answer leads either to
 * `consumeProduct` or to `receiptRefused`. `inFlight_` holds the one receipt that is unanswered
 * and bars others; when it is free again, `sendNextReceipt` looks through the inventory in the
 * order of `SKU`. The product ids must be mapped before the store is asked about them.
 */
#include "integrations/InAppBilling.h"

#include "app/MainApp.h"
#include "base/Log.h"
#include "base/Text.h"
#include "integrations/ChipsBucket.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/TimeHelper.h"

namespace carrom {
namespace {

void report(const char* event, TimerType timer, const std::string& sku, Analytics::Values values = {}) {
  // Without a user the player's values are sent as empty texts, so an event has the same keys
  // either way.
  const auto user = core().CurrentUser;
  const std::string time = TimeHelper::getInstance().stopTimer(timer);
  values.insert(values.end(), {{"Chips", user ? InAppBilling::ConvertToRequiredMoney(user->Money()) : ""},
                               {"Player_ID", user ? user->FriendId() : ""},
                               {"Player_Level", user ? std::to_string(user->Level()) : ""},
                               {"Came_From", InAppBilling::getcameFrom()},
                               {"Time_Since_Game_Launch", InAppBilling::ConvertToRequiredFormatTime(time)},
                               {"SKU", sku}});
  Platform::get().analytics->event(event, values);
}

}  // namespace

void InAppBilling::onEnable() {
  generalEvents = std::make_unique<AndroidEventsSubscription>(*this);
  generalEvents->registerEvents();
  // A receipt left unanswered at the logout would keep `purchaseSucceededEvent` from sending any
  // other. Its purchase stays in the inventory and can be sent again.
  subscriptions += core().OnLoggedOutHit.listen([this] { inFlight_.reset(); });
  // The wait in `OnProductsReceived` ends for an inventory as well as for products, so one left
  // from before would end it at once.
  core().InAppInventory = nullptr;
  waiting_ = start(OnProductsReceived());
}

void InAppBilling::onDisable() {
  generalEvents->unRegisterEvents();
  subscriptions.end();
  inFlight_.reset();
}

void InAppBilling::onDestroy() {
  // `MapSku` adds an id to `SKU` only if this map doesn't have it yet. With the old entries left
  // in, a new component would start with an empty `SKU` and never fill it.
  if (MainApp::m_mainApp) core().SKU_id_value_map.clear();
}

Sequence InAppBilling::OnProductsReceived() {
  while (!core().InAppMainAbj && !core().InAppInventory) co_await frameEnd();
  // Comes before the store is started, because the store's report that billing is supported leads
  // straight to a query with the ids in `SKU`.
  MapSku();
  InitializeStore();
}

void InAppBilling::onProductList() {
  // While the first wait is still on, `OnProductsReceived` does the mapping itself and starts the
  // store. Only later lists are handled here.
  if (!running() || waiting_.running()) return;
  MapSku();
  if (IsBillingSupported) generalEvents->queryInventory();
}

void InAppBilling::MapSku() {
  const auto& products = core().InAppMainAbj;
  if (!products) return;
  for (const auto* list : {&products->BuyChipsList, &products->BuyDiamondsList})
    for (const auto& product : *list)
      if (core().SKU_id_value_map.emplace(product->productId_, product->chipsValue_).second)
        SKU.push_back(product->productId_);
}

void InAppBilling::InitializeStore() { generalEvents->init(AppData::inAppBase64Publickey()); }

// --- The road of a purchase

void InAppBilling::queryInventorySucceededEvent(Handle<Inventory> inventory) {
  core().InAppInventory = std::move(inventory);
  // Products refused earlier get another try with the new inventory, so this has to happen before
  // the next receipt is chosen.
  refused_.clear();
  sendNextReceipt();
}

void InAppBilling::sendNextReceipt() {
  const auto inventory = core().InAppInventory;
  if (!inventory) return;
  for (const std::string& sku : SKU)
    if (inventory->purchases.contains(sku) && !refused_.contains(sku))
      return purchaseSucceededEvent(Purchase(inventory->purchases.at(sku)));
}

void InAppBilling::purchaseSucceededEvent(const Purchase& purchase) {
  if (!core().InAppInventory) core().InAppInventory = make<Inventory>();
  // Recorded before the check below, so a purchase that comes while another is in flight, or
  // before the login, isn't lost: `sendNextReceipt` finds it later. A newer order of the same
  // product replaces the older one.
  core().InAppInventory->purchases.insert_or_assign(purchase.Sku, purchase);
  if (inFlight_ || !core().IsLoggedIn()) return;
  inFlight_ = purchase;
  report("PurchaseSuccessful", TimerType::PurchaseSuccesfull_SinceStarting, purchase.Sku);
  core().SendPaymentReceiptToServer(purchase.Sku, purchase.OriginalJson, purchase.Signature);
}

void InAppBilling::consumeProduct(const std::string& sku) {
  // Frees the way for the next receipt, but only if the answer is for the product in flight; an
  // answer for another product leaves `inFlight_` as it is.
  const auto credited = inFlight_ && inFlight_->Sku == sku ? std::exchange(inFlight_, {}) : std::nullopt;
  const auto inventory = core().InAppInventory;
  if (!inventory) return;
  // The store consumes by product. The answer to a receipt that was sent twice must not take a newer order.
  const auto owned = inventory->purchases.find(sku);
  // Say order 1 was in flight and order 2 of the same product has been recorded since. The ids
  // differ, so nothing is consumed and the receipts go on with what is still owned.
  if (credited && (owned == inventory->purchases.end() || owned->second.OrderId != credited->OrderId))
    return sendNextReceipt();
  // No receipt is sent from here: the store's report of the consumption does that, after the
  // purchase has left the inventory.
  generalEvents->consumeProduct(sku);
  report("PurchaseCompleted", TimerType::PurchaseCompleted_SinceStarting, sku);
}

void InAppBilling::receiptRefused(const std::string& sku) {
  if (!inFlight_ || inFlight_->Sku != sku) return;
  inFlight_.reset();
  // Without this mark `sendNextReceipt` would pick the same product again and repeat the refused
  // receipt.
  refused_.insert(sku);
  sendNextReceipt();
}

void InAppBilling::consumePurchaseSucceededEvent(const Purchase& purchase) {
  if (const auto inventory = core().InAppInventory) inventory->purchases.erase(purchase.Sku);
}

void InAppBilling::consumePurchaseFailedEvent(const std::string& error) {
  log("A purchase isn't consumed: " + error);
}

void InAppBilling::purchaseFailedEvent(const std::string& errorMessage, int response) {
  // The store's failure names no product, so the one set by `SetSkuAttemptedForPurchase` is
  // reported.
  report("PurchaseCancelled", TimerType::PurchaseCancelled_SinceStarting, SKUAttemptToPurchase,
         {{"errorCode", std::to_string(response)}, {"errorMessage", errorMessage}});
  logDetail("Nothing was bought: " + errorMessage);
}

// --- Buckets

std::string InAppBilling::ConvertToRequiredMoney(std::int64_t chips) {
  return chipsBucket(chips, "\t1000000+ ");
}

std::string InAppBilling::ConvertToRequiredFormatTime(const std::string& seconds) {
  constexpr const char* kLong = "20+ minutes";  // also for a timer that never ran
  // The numbers are upper bounds in seconds: 90 is past 60 but under 180, which gives "1-3
  // minutes".
  return bucket(static_cast<float>(toDouble(seconds)),
                {{0, kLong},
                 {60, "0-60 seconds"},
                 {180, "1-3 minutes"},
                 {300, "3-5 minutes"},
                 {600, "5-10 minutes"},
                 {1200, "10-20 minutes"}},
                kLong);
}

}  // namespace carrom
