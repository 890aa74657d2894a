#pragma once

#include <vector>

#include "engine/widgets/Text.h"
#include "engine/widgets/Tween.h"
#include "ui/Script.h"

// The game's own tweens. `Begin` plays the one of an object from where it stands, and adds it if need be.
namespace carrom {

template <class Base>
struct OwnTween : Base {
  void SetStartToCurrentValue() { this->setStartToCurrent(); }
  void SetEndToCurrentValue() { this->setEndToCurrent(); }
};

// Counts the number in a text up or down. The text shows the whole part; one that is no number reads as 0.
class TweenValue : public OwnTween<ValueTween<double>> {
 public:
  mutable Ref<Text> targetText;  // that of its own object when none is set
  double cachedValue = 0;        // what was shown last, with its fraction

  Ref<Text> TargetText() const;
  double value() const override;
  void setValue(const double& value) override;  // without a text it disables itself
  static TweenValue& Begin(Object& go, float duration, double targetVolume);
};

// Fades the group of its object, or else the first one below. An overshooting curve stays between the ends.
class TweenCanavasAlpha : public OwnTween<ValueTween<float>> {
 public:
  TweenCanavasAlpha() { from = to = 1; }

  Group& cachedCanvasGroup() const;  // throws when there is none
  float value() const override { return cachedCanvasGroup().alpha(); }
  void setValue(const float& value) override { cachedCanvasGroup().setAlpha(value); }
  static TweenCanavasAlpha& Begin(Object& go, float duration, float alpha);

 protected:
  void onUpdate(float factor, bool atEnd) override { ValueTween::onUpdate(clamp01(factor), atEnd); }

 private:
  mutable Ref<Group> mCanvas;
};

// Grows or shrinks the height of its object's rectangle, in whole units.
class TweenRectHeight : public OwnTween<Tween> {
 public:
  int from = 100, to = 100;

  Rect& cachedWidget() const { return *object().rect(); }
  int value() const { return static_cast<int>(cachedWidget().sizeDelta.y); }
  void setValue(int height) { cachedWidget().sizeDelta.y = static_cast<float>(height); }
  void setStartToCurrent() override { from = value(); }
  void setEndToCurrent() override { to = value(); }
  void SetCurrentValueToStart() { setValue(from); }
  void SetCurrentValueToEnd() { setValue(to); }
  static TweenRectHeight& Begin(Object& go, float duration, int height);

 protected:
  void onUpdate(float factor, bool atEnd) override;
};

// Lets an animated panel be played again from the same place.
class ReInitializeTweens : public Component {
 public:
  std::vector<Ref<TweenPosition>> allTweenPos;

  // The first call notes where all stand and go; each later one stops them and puts that back.
  void ReInitializeAllTween();

 private:
  struct Initial {
    Ref<TweenPosition> tween;
    vec3 from, to, position;
  };
  std::vector<Initial> initial_;
  bool isReinitialize = false;
};

}  // namespace carrom
