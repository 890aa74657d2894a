#pragma once

#include "engine/physics/Physics.h"

namespace carrom {

using engine::Object;

// The objects of the board, with their shapes and masses. Scripts find them by name, tag and layer.
//
// "CaromBoard" (a template, 200 times as large as its own measures; a trigger just above the floor, tagged
// "board", takes the touches that turn the aim)
//   model (its children are measured in the board's units)
//     floor "surface"
//     frame/ four sides and four corners "boundary"
//     pots/ Pot1 to Pot4 (triggers in the holes): Highlight, PotLabel1, PotLabel2
//     carromBoardTop1, carromBoardTop2, leftRefPoint
//
// What buildTable adds below an object:
//   viewParent
//   carrommenParent (a trigger around the opening formation, switched off)
//     whiteCarrommenParent/ 1 to 9, blackCarrommenParent/ 10 to 18, 19
//   innerCircle/ and outerCircle/ (places of the opening, each tagged with its colour), queenPos
//   20 (the striker): shadow, Highlight
//   strikerClone (as wide as the striker, for sweeps; it touches nothing)
//   strikerCloneToCastRay (where the striker will be)
//   hand
//
// Each piece has the children shadow, Highlight (inactive) and collider (a trigger around it, inactive).

// Adds "CaromBoard" and the pieces "whiteGoatie", "BlackGoatie" and "Queen" to the engine's templates.
void addBoardTemplates();

void buildTable(Object& root);
void buildStriker(Object& striker);  // as the table has it, for a board without one

}  // namespace carrom
