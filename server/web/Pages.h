#pragma once

#include "server/Services.h"

namespace carrom::server {

// The terms and the page on privacy, whose addresses a player gets with the set-up, and the page to which a
// shared link leads.
class Pages : public Subject {
 public:
  explicit Pages(Services& all);
};

}  // namespace carrom::server
