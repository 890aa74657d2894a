#pragma once

#include "server/Services.h"

namespace carrom::server {

// Goals in online matches. One that was reached stays so, also when the streak ends; its claim pays chips and
// diamonds, once.
class Achievements : public Subject {
 public:
  explicit Achievements(Services& all);

 private:
  struct Goal;
  std::vector<const Goal*> unlock(const Account& account);  // those that are reached for the first time
  void announce(const Jid& player);
  std::string pictureOf(const Goal& goal) const;

  Result list(const Request& request);
  Result claim(const Request& request);

  static const Goal kGoals[];
};

}  // namespace carrom::server
