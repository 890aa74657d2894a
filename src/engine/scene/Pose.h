#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <span>

namespace engine {

using glm::mat4;
using glm::quat;
using glm::vec2;
using glm::vec3;
using glm::vec4;

// The world's axes: x to the right, y up, z away from the viewer. Angles are in degrees; a positive turn
// about y leads from z towards x.
inline const quat kNoTurn{1, 0, 0, 0};
quat turn(float degrees, vec3 axis);
quat fromAngles(vec3 degrees);  // about z first, then x, then y
vec3 toAngles(quat rotation);   // each from 0 up to 360
quat looking(vec3 direction, vec3 up = {0, 1, 0});

float clamp01(float value);
float lerp(float from, float to, float factor);  // the factor is held to 0–1
float repeat(float value, float length);
float angleBetween(float from, float to);  // the short way, -180 to 180

float moveTowards(float from, float to, float most);
vec3 moveTowards(vec3 from, vec3 to, float most);

// One step towards a target without overshooting it; `velocity` is kept between calls.
float smoothDamp(float from, float to, float& velocity, float seconds, float step);
vec3 smoothDamp(vec3 from, vec3 to, vec3& velocity, float seconds, float step);

// A point on a smooth line through all points; factor 0 is the first, 1 the last.
vec3 alongPath(std::span<const vec3> points, float factor);

}  // namespace engine
