#include "engine/scene/Curve.h"

#include <algorithm>
#include <stdexcept>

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
  for (const auto& arc : kArcs)
    if (factor < arc.end) return 7.5625f * (factor - arc.middle) * (factor - arc.middle) + arc.height;
  return 1;
}

Curve curveThrough(std::vector<vec2> points) {
  if (points.empty()) throw std::invalid_argument("a curve needs a point");
  return [points = std::move(points)](float factor) {
    const auto next =
        std::find_if(points.begin(), points.end(), [&](vec2 point) { return point.x > factor; });
    if (next == points.begin()) return points.front().y;
    if (next == points.end()) return points.back().y;
    const auto slope = [&](auto at) {  // flat at both ends
      return at == points.begin() || at + 1 == points.end() ? 0 : (at[1].y - at[-1].y) / (at[1].x - at[-1].x);
    };
    const auto from = next - 1;
    const float width = next->x - from->x, t = (factor - from->x) / width, back = 1 - t;
    return back * back * (1 + 2 * t) * from->y + t * t * (3 - 2 * t) * next->y +
           t * back * width * (back * slope(from) - t * slope(next));
  };
}

}  // namespace engine
