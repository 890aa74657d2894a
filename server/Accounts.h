#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

#include "base/Event.h"
#include "base/Jid.h"

namespace carrom::server {

// What the service knows of a player.
struct Account {
  Jid address;  // the full one of the last connection
  std::string name;
  std::string salt, passwordHash;  // in Base64
  bool isOpponent = false;         // one that the service brings, and no person
  std::int64_t money = 10000;
  int gems = 50;
  std::int64_t xp = 0;
  int wins = 0, losses = 0, winStreak = 0, potted = 0;
  std::string picture, avatar;  // the picture in Base64, and the id of the avatar that was chosen

  static constexpr std::int64_t kLevelXp = 100;  // from one level to the next
  int level() const { return 1 + static_cast<int>(xp / kLevelXp); }
  int levelPercent() const { return static_cast<int>(xp % kLevelXp * 100 / kLevelXp); }
};

// All who have been here, by their bare address. They are kept in a folder, in two files of the same content,
// each of which is replaced as a whole: where one is damaged, it is set aside and the other one counts.
class Accounts {
 public:
  explicit Accounts(std::filesystem::path folder = {});  // without one they last as long as the service

  Event<const Jid&> changed;  // what this player owns

  // The first password of a player opens the account, and is the only one that gets in from then on.
  bool admits(const Jid& player, const std::string& password);
  Account& of(const Jid& player);  // throws for somebody who has never been here
  const std::map<std::string, Account>& all() const { return all_; }
  // Writes all that has changed, or none of it. What fails is logged, and tried again with the next call.
  void save();

 private:
  const std::filesystem::path folder_;
  std::map<std::string, Account> all_;
  std::string saved_;  // what both files hold
};

}  // namespace carrom::server
