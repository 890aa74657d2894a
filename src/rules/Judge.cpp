/*
 * Decides what a shot means for a match: whether it was a foul, who gets the pieces, who shoots
 * next and who has won. judgeShot first drops reported pieces that cannot have been potted, then
 * asks CheckForServerFoul before it credits anything. A foul gives pieces back and passes the
 * turn; a good shot updates scores, the queen's state, the winner and the turn. There is no
 * separate list of the board: a piece is on it as long as no seat holds it.
 */
#include "rules/Judge.h"

#include <algorithm>
#include <utility>

namespace carrom {
namespace {

// Pieces below 10 belong to seat 1 and the rest to seat 2. The queen has no colour, so callers
// sort it out first.
int seatOfColour(int piece) { return piece < 10 ? 1 : 2; }

bool contains(const std::vector<int>& pieces, int piece) {
  return std::find(pieces.begin(), pieces.end(), piece) != pieces.end();
}

bool onBoard(const MatchScore& match, int piece) {
  const auto holds = [piece](const SeatScore& seat) {
    // The queen is never in _PottedGoti: a seat holds it while it waits for the cover, and
    // afterwards queenCovered alone keeps it off the board.
    return piece == kQueen ? seat.IsExpectingCover : contains(seat._PottedGoti, piece);
  };
  if (piece < 1 || piece > kQueen || (piece == kQueen && match.queenCovered)) return false;
  return std::none_of(match.seats.begin(), match.seats.end(), holds);
}

struct Foul {
  const char *text = "", *toldToOther = "";
  // Whether the shooter also gives back a piece won earlier. A missed cover costs only the queen.
  bool costsPiece = true;
};
constexpr Foul kOnBoard{"You Commited foul", "{0} committed a foul"},
    kUncovered{"Foul - Pot cover chip", "{0} didn't cover the Queen", false},
    kQueenTooEarly{"Foul - You cannot pot the Queen right now.", "{0} potted the Queen too early"},
    kLastPiece{"Foul - You potted the cover chip!", "{0} potted the cover chip"};

Foul CheckForServerFoul(const MatchScore& match, const std::vector<int>& potted) {
  const auto mine = [&](int piece) {
    return piece != kQueen && (!match.rules->byColour || seatOfColour(piece) == match.turn);
  };
  const bool pottedMine = std::any_of(potted.begin(), potted.end(), mine);
  // While a cover is due, it alone decides: potting any piece of one's own is enough, and the
  // checks below are skipped.
  if (match.seat(match.turn).IsExpectingCover) return pottedMine ? Foul{} : kUncovered;

  int left = 0;  // pieces that I may still pot
  // Counts what is left after this shot, so pieces potted now are excluded. If 9 is the last piece
  // of seat 1 and goes in while the queen is uncovered, left is 0 and the shot is a foul.
  for (int piece = 1; piece < kQueen; ++piece)
    if (mine(piece) && onBoard(match, piece) && !contains(potted, piece)) ++left;
  const bool queenNow = contains(potted, kQueen);
  // With colours the queen may be potted once at most one own piece remains, counted after the
  // shot.
  if (match.rules->byColour && queenNow) return left > 1 ? kQueenTooEarly : Foul{};
  if (left == 0 && !match.queenCovered) return kLastPiece;
  return {};
}

int pointsOf(const RuleSet& rules, int piece) { return piece < 10 ? rules.white : rules.black; }

// Takes a piece back from a seat: where pieces have different values, a black one if there is one.
int GetFoulCarromMenForPlayerAndUpdateScore(const RuleSet& rules, SeatScore& seat) {
  auto& pieces = seat._PottedGoti;
  // 0 stands for no piece; the score is left alone, and judgeShot still adds the 0 to the returned
  // list.
  if (pieces.empty()) return 0;
  auto taken = pieces.begin();
  // Without colours, {3, 12, 5} gives back 12. With no black piece, or when playing by colour, the
  // piece potted first goes back.
  if (!rules.byColour)
    if (const auto black = std::find_if(taken, pieces.end(), [](int piece) { return piece >= 10; });
        black != pieces.end())
      taken = black;
  const int piece = *taken;
  pieces.erase(taken);
  seat.myScore -= pointsOf(rules, piece);
  return piece;
}

}  // namespace

Verdict judgeShot(MatchScore& match, const std::vector<int>& reported, bool foulOnBoard) {
  const RuleSet& rules = *match.rules;
  SeatScore& shooter = match.seat(match.turn);
  std::vector<int> potted;
  // The board is checked against the state before the shot, and repeats are dropped: {5, 5, 0}
  // becomes {5} if 5 is still out.
  for (const int piece : reported)
    if (onBoard(match, piece) && !contains(potted, piece)) potted.push_back(piece);

  const Foul foul = foulOnBoard ? kOnBoard : CheckForServerFoul(match, potted);
  // An empty text means no foul. On a foul the potted pieces are not credited to a seat, so
  // onBoard still finds them on the board.
  if (*foul.text) {
    Verdict verdict{foul.text, potted, foul.toldToOther};
    if (foul.costsPiece) verdict.returned.push_back(GetFoulCarromMenForPlayerAndUpdateScore(rules, shooter));
    // Reads and clears the flag in one step, so a queen waiting for its cover goes back to the
    // board.
    if (std::exchange(shooter.IsExpectingCover, false)) verdict.returned.push_back(kQueen);
    match.turn = 3 - match.turn;
    return verdict;
  }

  bool scored = false, covered = false;
  // The order of the pieces counts. For seat 1, queen then 5 covers the queen in the same shot,
  // while 5 then queen leaves the cover due on the next one.
  for (const int piece : potted) {
    if (piece == kQueen) {
      shooter.IsExpectingCover = scored = true;
      continue;
    }
    if (std::exchange(shooter.IsExpectingCover, false)) {
      shooter.myScore += rules.queen;
      match.queenCovered = covered = true;
    }
    // By colour, a piece of the opponent scores for the opponent and does not by itself earn
    // another shot.
    const int owner = rules.byColour ? seatOfColour(piece) : match.turn;
    match.seat(owner)._PottedGoti.push_back(piece);
    match.seat(owner).myScore += pointsOf(rules, piece);
    scored |= owner == match.turn;
  }

  if (rules.target == 0) {
    // With no target score, covering the queen wins at once, whatever the scores are.
    if (covered) match.winner = match.turn;
    scored = shooter.IsExpectingCover;  // only the queen earns another shot
  }
  // Seat 1 is looked at last, so it wins if both seats have reached the target.
  for (int seat = 2; seat >= 1 && rules.target > 0; --seat)
    if (match.seat(seat).myScore >= rules.target) match.winner = seat;
  // 3 - turn swaps 1 and 2. Once there is a winner the turn stays where it is.
  if (!scored && match.winner == 0) match.turn = 3 - match.turn;
  return {};
}

}  // namespace carrom
