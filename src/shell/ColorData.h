#pragma once

#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"

namespace carrom {

// The colours of the small profile pop-up. All other screens take theirs from the theme.
struct ColorData {
  static constexpr engine::Colour CIRCULAR_BUTTON = engine::rgb(0xffffb7);
  static constexpr engine::Colour USER_PROFILE_LEFT_BG = engine::rgb(0x79081a, 0.8f);
  static constexpr engine::Colour USER_PROFILE_RIGHT_BG = USER_PROFILE_LEFT_BG;
  static constexpr engine::Colour USER_PROFILE_TEXT_COLOR1 = engine::rgb(0x571124);
};

// Put a colour on a widget, or on that of an object which has one.
struct ColorUtils {
  static void resetDefaultSpriteColor(engine::Picture& sprite, engine::Colour colour);
  static void resetDefaultSpriteColor(const engine::Object& object, engine::Colour colour);
  static void resetTextColor(engine::Text& label, engine::Colour colour);
  static void resetTextColor(const engine::Object& object, engine::Colour colour);
  // A button has one colour: it sinks when it is pressed, and turns pale when it isn't usable.
  static void resetDefaultButtonColor(const engine::Object& object, engine::Colour colour);
};

}  // namespace carrom
