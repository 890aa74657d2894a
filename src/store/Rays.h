#pragma once

#include <cmath>

#include "ui/Looks.h"

namespace carrom {

// Turns a wreath of rays round and round, once in so many seconds. It goes in steps that are too small to be
// seen, since with each one all that lies above it is drawn again.
inline void turnRays(Picture& rays, float seconds) {
  constexpr float kStepsASecond = 10;
  const float steps = seconds * kStepsASecond;
  keepMoving<TweenRotation>(rays.object(), vec3(0), vec3(0, 0, -360), seconds, Tween::Style::kLoop,
                            [steps](float factor) { return std::floor(factor * steps) / steps; });
}

}  // namespace carrom
