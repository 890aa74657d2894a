/*
 * Holds eight fixed players in a table and derives their accounts, addresses and faces from it.
 * The position in the table matters twice: it is the rank by money, and it picks the face. A node
 * is recognised by building the node of the entries anew and comparing, and a node that isn't
 * found gets a face by its hash.
 */
#include "server/play/ComputerPlayers.h"

#include <algorithm>
#include <array>

#include "base/Settings.h"
#include "base/Text.h"
#include "engine/system/Storage.h"

namespace carrom::server {
namespace {

struct Figures {
  const char* name;
  int money, wins, losses;
};
constexpr std::array<Figures, kComputerPlayers> kPlayers = {{{"Kiran", 148000, 104, 48},
                                                             {"Noor", 86500, 81, 45},
                                                             {"Robin", 52300, 57, 39},
                                                             {"Jyoti", 31800, 43, 36},
                                                             {"Amal", 19400, 29, 27},
                                                             {"Sasha", 12600, 17, 19},
                                                             {"Indra", 8900, 9, 13},
                                                             {"Charlie", 4700, 4, 10}}};
constexpr std::size_t kFaces = 8;

// "Noor" gives "computer_noor". Both the address of the account and the search for a face go
// through here, so they can't drift apart.
std::string nodeOf(const Figures& player) { return "computer_" + lower(player.name); }

}  // namespace

std::vector<Account> computerAccounts() {
  std::vector<Account> all;
  for (const Figures& player : kPlayers) {
    Account& account = all.emplace_back();
    account.address = Jid(nodeOf(player) + "@" + setting("game_domain"));
    account.name = player.name;
    account.isOpponent = true;
    account.money = player.money;
    account.wins = player.wins;
    account.losses = player.losses;
    // The rates are those that a match at a table pays, 20 for a win and 5 for a loss: Kiran gets
    // 20 * 104 + 5 * 48 = 2320.
    account.xp = 20 * player.wins + 5 * player.losses;
    account.potted = 9 * player.wins + 6 * player.losses;
  }
  return all;
}

Account asOthersSee(const Account& account) {
  // The name alone isn't enough: a person who is called Noor too has no isOpponent and keeps their
  // own figures.
  for (Account& computer : computerAccounts())
    if (account.isOpponent && account.name == computer.name) return std::move(computer);
  return account;
}

std::string standInFaceNumber(const std::string& node) {
  const auto* computer = std::ranges::find(kPlayers, node, nodeOf);
  // Kiran at index 0 gets face 1, and Charlie at index 7 gets face 8. Another node may share a
  // face with one of them.
  const std::size_t face = computer != kPlayers.end() ? static_cast<std::size_t>(computer - kPlayers.begin())
                                                      : std::hash<std::string>()(node);
  return std::to_string(face % kFaces + 1);
}

std::string standInFace(const std::string& node) {
  const std::string file = "guest" + standInFaceNumber(node) + ".png";
  return engine::readFile(programDirectory() / "assets/pictures/guests" / file).value_or("");
}

std::string computerCard(const std::string& node) {
  return std::ranges::count(kPlayers, node, nodeOf) > 0 ? toBase64(standInFace(node)) : "";
}

}  // namespace carrom::server
