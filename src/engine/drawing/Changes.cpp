/*
 * Keeps one hash for each tile of the screen and compares it with the frame before. A frame calls
 * begin, then add for its marks, then end, which joins the differing tiles into a few areas. The
 * hashes stay in before_ for the next frame.
 */
#include "engine/drawing/Changes.h"

#include <algorithm>
#include <climits>
#include <cstring>
#include <utility>

namespace engine {
namespace {

constexpr int kTile = 32;              // pixels on a side
constexpr std::size_t kMostAreas = 8;  // each costs a pass over what is drawn
constexpr std::size_t kMostToSort = 48;

// The order of the values counts, so two marks that swap places change a tile's sum.
[[gnu::always_inline]] inline std::uint64_t mixed(std::uint64_t sum, std::uint64_t more) {
  sum = (sum ^ more) * 0x9e3779b97f4a7c15;
  sum = (sum ^ sum >> 32) * 0xd6e8feb86659fd93;
  return (sum ^ sum >> 29) + 1;
}

// Adds an area, which swallows those that it touches.
void join(std::vector<Area>& areas, Area area) {
  // Grown by one pixel, as meets is false for areas that only share an edge.
  const auto touches = [&](const Area& other) { return other.meets({area.from - 1, area.to + 1}); };
  // The grown area may touch others that it missed before, so the search starts again after each
  // union.
  for (auto found = areas.end(); (found = std::ranges::find_if(areas, touches)) != areas.end();) {
    area = area.with(*found);
    areas.erase(found);
  }
  areas.push_back(area);
}

// Makes one of the two areas between which the fewest pixels lie.
void joinNearest(std::vector<Area>& areas) {
  const auto pixels = [](const Area& area) { return area.size().x * area.size().y; };
  Area best;
  int least = INT_MAX;
  for (auto a = areas.begin(); a != areas.end(); ++a)
    for (auto b = areas.begin(); b != a; ++b)
      if (const int between = pixels(a->with(*b)) - pixels(*a) - pixels(*b); between < least) {
        least = between;
        best = a->with(*b);
      }
  // The union may reach a third area, so it goes through join as well.
  join(areas, best);
}

}  // namespace

Digest& Digest::addBytes(const void* bytes, std::size_t count) {
  const auto* next = static_cast<const char*>(bytes);
  std::uint64_t sum = mixed(value_, count), word = 0;
  for (; count >= sizeof word; count -= sizeof word, next += sizeof word) {
    std::memcpy(&word, next, sizeof word);
    sum = mixed(sum, word);
  }
  if (count > 0) std::memcpy(&word, next, count);
  value_ = mixed(sum, word);
  return *this;
}

void Changes::begin(glm::ivec2 screen) {
  if (std::exchange(screen_, screen) != screen) forget();
  // Rounded up: 100 pixels need 131 / 32 = 4 tiles.
  tiles_ = (screen + kTile - 1) / kTile;
  now_.assign(static_cast<std::size_t>(tiles_.x * tiles_.y), 0);
}

void Changes::add(const Mark& mark) {
  const Area area = mark.area.within({{0, 0}, screen_});
  if (area.empty()) return;
  const std::uint64_t look = mark.look.value();
  // Pixels 30 to 65 touch the tiles 0, 1 and 2.
  for (int y = area.from.y / kTile; y * kTile < area.to.y; ++y) {
    std::uint64_t* row = now_.data() + y * tiles_.x;
    for (int x = area.from.x / kTile; x * kTile < area.to.x; ++x) row[x] = mixed(row[x], look);
  }
}

std::vector<Area> Changes::end() {
  const Area all{{0, 0}, screen_};
  // From here before_ holds this frame and now_ the last one.
  std::swap(now_, before_);
  // The sizes differ after forget.
  if (now_.size() != before_.size()) return {all};
  std::vector<Area> areas;
  for (std::size_t i = 0; i < now_.size(); ++i) {
    if (now_[i] == before_[i]) continue;
    const glm::ivec2 corner =
        glm::ivec2(static_cast<int>(i) % tiles_.x, static_cast<int>(i) / tiles_.x) * kTile;
    join(areas, Area{corner, corner + kTile}.within(all));
  }
  if (areas.size() > kMostToSort) return {all};
  while (areas.size() > kMostAreas) joinNearest(areas);
  return areas;
}

}  // namespace engine
