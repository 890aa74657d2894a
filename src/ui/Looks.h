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
constexpr float kListWidest = 620;
constexpr Type kCaptionType{12, Weight::kHeavy, kGold};
constexpr const char* kGameName = "Brimble Carrom";
constexpr float kGameTitle = 70;  // height of the title

// A place in the middle of the parent, between these margins: as wide as the window allows, but no wider than
// `widest`.
Object& column(Object& parent, std::string name, float widest, float bottom, float top);
// The same for a screen that is one list, and what stands above and below its rows.
Object& listColumn(Object& screen);
// One of `count` equal places side by side.
Place share(int index, int count, float gap);

void ground(Object& panel);  // the night, which keeps touches from the screen below
// The title in the middle of the upper edge, and the line below it.
struct Heading {
  Text &title, &line;
};
Heading heading(Object& parent, std::string title, std::string line = {});
// While this bar at the upper edge is shown, every title steps down into the place of the line below it.
void clearHeadingsFor(Object& bar);
Text& headingLine(Object& parent, std::string name, const Place& place, std::string text,
                  vec2 align = kCentre);
// The game's name in two lines, a small one above a large one.
Object& gameTitle(Object& parent, const Place& place, vec2 align);
Text& chipsCounter(Object& parent);  // in the upper right corner
Button& iconButton(Object& parent, std::string name, const Place& place, const std::string& icon,
                   std::string text);
Picture& lamp(Object& parent, const Place& place, Colour colour);  // a soft round light

Picture& medal(Object& parent, const Place& place, const std::string& icon);  // an icon in a golden ring

// What a list says in the place of rows: "Text", the first child, between a "Medal" and a quiet "Hint".
// Hidden.
Object& listNotice(Object& parent, std::string name, const std::string& icon, std::string text,
                   std::string hint);

// A wreath of light behind what is won. It turns when it is shown and while `driven` says so, and then runs
// out: all that lies above it is drawn again as long as it moves.
class Rays : public Component {
 public:
  std::function<bool()> driven;  // with this it waits to be driven

 private:
  void onEnable() override { speed_ = driven ? 0 : kFastest; }
  void onFrame() override;

  static constexpr float kFastest = 36;  // degrees a second
  float speed_ = 0, angle_ = 0;
};

// Gives the object a tween of that kind.
template <class T, class Value>
T& addTween(Object& object, Value from, Value to, float seconds, float delay, Curve curve) {
  T& tween = object.add<T>();
  tween.from = from;
  tween.to = to;
  tween.duration = seconds;
  tween.delay = delay;
  tween.curve = std::move(curve);
  return tween;
}

// Moves an object's tween of that kind between two values for as long as it is shown.
template <class T, class Value>
T& keepMoving(Object& object, Value from, Value to, float seconds, Tween::Style style, Curve curve) {
  T& tween = addTween<T>(object, from, to, seconds, 0, std::move(curve));
  tween.style = style;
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
