/*
 * Checks how the board takes over what the table knows. The places of the pieces come from
 * carromMensState_, which know() fills with encoded data; scores and foul pieces come in the
 * update passed to OnScoreUpdateListner. After a rejoin, setReSyncGame works out the standing from
 * the potted lists of the players.
 */
#include <gtest/gtest.h>

#include "board/restrictYDirection.h"
#include "game/Table.h"

using namespace carrom;

namespace {

struct ScoreUpdateTest : testing::Test {
  Table table{GameManager::MULTIPLAYER};

  // The table knows these pieces and no others, in a row from the middle on.
  void know(const std::vector<std::uint16_t>& pieces) {
    GotiData state;
    // The last sample is the one that counts: piece 5 belongs at (20, 10), not at the zero in
    // front of it.
    for (const auto piece : pieces) state[piece] = {vec3(0), vec3(4.f * piece, 0, 10)};
    table.game->carromMensState_ = state.EncodeData();
  }
  bool shown(int piece) { return table.piece(piece).object().activeSelf(); }
};

}  // namespace

TEST_F(ScoreUpdateTest, PutsThePiecesWhereTheTableHasThem) {
  know({1, 2, 5});
  table.board().OnScoreUpdateListner({});
  EXPECT_EQ(table.at(5), vec3(20, kRestHeight, 10));
  // Pieces that the state does not name are hidden.
  EXPECT_TRUE(shown(1) && shown(2) && !shown(3) && !shown(19));

  for (const char* broken : {"", "not Base64!"}) {
    table.game->carromMensState_ = broken;
    table.board().OnScoreUpdateListner({});
    EXPECT_EQ(table.at(5), vec3(20, kRestHeight, 10)) << "a board that nobody knows is left alone";
    EXPECT_TRUE(shown(1) && !shown(3));
  }
}

TEST_F(ScoreUpdateTest, TakesTheScoresOfBoth) {
  ScoreUpdateStruct update;
  update.playerInfo.resize(2);
  // Bob comes first in the list and Ann, the user, second, so the scores must be matched by player
  // and not by order.
  update.playerInfo[0].playerJid = Jid(Game::kBob);
  update.playerInfo[0].playerScore = 3;
  update.playerInfo[1].playerJid = Jid(Game::kAnn);
  update.playerInfo[1].playerScore = 5;
  table.board().OnScoreUpdateListner(update);
  EXPECT_EQ(table.board().ReturnMyScore(), 5);
  EXPECT_EQ(table.board().ReturnOppScore(), 3);
}

TEST_F(ScoreUpdateTest, ReturnsFoulPiecesToFreeSpots) {
  know({1, 2});
  ScoreUpdateStruct update;
  update.foulCarrommen = {20, 3, 4, 5, 6};
  // The striker's, one that is free, one that is taken by piece 1, one off the board, and one is missing.
  update.foulCarrommenPosition = {"1,0,1", "-8,0.45,-9", "4,0.45,10", "500,0,0"};
  table.board().OnScoreUpdateListner(update);
  EXPECT_EQ(table.at(3), vec3(-8, kRestHeight, -9));
  // Piece 4 was to go to (4, 10), where know() has put piece 1, so it moves to the middle.
  EXPECT_LT(glm::length(table.at(4)), 1) << "the middle is free";
  std::vector<vec3> places;
  for (const int piece : {1, 2, 3, 4, 5, 6}) {
    ASSERT_TRUE(shown(piece)) << piece;
    const vec3 place = table.at(piece);
    EXPECT_LT(glm::length(place), 25);
    // Compares each piece with those before it, so no two of the six may overlap by more than the
    // small tolerance.
    for (const vec3& other : places)
      EXPECT_GT(glm::distance(place, other), 2 * kPieceRadius - 0.05f) << piece;
    places.push_back(place);
  }
}

TEST_F(ScoreUpdateTest, ARejoinedTableCountsWhatWasPotted) {
  const struct {
    const char* rules;
    float angle;
    std::vector<int> mine, theirs;
    int myScore, theirScore;
    bool covered;
  } cases[] = {
      {"freestyle", 0, {3, 12, 19}, {5}, 80, 20, false},
      {"blackandwhite", 180, {2, 11}, {4}, 1, 2, false},
      {"blackandwhite", 0, {1, 2, 3, 4, 5, 6, 7, 8}, {}, 8, 0, true},
  };
  // In black and white a piece counts for the owner of its colour, whoever potted it. With the
  // table at 180 degrees, 11 is mine while 2 and 4 are theirs, which gives 1 to 2. In freestyle
  // piece 3 brings 20, and 12 and the queen 60 together, which gives 80.
  for (const auto& [rules, angle, mine, theirs, myScore, theirScore, covered] : cases) {
    // One table serves all cases, so everything that differs between them is set again before
    // setReSyncGame reads it.
    table.game->gameType_ = rules;
    table.game->CameraAngle = angle;
    // With no stored places, which pieces are shown has to follow from the potted lists.
    table.game->carromMensState_.clear();
    for (const auto& [seat, player] : table.game->activePlayers)
      player->pottedCaromman = seat == 1 ? mine : theirs;
    table.game->m_currentPlayerTurnInfo.m_player = Game::kAnn;
    table.director->setReSyncGame();
    EXPECT_EQ(table.board().ReturnMyScore(), myScore) << rules;
    EXPECT_EQ(table.board().ReturnOppScore(), theirScore) << rules;
    EXPECT_EQ(table.board().isQueenCover, covered);
    for (const int piece : mine) EXPECT_FALSE(shown(piece)) << piece;
    EXPECT_TRUE(shown(9));
    EXPECT_TRUE(table.hand().isCurrentPlayer);
  }
}
