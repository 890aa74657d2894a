#pragma once

#include "engine/scene/Listed.h"
#include "engine/scene/Object.h"

namespace engine {

// The light of lit materials and round shadows: a soft lamp at its object's place. The first one counts.
class Lamp : public Listed<Lamp> {
 public:
  vec3 colour{1, 1, 1};           // on a level surface
  vec3 around{0.3f, 0.3f, 0.3f};  // light that comes from everywhere
  float size = 0.2f;              // how fast shadows grow soft: their rim for each unit of height
};

// The soft shadow of a round thing with this radius, on the ground (y = 0) and on lit things below it. It
// falls from where the thing is; the object only switches it.
class RoundShadow : public Listed<RoundShadow> {
 public:
  explicit RoundShadow(Ref<Object> itsThing, float itsRadius = 1, float itsDepth = 0.5f)
      : thing(std::move(itsThing)), radius(itsRadius), depth(itsDepth) {}
  Ref<Object> thing;
  float radius;
  float depth;  // 1 is black
};

}  // namespace engine
