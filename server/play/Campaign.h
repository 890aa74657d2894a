#pragma once

#include "server/Services.h"

namespace carrom::server {

// Each player's best stars in the campaign, the skips that diamonds buy, and the level file with its tag.
class Campaign : public Subject {
 public:
  explicit Campaign(Services& all);

  void publish(std::string levelFile, std::string tag);  // in place of the one that comes with the game

 private:
  Result sync(const Request& request);
  Result skip(const Request& request);
  int lastPassed(const Jid& player);
  void keep(const Jid& player, int level, int stars);
  void writePrices(Writer& query) const;

  std::string tag_;
  int levels_ = 0;
};

}  // namespace carrom::server
