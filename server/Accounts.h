#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "base/Event.h"
#include "base/Jid.h"

namespace carrom::server {

// What the service knows of a player.
struct Account {
  Jid address;  // the full one of the last connection
  std::string name;
  std::int64_t money = 10000;
  int gems = 50;
  std::int64_t xp = 0;
  int wins = 0, losses = 0, winStreak = 0, potted = 0;
  std::string picture, avatar;  // the picture in Base64, and the id of the avatar that was chosen

  static constexpr std::int64_t kLevelXp = 100;  // from one level to the next
  int level() const { return 1 + static_cast<int>(xp / kLevelXp); }
  int levelPercent() const { return static_cast<int>(xp % kLevelXp * 100 / kLevelXp); }
};

// All who have been here, by their bare address. They are known as long as the service runs.
class Accounts {
 public:
  Event<const Jid&> changed;  // what this player owns

  Account& of(const Jid& player) {
    Account& account = all_[player.BareJid().Str()];
    if (account.address.IsEmpty()) account.address = player;
    if (account.name.empty()) account.name = player.Node();
    return account;
  }
  const std::map<std::string, Account>& all() const { return all_; }

 private:
  std::map<std::string, Account> all_;
};

}  // namespace carrom::server
