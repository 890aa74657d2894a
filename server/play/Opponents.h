#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "rules/RuleSet.h"
#include "server/Accounts.h"
#include "server/Process.h"

namespace carrom::server {

// The game without a window, playing by itself. It runs as long as a table holds it.
struct Opponent {
  std::string name;
  std::string ticket;  // it asks for a table of this id, by which the service knows it
  Process process;

  Opponent(std::string itsName, std::string itsTicket, const std::vector<std::string>& words,
           const std::filesystem::path& output)
      : name(std::move(itsName)), ticket(std::move(itsTicket)), process(words, output) {}
};

// The players that the service brings for a person alone. Each has a name, and under it a profile.
class Opponents {
 public:
  // `game` is the program, with any options; without it there are none.
  Opponents(std::vector<std::string> game, std::filesystem::path profiles, std::uint16_t port)
      : game_(std::move(game)), profiles_(std::move(profiles)), port_(port) {}

  // One with another face than that player, who aims as well as the player's level asks for; none while all
  // of them play.
  std::shared_ptr<Opponent> bring(const RuleSet& rules, const Account& player);
  // Whether that is the password of one that runs. So it is known from its login on, and not only at its
  // table.
  bool logsInWith(const std::string& password) const;

 private:
  const std::vector<std::string> game_;
  const std::filesystem::path profiles_;
  const std::uint16_t port_;
  std::map<std::string, std::weak_ptr<Opponent>> playing_;  // by name
  std::random_device random_;
};

}  // namespace carrom::server
