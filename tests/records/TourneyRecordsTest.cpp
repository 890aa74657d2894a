/*
 * Checks how an event's board and prize texts are cut at bars and carets into records.
 */
#include "records/TourneyRecords.h"

#include <gtest/gtest.h>

using namespace carrom;

TEST(Tourney, ReadsTheBoardOfAnEvent) {
  Tourney tourney;
  // "Black^1" and the empty parts are dropped. In "White^abc^2^9" the bad number reads 0 and the
  // extra 9 is ignored.
  tourney.setCarromenData("White^1.25^-3.5|Queen^0^0|Red^1^2|White^abc^2^9|Black^1||");
  const auto& board = tourney.carromenData;
  ASSERT_EQ(board.carromenDetail.size(), 4u);
  EXPECT_EQ(board.NumberOfWhiteCarromens_, 2);
  EXPECT_EQ(board.NumberOfBlackCarromens_, 0);
  EXPECT_EQ(board.NumberOfQueen_, 1);
  EXPECT_EQ(board.carromenDetail[0].Location, glm::vec3(1.25f, 2.5324f, -3.5f));
  EXPECT_EQ(board.carromenDetail[2].CarromenColor, "Red");
  EXPECT_EQ(board.carromenDetail[3].Location, glm::vec3(0, 2.5324f, 2));
}

TEST(Tourney, ReadsThePrizesOfAnEvent) {
  Tourney tourney;
  // Unlike on the board, a bad number drops the whole prize.
  tourney.SetPrizeData("1^1^500|2^10^50|3^x^1|4^5|");
  ASSERT_EQ(tourney.PrizeDetail.size(), 2u);
  EXPECT_EQ(tourney.PrizeDetail[1].endRank, 10);
  EXPECT_EQ(tourney.PrizeDetail[1].cashPrize, 50);
}
