/*
 * Turns the word for a slice's prize into its type through a fixed table.
 */
#include "records/SpinWheel.h"

#include "base/Words.h"

namespace carrom {

SpinWheelItem::Type SpinWheelItem::setType(std::string_view word) {
  static const Words<Type> words = {{"GOLD", Type::COINS}, {"TOKEN", Type::TOKEN}};
  return words.read(word);
}

}  // namespace carrom
