#pragma once

#include <cstdint>
#include <string>

#include "program/SimplePlayer.h"
#include "rules/RuleSet.h"
#include "ui/Script.h"

namespace carrom {

struct CarromAnimations;

// Plays online in the place of the person at this device: logs in, asks for a table, lets the simple player
// take the turns, and plays again. The program ends with the table. On the standard output it tells how each
// turn begins, and each result:
//   match 1 turn 12: 60 to 20, 1 at -320 1045, 4 at ...
//   match 1 won, winner 0f3a..., chips 10100
class AutoPlayer : public Component {
 public:
  struct Wish {
    const RuleSet* rules = nullptr;
    std::int64_t stake = 0;  // 0 leaves it to the service
    std::string table =
        {};           // one that waits for this player, who then is its guest and never asks for a rematch
    int matches = 0;  // 0: as long as the opponent stays
    float slip = SimplePlayer::kSlip;
  };
  explicit AutoPlayer(Wish wish) : wish_(std::move(wish)) {}

  bool failed() const { return failed_; }  // the service had no table for it

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence run();
  void follow(const CarromAnimations& item);
  void join() const;
  Sequence playAgain();

  const Wish wish_;
  int match_ = 1;
  int untoldTurn_ = 0;  // the one that runs at the table; none once the board has changed
  bool failed_ = false;
  bool unseated_ = false;    // the service has said that the player sits at no table
  bool challenged_ = false;  // the opponent has asked for a rematch
};

// The scores of the near and the far side, and where each piece lies: the same on both boards of a table.
std::string describeBoard();

// Answers the question of the first start with yes, and leaves the tutorial out. False while the game isn't
// that far.
bool agreeToLogin();

// The game is logged in, and the service has told it of chips and stakes.
bool isWelcomed();

}  // namespace carrom
