/*
 * Builds the widgets of the shared look, from a bare placed object up to whole dialogs. The
 * builders rest on one another: widget() makes the object and applies its Place, shape() and
 * ground() give it a picture, and the later ones add behaviour and children. Since the Place has
 * run before widget() returns, a builder can read the object's size and derive icons and margins
 * from it. Where a part has an outer and an inner object, the outer one bears the caller's name,
 * though the inner one may be returned. Entrance animates how an object appears.
 */
#include "ui/Theme.h"

#include <algorithm>

#include "engine/scene/Time.h"

namespace carrom {
namespace {

Object& widget(Ref<Object> parent, std::string name, const Place& place) {
  Object& object = Object::createWidget(std::move(name), std::move(parent));
  place(*object.rect());
  return object;
}

// The common base of panels, round buttons, counters and dark choices. Callers that want another
// edge or shadow fetch the Picture from the object afterwards and overwrite it.
Object& ground(Ref<Object> parent, std::string name, const Place& place, float corner) {
  Picture& made = shape(std::move(parent), std::move(name), place, kPanel, corner);
  made.solid = true;
  made.edgeColour = faded(kGold, 0.35f);
  made.shadow = 12;
  return made.object();
}

// The two colours of a plate. The text buttons differ from one another just by this pair.
struct Paint {
  Colour above, below;
};

// A raised plate of one colour, which sinks while it is held.
Button& plate(Ref<Object> parent, std::string name, const Place& place, Paint paint, float corner) {
  Object& object = widget(std::move(parent), std::move(name), place);
  Picture& face = object.add<Picture>(paint.above, corner);
  face.colourBelow = paint.below;
  face.lip = 10 / 3.f;
  face.shadow = 8;
  Button& made = object.add<Button>();
  // Less than the lip of about 3.3, so some of the lip is left while the button is held.
  made.depth = 2.4f;
  return made;
}
Button& textButton(Ref<Object> parent, std::string name, const Place& place, std::string text, Paint paint) {
  Button& made = plate(std::move(parent), std::move(name), place, paint, Picture::kRoundEnds);
  made.object().get<Picture>()->gloss = 0.18f;
  label(made.object(), "Label", filling(12, 0, 12, 0), std::move(text), kButtonType);
  return made;
}

}  // namespace

// --- Places

Place at(vec2 anchor, vec2 size, vec2 offset) {
  // Captured by value, because the Place runs later, when the arguments of at() are gone.
  return [=](Rect& rect) {
    rect.place(anchor, size, offset);
    rect.movePivot(kCentre);
  };
}
Place filling(float left, float bottom, float right, float top) {
  return [=](Rect& rect) { rect.stretch(left, bottom, right, top); };
}
Place filling(float margin) { return filling(margin, margin, margin, margin); }
// Shared by acrossTop() and acrossBottom(): `edge` is 1 for the top and 0 for the bottom. The
// pivot lies on the same edge as the anchors, so a change of height leaves that edge where it is
// and moves the opposite one.
static Place across(float edge, float height, float from, float margin) {
  return [=](Rect& rect) {
    rect.anchorMin = {0, edge};
    rect.anchorMax = {1, edge};
    rect.pivot = {0.5f, edge};
    // The anchors already span the parent's width, so this is a difference from it: in a parent
    // 300 wide, a margin of 20 gives -40 and a width of 260.
    rect.sizeDelta = {-2 * margin, height};
    rect.anchoredPosition = {0, from};
  };
}
// y points up, so a distance below the top edge is negative: with a height of 30 and `below` 50,
// the widget reaches from 50 to 80 under the parent's top.
Place acrossTop(float height, float below, float margin) { return across(1, height, -below, margin); }
Place acrossBottom(float height, float above, float margin) { return across(0, height, above, margin); }

// --- Pictures and texts

Object& group(Ref<Object> parent, std::string name, const Place& place) {
  return widget(std::move(parent), std::move(name), place);
}
Picture& picture(Ref<Object> parent, std::string name, const Place& place, const std::string& texture) {
  Picture& made = widget(std::move(parent), std::move(name), place).add<Picture>(texture);
  made.fit = Picture::Fit::kInside;
  return made;
}
Picture& shape(Ref<Object> parent, std::string name, const Place& place, Colour colour, float corner) {
  return widget(std::move(parent), std::move(name), place).add<Picture>(colour, corner);
}
Picture& icon(Ref<Object> parent, std::string name, const Place& place, const std::string& icon,
              Colour colour) {
  Picture& made = picture(std::move(parent), std::move(name), place, "icons/" + icon);
  const bool painted = icon == "chip" || icon == "diamond" || icon == "token";  // in colours of their own
  // White leaves the texture's own colours as they are; for the painted icons the caller's
  // `colour` is therefore ignored.
  made.colour = painted ? kWhite : colour;
  return made;
}
Picture& avatar(Ref<Object> parent, std::string name, const Place& place, Handle<Texture> face) {
  Picture& made = widget(std::move(parent), std::move(name), place).add<Picture>(std::move(face));
  // The default argument is an empty handle, so a caller without a face gets the stock picture.
  if (!made.texture) made.texture = Texture::named("player_avatar");
  made.corner = Picture::kRoundEnds;
  made.fit = Picture::Fit::kCover;
  return made;
}
// The named object is the full groove, and the ring returned is its child "Time". To hide or move
// the whole, use the parent of the returned picture's object. Both rings need the same width to
// cover each other.
Picture& timeRing(Ref<Object> parent, std::string name, const Place& place) {
  Object& object = widget(std::move(parent), std::move(name), place);
  Picture& groove = object.add<Picture>(rgb(0x121d26));
  groove.ring = 16 / 3.f;
  Picture& made = shape(object, "Time", filling(), rgb(0xf2a134));
  made.ring = 16 / 3.f;
  return made;
}

Text& label(Ref<Object> parent, std::string name, const Place& place, std::string text, Type type,
            vec2 align) {
  Text& made =
      widget(std::move(parent), std::move(name), place).add<Text>(std::move(text), type.size, type.weight);
  made.colour = type.colour;
  made.align = align;
  // Shrinks to 70 percent, but not below about 10.7, and the limit never exceeds the size itself:
  // 16 gives 11.2, 12 gives 10.7 instead of 8.4, and 10 stays 10.
  made.smallest = std::min(type.size, std::max(type.size * 0.7f, 32 / 3.f));
  return made;
}
Text& paragraph(Ref<Object> parent, std::string name, const Place& place, std::string text, Type type,
                vec2 align) {
  Text& made = label(std::move(parent), std::move(name), place, std::move(text), type, align);
  made.wraps = true;
  made.lineHeight = 1.4f;
  return made;
}

// --- Grounds

Object& night(Ref<Object> parent) {
  Picture& made = picture(std::move(parent), "Night", filling(), "night");
  made.fit = Picture::Fit::kCover;
  return made.object();
}
Object& panel(Ref<Object> parent, std::string name, const Place& place, float corner) {
  Object& made = ground(std::move(parent), std::move(name), place, corner);
  made.add<Entrance>();
  return made;
}
Picture& well(Ref<Object> parent, std::string name, const Place& place) {
  return shape(std::move(parent), std::move(name), place, kWell, 8);
}

// --- Buttons

Button& playButton(Ref<Object> parent, std::string name, const Place& place, std::string text) {
  return textButton(std::move(parent), std::move(name), place, std::move(text), {kSaffron, kSaffronBelow});
}
Button& button(Ref<Object> parent, std::string name, const Place& place, std::string text) {
  return textButton(std::move(parent), std::move(name), place, std::move(text), {kTeal, kTealBelow});
}
Button& dangerButton(Ref<Object> parent, std::string name, const Place& place, std::string text) {
  return textButton(std::move(parent), std::move(name), place, std::move(text), {kDanger, kDangerBelow});
}
// Flat, without the lip and the sinking of a plate: a shape with a label and a Button whose depth
// is left at its default.
Button& quietButton(Ref<Object> parent, std::string name, const Place& place, std::string text) {
  Object& object = shape(std::move(parent), std::move(name), place, kWell, Picture::kRoundEnds).object();
  label(object, "Label", filling(5, 0, 5, 0), std::move(text), {13, Weight::kStrong, kCream});
  return object.add<Button>();
}
Button& roundButton(Ref<Object> parent, std::string name, const Place& place, const std::string& itsIcon) {
  Object& object = ground(std::move(parent), std::move(name), place, Picture::kRoundEnds);
  object.get<Picture>()->edgeColour = faded(kGold, 0.5f);
  const vec2 size = object.rect()->size();
  // Measured by the shorter side, so the icon also fits when the place is not square: 60 by 40
  // gives an icon of 22.4.
  icon(object, "Icon", at(kCentre, vec2(std::min(size.x, size.y) * 0.56f)), itsIcon);
  return object.add<Button>();
}
Button& choice(Ref<Object> parent, std::string name, const Place& place, const std::string& itsIcon,
               std::string title, std::string text, bool bright) {
  // Both branches leave a Picture and a Button on the object, so the code below treats them alike
  // and the last line finds the Button either way.
  Object* object;
  if (bright) {
    object =
        &plate(std::move(parent), std::move(name), place, {kSaffron, kSaffronBelow}, kPanelCorner).object();
  } else {
    object = &ground(std::move(parent), std::move(name), place, kPanelCorner);
    object->add<Button>();
  }
  // At a height of 100 the icon is 56 wide and starts at 13.3, and the texts begin at 82.7. The
  // title's box spans 36 to 90 from the bottom and the line's 12 to 50, so the boxes overlap a
  // little.
  const float height = object->rect()->size().y, side = height * 0.56f, left = side + kGrid * 5;
  const Colour ink = bright ? kButtonType.colour : kCream;
  icon(*object, "Icon", at(kLeft, {side, side}, {kGrid * 2.5f, 0}), itsIcon, ink);
  label(*object, "Label", filling(left, height * 0.36f, 12, height * 0.1f), std::move(title),
        {56 / 3.f, Weight::kHeavy, ink}, kLeft);
  label(*object, "Text", filling(left, height * 0.12f, 12, height * 0.5f), std::move(text),
        {12, Weight::kNormal, bright ? ink : kPale}, kLeft);
  return *object->get<Button>();
}

// --- Values

Text& counter(Ref<Object> parent, std::string name, const Place& place, const std::string& itsIcon,
              std::string value) {
  Object& object = ground(std::move(parent), std::move(name), place, Picture::kRoundEnds);
  // Everything scales with the height: at 40 the icon spans 7.2 to 33.6 and the number starts at
  // 38, with 16 left free for the round end on the right.
  const float height = object.rect()->size().y;
  icon(object, "Icon", at(kLeft, vec2(height * 0.66f), {height * 0.18f, 0}), itsIcon);
  return label(object, "Value", filling(height * 0.95f, 0, height * 0.4f, 0), std::move(value), kNumberType);
}
// Returns the inner "Bar", whose fill the caller sets. The groove around it has the given name and
// is the bar's parent.
Picture& progress(Ref<Object> parent, std::string name, const Place& place, Colour colour) {
  Object& groove =
      shape(std::move(parent), std::move(name), place, rgb(0x111b23), Picture::kRoundEnds).object();
  Picture& made = shape(groove, "Bar", filling(), colour, Picture::kRoundEnds);
  made.fillStyle = Fill::kRight;
  return made;
}
Picture& spinner(Ref<Object> parent, std::string name, const Place& place) {
  Picture& made = shape(std::move(parent), std::move(name), place, kSaffron);
  made.ring = 5;
  made.setFill(0.28f);
  // A faint full circle in the same place and width as the bright arc. As a child it turns along,
  // which can't be seen on a whole ring.
  shape(made.object(), "Track", filling(), faded(kSaffron, 0.18f)).ring = made.ring;
  TweenRotation& turning = made.object().add<TweenRotation>();
  turning.to = {0, 0, -360};
  turning.duration = 0.9f;
  // An even speed and a full turn make the end of one round run into the start of the next without
  // a jerk.
  turning.curve = linear;
  turning.style = Tween::Style::kLoop;
  turning.play();
  return made;
}
Slider& slider(Ref<Object> parent, std::string name, const Place& place, float value) {
  Object& object = widget(std::move(parent), std::move(name), place);
  Slider& made = object.add<Slider>();
  const float height = object.rect()->size().y, groove = 8;
  // The track ends half a height short of each side, so the handle stays inside the object at both
  // extremes: at a height of 40 the track is inset by 20 and the handle reaches 14.4 beyond its
  // end.
  const Place middle = filling(height / 2, (height - groove) / 2, height / 2, (height - groove) / 2);
  Object& track = shape(object, "Track", middle, rgb(0x111b23), groove / 2).object();
  made.bar = shape(track, "Bar", filling(), kTeal, groove / 2).object();
  Picture& handle = shape(track, "Handle", at(kCentre, vec2(height * 0.72f)), kCream, Picture::kRoundEnds);
  handle.shadow = 5;
  handle.solid = true;
  made.handle = handle.object();
  // Comes after `bar` and `handle` are assigned, so that the first value can be shown on them.
  made.setValue(value);
  return made;
}
Toggle& toggle(Ref<Object> parent, std::string name, const Place& place, bool on) {
  Object& object = widget(std::move(parent), std::move(name), place);
  Toggle& made = object.add<Toggle>();
  const float height = object.rect()->size().y * 0.72f, width = height * 1.9f, knob = height * 0.8f;
  // Builds one whole face, track and knob; the switch has two of them, one for each state, instead
  // of a knob that moves.
  const auto face = [&](const char* which, Colour colour, vec2 side) {
    Object& track = shape(object, which, at(kCentre, {width, height}), colour, Picture::kRoundEnds).object();
    // Keeps the knob as far from the end as from the upper and lower edge, and pushes it inwards:
    // to the right on the left side, to the left on the right side. A height of 28.8 with a knob
    // of 23.04 leaves 2.88.
    const float edge = (height - knob) / 2 * (side.x > 0 ? -1.f : 1.f);
    shape(track, "Knob", at(side, vec2(knob), {edge, 0}), kCream, Picture::kRoundEnds).shadow = 3;
    return Ref<Object>(track);
  };
  made.unmarked = face("Off", rgb(0x3d4f5e), kLeft);
  made.mark = face("On", kTeal, kRight);
  made.setOn(on);
  made.show();
  return made;
}
TextInput& textInput(Ref<Object> parent, std::string name, const Place& place, std::string whenEmpty) {
  Picture& ground = shape(std::move(parent), std::move(name), place, rgb(0x0f1820), 8);
  ground.edgeColour = faded(kGold, 0.25f);
  Object& object = ground.object();
  TextInput& made = object.add<TextInput>();
  // Placeholder and value share the same box and alignment, so the text doesn't jump when typing
  // begins.
  made.emptyLabel =
      label(object, "Placeholder", filling(12, 0, 12, 0), std::move(whenEmpty), kPaleType, kLeft);
  made.label = label(object, "Label", filling(12, 0, 12, 0), "", kTextType, kLeft);
  made.label->smallest = 0;  // a long value shows its end
  return made;
}

// --- Lists and dialogs

ScrollView& list(Ref<Object> parent, std::string name, const Place& place) {
  Object& object = widget(std::move(parent), std::move(name), place);
  ScrollView& made = object.add<ScrollView>();
  // Starts with no height, which nextRow() reads as an empty list. The pivot at the top makes it
  // grow downwards.
  made.content = widget(object, "Content", acrossTop(0));
  return made;
}
// Reserves the space at once, not when the Place is applied, so call it once for each row and use
// the result. With rows of 56 and a gap of 5, the first starts at 0 and the second at 61, and the
// content is then 117 high.
Place nextRow(ScrollView& list, float height, float gap) {
  // A reference, so the additions below change the content itself.
  float& used = list.content->rect()->sizeDelta.y;
  if (used > 0) used += gap;
  const float below = used;
  used += height;
  return acrossTop(height, below);
}

Object& dialog(Ref<Object> parent, std::string name, vec2 size) {
  Object& object = widget(std::move(parent), std::move(name), filling());
  object.add<InputMask>();
  // Made before the panel and so drawn beneath it. It fades in without moving, as a shift would
  // bare an edge of the screen.
  shape(object, "Shade", filling(), rgb(0x0a1117, 0.62f)).object().add<Entrance>(vec2(0));
  Object& made = ground(object, "Panel", at(kCentre, size), kDialogCorner);
  made.get<Picture>()->shadow = 20;
  made.get<Picture>()->setAlpha(0.99f);
  // Grows from 92 percent in place, where other panels slide.
  made.add<Entrance>(vec2(0), 0.92f, 0.18f);
  return made;
}

Particles& confetti(Ref<Object> parent, std::string name, const Place& place) {
  Particles& made = widget(std::move(parent), std::move(name), place).add<Particles>();
  made.colours = {kSaffron, kTeal, kCream, kDanger, kGold};
  made.count = 90;
  made.lifetime = 2.6f;
  made.during = 0.8f;
  // Degrees, with 270 pointing straight down.
  made.direction = 270;
  made.speed = 160;
  made.fall = 120;
  return made;
}
Particles& flyingChips(Ref<Object> parent, std::string name, const Place& place, Ref<Object> target) {
  Particles& made =
      widget(std::move(parent), std::move(name), place).add<Particles>(Texture::named("icons/chip"));
  made.count = 12;
  made.lifetime = 0.8f;
  made.during = 0.5f;
  made.size = 20;
  made.spread = 300;
  made.target = std::move(target);
  return made;
}

// Restarts the clock, so the entrance plays anew at each showing.
void Entrance::onEnable() { shownAt_ = realNow(); }
// Works out the state from the time alone and stores nothing. `left` falls towards 0 as the
// entrance ends, and at 0 the three lines change nothing. Halfway, with `left` at 0.5, the default
// way shifts by -8 and a scale of 0.92 counts as 0.96. Values are multiplied or added, not set, so
// what `below` already holds is kept.
void Entrance::affect(Below& below) const {
  // A duration of zero or less counts as finished, which also avoids dividing by zero.
  const float passed = duration <= 0 ? 1 : clamp01(static_cast<float>(realNow() - shownAt_) / duration);
  const float left = 1 - easeOut(passed);
  below.alpha *= 1 - 0.99f * left;  // it takes touches from the first frame on
  below.shift += way * left;
  below.scale *= 1 + (scale - 1) * left;
}

}  // namespace carrom
