/*
 * Holds a value within bounds and shows it through the anchors of handle and bar. Press and drag
 * both go through follow(), which turns the finger's place on the track into a value for
 * setValue(), where rounding, clamping, showing and `changed` happen.
 */
#include "engine/widgets/Slider.h"

#include <algorithm>
#include <cmath>

namespace engine {

float Slider::factor() const { return most_ == least_ ? 0 : (value_ - least_) / (most_ - least_); }

void Slider::setBounds(float least, float most) {
  least_ = least;
  most_ = std::max(least, most);
  setValue(value_);
  // The value may stay while its place moves: 5 is at 0.5 of 0 to 10, but at 0.25 of 0 to 20.
  show();
}

void Slider::setValue(float value) {
  // NaN would pass the clamp and differ from itself each time.
  if (std::isnan(value)) return;
  value = std::clamp(wholeNumbers ? std::round(value) : value, least_, most_);
  if (value == value_) return;
  value_ = value;
  show();
  changed(value);
}

void Slider::show() {
  const int axis = upright();
  // At factor 0.3, kLeft puts the handle at 0.7 and the bar from there to 1.
  const float from = backwards() ? 1 - factor() : 0, to = backwards() ? 1 : factor();
  if (handle) handle->rect()->anchorMin[axis] = handle->rect()->anchorMax[axis] = backwards() ? from : to;
  if (bar) {
    bar->rect()->anchorMin[axis] = from;
    bar->rect()->anchorMax[axis] = to;
  }
}

// Where the finger is along the track, in its units.
static float along(const Object& track, vec2 pointer, int axis) {
  return track.toLocal(vec3(pointer, 0))[axis] - track.rect()->min()[axis];
}

void Slider::onPress() {
  grip_ = 0;
  if (handle) {
    const int axis = upright();
    const vec2 here = vec2(handle->toLocal(vec3(pointer(), 0)));
    // Keeping this offset stops the handle from jumping to the finger; a press elsewhere on the
    // track leaves it 0.
    if (handle->rect()->contains(here)) grip_ = here[axis];
  }
  follow();
}
void Slider::follow() {
  const Ref<Object> above = handle ? handle->parent() : Ref<Object>();
  const Object& track = above && above->rect() ? *above : object();
  const int axis = upright();
  const float length = track.rect()->size()[axis];
  if (length <= 0) return;
  const float factor = clamp01((along(track, pointer(), axis) - grip_) / length);
  setValue(least_ + (most_ - least_) * (backwards() ? 1 - factor : factor));
}

}  // namespace engine
