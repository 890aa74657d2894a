#pragma once

#include "server/Services.h"

namespace carrom::server {

// A picture of each player on the HTTP side, for the lists that name one by its address: the player's own, or
// one of the guests' faces. Its address changes when it does, since the game keeps what it has fetched.
class Portraits : public Subject {
 public:
  explicit Portraits(Services& all);

  std::string urlOf(const Jid& player) const;

 private:
  std::string pictureOf(const Jid& player) const;
};

}  // namespace carrom::server
