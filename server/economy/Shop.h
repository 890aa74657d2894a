#pragma once

#include "server/Services.h"

namespace carrom::server {

// Packs of chips and diamonds, and chips for a video. It believes that a video was watched, and it believes
// a receipt: the Base64 of a JSON object with `productId` and `orderId`. Each order is credited once.
class Shop : public Subject {
 public:
  explicit Shop(Services& all);

 private:
  Result products(const Request& request);
  Result receipt(const Request& request);
  Result video(const Request& request);
};

}  // namespace carrom::server
