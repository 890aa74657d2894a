#pragma once

#include <optional>

#include "engine/scene/Listed.h"
#include "engine/scene/Object.h"

namespace engine {

struct Ray {
  vec3 from, direction;  // the direction has length 1
};

// Shows the world from its object's place, along its forward direction, in a part of the window. Points on
// the screen are in pixels from the window's lower left corner.
class Camera : public Listed<Camera> {
 public:
  bool orthographic = true;
  float size = 5;          // orthographic: half the height that it shows
  float fieldOfView = 60;  // else: from the lower to the upper edge, in degrees
  float near = 0.3f, far = 1000;
  vec4 view{0, 0, 1, 1};  // the part of the window: left, bottom, width and height, each 0 to 1
  int layers = ~0;        // a bit for each layer of objects that it shows
  int order = 0;          // cameras with a higher one draw above
  // Fills its part of the window first. Without one, what lower cameras drew shines through; then still
  // things are drawn anew in each frame.
  std::optional<vec4> background{vec4(0, 0, 0, 1)};

  // Made of the values above, until one is set; `resetProjection` goes back to them.
  mat4 projection() const;
  void setProjection(const mat4& projection) { projection_ = projection; }
  void resetProjection() { projection_.reset(); }

  mat4 toCamera() const;            // from the world, with z the distance ahead
  vec3 toScreen(vec3 world) const;  // z is the distance ahead
  vec3 toWorld(vec3 screen) const;  // the point of a pixel at the distance z ahead
  Ray ray(vec2 screen) const;       // from the near end of what it shows
  bool sees(const Component& component) const { return layers >> component.object().layer & 1; }
  vec4 viewInPixels() const;  // left, bottom, width and height

 private:
  std::optional<mat4> projection_;
};

// Projections as cameras use them; `aspect` is width by height.
mat4 orthographic(float size, float aspect, float near, float far);
mat4 perspective(float fieldOfView, float aspect, float near, float far);

}  // namespace engine
