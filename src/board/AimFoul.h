#pragma once

#include <string_view>

#include "records/TableRecords.h"

namespace carrom {

// A shot that is being planned at a piece.
struct PlannedShot {
  std::string_view tag;  // of the piece
  float z = 0;           // where it lies
  bool fromNear = true;  // the shooter sits on the near side and, where colours count, owns the white pieces
  bool points = false;   // the table counts points: every colour may be struck
  bool mine = true;      // judged by the shooter's device
  // Of a table that counts points all pieces are counted, else those of the shooter's colour.
  int potted = 0;
  bool queenCovered = false;
};

// The foul that the shot would be, or NO_STATE: a piece of the other colour, one behind the shooter's own
// baseline, or the last one before the queen is covered.
CarromenState foulOf(const PlannedShot& shot);

}  // namespace carrom
