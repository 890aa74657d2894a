#pragma once

#include "engine/scene/Curve.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Changes something of its object over time. It waits at the beginning until it is played; playing enables
// it, and at either end it arrives exactly, disables itself and raises `finished`. It follows real time,
// whatever the time scale, and only moves while its object is active.
class Tween : public Component {
 public:
  enum class Style { kOnce, kLoop, kPingPong };

  Tween() { setEnabled(false); }

  float duration = 0.3f;  // seconds; 0 finishes inside the call that plays it
  float delay = 0;
  Curve curve = easeOut;
  Style style = Style::kOnce;
  carrom::Event<> finished;  // at both ends

  void play(bool forward = true);  // from where it stands
  void playReverse() { play(false); }
  void restart();  // from the beginning
  void reset();    // back to the beginning, without moving on
  bool forward() const { return forward_; }

  // How far it is, from 0 to 1. Setting it shows with the next step.
  float factor() const { return factor_; }
  void setFactor(float factor) { factor_ = clamp01(factor); }
  void sample(float factor, bool atEnd = false) { onUpdate(curve(clamp01(factor)), atEnd); }

  virtual void setStartToCurrent() {}
  virtual void setEndToCurrent() {}

 protected:
  // The factor has gone through the curve, and may lie a little outside 0 to 1.
  virtual void onUpdate(float factor, bool atEnd) = 0;
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Widgets;
  void step(float seconds);
  void finish();
  float factor_ = 0;
  float waited_ = 0;
  bool forward_ = true;
  bool fresh_ = true;  // its first step only shows where it starts
};

// A sequence's wait for the end of a tween, or of its object.
Wait finished(Tween& tween);

// Stops all tweens of an object where they are.
void stopTweens(const Object& object);

// A tween between two values.
template <class Value>
class ValueTween : public Tween {
 public:
  Value from{}, to{};
  virtual Value value() const = 0;
  virtual void setValue(const Value& value) = 0;
  void setStartToCurrent() override { from = value(); }
  void setEndToCurrent() override { to = value(); }

 protected:
  void onUpdate(float factor, bool) override { setValue(from * (1 - factor) + to * factor); }
};

class TweenPosition : public ValueTween<vec3> {  // the local position
 public:
  vec3 value() const override { return object().localPosition(); }
  void setValue(const vec3& value) override { object().setLocalPosition(value); }
};
class TweenScale : public ValueTween<vec3> {
 public:
  TweenScale() { from = to = vec3(1); }
  vec3 value() const override { return object().localScale(); }
  void setValue(const vec3& value) override { object().setLocalScale(value); }
};
class TweenRotation : public ValueTween<vec3> {  // degrees, as they are: 0 to 720 turns twice
 public:
  vec3 value() const override { return object().localAngles(); }
  void setValue(const vec3& value) override { object().setLocalAngles(value); }
};
// Of the widget on its object: a group when there is one, else what it shows.
class TweenAlpha : public ValueTween<float> {
 public:
  TweenAlpha() { from = to = 1; }
  float value() const override { return target().alpha(); }
  void setValue(const float& value) override { target().setAlpha(clamp01(value)); }

 private:
  Widget& target() const;
};
// A plain number, told at each step.
class TweenNumber : public ValueTween<float> {
 public:
  carrom::Event<float> changed;
  float value() const override { return value_; }
  void setValue(const float& value) override { changed(value_ = value); }

 private:
  float value_ = 0;
};

// Fades an object with all that hangs below it.
TweenAlpha& fadeTo(Object& object, float alpha, float seconds);

// Plays the object's tween of a kind from the current value to another one; adds it when there is none.
template <class T, class Value>
T& tweenTo(Object& object, const Value& to, float seconds, Curve curve = easeOut) {
  T& tween = object.getOrAdd<T>();
  tween.setStartToCurrent();
  tween.to = to;
  tween.duration = seconds;
  tween.curve = std::move(curve);
  tween.setFactor(0);
  tween.play();
  return tween;
}

}  // namespace engine
