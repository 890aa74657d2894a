/*
 * Works out a tourney event from its number alone: kind, cost, times, pieces, prizes and the
 * computer's scores. None of this is stored, so a change to a table or formula here also changes
 * events that are running or past. The remainder by four picks the series, on which most other
 * answers build. That remainder is used as an index, so `withId` and `offeredAt` let no negative
 * number through.
 */
#include "server/economy/TourneyEvent.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "base/Text.h"
#include "server/play/ComputerPlayers.h"

namespace carrom::server {
namespace {

struct Series {
  bool isPotFast;
  int tokenCost;
};
// The order is tied to stored data: kBestPlays in Tourneys.cpp takes a remainder of 1 or 2 as Pot
// Fast, and saved event ids carry the mode.
constexpr Series kSeries[] = {{false, 0}, {true, 5}, {true, 0}, {false, 5}};  // they start in turn
constexpr std::int64_t kRunning = std::ssize(kSeries), kInterval = TourneyEvent::kLength / kRunning;
constexpr std::int64_t kLastNumber = 1'000'000'000;

constexpr TourneyEvent::Band kFreePrizes[] = {{1, 1, 100}, {2, 2, 50}, {3, 3, 20}, {4, 5, 10}, {6, 10, 2}};
constexpr int kPaidPrizeFactor = 5;

// The far part of the board as the player sees it, with white and black pieces and the queen.
using Figure = std::array<std::string_view, 5>;
constexpr float kCell = 5.5f, kFarthestRow = 23;
constexpr std::size_t kSmallFigures = 5;  // come first; Pot Fast has only these
// clang-format off
constexpr Figure kFigures[] = {
    {"....b....",
     ".........",
     "..w.Q.w..",
     ".........",
     "....b...."},

    {"w.......w",
     ".........",
     "..b...b..",
     ".........",
     "....Q...."},

    {"....Q....",
     "..w...w..",
     ".b.....b.",
     ".........",
     "w.......w"},

    {".........",
     "w.b.Q.b.w",
     ".........",
     ".........",
     "........."},

    {"wb.....bw",
     "b.......b",
     ".........",
     "....Q....",
     "........."},

    {"...b.w...",
     "..w...b..",
     "....Q....",
     "..b...w..",
     "...w.b..."},

    {".b.w.w.b.",
     "..w.Q.w..",
     "...b.b...",
     "....w....",
     "........."},

    {"w...w...w",
     ".b.b.b.b.",
     "..w.Q.w..",
     ".........",
     "...b.b..."},
};
// clang-format on

// How the computer does, from good to weak.
struct Skill {
  int pointsInAMinute, hundredthsForAPiece;
};
constexpr std::array<Skill, kComputerPlayers> kSkills = {
    {{340, 1013}, {260, 1247}, {200, 1519}, {145, 1831}, {100, 2203}, {65, 2689}, {38, 3307}, {18, 4051}}};

const Series& seriesOf(std::int64_t number) { return kSeries[number % kRunning]; }

}  // namespace

std::optional<TourneyEvent> TourneyEvent::withId(std::string_view id) {
  const TourneyEvent event{toLong(id.substr(id.find(':') + 1), -1)};
  // The number is checked before `id()` uses it as an index. Comparing the whole id then refuses a
  // wrong mode or another spelling of the number: 7992346 leaves 2, so only "pot_fast:7992346"
  // passes.
  if (event.number < 0 || event.number > kLastNumber || event.id() != id) return {};
  return event;
}

std::vector<TourneyEvent> TourneyEvent::offeredAt(std::int64_t now) {
  // At least 4, so that the ended event added below, four behind the youngest, isn't negative.
  const std::int64_t youngest = std::max(now / kInterval, kRunning);
  std::vector<TourneyEvent> events;
  for (std::int64_t age = 0; age < kRunning; ++age) events.push_back({youngest - age});
  // With 10 as the youngest, 10, 9, 8, 7 become 10, 8, 9, 7, since a stable sort keeps the younger
  // first at equal cost. Then 6 and 11 follow.
  std::ranges::stable_sort(events, {}, &TourneyEvent::tokenCost);
  events.insert(events.end(), {{youngest - kRunning}, {youngest + 1}});
  return events;
}

std::string TourneyEvent::id() const { return mode() + (":" + std::to_string(number)); }
std::string TourneyEvent::title() const {
  return (isPotFast() ? "Pot Fast #" : "Time Attack #") + std::to_string(number);
}
const char* TourneyEvent::mode() const { return isPotFast() ? "pot_fast" : "time_attack"; }
bool TourneyEvent::isPotFast() const { return seriesOf(number).isPotFast; }
int TourneyEvent::tokenCost() const { return seriesOf(number).tokenCost; }
std::int64_t TourneyEvent::start() const { return number * kInterval; }
int TourneyEvent::playSeconds() const { return isPotFast() ? 0 : 90 + 15 * static_cast<int>(number % 3); }

std::vector<TourneyEvent::Piece> TourneyEvent::layout() const {
  // Adding the remainder gives two events of the same mode in one round different figures: 9 and
  // 10, both Pot Fast, get turns 3 and 4.
  const auto turn = static_cast<std::size_t>(number / kRunning + number % kRunning);
  std::vector<Piece> pieces;
  float z = kFarthestRow;
  for (const std::string_view row : kFigures[turn % (isPotFast() ? kSmallFigures : std::size(kFigures))]) {
    float x = -kCell * static_cast<float>(row.size() / 2);
    for (const char cell : row) {
      if (cell != '.') pieces.push_back({cell == 'w' ? "White" : cell == 'b' ? "Black" : "Queen", x, z});
      x += kCell;
    }
    z -= kCell;
  }
  return pieces;
}

std::vector<TourneyEvent::Band> TourneyEvent::prizes() const {
  std::vector<Band> bands(std::begin(kFreePrizes), std::end(kFreePrizes));
  if (tokenCost() > 0)
    for (Band& band : bands) band.prize *= kPaidPrizeFactor;
  return bands;
}

// Ranks count from 1 and the bands rise without gaps, so the upper end is enough to test: rank 4
// gets 10, or 50 in an event for tokens, and rank 11 nothing.
int TourneyEvent::prizeOf(int rank) const {
  for (const Band& band : prizes())
    if (rank <= band.lastRank) return band.prize;
  return 0;
}

int TourneyEvent::prizePool() const {
  int pool = 0;
  for (const Band& band : prizes()) pool += band.prize * (band.lastRank - band.firstRank + 1);
  return pool;
}

TourneyEvent::Score TourneyEvent::scoreOfComputer(std::size_t player) const {
  // Steps of 3 through eight skills meet each once, so no two computers share a skill in one
  // event.
  const Skill& skill = kSkills.at((player * 3 + static_cast<std::size_t>(number % 101)) % kSkills.size());
  const std::int64_t form = 94 + number % 13;  // percent, so that no event looks like the last
  if (isPotFast()) return skill.hundredthsForAPiece * std::ssize(layout()) * form / 100;
  // 340 points a minute for 90 seconds at 94 percent make 479, which is cut to 470 and kept as
  // 47000.
  const std::int64_t points = skill.pointsInAMinute * playSeconds() * form / (60 * 100);
  return points / 10 * 10 * 100;  // the game gives them in tens
}

std::optional<TourneyEvent::Score> TourneyEvent::readScore(std::string_view text) const {
  constexpr double kHighest = 1e6;
  const double value = toDouble(text, -1);
  if (value < 0 || value > kHighest) return {};
  const Score score = std::llround(value * 100);
  // Pot Fast needs a time above 0. Time Attack may end with 0, but takes whole points only, so
  // "120.5" is refused there.
  return (isPotFast() ? score > 0 : score % 100 == 0) ? std::optional(score) : std::nullopt;
}

std::string TourneyEvent::writeScore(Score score) const {
  const std::string whole = std::to_string(score / 100);
  // The added 100 keeps a leading zero: 4705 gives "105", then "05", and so "47.05".
  return isPotFast() ? whole + "." + std::to_string(100 + score % 100).substr(1) : whole;
}

}  // namespace carrom::server
