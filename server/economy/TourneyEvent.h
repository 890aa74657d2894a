#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace carrom::server {

// One event of the tourneys. All about it follows from its number, and the number from the clock: one starts
// every 225 seconds and lasts 15 minutes, so four always run, one of each kind for free and one for tokens.
// Times are seconds since 1970.
struct TourneyEvent {
  static constexpr std::int64_t kLength = 15 * 60;
  static constexpr std::int64_t kGrace = 3 * 60;        // behind its end, for plays that were still running
  static constexpr int kFreeChances = 1, kChances = 3;  // of a free event; tokens buy any number of plays

  // A result is kept in hundredths: of a point in Time Attack, of a second in Pot Fast.
  using Score = std::int64_t;
  struct Piece {
    const char* colour;
    float x, z;
  };
  struct Band {
    int firstRank, lastRank, prize;
  };

  std::int64_t number = 0;

  static std::optional<TourneyEvent> withId(std::string_view id);
  // Those that run, free ones first and of them the younger; then the last that ended and the next to come.
  static std::vector<TourneyEvent> offeredAt(std::int64_t now);

  std::string id() const;     // "pot_fast:7992346"
  std::string title() const;  // "Pot Fast #7992346"
  const char* mode() const;
  bool isPotFast() const;
  int tokenCost() const;
  std::int64_t start() const;
  std::int64_t end() const { return start() + kLength; }
  std::int64_t payday() const { return end() + kGrace; }
  int playSeconds() const;  // 0 in Pot Fast, which has no limit

  std::vector<Piece> layout() const;
  std::vector<Band> prizes() const;
  int prizeOf(int rank) const;
  int prizePool() const;

  Score scoreOfComputer(std::size_t player) const;  // they take turns at being the weak and the good one
  // By which results are ranked: the lowest comes first. It turns a rating back into its score as well.
  std::int64_t rating(Score score) const { return isPotFast() ? score : -score; }
  std::optional<Score> readScore(std::string_view text) const;  // none for what no play can end with
  std::string writeScore(Score score) const;
};

}  // namespace carrom::server
