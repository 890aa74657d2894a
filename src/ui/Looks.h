#pragma once

#include <cstdint>

#include "ui/Theme.h"

// The larger parts that screens are made of, so that all have the same ground, header and margins:
//   ground(panel);
//   heading(panel, "Settings");
//   Object& middle = column(panel, "Middle", 560, kMargin, kHeaderHeight);
namespace carrom {

constexpr float kMargin = 3 * kGrid;  // at the edges of the window
constexpr float kHeaderHeight = 76;
constexpr Type kCaptionType{12, Weight::kHeavy, kGold};

// A place in the middle of the parent, between these margins: as wide as the window allows, but no wider than
// `widest`.
Object& column(Object& parent, std::string name, float widest, float bottom, float top);
// One of `count` equal places side by side.
Place share(int index, int count, float gap);

void ground(Object& panel);  // the night, which keeps touches from the screen below
// The title in the middle of the upper edge, and the line below it.
struct Heading {
  Text &title, &line;
};
Heading heading(Object& parent, std::string title, std::string line = {});
Text& chipsCounter(Object& parent);  // in the upper right corner
Button& iconButton(Object& parent, std::string name, const Place& place, const std::string& icon,
                   std::string text);
Picture& lamp(Object& parent, const Place& place, Colour colour);  // a soft round light

// Moves an object's tween of that kind between two values for as long as it is shown.
template <class T, class Value>
T& keepMoving(Object& object, Value from, Value to, float seconds, Tween::Style style, Curve curve) {
  T& tween = object.add<T>();
  tween.from = from;
  tween.to = to;
  tween.duration = seconds;
  tween.style = style;
  tween.curve = std::move(curve);
  tween.restart();
  return tween;
}

enum class PieceLook { WHITE, BLACK, QUEEN, STRIKER };
Picture& piece(Object& parent, const Place& place, PieceLook look);

// Shows an amount of chips in short form. While the text is on the screen it counts there from the last one.
void showChips(Text& text, std::int64_t chips);

// Stacks of chips that stand on the lower edge of their object, which is about 120 wide and 80 high.
class ChipPile : public Component {
 public:
  ChipPile();
  void setShare(float share);  // of all its chips, 0 to 1; any share shows at least one
};

}  // namespace carrom
