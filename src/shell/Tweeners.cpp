/*
 * Tweens for a number in a text, a group's alpha and a rectangle's height, and a helper that puts
 * position tweens back. The targets of the first two are looked up on first use and then kept.
 */
#include "shell/Tweeners.h"

#include <cmath>

#include "base/Text.h"

namespace carrom {

Ref<Text> TweenValue::TargetText() const {
  if (!targetText) targetText = object().get<Text>();
  return targetText;
}
double TweenValue::value() const { return TargetText() ? toDouble(targetText->text) : 0; }
void TweenValue::setValue(const double& value) {
  // Converting a double beyond the integer's range is undefined, so the value is held within it
  // first. The cast drops the fraction: 2.9 shows as 2, while cachedValue keeps 2.9.
  constexpr double kLargest = 9e18;  // that still is a 64-bit integer
  if (!TargetText()) return setEnabled(false);
  targetText->text = std::to_string(static_cast<std::int64_t>(std::clamp(value, -kLargest, kLargest)));
  cachedValue = value;
}
TweenValue& TweenValue::Begin(Object& go, float duration, double targetVolume) {
  return tweenTo<TweenValue>(go, targetVolume, duration);
}

Group& TweenCanavasAlpha::cachedCanvasGroup() const {
  if (!mCanvas) mCanvas = object().getBelow<Group>();
  return *mCanvas;
}
TweenCanavasAlpha& TweenCanavasAlpha::Begin(Object& go, float duration, float alpha) {
  return tweenTo<TweenCanavasAlpha>(go, alpha, duration);
}

void TweenRectHeight::onUpdate(float factor, bool) {
  const float height = (1 - factor) * static_cast<float>(from) + static_cast<float>(to) * factor;
  // Halfway from 100 to 105 is 102.5, which becomes 102.
  setValue(static_cast<int>(std::lrint(height)));  // halves go to the even neighbour
}
TweenRectHeight& TweenRectHeight::Begin(Object& go, float duration, int height) {
  return tweenTo<TweenRectHeight>(go, height, duration);
}

void ReInitializeTweens::ReInitializeAllTween() {
  if (!std::exchange(isReinitialize, true)) {
    for (const auto& tween : allTweenPos)
      if (tween) initial_.push_back({tween, tween->from, tween->to, tween->value()});
    return;
  }
  for (const auto& [tween, from, to, position] : initial_) {
    if (!tween) continue;
    tween->setEnabled(false);
    tween->setFactor(0);
    tween->from = from;
    tween->to = to;
    // Comes last, because the noted place need not be the tween's start.
    tween->setValue(position);
  }
}

}  // namespace carrom
