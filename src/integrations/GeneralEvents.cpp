/*
 * Carries the game's billing requests to the platform's store and turns the store's reports into
 * calls on `inAppBilling`. Once billing is reported as supported, the inventory is asked for; its
 * arrival sets off the sending of receipts, and a consumed purchase makes way for the next one.
 * The listeners hold `this`, so they have to end, through `unRegisterEvents`, before the object
 * goes.
 */
#include "integrations/GeneralEvents.h"

#include "base/Log.h"
#include "integrations/InAppBilling.h"
#include "platform/Inventory.h"
#include "platform/Platform.h"

namespace carrom {
namespace {

using Reason = const std::string&;

Billing& billing() { return *Platform::get().billing; }

}  // namespace

void AndroidEventsSubscription::consumeProduct(const std::string& sku) { billing().consume(sku); }
void AndroidEventsSubscription::init(const std::string& publicKey) { billing().start(publicKey); }
void AndroidEventsSubscription::queryInventory() { billing().queryInventory(inAppBilling.SKU); }

void AndroidEventsSubscription::registerEvents() {
  Billing& store = billing();
  events_ += store.supported.listen([this] {
    queryInventory();
    inAppBilling.IsBillingSupported = true;
  });
  events_ += store.notSupported.listen([this](Reason reason) {
    logDetail("Billing isn't supported: " + reason);
    inAppBilling.IsBillingSupported = false;
  });
  events_ += store.inventoryReceived.listen([this](const auto& purchases, const auto& products) {
    const auto inventory = make<Inventory>();
    // `emplace` keeps the first entry for a product, so a second purchase listed with the same id
    // is left out.
    for (const BilledPurchase& owned : purchases) inventory->purchases.emplace(owned.productId, owned);
    for (const ProductDetails& details : products) inventory->products.emplace(details.productId, details);
    inAppBilling.queryInventorySucceededEvent(inventory);
  });
  events_ += store.inventoryFailed.listen([](Reason reason) { log("There is no inventory: " + reason); });
  events_ += store.purchased.listen(
      [this](const BilledPurchase& purchase) { inAppBilling.purchaseSucceededEvent(Purchase(purchase)); });
  events_ += store.purchaseFailed.listen([this](Reason reason, int response) {
    // The product was bought earlier and never consumed. The fresh inventory brings that purchase
    // back, and its receipt can then be sent.
    if (response == BILLING_RESPONSE_RESULT_ITEM_ALREADY_OWNED) queryInventory();
    inAppBilling.purchaseFailedEvent(reason, response);
  });
  events_ += store.consumed.listen([this](const BilledPurchase& purchase) {
    // This takes the purchase out of the inventory, so it has to come before `sendNextReceipt`,
    // which would otherwise find the consumed one again and send its receipt once more.
    inAppBilling.consumePurchaseSucceededEvent(Purchase(purchase));
    inAppBilling.sendNextReceipt();
  });
  events_ +=
      store.consumeFailed.listen([this](Reason reason) { inAppBilling.consumePurchaseFailedEvent(reason); });
}

void AndroidEventsSubscription::purchaseCompleteAwaitingVerificationEvent(const std::string&,
                                                                          const std::string&) {
  logDetail("A purchase awaits its verification");
}

}  // namespace carrom
