/*
 * Brings a copy of the game to a table as an opponent, under the name of a computer player that
 * isn't playing. bring hands the program a ticket and a profile folder; the ticket is how it asks
 * for its table, and the device_id file in the profile is how logsInWith knows it. The caller owns
 * the opponent while playing_ holds a weak pointer, so a name is free again once its table lets
 * go.
 */
#include "server/play/Opponents.h"

#include "base/Text.h"
#include "engine/system/Storage.h"
#include "server/play/ComputerPlayers.h"

namespace carrom::server {

namespace {

// How many degrees the hand is out: a beginner's at the first level, and a good one's from the fifth on.
float slipAgainst(int level) {
  // This gives 2.5 at level 1, 1.75 at level 3 and 1 at level 5, where std::max holds it for
  // higher levels.
  constexpr float kWorst = 2.5f, kBest = 1, kLevels = 4;
  return std::max(kWorst - (kWorst - kBest) * static_cast<float>(level - 1) / kLevels, kBest);
}

}  // namespace

std::shared_ptr<Opponent> Opponents::bring(const RuleSet& rules, const Account& player) {
  std::vector<std::string> free;
  // A name that is asked for the first time gets an empty pointer in playing_, which counts as
  // expired and so as free.
  for (const Account& one : computerAccounts())
    if (playing_[one.name].expired() && standInFaceNumber(one.address.Node()) != player.avatar)
      free.push_back(one.name);
  if (game_.empty() || free.empty()) return nullptr;

  const std::string& name = free[random_() % free.size()];
  const std::string ticket = "ticket" + std::to_string(random_()) + std::to_string(random_());
  const auto profile = profiles_ / name;
  std::filesystem::create_directories(profile);
  std::vector<std::string> words = game_;
  words.insert(words.end(), {"--no-window", "--profile", profile.string(), "--service",
                             "127.0.0.1:" + std::to_string(port_), "--play", std::string(rules.word),
                             "--table", ticket, "--slip", writeDecimal(slipAgainst(player.level()))});
  auto opponent = std::make_shared<Opponent>(name, ticket, words, profile / "output.txt");
  playing_[name] = opponent;
  return opponent;
}

bool Opponents::logsInWith(const std::string& password) const {
  for (const auto& [name, opponent] : playing_) {
    const auto device = opponent.expired() ? std::nullopt : engine::readFile(profiles_ / name / "device_id");
    if (device && password == "guest_" + std::string(trim(*device))) return true;
  }
  return false;
}

}  // namespace carrom::server
