/*
 * Carries points between the world and the window's pixels with left-handed matrices whose depth
 * runs from -1 to 1. A point goes through toCamera, then projection, then the rectangle of
 * viewInPixels, and toWorld takes the same way back. The window's size is asked of Engine at each
 * use, so nothing here has to be told of a resize.
 */
#include "engine/drawing/Camera.h"

#include <algorithm>

#include "engine/scene/Engine.h"

namespace engine {

mat4 orthographic(float size, float aspect, float near, float far) {
  return glm::orthoLH_NO(-size * aspect, size * aspect, -size, size, near, far);
}
mat4 perspective(float fieldOfView, float aspect, float near, float far) {
  return glm::perspectiveLH_NO(glm::radians(fieldOfView), aspect, near, far);
}

vec4 Camera::viewInPixels() const {
  const vec2 screen = Engine::get().screen;
  return view * vec4(screen, screen);
}

mat4 Camera::projection() const {
  if (projection_) return *projection_;
  const vec4 pixels = viewInPixels();
  // The lower bound of 1 keeps an empty view from dividing by zero.
  const float aspect = std::max(1.f, pixels.z) / std::max(1.f, pixels.w);
  return orthographic ? engine::orthographic(size, aspect, near, far)
                      : engine::perspective(fieldOfView, aspect, near, far);
}

mat4 Camera::toCamera() const {
  return glm::mat4_cast(glm::inverse(object().rotation())) * glm::translate(mat4(1), -object().position());
}

vec3 Camera::toScreen(vec3 world) const {
  const vec4 ahead = toCamera() * vec4(world, 1);
  const vec4 clip = projection() * ahead;
  const vec4 pixels = viewInPixels();
  return {vec2(pixels) + (vec2(clip) / clip.w + 1.f) / 2.f * vec2(pixels.z, pixels.w), ahead.z};
}

vec3 Camera::toWorld(vec3 screen) const {
  const vec4 pixels = viewInPixels();
  const vec2 place = (vec2(screen) - vec2(pixels)) / vec2(pixels.z, pixels.w) * 2.f - 1.f;
  // Projecting a point straight ahead gives the depth value that belongs to this distance, which
  // the inverse projection needs.
  const vec4 depth = projection() * vec4(0, 0, screen.z, 1);
  const vec4 ahead = glm::inverse(projection()) * vec4(place, depth.z / depth.w, 1);
  return vec3(glm::inverse(toCamera()) * (ahead / ahead.w));
}

Ray Camera::ray(vec2 screen) const {
  const vec3 from = toWorld({screen, near}), to = toWorld({screen, far});
  return {from, glm::normalize(to - from)};
}

}  // namespace engine
