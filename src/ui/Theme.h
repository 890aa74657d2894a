#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Particles.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Tween.h"
#include "ui/Script.h"

// The look that all screens share, and short functions that build a screen from its parts:
//   Object& card = panel(screen, "Card", at(kLeft, {200, 300}, {20, 0}));
//   label(card, "Name", acrossTop(30), "Guest 204", kNameType);
//   on(playButton(card, "Play", at(kBottom, {160, 43}, {0, 16}), "PLAY").clicked, lobby, &Lobby::OnPlay);
// Each makes an object with this name as the parent's last child.
namespace carrom {

constexpr Colour kNight = rgb(0x14202b), kPanel = rgb(0x1d2e3b, 0.96f), kWell = rgb(0x0a1117, 0.5f);
constexpr Colour kGold = rgb(0xe7c27d), kCream = rgb(0xf6ead2), kPale = rgb(0xa9b6bd);
constexpr Colour kSaffron = rgb(0xf9b854), kSaffronBelow = rgb(0xd97a1b);
constexpr Colour kTeal = rgb(0x37bbb0), kTealBelow = rgb(0x1d7c78);
constexpr Colour kDanger = rgb(0xd9483f), kDangerBelow = rgb(0x9e2421);
constexpr Colour kGreen = rgb(0x5fcf78);

constexpr float kGrid = 16 / 3.f;    // distances are multiples of it
constexpr float kTouch = 128 / 3.f;  // the least height of what is touched
constexpr float kPanelCorner = 12, kDialogCorner = 56 / 3.f;

// How a text is written; any part can be changed afterwards.
struct Type {
  float size;
  Weight weight = Weight::kNormal;
  Colour colour = kCream;
};
constexpr Type kTitleType{152 / 3.f, Weight::kHeavy};
constexpr Type kHeadingType{68 / 3.f, Weight::kHeavy};
constexpr Type kButtonType{16, Weight::kHeavy, rgb(0xfffaf0)};
constexpr Type kNameType{16, Weight::kStrong};
constexpr Type kNumberType{44 / 3.f, Weight::kStrong};
constexpr Type kTextType{40 / 3.f};
constexpr Type kPaleType{40 / 3.f, Weight::kNormal, kPale};
constexpr Type kSmallType{34 / 3.f, Weight::kNormal, kPale};

// Places in the parent, also as anchors: (0, 0) is its lower left corner.
constexpr vec2 kCentre{0.5f, 0.5f}, kLeft{0, 0.5f}, kRight{1, 0.5f}, kTop{0.5f, 1}, kBottom{0.5f, 0};
constexpr vec2 kTopLeft{0, 1}, kTopRight{1, 1}, kBottomLeft{0, 0}, kBottomRight{1, 0};

// Where a new widget stands.
using Place = std::function<void(Rect&)>;
Place at(vec2 anchor, vec2 size, vec2 offset = {0, 0});  // as Rect::place, but it turns about its middle
Place filling(float margin = 0);
Place filling(float left, float bottom, float right, float top);
Place acrossTop(float height, float below = 0, float margin = 0);  // as wide as the parent
Place acrossBottom(float height, float above = 0, float margin = 0);

Object& group(Ref<Object> parent, std::string name, const Place& place = filling());  // shows nothing itself
Picture& picture(Ref<Object> parent, std::string name, const Place& place, const std::string& texture);
Picture& shape(Ref<Object> parent, std::string name, const Place& place, Colour colour, float corner = 0);
Picture& icon(Ref<Object> parent, std::string name, const Place& place, const std::string& icon,
              Colour colour = kCream);  // of assets/pictures/icons
Picture& avatar(Ref<Object> parent, std::string name, const Place& place, Handle<Texture> face = {});
Picture& timeRing(Ref<Object> parent, std::string name, const Place& place);  // its fill is the time left

// Texts stay in their box: they shrink a little, then end with "…".
Text& label(Ref<Object> parent, std::string name, const Place& place, std::string text, Type type = kTextType,
            vec2 align = kCentre);
// Several lines, broken at the width of the box.
Text& paragraph(Ref<Object> parent, std::string name, const Place& place, std::string text,
                Type type = kPaleType, vec2 align = kCentre);

Object& night(Ref<Object> parent);  // the ground of a screen
// It slides in whenever it is shown; `get<Entrance>()` tells from where.
Object& panel(Ref<Object> parent, std::string name, const Place& place, float corner = kPanelCorner);
Picture& well(Ref<Object> parent, std::string name, const Place& place);  // a darker field in a panel

// Buttons. The first child of each is its "Label" or "Icon".
Button& playButton(Ref<Object> parent, std::string name, const Place& place,
                   std::string text);  // one a screen
Button& button(Ref<Object> parent, std::string name, const Place& place, std::string text);
Button& dangerButton(Ref<Object> parent, std::string name, const Place& place, std::string text);
Button& quietButton(Ref<Object> parent, std::string name, const Place& place, std::string text);
Button& roundButton(Ref<Object> parent, std::string name, const Place& place, const std::string& icon);
// A broad button with an icon, a title and a line below it; their names are "Icon", "Label" and "Text".
Button& choice(Ref<Object> parent, std::string name, const Place& place, const std::string& icon,
               std::string title, std::string text, bool bright = false);

// A number with its icon in a round-ended field; gives the number's text.
Text& counter(Ref<Object> parent, std::string name, const Place& place, const std::string& icon,
              std::string value);
// A bar in a groove; its fill is the progress.
Picture& progress(Ref<Object> parent, std::string name, const Place& place, Colour colour = kTeal);
Picture& spinner(Ref<Object> parent, std::string name, const Place& place);  // turns while one waits
Slider& slider(Ref<Object> parent, std::string name, const Place& place, float value);
Toggle& toggle(Ref<Object> parent, std::string name, const Place& place, bool on);  // a switch
TextInput& textInput(Ref<Object> parent, std::string name, const Place& place, std::string whenEmpty);

// A list that scrolls; rows go below its `content`, from the top down.
ScrollView& list(Ref<Object> parent, std::string name, const Place& place);
// The next free place for a row of this height in a list, whose content grows with it.
Place nextRow(ScrollView& list, float height, float gap = kGrid);

// A dialog over everything else: "Shade" darkens the rest and keeps touches from it, "Panel" holds the
// content. Gives the panel; its parent, which is named, is shown and hidden.
Object& dialog(Ref<Object> parent, std::string name, vec2 size);

// For rewards, played whenever they are shown: scraps of paper that rain down, and chips that fly to a
// target.
Particles& confetti(Ref<Object> parent, std::string name, const Place& place = acrossTop(1));
Particles& flyingChips(Ref<Object> parent, std::string name, const Place& place, Ref<Object> target);

// Lets an object come from somewhere whenever it is shown: it fades in while it moves or grows. Only the
// drawing does; its position, scale and alpha are the scripts'.
class Entrance : public Widget {
 public:
  explicit Entrance(vec2 itsWay = {0, -16}, float itsScale = 1, float itsDuration = 0.2f)
      : way(itsWay), scale(itsScale), duration(itsDuration) {}
  vec2 way;     // where it comes from
  float scale;  // at first
  float duration;

 protected:
  void onEnable() override;
  void affect(Below& below) const override;

 private:
  double shownAt_ = 0;
};

}  // namespace carrom
