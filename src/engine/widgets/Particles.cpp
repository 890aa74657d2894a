/*
 * Throws a burst of particles and paints each from its age alone. `play` draws their random
 * starting values once, `paint` works out place, turn and shade from the real time passed, and
 * `onFrame` ends the burst when the last can be gone.
 */
#include "engine/widgets/Particles.h"

#include <cmath>

#include "engine/scene/Curve.h"
#include "engine/scene/Time.h"

namespace engine {

void Particles::play() {
  const auto between = [&](float low, float high) {
    return std::uniform_real_distribution<float>(low, high)(chance_);
  };
  begins_ = false;
  startedAt_ = realNow();
  all_.clear();
  const Rect& rect = *object().rect();
  for (int i = 0; i < count; ++i) {
    const float angle = glm::radians(direction + between(-spread, spread) / 2),
                pace = speed * between(0.5f, 1);
    // The starts are staggered: with 30 in 0.1 seconds, number 15 leaves after 0.05.
    all_.push_back({rect.min() + rect.size() * vec2(between(0, 1), between(0, 1)),
                    pace * vec2(std::cos(angle), std::sin(angle)),
                    during * static_cast<float>(i) / static_cast<float>(count), between(0, 360),
                    between(-360, 360), size * between(0.7f, 1.2f),
                    colours.at(static_cast<std::size_t>(i) % colours.size())});
  }
}

void Particles::onFrame() {
  if (begins_) play();
  if (all_.empty() || realNow() - startedAt_ < lifetime + during) return;
  all_.clear();
  if (again) play();
  finished();
}

void Particles::paint(Painter& painter) {
  const float now = static_cast<float>(realNow() - startedAt_);
  const vec2 end = target ? vec2(object().toLocal(target->position())) : vec2(0);
  for (const Particle& one : all_) {
    const float passed = now - one.start, life = passed / lifetime;
    if (life < 0 || life > 1) continue;
    vec2 place = one.from + one.speed * passed - vec2(0, fall * passed * passed / 2);
    // The flight outwards dies down as `life` nears 1, while the mix draws the particle to the
    // target.
    if (target) place = glm::mix(one.from + one.speed * passed * (1 - life), end, easeInOut(life));
    Colour shade = one.colour;
    // Without a target it fades over the last quarter of its life.
    shade.a *= colour.a * (target ? 1 : clamp01((1 - life) * 4));
    const float turn = one.turn + one.spin * passed;
    painter.turned(place, texture ? 0 : turn, [&] {
      // The cosine narrows a scrap as if it tumbled. It can be negative, hence the `abs` below.
      const vec2 half =
          vec2(one.size, texture ? one.size : one.size * 0.6f * std::cos(glm::radians(turn * 2))) / 2.f;
      painter.shape({-glm::abs(half), glm::abs(half)}, 0, shade, {}, {texture.get(), {0, 0, 1, 1}});
    });
  }
}

}  // namespace engine
