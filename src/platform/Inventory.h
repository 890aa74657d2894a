#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace carrom {

// A product as the billing service describes it.
struct ProductDetails {
  std::string productId, type;
  std::string price;  // as it is shown, with its currency
  std::string title, description, currencyCode;
  std::int64_t priceMicros = 0;  // millionths of the currency
};

// A purchase as the billing service reports it.
struct BilledPurchase {
  std::string packageName, orderId, productId, developerPayload, type;
  std::int64_t purchaseTime = 0;
  int purchaseState = 0;
  std::string purchaseToken, signature;
  std::string originalJson;  // what was signed: the receipt
};

// The game's own record of a purchase.
struct Purchase {
  enum class AndoroidPurchaseState { Purchased, Canceled, Refunded };
  enum class IPhonePurchaseState { Purchasing, Purchased, Failed, Restored, Deferred };

  explicit Purchase(const BilledPurchase& purchase)
      : PackageName(purchase.packageName),
        OrderId(purchase.orderId),
        Sku(purchase.productId),
        DeveloperPayload(purchase.developerPayload),
        Type(purchase.type),
        PurchaseTime(purchase.purchaseTime),
        AndroidCurrentPurchaseState(static_cast<AndoroidPurchaseState>(purchase.purchaseState)),
        PurchaseToken(purchase.purchaseToken),
        Signature(purchase.signature),
        OriginalJson(purchase.originalJson) {}

  std::string PackageName, OrderId, Sku, DeveloperPayload, Type;
  std::int64_t PurchaseTime;
  AndoroidPurchaseState AndroidCurrentPurchaseState;
  IPhonePurchaseState IPhoneCuurentPurchaseState = IPhonePurchaseState::Purchasing;
  std::string PurchaseToken, Signature, OriginalJson;
};

// One answer of the billing service, by product id.
struct Inventory {
  std::map<std::string, ProductDetails> products;
  std::map<std::string, Purchase> purchases;  // paid for, and not consumed yet

  std::vector<ProductDetails> allProducts() const {
    std::vector<ProductDetails> all;
    for (const auto& [id, details] : products) all.push_back(details);
    return all;
  }
};

}  // namespace carrom
