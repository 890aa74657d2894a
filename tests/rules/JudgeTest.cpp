/*
 * Judges single carrom shots and compares the outcome with a table: scores, returned pieces, foul
 * text, and the next turn or the winner. `position` builds a match from a row, and one
 * parameterised test passes it to judgeShot. Two further tests do without the table: one brings
 * scores to the winning number, the other plays random matches to the end and counts the pieces
 * after each shot. Pieces are plain numbers: 1 to 9 white, 10 to 18 black, 19 the queen and 20 the
 * striker.
 */
#include "rules/Judge.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>
#include <ostream>
#include <random>

using namespace carrom;
using Pieces = std::vector<int>;

namespace {

constexpr auto BW = EGameMode::gameBlackAndWhite;
constexpr auto FS = EGameMode::gameFreeStyle;
constexpr auto PQ = EGameMode::gamePotTheQueen;
constexpr int kOver = 0;  // in place of the next turn

// A row that leaves `queen` out has her on the board. Expecting applies to the seat in `turn`, the
// one about to shoot.
struct Before {
  EGameMode mode;
  int turn;
  Pieces white, black;  // what seats 1 and 2 have potted
  enum Queen { OnBoard, Expecting, Covered } queen = OnBoard;
};

struct Case {
  const char* what;
  Before before;
  Pieces potted;
  bool foulOnBoard;
  const char* foul;
  // The order is compared too: what the shot potted, then the penalty piece, then a queen that was
  // waiting, as in {9, 1, 19}. A 0 stands where the seat has no piece to pay with.
  Pieces returned;
  // These are the scores after the shot, and also the gains, because `position` leaves both scores
  // at 0.
  int gain1, gain2;
  int next;  // the seat that moves then, or the winner's as a negative number
};
void PrintTo(const Case& one, std::ostream* out) { *out << one.what; }

MatchScore position(const Before& before) {
  MatchScore match;
  match.rules = findRuleSet(&RuleSet::mode, before.mode);
  match.turn = before.turn;
  match.seat(1)._PottedGoti = before.white;
  match.seat(2)._PottedGoti = before.black;
  match.seat(before.turn).IsExpectingCover = before.queen == Before::Expecting;
  match.queenCovered = before.queen == Before::Covered;
  return match;
}

const char* const kNow = "Foul - You cannot pot the Queen right now.";
const char* const kCover = "Foul - Pot cover chip";
const char* const kLast = "Foul - You potted the cover chip!";
const char* const kBoard = "You Commited foul";

// With w8 one white piece is left and the queen may be potted; with w7 another must fall before
// her in the same shot.
const Pieces w7{1, 2, 3, 4, 5, 6, 7}, w8{1, 2, 3, 4, 5, 6, 7, 8}, b8{10, 11, 12, 13, 14, 15, 16, 17},
    b9{10, 11, 12, 13, 14, 15, 16, 17, 18};

// Black and white gives a piece's point to its owner, whoever shot, and one more for a covered
// queen. The other modes pay the shooter 20 for white, 10 for black and 50 for a covered queen.
// The order of potting counts: {19, 4} covers her at once for 50 + 20 = 70, while {4, 19} pays 20
// and leaves her waiting. The free style penalty prefers the first black piece, so {4, 12, 11}
// loses 12 and ten points.
const Case cases[] = {
    // Black and white.
    {"own and opponent's piece", {BW, 1, {}, {}}, {3, 12}, false, "", {}, 1, 1, 1},
    {"only the opponent's piece", {BW, 2, {}, {}}, {3}, false, "", {}, 1, 0, 1},
    {"nothing", {BW, 1, {}, {}}, {}, false, "", {}, 0, 0, 2},
    {"queen too early", {BW, 1, {5, 6}, {}}, {19}, false, kNow, {19, 5}, -1, 0, 2},
    {"queen too early, nothing to pay with", {BW, 2, {1}, {}}, {19}, false, kNow, {19, 0}, 0, 0, 1},
    {"queen with one own piece left", {BW, 1, w8, {}}, {19}, false, "", {}, 0, 0, 1},
    {"queen with the last but one", {BW, 1, w7, {}}, {8, 19}, false, "", {}, 1, 0, 1},
    {"queen not covered", {BW, 1, w8, {}, Before::Expecting}, {10}, false, kCover, {10, 19}, 0, 0, 2},
    {"queen covered", {BW, 2, {}, b8, Before::Expecting}, {18}, false, "", {}, 0, 2, 2},
    {"queen, then the opponent's piece covers her", {BW, 1, w8, {}}, {19, 10}, false, "", {}, 1, 1, 1},
    {"last own piece before the queen", {BW, 1, w8, {}}, {9}, false, kLast, {9, 1}, -1, 0, 2},
    {"last own piece after the queen was covered",
     {BW, 1, w8, b8, Before::Covered},
     {9},
     false,
     "",
     {},
     1,
     0,
     1},
    {"striker potted", {BW, 1, {4, 2}, {}}, {7, 20}, true, kBoard, {7, 4}, -1, 0, 2},
    {"striker potted while the queen waits",
     {BW, 1, w8, {}, Before::Expecting},
     {9},
     true,
     kBoard,
     {9, 1, 19},
     -1,
     0,
     2},
    // Free style.
    {"one of each", {FS, 2, {}, {}}, {3, 12}, false, "", {}, 0, 30, 2},
    {"queen, then a piece", {FS, 1, {}, {}}, {19, 4}, false, "", {}, 70, 0, 1},
    {"a piece, then the queen", {FS, 1, {}, {}}, {4, 19}, false, "", {}, 20, 0, 1},
    {"queen not covered at all", {FS, 1, {4}, {}, Before::Expecting}, {}, false, kCover, {19}, 0, 0, 2},
    {"penalty takes the first black piece", {FS, 1, {4, 12, 11}, {}}, {}, true, kBoard, {12}, -10, 0, 2},
    {"penalty takes a white one where there is no black",
     {FS, 1, {4, 5}, {}},
     {},
     true,
     kBoard,
     {4},
     -20,
     0,
     2},
    {"last piece before the queen", {FS, 1, w8, b9}, {9}, false, kLast, {9, 1}, -20, 0, 2},
    {"last piece with the queen", {FS, 1, w8, b9}, {19, 9}, false, kLast, {19, 9, 1}, -20, 0, 2},
    {"last piece covers the queen", {FS, 2, w8, b9, Before::Expecting}, {9}, false, "", {}, 0, 70, 2},
    {"last piece after the queen was covered",
     {FS, 1, w8, b9, Before::Covered},
     {9},
     false,
     "",
     {},
     20,
     0,
     1},
    // Pot the queen.
    {"pieces alone don't keep the turn", {PQ, 1, {}, {}}, {3, 12}, false, "", {}, 30, 0, 2},
    {"the queen does", {PQ, 1, {}, {}}, {3, 19}, false, "", {}, 20, 0, 1},
    {"covering her wins", {PQ, 2, {}, {}, Before::Expecting}, {3}, false, "", {}, 0, 70, -2},
    {"covered at once", {PQ, 1, {}, {}}, {19, 3}, false, "", {}, 70, 0, -1},
    {"not covered", {PQ, 2, {}, {12}, Before::Expecting}, {}, false, kCover, {19}, 0, 0, 1},
    // What can't have been potted.
    {"pieces that aren't on the board",
     {FS, 1, {4}, {12}, Before::Covered},
     {4, 12, 19, 0, -3, 77, 5, 5},
     false,
     "",
     {},
     20,
     0,
     1},
};

class Judge : public testing::TestWithParam<Case> {};

TEST_P(Judge, Decides) {
  const Case& one = GetParam();
  MatchScore match = position(one.before);
  const Verdict verdict = judgeShot(match, one.potted, one.foulOnBoard);
  EXPECT_EQ(verdict.foulText, one.foul);
  EXPECT_EQ(verdict.returned, one.returned);
  EXPECT_EQ(match.seat(1).myScore, one.gain1);
  EXPECT_EQ(match.seat(2).myScore, one.gain2);
  // A decided match is compared by its winner alone, so -2 is a win for seat 2 and the turn is
  // ignored.
  EXPECT_EQ(match.winner > 0 ? -match.winner : match.turn, one.next);
}
INSTANTIATE_TEST_SUITE_P(Rules, Judge, testing::ValuesIn(cases));

}  // namespace

