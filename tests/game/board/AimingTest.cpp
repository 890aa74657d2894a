/*
 * Checks the arithmetic behind aiming without a table: how far a finger turns the aim, where
 * striker and piece meet, how hard a shot is and which planned shots are fouls. Each function is
 * called with plain values and compared with numbers worked out beforehand.
 */
#include "board/Aiming.h"

#include <gtest/gtest.h>

#include "board/AimFoul.h"
#include "board/Pieces.h"

using namespace carrom;

TEST(Aiming, SlowsSmallTurnsAndDropsJumps) {
  // The turn is (from - to) times gain: 0.01 * 20 = 0.2. The smaller 0.001 * 20 = 0.02 is divided
  // by 10 - e^0.2, about 8.78. From 3.1 to -3.1 the difference is 6.2, a jump that gives 0.
  const struct {
    float from, to, gain, turn;
  } cases[] = {
      {0.5f, 0.5f, 20, 0},     {0.5f, 0.499f, 20, 0.02f / (10 - std::exp(0.2f))},  // slowed
      {0.5f, 0.49f, 20, 0.2f}, {0.5f, 0.6f, 40, -4},
      {3.1f, -3.1f, 7, 0},  // past the back of the circle
  };
  for (const auto& [from, to, gain, turn] : cases)
    EXPECT_NEAR(aimTurn(from, to, gain), turn, 1e-4f) << from - to;
}

TEST(Aiming, PiecesLeaveAlongTheLineOfCentres) {
  const PieceContact far = contactWithPiece({0, 3, -28}, {1, 3, -1}, {1, 0, 0.65f});
  EXPECT_NEAR(far.direction, 90, 1e-3);
  EXPECT_NEAR(far.strikerCentre.x, 1, 1e-4);
  EXPECT_NEAR(far.strikerCentre.y, 3, 1e-4);
  EXPECT_NEAR(far.strikerCentre.z, -1 - kAimRadius, 1e-4);
  EXPECT_FALSE(far.near);
  // The piece is just 7 units ahead of the striker here, so near is set and the piece's own centre
  // is returned.
  const PieceContact near = contactWithPiece({0, 3, -28}, {0, 3, -21}, {1, 0, -20});
  EXPECT_TRUE(near.near);
  EXPECT_EQ(near.strikerCentre, vec3(0, 3, -21));
}

TEST(Aiming, TheSliderGivesTheForceOfAShot) {
  // The two factors are e^2.375 and e^3, so the last quarter of the slider nearly doubles the
  // force.
  EXPECT_NEAR(powerFactor(0.75f), 10.7510f, 1e-3);
  EXPECT_NEAR(powerFactor(1), 20.0855f, 1e-3);
  EXPECT_NEAR(shotForce({0, 0, 1}, 8000, 2).z, 54400, 0.1);
}

TEST(AimFoul, KnowsWhatEachSideMayStrike) {
  using enum CarromenState;
  // For one's own colour the line lies between 24.6 and 24.8, for the other player between 25 and
  // 25.2, and its sign changes with the side. A wrong colour is reported before the line, as black
  // at -30 shows. With points both colours may be struck. The last piece, after 8 potted or 17
  // with points, is a foul while the queen is uncovered.
  const struct {
    PlannedShot shot;
    CarromenState foul;
  } cases[] = {
      // Colours count: the near side owns the white ones.
      {{.tag = tags::kWhite, .z = -24.6f}, NO_STATE},
      {{.tag = tags::kWhite, .z = -24.8f}, LINE_FOUL},
      {{.tag = tags::kWhite, .z = -24.8f, .mine = false}, NO_STATE},
      {{.tag = tags::kWhite, .z = -25.2f, .mine = false}, LINE_FOUL},
      {{.tag = tags::kWhite, .z = 30}, NO_STATE},
      {{.tag = tags::kBlack, .z = -30}, OPPONENT_CARROMMEN_HIT},
      {{.tag = tags::kQueen, .z = 0}, NO_STATE},
      {{.tag = tags::kBlack, .z = 25, .fromNear = false}, NO_STATE},
      {{.tag = tags::kBlack, .z = 25.2f, .fromNear = false}, LINE_FOUL},
      {{.tag = tags::kWhite, .z = 0, .fromNear = false}, OPPONENT_CARROMMEN_HIT},
      {{.tag = tags::kWhite, .potted = 8}, LAST_COVER_HIT_FOUL},
      {{.tag = tags::kWhite, .potted = 8, .queenCovered = true}, NO_STATE},
      {{.tag = tags::kQueen, .potted = 8}, NO_STATE},
      // Points count.
      {{.tag = tags::kBlack, .z = -24.6f, .points = true}, NO_STATE},
      {{.tag = tags::kBlack, .z = -24.8f, .points = true}, LINE_FOUL},
      {{.tag = tags::kBlack, .z = -24.8f, .points = true, .mine = false}, LINE_FOUL},
      {{.tag = tags::kWhite, .z = 25.2f, .fromNear = false, .points = true}, LINE_FOUL},
      {{.tag = tags::kWhite, .points = true, .potted = 17}, LAST_COVER_HIT_FOUL},
      {{.tag = tags::kWhite, .points = true, .mine = false, .potted = 17}, NO_STATE},
      {{.tag = tags::kBlack, .fromNear = false, .points = true, .potted = 17}, LAST_COVER_HIT_FOUL},
  };
  int number = 0;
  for (const auto& [shot, foul] : cases) EXPECT_EQ(foulOf(shot), foul) << "case " << number++;
}
