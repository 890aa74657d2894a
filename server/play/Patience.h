#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "server/Accounts.h"
#include "server/Allowance.h"

namespace carrom::server {

// How often players are asked to a table, since each invitation covers what they do: ten times at once and in
// a minute, whoever asks. Whom they have refused three times within a minute doesn't get through for another.
class Patience {
 public:
  explicit Patience(const Clock& clock) : clock_(clock), asked_(clock, kMost, kMost / 60) {}

  bool bears(const Jid& host, const Jid& guest) {  // counts as an invitation, unless it is false
    const auto refusals = refusals_.find({keyOf(host), keyOf(guest)});
    const bool isTired = refusals != refusals_.end() && refusals->second.size() >= kRefusals &&
                         clock_.steady() - refusals->second.back() < kWhile;
    return !isTired && asked_.spend(guest);
  }
  void refused(const Jid& host, const Jid& guest) {
    const auto now = clock_.steady();
    std::erase_if(refusals_, [&](const auto& row) { return now - row.second.back() >= kWhile; });
    auto& times = refusals_[{keyOf(host), keyOf(guest)}];
    std::erase_if(times, [&](const auto& time) { return now - time >= kWhile; });
    times.push_back(now);
  }

 private:
  static constexpr double kMost = 10;
  static constexpr std::size_t kRefusals = 3;
  static constexpr std::chrono::minutes kWhile{1};

  const Clock& clock_;
  Allowance asked_;
  std::map<std::pair<std::string, std::string>, std::vector<Clock::Steady::time_point>> refusals_;
};

}  // namespace carrom::server
