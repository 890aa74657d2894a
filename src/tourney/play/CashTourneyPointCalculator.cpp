/*
 * Adds up a shot while it runs and books it once at its end. Pots collect in tempScore; the end of
 * the shot adds the bonuses, moves the sum into totalScore and clears what belongs to the shot,
 * while the streak carries over. A shot without a pot books nothing and ends the streak.
 */
#include "tourney/play/CashTourneyPointCalculator.h"

namespace carrom {

void CashTourneyPointCalculator::CarromenPotted(const std::string& name) {
  constexpr int kWhite = 20, kBlack = 10;
  const auto is = [&](const char* word) { return name.find(word) != name.npos; };
  isRebound |= wallHit;
  tempScore += (is("white") ? kWhite : 0) + (is("black") ? kBlack : 0);
  isQueenPotted |= is("queen");
  isQueenCovered |= isQueenPotted;
  ++goatiePerShot;
}

void CashTourneyPointCalculator::ShotComplete() {
  if (gameover) return;
  if (goatiePerShot == 0) {
    isQueenPotted = false;
    potStreak = 0;
    return forgetShot();
  }
  const auto earn = [this](bool due, int points, const Event<>& event) {
    if (!due) return;
    tempScore += points;
    event();
  };
  earn(isRebound, kRebound, onRebound);
  earn(goatiePerShot > 1, kCombo, onComboCase);
  countStreak();
  earn(isQueenCovered, kQueen, onQueenCover);
  totalScore += tempScore;
  forgetShot();
  updateScore(totalScore);
}

void CashTourneyPointCalculator::countStreak() {
  constexpr int kShort = 3, kLong = 6;
  // The exchange hands back the old streak, so the short bonus falls on the shot that crosses 3:
  // from 2, two pieces make 4 and earn 50; two more make 6, earn 100 and start again at 0.
  const int before = std::exchange(potStreak, potStreak + goatiePerShot);
  if (before < kShort && potStreak >= kShort) {
    tempScore += kShortStreak;
    onPotStreak(kShort);
  } else if (potStreak >= kLong) {
    tempScore += kLongStreak;
    potStreak = 0;
    onPotStreak(kLong);
  }
}

void CashTourneyPointCalculator::forgetShot() {
  tempScore = goatiePerShot = 0;
  wallHit = carromenHit = isRebound = false;
}

void CashTourneyPointCalculator::resetTotalScore() {
  forgetShot();
  totalScore = potStreak = 0;
  isQueenPotted = isQueenCovered = false;
}

}  // namespace carrom
