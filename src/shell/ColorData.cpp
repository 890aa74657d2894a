/*
 * Sets the colour of pictures, labels and buttons; the versions that take an object look up its
 * widget first and do nothing where there is none.
 */
#include "shell/ColorData.h"

#include "engine/widgets/Button.h"

namespace carrom {

using namespace engine;

void ColorUtils::resetDefaultSpriteColor(Picture& sprite, Colour colour) { sprite.colour = colour; }
void ColorUtils::resetDefaultSpriteColor(const Object& object, Colour colour) {
  if (const auto sprite = object.get<Picture>()) resetDefaultSpriteColor(*sprite, colour);
}

void ColorUtils::resetTextColor(Text& label, Colour colour) { label.colour = colour; }
void ColorUtils::resetTextColor(const Object& object, Colour colour) {
  if (const auto label = object.get<Text>()) resetTextColor(*label, colour);
}

void ColorUtils::resetDefaultButtonColor(const Object& object, Colour colour) {
  // A picture without a button beside it keeps its colour.
  if (object.get<Button>()) resetDefaultSpriteColor(object, colour);
}

}  // namespace carrom
