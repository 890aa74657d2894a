#pragma once

#include "server/Services.h"

namespace carrom::server {

// The terms and the page on privacy, whose addresses a player gets with the set-up.
class Pages : public Subject {
 public:
  explicit Pages(Services& all);
};

}  // namespace carrom::server
