// The game takes its colours from `ui/Theme.h` today.
#pragma once

#include <optional>

#include "engine/widgets/Button.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"

namespace carrom {

// The colours of the small profile pop-up. All other screens take theirs from the theme.
struct ColorData {
  static constexpr engine::Colour CIRCULAR_BUTTON = engine::rgb(0xffffb7);
  static constexpr engine::Colour USER_PROFILE_LEFT_BG = engine::rgb(0x79081a, 0.8f);
  static constexpr engine::Colour USER_PROFILE_RIGHT_BG = USER_PROFILE_LEFT_BG;
  static constexpr engine::Colour USER_PROFILE_TEXT_COLOR1 = engine::rgb(0x571124);

  // No screen reads the rest: grounds, what lies on them, and the words on that.
  static constexpr engine::Colour kGround = USER_PROFILE_LEFT_BG, kItem = CIRCULAR_BUTTON,
                                  kWords = USER_PROFILE_TEXT_COLOR1;
  // clang-format off
  static constexpr engine::Colour GIFTS_LEFT_BOTTOM_BG_COLOR = kGround, GIFTS_LEFT_TOP_BG_COLOR = kGround,
      GIFTS_RIGHT_BOTTOM_BG_COLOR = kGround, GIFTS_RIGHT_BG_COLOR = kGround, SETTINGS_BG_COLOR = kGround,
      SETTINGS_OFF_BG_COLOR = kGround, SETTINGS_SLIDER_BG_COLOR = kGround, LEADERBOARD_TOP_BG = kGround,
      LEADERBOARD_CENTER_BG = kGround, LEADERBOARD_BOTTOM_BG = kGround, STORE_LEFT_BG = kGround,
      STORE_RIGHT_BG = kGround, STORE_BOTTOM_BG = kGround, CHAT_LEFT_BG = kGround, CHAT_RIGHT_BG = kGround,
      TOURNEY_LEADERBOARD_BG = kGround, TOURNEY_LEADERBOARD_TIMER_CIRCLE_BG = kGround,
      TOURNEY_LEADERBOARD_TIMER_BG = kGround, TOURNEY_LEADERBOARD_ITEM_DIVIDER = kGround;
  static constexpr engine::Colour GIFTS_ITEM_BG_COLOR = kItem, GIFTS_BUTTON_BG_COLOR = kItem,
      SETTINGS_ITEMBG_COLOR = kItem, SETTINGS_ON_BG_COLOR = kItem, SETTINGS_SLIDER_COLOR = kItem,
      LEADERBOARD_ITEM_BG = kItem, LEADERBOARD_INVITE_BG = kItem, STORE_ITEM_BG1 = kItem,
      STORE_ITEM_BG2 = kItem, STORE_ITEM_BG3 = kItem, STORE_BUTTON_COLOR = kItem, CHAT_PDM_BG = kItem,
      CHAT_SELF_ITEM_BG = kItem, CHAT_OTHER_ITEM_BG = kItem, CHAT_BUTTON_COLOR = kItem,
      TOURNEY_LEADERBOARD_TIMER_CIRCLE_FOREGROUND = kItem;
  static constexpr engine::Colour GIFTS_PRICE_TEXT_COLOR = kWords, SETTINGS_SLIDER_TXT_COLOR = kWords,
      CHAT_PDM_TEXT = kWords, CHAT_SELF_ITEM_TEXT = kWords, CHAT_OTHER_ITEM_TEXT = kWords,
      TOURNEY_LEADERBOARD_TXT = kWords, TOURNEY_LEADERBOARD_ITEM_NAME_TXT = kWords,
      TOURNEY_LEADERBOARD_ITEM_CHIPS_TXT = kWords, TOURNEY_LEADERBOARD_ITEM_RANK_TXT = kWords;
  // clang-format on
};

// Put a colour on a widget, or on that of an object which has one.
struct ColorUtils {
  static void resetDefaultSpriteColor(engine::Picture& sprite, engine::Colour colour);
  static void resetDefaultSpriteColor(const engine::Object& object, engine::Colour colour);
  static void resetTextColor(engine::Text& label, engine::Colour colour);
  static void resetTextColor(const engine::Object& object, engine::Colour colour);
  static void resetDefaultButtonColor(const engine::Object& object, engine::Colour colour);
  // The button's picture then follows its state. Where no colour is given for one, it is the normal colour.
  using Other = std::optional<engine::Colour>;
  static void resetDefaultButtonColor(engine::Button& button, engine::Colour normal, Other hover = {},
                                      Other pressed = {}, Other disabled = {});
};

}  // namespace carrom
