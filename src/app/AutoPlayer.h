#pragma once

#include <cstdint>
#include <string>

#include "app/Script.h"
#include "rules/RuleSet.h"

namespace carrom {

// Plays online in the place of the person at this device: logs in, asks for a table, lets the simple player
// take the turns, tells each result on the standard output, and plays again. The program ends with the table.
class AutoPlayer : public Component {
 public:
  struct Wish {
    const RuleSet* rules = nullptr;
    std::int64_t stake = 0;  // 0 leaves it to the service
    std::string table =
        {};           // one that waits for this player, who then is its guest and never asks for a rematch
    int matches = 0;  // 0: as long as the opponent stays
  };
  explicit AutoPlayer(Wish wish) : wish_(std::move(wish)) {}

  bool failed() const { return failed_; }  // the service had no table for it

 protected:
  void onStart() override;

 private:
  Sequence run();
  void join() const;
  Sequence playAgain();

  const Wish wish_;
  bool failed_ = false;
  bool challenged_ = false;  // the opponent has asked for a rematch
};

// Answers the question of the first start with yes. False while the game isn't that far.
bool agreeToLogin();

// The game is logged in, and the service has told it of chips and stakes.
bool isWelcomed();

}  // namespace carrom
