/*
 * Computes directions, contacts and forces of a shot from points on the board, without keeping any
 * state.
 */
#include "board/Aiming.h"

#include <cmath>

namespace carrom {

namespace {

constexpr float kNear = 7;       // from the striker to the touched point
constexpr float kMostTurn = 10;  // degrees a frame
constexpr float kForceOfFactor = 3.4f;

}  // namespace

float directionOf(vec3 way) { return glm::degrees(std::atan2(way.z, way.x)); }

vec3 towards(float direction) {
  const float angle = glm::radians(direction);
  return {std::cos(angle), 0, std::sin(angle)};
}

float aimTurn(float touchedAngle, float presentAngle, float gain) {
  float turn = (touchedAngle - presentAngle) * gain;
  const float growth = std::exp(std::abs(turn * 10));
  // Below 5, which is a turn under about 0.16 degrees, the divisor lies between 9 and 5: 0.1
  // becomes about 0.014. Larger turns pass unchanged.
  if (growth < 5) turn /= 10 - growth;
  return std::abs(turn) > kMostTurn ? 0 : turn;
}

PieceContact contactWithPiece(vec3 striker, vec3 touched, vec3 pieceCentre) {
  const float direction = directionOf(pieceCentre - touched);
  const bool near = glm::distance(striker, touched) <= kNear;
  return {direction, near ? touched : touched - towards(direction) * kAimRadius, near};
}

// `normal` must have length 1, or the length of the way changes.
vec3 reboundFrom(vec3 way, vec3 normal) { return glm::reflect(way, normal); }

// The slider works exponentially: 0 gives about 1.65 and 1 about 20.1.
float powerFactor(float slider) { return std::exp((slider + 0.2f) * 2.5f); }

vec3 shotForce(vec3 aim, float strikerForce, float factor) {
  return aim * strikerForce * factor * kForceOfFactor;
}

}  // namespace carrom
