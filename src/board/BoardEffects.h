#pragma once

#include <array>

#include "engine/physics/Physics.h"
#include "engine/widgets/Picture.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Tween.h"
#include "ui/Script.h"

// Small things that move or take colours around the board, each on the object that it changes.
namespace carrom {

class GameManager;

// The colour of a value from 0 to 1 between evenly spaced ones. There must be one at least.
Colour colourAt(const std::vector<Colour>& colours, float value);

// Colours a picture by how much of it is filled.
class TimerColor : public Component {
 public:
  std::vector<Colour> colors{{0, 1, 0, 1}, {1, 1, 0, 1}, {1, 0, 0, 1}};

 protected:
  void onFrame() override;
};

// Colours the bar of a slider by its value.
class UISliderColorsMod : public Component {
 public:
  Ref<Picture> sprite, whiteDotSprite;
  std::vector<Colour> colors{{1, 0, 0, 1}, {1, 1, 0, 1}, {0, 1, 0, 1}};
  Colour defaultColor = kClear;  // at 0

 protected:
  void onStart() override { onFrame(); }
  void onFrame() override;
};

// Three arrows that fade one after another while the power slider waits to be pulled.
class ArrowScriptTwo : public Component {
 public:
  std::array<Ref<Widget>, 3> arrows;
  Ref<GameManager> managerScript;

 protected:
  void onStart() override { setAlphas({0.3f, 0.6f, 0.9f}); }
  void onFrame() override;

 private:
  void setAlphas(std::array<float, 3> alphas);
};

// Shows the first of a row of arrows, and no numbers.
class ArrowAnimationScript : public Component {
 public:
  std::vector<Ref<Widget>> arrowUISprite, numberSprite;

 protected:
  void onStart() override;
};

// Rises, faster and faster, and vanishes.
class ThumbSpringScript : public Component {
 public:
  void Enable() {}

 protected:
  void onStart() override { initialY_ = object().position().y; }
  void onFrame() override;
  void onDisable() override { setEnabled(false); }

 private:
  vec3 refVelocity_;
  float time_ = 0.5f;
  float initialY_ = 0;
};

// On a camera, which it leaves where it is.
class smoothFollowCamera : public Component {
 public:
  static inline bool isFollow = false, isRevert = false;

  void setTarget(Ref<Object>) {}
};

// Turns its object two seconds after it was enabled.
class testingEnabled : public Component {
 protected:
  void onEnable() override { start(turn()); }

 private:
  Sequence turn();
};

// Knocks a button away that falls into its trigger.
class stopStriker : public Component {
 public:
  Ref<Object> playBtn, menu_camera;

 protected:
  void onTriggerEnter(Collider& collider) override;
};

}  // namespace carrom
