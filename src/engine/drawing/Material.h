#pragma once

#include "engine/drawing/Texture.h"
#include "engine/scene/Pose.h"

namespace engine {

// How a surface looks. Things that hold the same handle change together.
struct Material {
  carrom::Handle<Texture> texture;  // white when there is none
  vec4 colour{1, 1, 1, 1};          // multiplied with the texture
  bool round = false;               // cuts the texture to a smooth circle
  vec2 repeat{1, 1};                // how often the texture stands side by side

  // A lit surface shows the lamp's light and the shadows of what hangs above it.
  bool lit = false;
  carrom::Handle<Texture> relief;  // which way the surface leans: red to the right, green up, half is level
  float gloss = 0;                 // 0 is dull

  bool operator==(const Material&) const = default;
};

}  // namespace engine
