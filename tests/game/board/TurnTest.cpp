/*
 * Follows turns on a Table: where striker and hand go, who may play, and what is visible
 * meanwhile. setPlayerTurn passes the turn, and the tests then run a few frames before they look.
 * Other tests cover what delays a turn or comes before it: a shot still running, the first
 * formation, a potted striker, and a new game.
 */
#include <gtest/gtest.h>

#include "game/Table.h"

using namespace carrom;

TEST(Turn, PutsTheStrikerOnTheShootersBaseline) {
  const struct {
    float angle;  // of the table, for the user's seat
    bool mine, near;
  } cases[] = {{0, true, true}, {0, false, false}, {180, true, false}, {180, false, true}};
  // The seat and the angle decide together: at 0 degrees my baseline is the near one at z = -28,
  // at 180 degrees it is the far one at 28, and the opponent has the other.
  for (const auto& [angle, mine, near] : cases) {
    SCOPED_TRACE(testing::Message() << "angle " << angle << (mine ? ", mine" : ", theirs"));
    Table table(GameManager::MULTIPLAYER, angle);
    table.board().setPlayerTurn(mine);
    table.frames(5);
    const Object &striker = *table.director->striker, &hand = *table.director->hand;
    EXPECT_NEAR(striker.position().z, near ? -28 : 28, 1e-3f);
    EXPECT_NEAR(striker.position().y, kRestHeight, 1e-3f) << "it is dropped by itself";
    EXPECT_NEAR(hand.position().z, near ? -37 : 37, 1e-3f);
    // The hand looks across the board from either side, so its direction changes sign with the
    // baseline.
    EXPECT_NEAR(hand.forward().z, near ? 1 : -1, 1e-3f);
    EXPECT_EQ(table.hand().takesInput(), mine);
  }
}

TEST(Turn, WaitsForTheEndOfAShot) {
  Table table(GameManager::MULTIPLAYER);
  table.board().setPlayerTurn(true);
  table.frames(5);
  table.board().shootStriker(powerFactor(0.5f));
  table.frames(5);
  // The turn is passed in the middle of the shot. Nothing may change until the shot is over, and
  // then the striker goes to the other baseline.
  table.board().setPlayerTurn(false);
  EXPECT_EQ(table.state(), StrikerState::STRIKER_SHOT);
  EXPECT_TRUE(table.hand().isCurrentPlayer);
  table.waitUntil([&] { return table.state() != StrikerState::STRIKER_SHOT; });
  EXPECT_FALSE(table.hand().isCurrentPlayer);
  EXPECT_NEAR(table.director->striker->position().z, 28, 1e-3f);
}

TEST(Turn, TheFirstOneSetsThePiecesOutAnew) {
  Table table(GameManager::MULTIPLAYER);
  table.game->turnNumber = 1;
  resetCarrommenPosition& formation = *table.director->resetCarrommenScriptRef;
  // This is a static member, so it would otherwise keep whatever an earlier table left in it.
  resetCarrommenPosition::isMyTurn = true;
  formation.ResetFirstTime();
  // While the pieces are still being set out the striker stays hidden. It appears some frames
  // after isCarrommenSet.
  table.frames(3);
  EXPECT_FALSE(formation.isCarrommenSet);
  EXPECT_FALSE(table.director->striker->activeSelf());
  table.waitUntil([&] { return formation.isCarrommenSet; });
  table.frames(3);
  EXPECT_TRUE(table.hand().isCurrentPlayer);
  EXPECT_TRUE(table.director->striker->activeSelf());
  EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
  // The length includes the height, so it equals kRestHeight just when x and z are nearly zero.
  EXPECT_NEAR(glm::length(table.at(19)), kRestHeight, 1e-3f) << "the queen lies in the middle";
}

TEST(Turn, BothSeatsOfOneDeviceAreServed) {
  Table table(GameManager::MULTIPLAYER);
  // On one device, false means the second seat and not a remote opponent, so that side too must be
  // ready to shoot and must follow the touch.
  table.director->isLocalMultiplayer = true;
  for (const bool first : {true, false}) {
    table.board().setPlayerTurn(first);
    table.frames(5);
    EXPECT_EQ(table.board().isSideOne, first);
    EXPECT_EQ(table.hand().isCurrentPlayer, first);
    EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
    const vec3 striker = table.director->striker->position();
    EXPECT_NEAR(striker.z, first ? -28 : 28, 1e-3f);
    table.press(striker);
    // The drag keeps the z of the baseline in use, so the same movement works for both seats.
    table.drag({9, 0, striker.z});
    EXPECT_NEAR(table.director->striker->position().x, 9, 0.01f);
    table.release({9, 0, striker.z});
  }
}

TEST(Turn, AStrikerThatWasPottedComesBackWithItsShadow) {
  Table table(GameManager::PRACTICE_MODE);
  table.waitUntil([&] { return table.state() == StrikerState::READY_TO_SHOOT; });
  Object& striker = *table.director->striker;
  // The striker lies right over a pocket and gets almost no power, so it falls in where it is.
  striker.setPosition({kPocketAt, kRestHeight, -kPocketAt});
  table.board().shootStriker(0.001f);
  table.waitUntil([&] { return striker.position().y < -2; });
  ASSERT_FALSE(striker.child("shadow")->activeSelf());
  table.waitUntil([&] { return table.state() == StrikerState::READY_TO_SHOOT; });
  EXPECT_TRUE(striker.child("shadow")->activeSelf());
}

TEST(Turn, TheAimOfOneGameIsNotSeenWhileTheNextIsSetOut) {
  Table table(GameManager::MULTIPLAYER);
  table.board().setPlayerTurn(true);
  table.frames(5);
  const Object& circle = table.hand().strikerRayClone->object();
  // The circle has to be visible first, or finding it hidden at the end would prove nothing.
  ASSERT_TRUE(circle.active());
  // Switching the director off and on starts the table over, as for the next game. Five frames
  // later the formation is still under way, which is the moment to look at the circle.
  table.director->object().setActive(false);
  table.director->object().setActive(true);
  table.frames(5);
  ASSERT_FALSE(table.director->resetCarrommenScriptRef->isCarrommenSet);
  EXPECT_FALSE(circle.active());
}
