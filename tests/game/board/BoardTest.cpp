/*
 * Plays shots on a full Table, replays shots of an opponent, and checks where the pieces end up.
 * An opponent's shot is a GotiData, a list of sampled places for each piece number, which is
 * encoded to text and handed to setOpponentShot after the turn has passed to the opponent. The
 * frames that follow move the pieces, and isCarromPositionReceived stays true until the replay is
 * over.
 */
#include <gtest/gtest.h>

#include <numeric>
#include <random>

#include "board/restrictYDirection.h"
#include "game/Table.h"

using namespace carrom;

namespace {

// Leaves out inactive pieces, so the size of the map is the number of pieces still on the board.
std::map<int, vec3> shownPieces() {
  std::map<int, vec3> pieces;
  CarromBoardScript::forEachBody(CarromBoardScript::isPiece, [&](const Body& body) {
    if (body.object().activeSelf()) pieces[pieceNumber(body.object())] = body.object().position();
  });
  return pieces;
}

struct RandomShots {
  // The fixed seed repeats the same shots on each run of a build, so a failure can be reproduced.
  std::mt19937 random{7};
  float between(float least, float most) { return std::uniform_real_distribution(least, most)(random); }
  void shoot(Table& table) { table.shoot(between(-25, 25), between(-50, 50), between(0.05f, 1)); }
};

}  // namespace

TEST(Board, LosesNoPieceInManyShots) {
  Table table(GameManager::PRACTICE_MODE);
  RandomShots shots;
  std::size_t before = 19;
  int potted = 0;
  for (int shot = 0; shot < 100; ++shot) {
    shots.shoot(table);
    const auto pieces = shownPieces();
    EXPECT_TRUE(pieces.size() <= before || pieces.size() == 19) << "only a cleared board is set out again";
    // Counts shots that potted something, not pieces: going from 19 to 16 adds one.
    potted += pieces.size() < before;
    before = pieces.size();
    for (const auto& [number, place] : pieces) {
      EXPECT_LT(std::max(std::abs(place.x), std::abs(place.z)), kBoardHalf - kPieceRadius + 0.2f) << number;
      EXPECT_NEAR(place.y, kRestHeight, 0.1f) << number << " after shot " << shot;
    }
    table.frames(5);
    // The places must be exactly equal, with no tolerance, after five idle frames.
    EXPECT_EQ(shownPieces(), pieces) << "something moves by itself after shot " << shot;
  }
  EXPECT_GT(potted, 5);
}

TEST(Board, AnotherBoardReplaysAShot) {
  GotiData trajectories;
  std::map<int, vec3> after;
  {
    Table table(GameManager::MULTIPLAYER);
    table.board().setPlayerTurn(true);
    table.shoot(3, -2, 0.9f);
    table.board().filterCarromMenState(trajectories);
    after = shownPieces();
  }
  const std::string text = trajectories.EncodeData();
  Table other(GameManager::MULTIPLAYER, 180);
  other.board().setPlayerTurn(false);
  other.frames(5);
  other.board().setOpponentShot(text, {}, CarromenState::NO_STATE, {}, 5, 0);
  EXPECT_EQ(targetFrameRate(), 40);
  other.waitUntil([&] { return !other.board().isCarromPositionReceived; });
  EXPECT_EQ(targetFrameRate(), 60);
  const auto near = [&](float tolerance) {
    const auto replayed = shownPieces();
    // Must come before the loop, whose at() throws for a piece that is not shown.
    ASSERT_EQ(replayed.size(), after.size());
    for (const auto& [number, place] : after)
      EXPECT_LT(glm::distance(replayed.at(number), place), tolerance) << number;
  };
  near(0.3f);  // what still rolled on when the shot was reported
}

