/*
 * Colours a picture, a text or a button, given directly or found on an object; an object without
 * that widget is left as it is. A button's four colours live in a component beside it, which
 * recolours the picture in every late frame, so a colour put straight on that picture doesn't
 * last.
 */
#include "shell/legacy/ColorData.h"

namespace carrom {

using namespace engine;

namespace {

struct ButtonColours : Component {
  Colour normal, hover, pressed, disabled;

  void onLateFrame() override {
    const Button& button = *object().get<Button>();
    const Colour underFinger = button.held() ? pressed : hover;
    // Being unusable outranks touch, so a disabled button under a finger keeps its disabled
    // colour.
    ColorUtils::resetDefaultSpriteColor(object(), !button.usable     ? disabled
                                                  : button.touched() ? underFinger
                                                                     : normal);
  }
};

}  // namespace

void ColorUtils::resetDefaultSpriteColor(Picture& sprite, Colour colour) { sprite.colour = colour; }
void ColorUtils::resetDefaultSpriteColor(const Object& object, Colour colour) {
  if (const auto sprite = object.get<Picture>()) resetDefaultSpriteColor(*sprite, colour);
}

void ColorUtils::resetTextColor(Text& label, Colour colour) { label.colour = colour; }
void ColorUtils::resetTextColor(const Object& object, Colour colour) {
  if (const auto label = object.get<Text>()) resetTextColor(*label, colour);
}

void ColorUtils::resetDefaultButtonColor(const Object& object, Colour colour) {
  if (const auto button = object.get<Button>()) resetDefaultButtonColor(*button, colour);
}
void ColorUtils::resetDefaultButtonColor(Button& button, Colour normal, Other hover, Other pressed,
                                         Other disabled) {
  // A later call overwrites all four colours, so none is left from an earlier one.
  auto& colours = button.object().getOrAdd<ButtonColours>();
  colours.normal = normal;
  colours.hover = hover.value_or(normal);
  colours.pressed = pressed.value_or(normal);
  colours.disabled = disabled.value_or(normal);
  // Colours the picture now, without waiting for the next late frame.
  colours.onLateFrame();
}

}  // namespace carrom
