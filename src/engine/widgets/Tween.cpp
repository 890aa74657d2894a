/*
 * Carries a factor from 0 to 1 or back and shows it through the curve. play() sets the direction
 * and enables the tween, which enters it in the list in Widgets; step() then moves it until
 * finish() puts it exactly on its end.
 */
#include "engine/widgets/Tween.h"

#include "engine/widgets/Widgets.h"

namespace engine {

void Tween::play(bool forward) {
  forward_ = forward;
  waited_ = 0;
  fresh_ = true;
  setEnabled(true);
  if (duration + delay <= 0) finish();
}
void Tween::restart() {
  reset();
  play();
}
void Tween::reset() {
  setEnabled(false);
  factor_ = 0;
  sample(0);
}

void Tween::onEnable() { Widgets::get().tweens_.emplace_back(*this); }
void Tween::onDisable() {
  // Emptied, not erased: finish() disables a tween inside its own step(), and erasing would move
  // the other entries.
  for (auto& tween : Widgets::get().tweens_)
    if (tween == this) tween = nullptr;
}

void Tween::step(float seconds) {
  if (std::exchange(fresh_, false)) seconds = 0;
  waited_ += seconds;
  if (waited_ < delay) return;
  if (duration <= 0) return finish();
  factor_ += (forward_ ? seconds : -seconds) / duration;
  // The first step passes 0 seconds and so never ends a tween that already stands at its goal.
  const bool atEnd = seconds > 0 && (forward_ ? factor_ >= 1 : factor_ <= 0);
  if (atEnd && style == Style::kOnce) return finish();
  if (atEnd && style == Style::kLoop) factor_ = forward_ ? 0 : 1;
  if (atEnd && style == Style::kPingPong) forward_ = !forward_;
  factor_ = clamp01(factor_);
  sample(factor_);
}

void Tween::finish() {
  factor_ = forward_ ? 1 : 0;
  sample(factor_, true);
  // Disabled before `finished` is raised, so a listener can play it again.
  setEnabled(false);
  Engine::guard(*this, "finished", [this] { finished(); });
}

Wait finished(Tween& tween) {
  return until([tween = Ref<Tween>(tween)] { return !tween || !tween->enabled(); });
}
void stopTweens(const Object& object) {
  for (Tween* tween : object.getAll<Tween>()) tween->setEnabled(false);
}

Widget& TweenAlpha::target() const {
  if (const auto group = object().get<Group>()) return *group;
  return *object().get<Widget>();
}

TweenAlpha& fadeTo(Object& object, float alpha, float seconds) {
  // Has to exist before the current alpha is read, as target() prefers a group.
  object.getOrAdd<Group>();
  return tweenTo<TweenAlpha>(object, alpha, seconds);
}

}  // namespace engine
