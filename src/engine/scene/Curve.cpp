/*
 * Maps a factor from 0 to 1 onto the progress of a tween; the out and in-out curves are mirrored
 * from `easeIn`.
 */
#include "engine/scene/Curve.h"

namespace engine {

float linear(float factor) { return factor; }
float easeIn(float factor) { return factor * factor * factor; }
float easeOut(float factor) { return 1 - easeIn(1 - factor); }
float easeInOut(float factor) {
  return factor < 0.5f ? easeIn(2 * factor) / 2 : 1 - easeIn(2 - 2 * factor) / 2;
}
float overshoot(float factor) {
  const float left = factor - 1;
  return 1 + left * left * (2.75f * left + 1.75f);
}
float bounce(float factor) {
  constexpr struct {
    float end, middle, height;
  } kArcs[] = {
      {0.3636f, 0, 0}, {0.7273f, 0.5455f, 0.75f}, {0.9091f, 0.8182f, 0.9375f}, {1, 0.9545f, 0.9844f}};
  // The first arc that ends past the factor counts: 0.5 takes the second, 7.5625 * 0.0455² + 0.75,
  // about 0.766.
  for (const auto& arc : kArcs)
    if (factor < arc.end) return 7.5625f * (factor - arc.middle) * (factor - arc.middle) + arc.height;
  return 1;
}

}  // namespace engine
