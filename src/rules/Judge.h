#pragma once

#include <array>
#include <string>
#include <vector>

#include "rules/RuleSet.h"

// The rules of a match, for whoever judges its shots: the game itself where two people share a device, the
// game service otherwise. Pieces 1 to 9 are white, 10 to 18 black, 19 is the queen and 20 the striker. Seat 1
// plays white and seat 2 black.
namespace carrom {

inline constexpr int kQueen = 19, kStriker = 20;

struct SeatScore {
  std::vector<int> _PottedGoti;  // the pieces that count for this seat, in their order; never the queen
  int myScore = 0;
  bool IsExpectingCover = false;  // has potted the queen and must cover her with the next shot
};

struct MatchScore {
  const RuleSet* rules = &ruleSets[0];
  std::array<SeatScore, 2> seats = {};
  bool queenCovered = false;
  int turn = 1;    // the seat that shoots
  int winner = 0;  // its seat, once there is one

  SeatScore& seat(int number) { return seats.at(static_cast<std::size_t>(number - 1)); }
  const SeatScore& seat(int number) const { return seats.at(static_cast<std::size_t>(number - 1)); }
};

struct Verdict {
  std::string foulText;  // "" where there was no foul
  std::vector<int>
      returned;  // pieces that go back on the board; 0 stands for a penalty that nobody could pay
  std::string foulToldToOther = {};  // the foul text for the other player; {0} stands for the shooter's name
};

// Told to whoever has potted the queen, and must cover her.
inline constexpr const char* kCoverQueen = "Cover the queen with your next piece, or she goes back.";

// Judges a shot of the seat whose turn it is: gives and takes points, and sets the next turn or the winner.
// `foulOnBoard` says that the board itself saw a foul, such as a potted striker. Pieces that aren't on the
// board don't count.
Verdict judgeShot(MatchScore& match, const std::vector<int>& potted, bool foulOnBoard);

}  // namespace carrom
