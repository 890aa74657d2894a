#pragma once

#include <string>

#include "ui/Script.h"

namespace carrom {

// Purchases for real money. The core makes it when the service first answers about products.
class InAppBilling : public Component {
 public:
  void consumeProduct(const std::string& sku);  // the service has credited it; nothing without an inventory

  // What led the player to the store; it is reported with a purchase.
  static void setcameFrom(std::string cameFromPassed) { cameFromForPurchase = std::move(cameFromPassed); }
  static const std::string& getcameFrom() { return cameFromForPurchase; }

 private:
  static inline std::string cameFromForPurchase;
};

}  // namespace carrom
