#include "scene/GamePLayUIGovernerLayout.h"

#include "board/BoardEffects.h"
#include "engine/Picture.h"
#include "engine/Text.h"
#include "engine/Texture.h"
#include "scene/GamePLayUIGoverner.h"

namespace carrom {

namespace {

constexpr Colour kPanel = rgb(0x1d2e3b, 0.9f), kGold = rgb(0xe7c27d), kCream = rgb(0xf6ead2);
constexpr Colour kDark = rgb(0, 0.42f), kGreen = rgb(0x5fcf78), kOrange = rgb(0xf2a134), kRed = rgb(0xd9483f);

Object& widget(Object& parent, const char* name, vec2 size, vec2 offset = {0, 0}) {
  Object& object = Object::createWidget(name, parent);
  object.rect()->place({0.5f, 0.5f}, size, offset);
  return object;
}

Picture& shape(Object& parent, const char* name, vec2 size, Colour colour, vec2 offset = {0, 0}) {
  return widget(parent, name, size, offset).add<Picture>(colour, Picture::kRoundEnds);
}

}  // namespace

void buildPowerSlider(Object& parent, GamePLayUIGoverner& governer) {
  constexpr vec2 kTouched{130, 440}, kSeen{69, 360}, kGroove{24, 306}, kTrack{16, 268};
  constexpr float kKnob = 45;
  Object& object = widget(parent, "PowerStriker", kTouched);
  object.rect()->anchorMin = object.rect()->anchorMax = {0, 0.5f};
  Slider& slider = object.add<Slider>(Slider::Way::kUp);
  governer.slider_ = slider;

  Picture& panel = shape(object, "panel", kSeen, kPanel);
  panel.edgeColour = faded(kGold, 0.35f);
  panel.shadow = 8;
  for (int tick = -4; tick <= 4; ++tick) {
    const float length = tick % 4 == 0 ? 9 : 5;
    shape(panel.object(), "tick", {length, 2}, faded(kGold, 0.6f),
          {18 + length / 2, kTrack.y / 8 * static_cast<float>(tick)});
  }

  Object& groove = shape(object, "groove", kGroove, kDark).object();
  Object& track = widget(groove, "track", kTrack);
  Picture& bar = shape(track, "bar", {0, kTrack.x}, kGreen);  // reaches a little below the track
  bar.object().rect()->anchorMin.x = 0;
  bar.object().rect()->anchorMax.x = 1;
  bar.colourBelow = kGreen;
  slider.bar = bar.object();

  ArrowScriptTwo& hint = widget(object, "pull", kTrack).add<ArrowScriptTwo>();
  hint.managerScript = governer.gameManagerScript;
  for (std::size_t i = 0; i < hint.arrows.size(); ++i) {
    Picture& arrow = widget(hint.object(), "arrow", {20, 20}, {0, 18.f * static_cast<float>(i) - 70})
                         .add<Picture>(Texture::named("chevronUp"));
    hint.arrows[hint.arrows.size() - 1 - i] = arrow;
  }

  // What the first levels call the power.
  Picture& indicator = shape(widget(widget(object, "indicators", kSeen), "above", kSeen), "PowerIndicator",
                             {90, 26}, kWhite, {0, 198});
  Text& label = widget(indicator.object(), "label", {90, 26}).add<Text>("", 14.f);
  label.weight = Text::Weight::kHeavy;
  label.colour = kPanel;
  indicator.object().setActive(false);

  Picture& knob = shape(track, "knob", vec2(kKnob), kCream);
  knob.shadow = 4;
  shape(knob.object(), "ring", vec2(kKnob * 0.65f), kOrange).ring = 3.4f;
  slider.handle = knob.object();

  UISliderColorsMod& colours = object.add<UISliderColorsMod>();
  colours.sprite = bar;
  colours.colors = {kGreen, kOrange, kRed};

  on(slider.pressed, governer, &GamePLayUIGoverner::OnSliderPressed);
  on(slider.dragged, governer, &GamePLayUIGoverner::OnsliderPointerDrag);
  on(slider.left, governer, &GamePLayUIGoverner::OnSliderReleased);
  on(slider.released, governer, &GamePLayUIGoverner::OnSliderReleased);
  object.setActive(false);
}

}  // namespace carrom
