/*
 * Builds colours as four floats, from hex numbers or by fading others.
 */
#pragma once

#include "engine/scene/Pose.h"

namespace engine {

using Colour = vec4;  // red, green, blue, alpha, each 0 to 1

constexpr Colour kWhite{1, 1, 1, 1};
constexpr Colour kClear{0, 0, 0, 0};

// 0xffd75e gives 255, 215 and 94, each divided by 255.
constexpr Colour rgb(unsigned hex, float alpha = 1) {
  return {float(hex >> 16 & 255) / 255, float(hex >> 8 & 255) / 255, float(hex & 255) / 255, alpha};
}
constexpr Colour faded(Colour colour, float factor) {
  colour.a *= factor;
  return colour;
}

}  // namespace engine
