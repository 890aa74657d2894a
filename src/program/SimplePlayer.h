#pragma once

#include <functional>
#include <optional>
#include <random>
#include <vector>

#include "ui/Script.h"

namespace carrom {

class CarromBoardScript;

// A piece on the board, seen from above.
struct SeenPiece {
  int number;
  vec2 place;
};

struct PlannedStroke {
  float strikerX;  // on the baseline
  float yaw;       // of the aim, in degrees; 0 looks to the far side
  float power;     // of the slider, 0 to 1
};

// The easiest way to a pocket for one of the wanted pieces: none stands in it, and the striker meets the
// piece as squarely as it can. None when every way is barred. With `counts`, only the pockets in which it
// says that a piece counts; they are numbered as in a level.
std::optional<PlannedStroke> easiestStroke(const std::vector<SeenPiece>& pieces,
                                           const std::vector<int>& wanted, bool fromNear,
                                           const std::function<bool(int piece, int pocket)>& counts = {});

// Plays in the place of whoever has the turn at this device, as a beginner would who sees well: thinks a
// moment, slides the striker, turns the aim, and shoots with a hand that is up to `slip` degrees out. An
// opponent online sees all of it. In a level it minds the next piece, the open pockets and their quotas.
class SimplePlayer : public Component {
 public:
  explicit SimplePlayer(unsigned seed = 0, float slip = kSlip) : slip_(slip), random_(seed) {}

  static constexpr float kSlip = 1;

  Ref<CarromBoardScript> board;  // none: that of the navigator

  // For one who is disabled, and is told when to play.
  bool mayShoot() const;
  PlannedStroke plan();
  void playAtOnce(const PlannedStroke& stroke);

 protected:
  void onFrame() override;
  void onDisable() override { stroke_.stop(); }

 private:
  bool hasTurn() const;
  std::vector<int> wanted(const std::vector<SeenPiece>& pieces) const;
  void grip();
  bool drop(float x);  // false: a piece lies there after all
  float withSlip(float yaw);
  void shoot(float power);
  Sequence play();
  float between(float least, float most) { return std::uniform_real_distribution(least, most)(random_); }

  const float slip_;
  std::mt19937 random_;
  SequenceHandle stroke_;
};

}  // namespace carrom
