#pragma once

#include <functional>

namespace engine {

// How a tween goes from 0 to 1: takes and gives a factor. Some overshoot on the way, all end exactly.
using Curve = std::function<float(float)>;

float linear(float factor);
float easeIn(float factor);  // slow at first
float easeOut(float factor);
float easeInOut(float factor);
float overshoot(float factor);  // goes a tenth too far and comes back
float bounce(float factor);     // falls on its end and springs up from it

}  // namespace engine
