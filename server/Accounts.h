#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "base/Jid.h"
#include "server/Database.h"

namespace carrom::server {

// What the service knows of a player: a copy of one row of the table `accounts`.
struct Account {
  Jid address;  // the bare one
  std::string name;
  bool isOpponent = false;  // one that the service brings, and no person
  std::int64_t money = 10000;
  int gems = 50;
  std::int64_t xp = 0;
  int wins = 0, losses = 0, winStreak = 0, potted = 0;
  std::string avatar;  // the id of the one that was chosen

  static constexpr std::int64_t kLevelXp = 100;  // from one level to the next
  int level() const { return 1 + static_cast<int>(xp / kLevelXp); }
  int levelPercent() const { return static_cast<int>(xp % kLevelXp * 100 / kLevelXp); }
};

// What tables know a player by: the bare address.
inline std::string keyOf(const Jid& player) { return player.BareJid().Str(); }

// All who have been here. Nothing of them is held in memory, so what is read is what the database has.
class Accounts {
 public:
  // Takes over the files in which earlier services have kept the accounts in that folder.
  explicit Accounts(Database& database, const std::filesystem::path& folder = {});

  // The first password of a player opens the account, and is the only one that gets in from then on. Games
  // know each other by the node alone, so none is opened for a node that another domain has.
  bool admits(const Jid& player, const std::string& password);

  std::optional<Account> find(const Jid& player) const;
  Account of(const Jid& player) const;  // refuses somebody who has never been here
  // Those that the end of a statement picks. `node` and `money` have an index:
  //   accounts.where("NOT isOpponent ORDER BY money DESC, address LIMIT ?", 10)
  std::vector<Account> where(const std::string& clause, const auto&... values) const {
    return read(database_.rows(kSelect + clause, values...));
  }
  // Tells nobody. Chips and diamonds are changed by `Services::pay`.
  void change(const Jid& player, const std::function<void(Account&)>& edit);

  std::string picture(const Jid& player) const;  // in Base64; empty without one
  void setPicture(const Jid& player, const std::string& picture);

 private:
  static constexpr const char* kSelect =
      "SELECT address, name, isOpponent, money, gems, xp, wins, losses, winStreak, potted, avatar "
      "FROM accounts WHERE ";
  static std::vector<Account> read(const std::vector<Row>& rows);
  void add(const Account& account, const std::string& salt, const std::string& passwordHash);
  void write(const Account& account);
  void takeOver(const std::filesystem::path& folder);

  Database& database_;
};

}  // namespace carrom::server
