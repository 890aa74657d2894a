#pragma once

#include "server/Services.h"

namespace carrom::server {

// What paid events are entered with. A player's tokens are the sum of their history, which begins with a
// gift. No push tells of them: the game counts along, and is told anew with each overview of the tourneys.
class Tokens : public Subject {
 public:
  explicit Tokens(Services& all);

  std::int64_t of(const Jid& player);
  void add(const Jid& player, int amount, const std::string& reason);  // refuses to take more than there is

 private:
  Result history(const Request& request);
};

}  // namespace carrom::server
