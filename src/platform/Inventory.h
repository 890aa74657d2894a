#pragma once

#include <cstdint>
#include <map>
#include <string>

namespace carrom {

// A product as the billing service describes it.
struct ProductDetails {
  std::string productId, type;
  std::string price;  // as it is shown, with its currency
  std::string title, description, currencyCode;
  std::int64_t priceMicros = 0;  // millionths of the currency
};

// One answer of the billing service.
struct Inventory {
  std::map<std::string, ProductDetails> products;  // by their id
};

}  // namespace carrom
