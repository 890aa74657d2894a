#pragma once

#include <cstddef>
#include <cstdint>
#include <glm/glm.hpp>
#include <type_traits>
#include <vector>

namespace engine {

// A rectangle of pixels, counted from the screen's lower left corner; `to` lies just outside.
struct Area {
  glm::ivec2 from, to;

  glm::ivec2 size() const { return to - from; }
  bool empty() const { return to.x <= from.x || to.y <= from.y; }
  bool meets(const Area& other) const {
    return from.x < other.to.x && other.from.x < to.x && from.y < other.to.y && other.from.y < to.y;
  }
  Area within(const Area& other) const { return {glm::max(from, other.from), glm::min(to, other.to)}; }
  Area with(const Area& other) const { return {glm::min(from, other.from), glm::max(to, other.to)}; }
};

// One number for all that decides how something looks. Values go in as their bytes, so they may have no gaps.
class Digest {
 public:
  template <class... Values>
  Digest& add(const Values&... values) {
    static_assert((std::is_trivially_destructible_v<Values> && ...));
    (addBytes(&values, sizeof values), ...);
    return *this;
  }
  Digest& addBytes(const void* bytes, std::size_t count);
  std::uint64_t value() const { return value_; }

 private:
  std::uint64_t value_ = 1;
};

// Something that is drawn: it touches no pixel outside its area, and looks the same while its digest is.
struct Mark {
  Area area;
  Digest look;
};

// Finds where a frame differs from the one before, by the marks that fall on each small tile of the screen.
class Changes {
 public:
  void begin(glm::ivec2 screen);
  void add(const Mark& mark);  // in the order of drawing
  // A few areas that don't overlap, and hold all that has changed.
  std::vector<Area> end();
  void forget() { before_.clear(); }  // all of the next frame counts as changed

 private:
  glm::ivec2 screen_{0}, tiles_{0};
  std::vector<std::uint64_t> now_, before_;
};

}  // namespace engine
