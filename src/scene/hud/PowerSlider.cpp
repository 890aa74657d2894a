/*
 * Builds an upright slider out of nested shapes, and gives the helpers that name a power and sound
 * a stroke. The builder leaves the indicator hidden; a caller gets it with `powerIndicatorOf`,
 * shows it and passes it to `namePower` with each value. The sound divides the range into thirds,
 * the sign at 0.4 and 0.8, so at 0.35 the sign says LOW while the medium sound plays.
 */
#include "scene/hud/PowerSlider.h"

#include "board/BoardEffects.h"
#include "shell/SoundManager.h"
#include "ui/Theme.h"

namespace carrom {
namespace {

constexpr float kRound = Picture::kRoundEnds;

struct PowerBand {
  float below;
  const char* label;
  Colour colour;
};
// Searched from the lowest up, and a limit belongs to the band above it: 0.4 is MEDIUM. The last
// limit ends the search, so values must stay below 2.
constexpr PowerBand kBands[] = {
    {kLowPower, "LOW", {0, 1, 0, 1}}, {kMediumPower, "MEDIUM", {1, 1, 0, 1}}, {2, "HIGH", {1, 0, 0, 1}}};

// A press alone pulls nothing, as letting go at any height would shoot. It follows the finger once that
// drags.
class PullSlider : public Slider {
 public:
  using Slider::Slider;

 protected:
  void onPress() override {
    // The base class moves the value to the finger, but it can't be left out, as the knob would
    // not be held. So the value is put back afterwards.
    const float before = value();
    Slider::onPress();  // takes hold of the knob
    setValue(before);
  }
  bool dragsAtOnce() const override { return false; }
};

}  // namespace

Slider& buildPowerSlider(Object& parent, std::string name) {
  constexpr vec2 kTouched{130, 440}, kSeen{69, 360}, kGroove{24, 306}, kTrack{16, kPowerTrack};
  constexpr float kKnob = 45;
  Object& object = group(parent, std::move(name), at(kLeft, kTouched));
  Slider& slider = object.add<PullSlider>(Slider::Way::kUp);

  Object& ground = panel(object, "panel", at(kCentre, kSeen), kRound);
  // The entrance belongs to the whole slider, so that its parts come in together.
  ground.get<Entrance>()->destroy();
  object.add<Entrance>(vec2(0), 1.f, 0.15f);
  // Nine ticks, 33.5 apart on a track of 268. The two ends and the middle are 9 long, the others
  // 5, and all begin 18 from the centre.
  for (int tick = -4; tick <= 4; ++tick) {
    const float length = tick % 4 == 0 ? 9 : 5;
    const vec2 place{18 + length / 2, kTrack.y / 8 * static_cast<float>(tick)};
    shape(ground, "tick", at(kCentre, {length, 2}, place), faded(kGold, 0.6f), kRound);
  }

  Object& groove = shape(object, "groove", at(kCentre, kGroove), kWell, kRound).object();
  Object& track = group(groove, "track", at(kCentre, kTrack));
  // Reaches 8 beyond the track at both ends, half its width.
  Picture& bar = shape(track, "bar", filling(0, -kTrack.x / 2, 0, -kTrack.x / 2), kGreen, kRound);
  bar.colourBelow = kGreen;
  slider.bar = bar.object();

  group(object, "pull", at(kCentre, kTrack));

  Object& above = group(group(object, "indicators"), "above");
  // Its lower edge is at 185, just above the visible ground, which ends at 180.
  Object& indicator =
      shape(above, "PowerIndicator", at(kCentre, {90, 26}, {0, 198}), kWhite, kRound).object();
  label(indicator, "label", filling(), "", {14, Weight::kHeavy, kNight});
  indicator.setActive(false);

  Picture& knob = shape(track, "knob", at(kCentre, vec2(kKnob)), kCream, kRound);
  knob.shadow = 4;
  shape(knob.object(), "ring", at(kCentre, vec2(kKnob * 0.65f)), kSaffronBelow).ring = 3.4f;
  slider.handle = knob.object();

  UISliderColorsMod& colours = object.add<UISliderColorsMod>();
  colours.sprite = bar;
  colours.colors = {kGreen, kSaffron, kDanger};
  colours.defaultColor = kGreen;
  return slider;
}

Object& powerIndicatorOf(const Slider& slider) { return *slider.object().descendant("PowerIndicator"); }

void namePower(Object& indicator, float value) {
  const PowerBand* band = kBands;
  while (value >= band->below) ++band;
  indicator.get<Picture>()->colour = band->colour;
  indicator.child("label")->get<Text>()->text = band->label;
}

void playStroke(float value, vec3 position) {
  SoundManager::Play(value < 1 / 3.f   ? SoundManager::StrikerPowerMin
                     : value < 2 / 3.f ? SoundManager::StrikerPowerMedium
                                       : SoundManager::StrikerPowerMax,
                     position, 1);
}

}  // namespace carrom
