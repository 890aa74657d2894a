/*
 * Reads the report of a shot and throws BadField with the name of the field that is wrong, so a
 * Shot that exists has passed the checks. The size of the board is tested before it is decoded,
 * which bounds the work for a huge one. write passes on what the other player's game is shown; the
 * foul flag and the free places are left out of it.
 */
#include "server/play/Shot.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "records/TableRecords.h"
#include "rules/Judge.h"

namespace carrom::server {
namespace {

constexpr std::size_t kLongestBoard = 32 << 10, kLongestPlace = 100;

bool isPiece(int number) { return number >= 1 && number <= kStriker; }

// One record for each piece and the striker: its number, the count of its samples, and four bytes for each.
bool isWholeBoard(const std::string& text) {
  // Text that isn't Base64 becomes empty here, and fails at the end because no piece was seen.
  const std::string bytes = fromBase64(text).value_or("");
  std::set<int> seen;
  std::size_t at = 0;
  while (at + 2 <= bytes.size()) {
    const int piece = static_cast<unsigned char>(bytes[at]);
    const std::size_t samples = static_cast<unsigned char>(bytes[at + 1]);
    if (!isPiece(piece) || samples == 0 || !seen.insert(piece).second) return false;
    // A piece with 3 samples takes 2 + 4 * 3 = 14 bytes. A count that reaches beyond the text
    // makes the position larger than the size, which the last line rejects.
    at += 2 + 4 * samples;
  }
  // The numbers are distinct and lie between 1 and kStriker, so this count means that none is
  // missing.
  return at == bytes.size() && seen.size() == kStriker;
}

}  // namespace

Shot::Shot(const Reader& report)
    : board(report.text("activecarromen")),
      potted(report.strictIds("pottedcarromen")),
      state(report.text("carromenstate")),
      isFoul(report.flag("isfoul")),
      seconds(report.strict<float>("shottime")),
      score(report.strict<int>("myscore")),
      places(report.texts("foulposition")) {
  if (board.size() > kLongestBoard || (!board.empty() && !isWholeBoard(board)))
    throw BadField("activecarromen");
  if (potted.size() > kStriker || !std::all_of(potted.begin(), potted.end(), isPiece))
    throw BadField("pottedcarromen");
  if (!carromenStateWords.find(state)) throw BadField("carromenstate");
  // NaN isn't less than 0, so the second test alone would let it through.
  if (!std::isfinite(seconds) || seconds < 0) throw BadField("shottime");
  const auto isLong = [](const std::string& place) { return place.size() > kLongestPlace; };
  if (places.size() > kStriker || std::ranges::any_of(places, isLong)) throw BadField("foulposition");
}

void Shot::write(Writer& query) const {
  query.text("activecarromen", board);
  for (const int piece : potted) query.number("pottedcarromen", piece);
  query.text("carromenstate", state).decimal("shottime", seconds).number("myscore", score);
}

}  // namespace carrom::server
