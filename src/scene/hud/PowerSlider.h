#pragma once

#include <string>

#include "engine/widgets/Slider.h"
#include "ui/Script.h"

// The slider that gives a shot its power, for every board that has one.
namespace carrom {

constexpr float kPowerTrack = 268;  // the way of its knob

// A finger pulls it up by dragging; a mere touch of the track leaves it where it is. Its finger area is much
// wider than what one sees, since leaving it shoots. Its child "pull" lies over the track, for what shows how
// it is pulled.
Slider& buildPowerSlider(Object& parent, std::string name);

// The sign above it, hidden at first, and what that says of a value: LOW, MEDIUM or HIGH, each in its colour.
constexpr float kLowPower = 0.4f, kMediumPower = 0.8f;  // below these
Object& powerIndicatorOf(const Slider& slider);
void namePower(Object& indicator, float value);

void playStroke(float value, vec3 position);  // the sound of a slider let go at that value

}  // namespace carrom
