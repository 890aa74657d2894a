#pragma once

#include "records/Singleton.h"

namespace carrom {

// Counts the points of a TIME ATTACK play. It is told what happens during a shot, and settles it at its end:
// 20 for a white piece and 10 for a black one, and the bonuses in the order of their events below.
class CashTourneyPointCalculator : public PersistentSingleton<CashTourneyPointCalculator> {
 public:
  static constexpr int kRebound = 10, kCombo = 10, kShortStreak = 50, kLongStreak = 100, kQueen = 50;

  Event<> onRebound, onComboCase;
  Event<int> onPotStreak;  // 3 or 6
  Event<> onQueenCover;    // from the queen's pot on, with each shot that pots anything
  Event<int> updateScore;  // the new total

  int totalScore = 0;
  int potStreak = 0;  // pieces since the last miss, or the last long streak
  bool isQueenPotted = false, isQueenCovered = false;
  bool gameover = false;  // no shot is settled any more

  // Of the running shot.
  int tempScore = 0, goatiePerShot = 0;
  bool wallHit = false, carromenHit = false;  // whichever the striker touched first
  bool isRebound = false;

  void CollideWithBoundary() { wallHit |= !carromenHit; }
  void CollideWithCarromen() { carromenHit |= !wallHit; }
  void CarromenPotted(const std::string& name);  // by its tag
  void ResetOnFoul() { goatiePerShot = 0; }      // the shot is then a miss
  void ShotComplete();

  void resetTotalScore();  // but for `gameover`
  int getTotalScore() const { return totalScore; }

 protected:
  void onDestroy() override {}  // the next use makes another

 private:
  void countStreak();
  void forgetShot();
};

}  // namespace carrom
