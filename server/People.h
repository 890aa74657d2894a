#pragma once

#include <map>
#include <optional>
#include <set>
#include <string>

#include "server/Services.h"

namespace carrom::server {

// What players see of each other: contacts, cards and leaderboards. However many accounts there are, a list
// holds the richest ones, those who are here, and the own row, and no more than a stanza can carry.
// All persons are friends, and hear of each other's coming, going and name: of the first at once, of those
// that follow once a second.
class People : public Subject {
 public:
  explicit People(Services& all);

 private:
  struct Ranked {
    std::int64_t rank;
    Account account;
  };
  std::vector<Account> listedFor(const Jid& player) const;  // the richest first
  std::vector<Ranked> rankedFor(const Jid& player) const;
  static std::vector<Ranked> withComputerPlayers(std::vector<Ranked> rows);

  void nameSocialPlayer(const Jid& player);
  void addContact(Writer& query, const Account& known) const;
  void sendContacts(const Jid& player);
  void tellOthers(const Jid& player);  // that one's entry reads otherwise now
  void tellAll();
  std::optional<XmlElement> newsFor(const Jid& player);  // how the entries read that have changed for them
  Account seen(const Jid& player) const;
  Result playerInfo(const Request& request);
  Result leaderboard(const Request& request);
  Result revenge(const Request& request);
  Result card(const Request& request);

  std::map<std::string, std::set<std::string>> unheard_;  // by bare address: who has changed for a player
  bool isPausing_ = false;
};

}  // namespace carrom::server
