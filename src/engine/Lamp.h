#pragma once

#include "engine/Listed.h"
#include "engine/Pose.h"

namespace engine {

// The light of lit materials and round shadows: a soft lamp at its object's place. The first one counts.
class Lamp : public Listed<Lamp> {
 public:
  vec3 colour{1, 1, 1};           // on a level surface right below it
  vec3 around{0.3f, 0.3f, 0.3f};  // light that comes from everywhere
  float size = 0.15f;             // how fast shadows grow soft: their rim for each unit of height
};

// A round thing of this radius at the object's place, which throws a soft shadow on the ground (y = 0) and on
// lit things below it.
class RoundShadow : public Listed<RoundShadow> {
 public:
  explicit RoundShadow(float itsRadius = 1, float itsDepth = 0.5f) : radius(itsRadius), depth(itsDepth) {}
  float radius;
  float depth;  // 1 is black
};

}  // namespace engine