TEST(Board, APieceThatTheOpponentPotsSinksAndIsCountedOnce) {
  Table table(GameManager::MULTIPLAYER);
  Object& piece = table.piece(1).object();
  // Shows piece 1 again and replays a path along the diagonal into the corner. The jump to (50, 0,
  // 0) afterwards stands for a piece that has left the board.
  const auto potted = [&] {
    table.board().setPlayerTurn(false);
    piece.setActive(true);
    table.frames(5);
    GotiData shot;
    const vec3 gone(50, 0, 0);
    shot[1] = {{30, 0, 30}, {36, 0, 36}, {36.4f, 0, 36.4f}, gone, gone};
    table.board().setOpponentShot(shot.EncodeData(), {}, CarromenState::NO_STATE, {}, 5, 0);
    table.frames(4);
  };
  potted();
  float height = kRestHeight;
  // The piece has to be lower in each frame than in the one before, until it is switched off. The
  // limit of 20 frames ends the loop if that never happens.
  for (int frame = 0; frame < 20 && piece.activeSelf(); ++frame, table.frame()) {
    EXPECT_LT(piece.position().y, height);
    height = piece.position().y;
  }
  EXPECT_FALSE(piece.activeSelf());
  EXPECT_LT(height, -1);
  EXPECT_TRUE(table.board().pottedCarromMen.empty());
  // Adds up six counters in a row, so the total must be one, whichever of them took the piece.
  EXPECT_EQ(std::accumulate(&restrictYDirection::pottedThisTurn[0][0],
                            &restrictYDirection::pottedThisTurn[0][0] + 6, 0),
            1);

  // The turn changes while the piece is still sinking, and one frame later it must be hidden.
  potted();
  table.board().setPlayerTurn(true);
  table.frame();
  EXPECT_FALSE(piece.activeSelf()) << "none hangs in a pocket during my turn";
}

TEST(Board, AStrikerThatTheOpponentPotsFallsThroughThePocket) {
  Table table(GameManager::MULTIPLAYER);
  table.board().setPlayerTurn(false);
  table.frames(5);
  GotiData shot;
  const vec3 gone(50, 0, 0);
  shot[20] = {{30, 0, 30}, {36, 0, 36}, {36.4f, 0, 36.4f}, gone, gone};
  table.board().setOpponentShot(shot.EncodeData(), {}, CarromenState::NO_STATE, {}, 5, 0);
  table.frames(60);
  const Object& striker = *table.board().striker;
  EXPECT_TRUE(striker.position().y < -5 || striker.position().x > 100) << "it hangs in the pocket";

  table.board().setPlayerTurn(true);
  table.frames(5);
  EXPECT_NEAR(striker.position().y, kRestHeight, 0.1f);
}

TEST(Board, APacedReplayGoesByTheClockAndShowsPiecesBetweenTheirSamples) {
  Table table(GameManager::MULTIPLAYER);
  table.board().setPlayerTurn(false);
  table.frames(5);
  GotiData shot;
  // One unit between samples, from x = -20 to x = 19.
  for (int step = 0; step < 40; ++step) shot[1].emplace_back(-20 + step, 0, 20);
  table.board().isPaced = true;
  table.board().setOpponentShot(shot.EncodeData(), {}, CarromenState::NO_STATE, {}, 5, 0);
  table.frames(3);
  int shown = 0;
  for (float before = table.at(1).x; table.board().isCarromPositionReceived; ++shown) {
    table.frame();
    // The frame that ends the replay may take a shorter step, so it is not measured.
    if (!table.board().isCarromPositionReceived) continue;
    // Samples are 1/40 second apart and frames 1/60, so a frame moves the piece 40/60, about 0.67
    // of a unit, which puts it between two samples.
    EXPECT_NEAR(table.at(1).x - before, 40 / 60.f, 0.05f);
    before = table.at(1).x;
  }
  // 40 samples last 60 frames, and three of those ran before the counting began.
  EXPECT_NEAR(shown, 57, 2) << "a second, whatever the frames";
  EXPECT_NEAR(table.at(1).x, 19, 0.05f);
}
