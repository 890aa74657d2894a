#pragma once

#include "server/Services.h"

namespace carrom::server {

// Three made-up games with their pictures and pages. The game shows them after every match, so they are
// promoted only while the setting `promote_games` is "true".
class Promotions : public Subject {
 public:
  explicit Promotions(Services& all);

 private:
  Result list(const Request& request);
};

}  // namespace carrom::server
