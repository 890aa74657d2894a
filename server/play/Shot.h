#pragma once

#include <string>
#include <vector>

#include "xmpp/Fields.h"

namespace carrom::server {

// What a player reports of a shot. The service has no board of its own and believes what the player's has
// seen, but it hands on nothing that the other board couldn't show.
struct Shot {
  std::string board;  // the way of every piece; empty: all lie as they did
  std::vector<int> potted;
  std::string state;
  bool isFoul = false;
  float seconds = 0;
  int score = 0;
  std::vector<std::string> places;  // free ones, for the pieces that a foul returns

  explicit Shot(const Reader& report);  // throws BadField where it is garbled
  void write(Writer& query) const;
};

}  // namespace carrom::server
