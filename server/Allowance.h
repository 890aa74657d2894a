#pragma once

#include <algorithm>
#include <map>
#include <string>

#include "base/Jid.h"
#include "server/Clock.h"

namespace carrom::server {

// How much each player may do of something: `most` at once, and `perSecond` in the long run. A new
// connection brings no new allowance.
class Allowance {
 public:
  Allowance(const Clock& clock, double most, double perSecond)
      : clock_(clock), most_(most), perSecond_(perSecond) {}

  bool spend(const Jid& player, double amount = 1) {  // false, and nothing is spent, where less is left
    Spent& spent = spent_[player.BareJid().Str()];
    const auto now = clock_.steady();
    const std::chrono::duration<double> passed = now - spent.when;
    spent = {std::max(0.0, spent.amount - passed.count() * perSecond_), now};
    if (spent.amount + amount > most_) return false;
    spent.amount += amount;
    return true;
  }

 private:
  struct Spent {
    double amount = 0;
    Clock::Steady::time_point when;
  };
  const Clock& clock_;
  const double most_, perSecond_;
  std::map<std::string, Spent> spent_;
};

}  // namespace carrom::server
