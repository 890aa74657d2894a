/*
 * Reads piece numbers that fit a 16-bit id, 1 to 65535.
 */
#include "board/Pieces.h"

#include "base/Text.h"

namespace carrom {

int pieceNumber(const Object& object) {
  const int number = toInt(object.name);
  return number > 0 && number <= 0xffff ? number : 0;
}

}  // namespace carrom
