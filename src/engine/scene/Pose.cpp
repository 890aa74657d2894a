/*
 * Converts between angles and rotations and works out smooth motion. `fromAngles` and `toAngles`
 * rely on the same order of turns, so a change to one needs its match in the other. The movers
 * take one step a call, and `smoothDamp` keeps its speed in the caller's variable between calls.
 */
#include "engine/scene/Pose.h"

#include <algorithm>
#include <cmath>

namespace engine {

quat turn(float degrees, vec3 axis) { return glm::angleAxis(glm::radians(degrees), glm::normalize(axis)); }

quat fromAngles(vec3 degrees) {
  // The rightmost acts first: z, then x, then y.
  return turn(degrees.y, {0, 1, 0}) * turn(degrees.x, {1, 0, 0}) * turn(degrees.z, {0, 0, 1});
}

vec3 toAngles(quat rotation) {
  const glm::mat3 m = glm::mat3_cast(glm::normalize(rotation));  // m[column][row]
  const float sine = std::clamp(-m[2][1], -1.f, 1.f);
  vec3 angles;
  angles.x = std::asin(sine);
  if (std::abs(sine) < 0.99999f) {
    angles.y = std::atan2(m[2][0], m[2][2]);
    angles.z = std::atan2(m[0][1], m[1][1]);
  } else {
    angles.y = std::atan2(-m[0][2], m[0][0]);
  }
  angles = glm::degrees(angles);
  for (int i = 0; i < 3; ++i) {
    // -90 becomes 270, and a value just short of a full turn counts as 0.
    angles[i] = repeat(angles[i], 360);
    if (angles[i] > 359.9999f) angles[i] = 0;
  }
  return angles;
}

quat looking(vec3 direction, vec3 up) {
  if (glm::length(direction) < 1e-6f) return kNoTurn;
  const vec3 z = glm::normalize(direction);
  vec3 x = glm::cross(up, z);
  // Looking straight up or down, an up vector along y gives no side axis. This one then makes x
  // (1, 0, 0).
  if (glm::length(x) < 1e-6f) x = glm::cross(vec3(0, 0, z.y > 0 ? -1 : 1), z);
  x = glm::normalize(x);
  return glm::quat_cast(glm::mat3(x, glm::cross(z, x), z));
}

float clamp01(float value) { return std::clamp(value, 0.f, 1.f); }
float lerp(float from, float to, float factor) { return from + (to - from) * clamp01(factor); }
float repeat(float value, float length) { return value - std::floor(value / length) * length; }
float angleBetween(float from, float to) {
  // From 350 to 10 this is 20; from 10 to 350 it is 340, which then becomes -20.
  const float angle = repeat(to - from, 360);
  return angle > 180 ? angle - 360 : angle;
}

float moveTowards(float from, float to, float most) { return from + std::clamp(to - from, -most, most); }
vec3 moveTowards(vec3 from, vec3 to, float most) {
  const float distance = glm::distance(from, to);
  // The first case also keeps equal points from dividing by 0.
  return distance <= most ? to : from + (to - from) * (most / distance);
}

namespace {

// The critically damped spring, its exponential approximated so that any step is stable.
template <class T>
T damp(T from, T to, T& velocity, float seconds, float step) {
  const float omega = 2 / std::max(0.0001f, seconds);
  const float x = omega * step;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const T change = from - to;
  // From 0 to 10 at rest, with 1 second and a step of 0.1, `decay` is about 0.819, `push` -2 and
  // the result about 0.17.
  const T push = (velocity + omega * change) * step;
  velocity = (velocity - omega * push) * decay;
  return to + (change + push) * decay;
}

}  // namespace

float smoothDamp(float from, float to, float& velocity, float seconds, float step) {
  if (step <= 0) return from;
  const float result = damp(from, to, velocity, seconds, step);
  // A negative product means that the result went past the target, so it stops there instead.
  if ((to - from) * (to - result) >= 0) return result;
  velocity = 0;
  return to;
}
vec3 smoothDamp(vec3 from, vec3 to, vec3& velocity, float seconds, float step) {
  if (step <= 0) return from;
  const vec3 result = damp(from, to, velocity, seconds, step);
  if (glm::dot(to - from, to - result) >= 0) return result;
  velocity = {};
  return to;
}

vec3 alongPath(std::span<const vec3> points, float factor) {
  if (points.empty()) return {};
  const int last = static_cast<int>(points.size()) - 1;
  const float at = clamp01(factor) * static_cast<float>(last);
  // Factor 1 belongs to the last stretch: with four points `at` is 3, `i` 2 and `t` 1.
  const int i = std::min(static_cast<int>(at), std::max(0, last - 1));
  const float t = at - static_cast<float>(i);
  // Beyond the ends, the end points stand in for the neighbours that the curve needs.
  const auto point = [&](int index) { return points[static_cast<std::size_t>(std::clamp(index, 0, last))]; };
  const vec3 a = point(i - 1), b = point(i), c = point(i + 1), d = point(i + 2);
  return 0.5f * (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t +
                 (3.f * b - a - 3.f * c + d) * t * t * t);
}

}  // namespace engine
