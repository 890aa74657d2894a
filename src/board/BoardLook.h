#pragma once

#include "engine/drawing/Visible.h"

namespace carrom {

// Gives looks to the board's objects below this one, found by name and tag: wood, frame, nets, pieces, their
// shadows and marks, the aim lines and the lamp. What has its looks already keeps them, so it also dresses
// pieces that come later, each by itself.
//
// Scripts then change looks by name, for example
//   piece.get<Model>()->setTexture("Coin_white_v2 copy");
//   striker.get<Line>()->material = resource<Material>("aim foul");     (or "aim")
//   circle.get<Model>()->material = resource<Material>("aim circle foul");  (or "aim circle")
void dressBoard(engine::Object& board);

// A flat picture above all else, with a material of its own.
engine::Object& addPicture(engine::Object& parent, const char* name, const char* texture, float width);

}  // namespace carrom
