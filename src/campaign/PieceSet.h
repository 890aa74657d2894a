#pragma once

#include <map>

#include "ui/Script.h"

namespace carrom {

// The pieces of a play that brings its own: a campaign level or a tourney. Each is named by its number.
// Whatever is put on the board lies there upright and at rest.
class PieceSet {
 public:
  enum class Kind { WHITE, BLACK, QUEEN };
  struct Start {
    Kind kind;
    vec3 position;  // its height doesn't count
  };
  using Positions = std::map<int, vec3>;  // by number

  std::vector<Ref<Object>> Goatie;  // in the order of the layout; a potted one is inactive

  // Makes the pieces below `parent`, in the place of those before, and numbers them from `first` on.
  void layOut(const std::vector<Start>& layout, Object& parent, int first = 1);
  Ref<Object> piece(int number) const;  // none when it isn't of this set

  Positions positionsNow() const;            // of those that lie on the board
  void restore(const Positions& positions);  // these lie there again
  // Brings a piece back to its spot; when that is taken to `spare`, or else as near to that as there is room.
  void putBack(int number, vec3 spot, vec3 spare);
  void stopPieces();
  void clearPieces();

 private:
  bool isFree(vec3 spot, const Object& forPiece) const;
};

}  // namespace carrom