// The points that win, each reached by the last of some shots.
TEST(JudgeWinner, IsWhoReachesTheTarget) {
  MatchScore colours = position({BW, 1, w8, {}, Before::Expecting});
  colours.seat(1).myScore = 8;
  judgeShot(colours, {9}, false);
  EXPECT_EQ(colours.winner, 1);

  // Seat 2 shoots and both seats go from 8 to 9 at once, so the seat order settles it and not who
  // shot.
  MatchScore both = position({BW, 2, w8, b8, Before::Covered});
  both.seat(1).myScore = both.seat(2).myScore = 8;
  judgeShot(both, {9, 18}, false);
  EXPECT_EQ(both.winner, 1) << "seat 1 comes first";

  // 140 + 10 = 150 doesn't win yet, 160 does. Potting keeps the turn, so the second ten goes to
  // seat 2 as well.
  MatchScore points = position({FS, 2, {}, {}});
  points.seat(2).myScore = 140;
  judgeShot(points, {10}, false);
  EXPECT_EQ(points.winner, 0);
  judgeShot(points, {11}, false);
  EXPECT_EQ(points.winner, 2);
}

// Whatever is potted, no piece is lost or counted twice, and each match comes to its end.
TEST(JudgeWinner, ComesInEveryMatch) {
  std::mt19937 random(5);
  for (const RuleSet& rules : ruleSets)
    for (int game = 0; game < 300; ++game) {
      MatchScore match;
      match.rules = &rules;
      Pieces board(19);
      std::iota(board.begin(), board.end(), 1);
      for (int shot = 0; match.winner == 0; ++shot) {
        // A match that never ends fails here instead of looping for ever.
        ASSERT_LT(shot, 3000) << rules.word;
        std::shuffle(board.begin(), board.end(), random);
        // Half of the shots pot nothing, the others one to three pieces, capped at what is still
        // on the board.
        const std::size_t count =
            std::min<std::size_t>(board.size(), random() % 6 < 3 ? 0 : random() % 3 + 1);
        const Pieces potted(board.end() - static_cast<std::ptrdiff_t>(count), board.end());
        board.resize(board.size() - count);
        // The potted pieces have left the board above, and only the returned ones come back. A 0
        // is no piece and must not be put there.
        for (const int piece : judgeShot(match, potted, random() % 12 == 0).returned)
          if (piece != 0) board.push_back(piece);

        Pieces all = board;
        for (const SeatScore& seat : match.seats)
          all.insert(all.end(), seat._PottedGoti.begin(), seat._PottedGoti.end());
        // The queen is in no seat's potted list, so she is added by hand. Asking the seat to move
        // is enough, because potting her keeps the turn.
        const bool queenGone = match.queenCovered || match.seat(match.turn).IsExpectingCover;
        if (queenGone) all.push_back(19);
        std::sort(all.begin(), all.end());
        ASSERT_EQ(std::adjacent_find(all.begin(), all.end()), all.end());
        ASSERT_EQ(all.size(), 19u) << rules.word << " shot " << shot;
      }
    }
}
