#include "board/ReplayTouches.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "board/BoardSize.h"
#include "board/Pieces.h"
#include "engine/physics/Physics.h"

namespace carrom {
namespace {

constexpr float kSampleTime = 3 * engine::kPhysicsStep;
constexpr float kSlack = 0.06f;         // bodies that come this near have touched
constexpr float kLeastClosing = 0.04f;  // in one step; less may be the rounding of the samples

struct Track {
  int number;
  const GotiData::Samples* samples;

  float radius() const { return number == kStriker ? kStrikerRadius : kPieceRadius; }
  std::optional<vec2> at(int step) const {  // none in a pocket
    const vec3 sample = (*samples)[std::min(static_cast<std::size_t>(step), samples->size() - 1)];
    if (std::abs(sample.x) > kBoardHalf) return {};
    return vec2(sample.x, sample.z);
  }
};

// Where a body would go in the time of one step, if nothing were in its way.
struct Way {
  vec2 from, along;
};
std::optional<Way> wayOn(const Track& track, int step, int cameFrom) {
  if (step < 0 || cameFrom < 0) return {};
  const auto here = track.at(step), there = track.at(cameFrom);
  if (!here || !there) return {};
  return Way{*here, *here - *there};
}

bool meetsFrame(const Way& way, float radius) {
  const vec2 end = way.from + way.along;
  const auto crosses = [&](int axis) {
    return std::abs(end[axis]) > kBoardHalf - radius - kSlack &&
           std::abs(end[axis]) - std::abs(way.from[axis]) > kLeastClosing;
  };
  return crosses(0) || crosses(1);
}

// For the way of one body as the other sees it.
bool meetsBody(const Way& way, float touching) {
  const float closing = -glm::dot(way.from, way.along);
  if (closing <= kLeastClosing * glm::length(way.from)) return false;
  const float nearest = std::min(closing / glm::dot(way.along, way.along), 1.f);
  return glm::length(way.from + way.along * nearest) < touching + kSlack;
}

// How fast the body meets the other one, or without one the frame, just before this step; 0 when it doesn't.
float speedOfTouch(const Track& track, const Track* other, int step) {
  float speed = 0;
  for (const auto& [from, cameFrom] : {std::pair(step - 1, step - 2), std::pair(step, step + 1)}) {
    auto way = wayOn(track, from, cameFrom);
    const auto its = other ? wayOn(*other, from, cameFrom) : Way{vec2(0), vec2(0)};
    if (!way || !its) continue;
    *way = {way->from - its->from, way->along - its->along};
    if (other ? meetsBody(*way, track.radius() + other->radius()) : meetsFrame(*way, track.radius()))
      speed = std::max(speed, glm::length(way->along) / kSampleTime);
  }
  return speed;
}

}  // namespace

std::vector<ReplayTouch> touchesOf(const GotiData& shot) {
  std::vector<Track> tracks;
  int steps = 0;
  for (std::uint16_t number = 1; number <= kStriker; ++number)
    if (const auto* samples = shot.find(number)) {
      tracks.push_back({number, samples});
      steps = std::max(steps, static_cast<int>(samples->size()));
    }

  std::vector<ReplayTouch> touches;
  const auto follow = [&](const Track& track, const Track* other) {
    bool touching = false;
    for (int step = 0; step < steps; ++step) {
      const float speed = speedOfTouch(track, other, step);
      const bool same = std::exchange(touching, speed > 0);  // one touch shows in the steps around it too
      if (!touching || (same && speed <= touches.back().speed)) continue;
      if (same) touches.pop_back();
      touches.push_back(
          {static_cast<std::size_t>(step), track.number, other ? other->number : ReplayTouch::kFrame, speed});
    }
  };
  for (const Track& track : tracks) {
    follow(track, nullptr);
    for (const Track& other : tracks)
      if (other.number < track.number) follow(track, &other);
  }
  std::ranges::stable_sort(touches, {}, &ReplayTouch::step);
  return touches;
}

}  // namespace carrom
