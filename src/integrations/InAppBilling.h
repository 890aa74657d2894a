#pragma once

#include <string>

namespace carrom {

// Purchases for real money.
class InAppBilling {
 public:
  // What led the player to the store; it is reported with a purchase.
  static void setcameFrom(std::string cameFromPassed) { cameFromForPurchase = std::move(cameFromPassed); }
  static const std::string& getcameFrom() { return cameFromForPurchase; }

 private:
  static inline std::string cameFromForPurchase;
};

}  // namespace carrom
