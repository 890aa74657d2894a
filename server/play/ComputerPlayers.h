#pragma once

#include <string>
#include <vector>

#include "server/Accounts.h"

namespace carrom::server {

// The computer's players, whose names its opponents at the tables bear. They take part in every event, and
// stand in the global leaderboard with these fixed figures, the richest first. No table of the database has
// them, and nobody can log in under their addresses.
inline constexpr std::size_t kComputerPlayers = 8;
std::vector<Account> computerAccounts();

// One of the service's opponents as the player whose name it bears, whatever it has won; anybody else as they
// are.
Account asOthersSee(const Account& account);

// One of the guests' faces as a PNG file, always the same for one node; each computer player has its own.
std::string standInFace(const std::string& node);
std::string standInFaceNumber(const std::string& node);  // as guests call the face that they have chosen
std::string computerCard(const std::string& node);       // that face in Base64; empty for anybody else

}  // namespace carrom::server
