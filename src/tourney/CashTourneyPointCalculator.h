#pragma once

namespace carrom {

// Counts the points of a tourney play.
struct CashTourneyPointCalculator {
  // What the striker touched first decides on some bonuses.
  static void CollideWithCarromen() {}
  static void CollideWithBoundary() {}
};

}  // namespace carrom
