#pragma once

#include "ui/Script.h"

// The arithmetic of a shot, seen from above: directions are degrees from the x axis towards the z axis.
namespace carrom {

inline constexpr float kAimRadius = 2.178091f;  // of the striker, as the aim lines draw it

float directionOf(vec3 way);
vec3 towards(float direction);  // of length 1

// Degrees by which the aim turns while a finger goes around the striker from one angle to another (both in
// radians). Small turns are slowed down, so that one can aim finely; jumps count as none.
float aimTurn(float touchedAngle, float presentAngle, float gain);

// What the aim lines show of a striker that will touch a piece.
struct PieceContact {
  float direction = 0;  // in which the piece will move
  vec3 strikerCentre;   // at the touch
  bool near = false;    // the striker all but lies there already
};
PieceContact contactWithPiece(vec3 striker, vec3 touched, vec3 pieceCentre);

// The way on from a wall, as long as the way to it.
vec3 reboundFrom(vec3 way, vec3 normal);

float powerFactor(float slider);  // of a slider let go at 0 to 1
vec3 shotForce(vec3 aim, float strikerForce, float factor);

}  // namespace carrom
