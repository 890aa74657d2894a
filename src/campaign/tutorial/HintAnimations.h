#pragma once

#include <vector>

#include "base/Log.h"
#include "engine/widgets/Tween.h"
#include "ui/Script.h"

// The small moving parts of the tutorial's hints, each on the object that it changes.
namespace carrom {

// Tints a sprite by how far its object has come on the way of a tween, which ends at the height `kEnd`.
class OnBoardingSliderColor : public Component {
 public:
  static constexpr float kEnd = -166;

  Ref<Widget> sprite;
  std::vector<Colour> colors{{1, 0, 0, 1}, {1, 1, 0, 1}, {0, 1, 0, 1}};
  Colour defaultColor = kWhite;  // at the beginning of the way
  Ref<TweenPosition> tweenPos;
  vec3 from, to;

 protected:
  void onStart() override;
  void onFrame() override;
  void onDisable() override;
};

// Shows one of a row of arrows after the other.
class OnBoardingArrow1 : public Component {
 public:
  std::vector<Ref<Widget>> arrowUISprite;
  float timer = 0;
  std::size_t counter = 0;  // the one that is shown

 protected:
  void onStart() override;
  void onFrame() override;
  void onDisable() override;
};

// --- What no flow reaches

// Knows how far the first of its arrows moves.
class OnBoardingArrow : public Component {
 public:
  std::vector<Ref<Object>> righArrow, leftArrow;
  float diff = 0;

 protected:
  void onStart() override;
};

// A dot that marches through the tutorial's `dotPositions`, round and round.
class RayLineAnimation : public Component {
 public:
  int positionFrom = 0, positionTo = -1;  // -1: it begins hidden

  void onTweenFinished();

 protected:
  void onEnable() override;
  void onContactBegin(const Contact&) override { logDetail("A dot has collided"); }
  void onTriggerEnter(Collider&) override { logDetail("A dot has entered a trigger"); }

 private:
  void march();
};

class OnBoardingUI : public Component {};

}  // namespace carrom
