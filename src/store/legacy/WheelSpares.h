// The game turns its wheel in `SpinWheel` today.
#pragma once

#include "store/wheel/SpinWheel.h"

// Parts for wheels that the daily one does without.
namespace carrom {

// Turns its object by itself: faster and faster, then evenly, then slower until it stands.
class SpinTheWheelModule : public Component {
 public:
  enum class MotionState { Rest, Accelaration, Constant, Stopping, Retardation };

  int items = 12;
  float factor = 0, maxFactor = 720, interval = 10;  // degrees a second, and their change in a frame
  float totalTimeForRotation = 5, currentTimer = 0;
  MotionState state = MotionState::Rest;
  float anglePerItem = 0;

  void SpinTheWheel() { state = MotionState::Accelaration; }
  void Stop() { state = MotionState::Rest; }

 protected:
  void onCreate() override { anglePerItem = 360.f / static_cast<float>(items); }
  void onFrame() override;
};

// Glides to the middle with the text of a prize. Hiding it puts it back, and calls its action.
class CollectPrizePanelScript : public Component {
 public:
  Ref<Text> youWon;  // set with the layout

  void SetData(std::string youWonText, std::function<void()> action);
  void OnClickCollectRewardPanel() { object().setActive(false); }

 protected:
  void onCreate() override { home_ = object().localPosition(); }
  void onFrame() override;
  void onDisable() override;

 private:
  vec3 home_;
  std::function<void()> action_;
};

void buildCollectPrizePanel(Object& panel);

// The next two fill a wheel with twelve made-up slices when they are created, for trying it out.

class SetDummyDataForWheel : public Component {
 public:
  Ref<Object> Wheel;  // carries the `SpinWheel`
  Handle<Texture> Coins, Diamonds;
  int selectedIndex = 0;

 protected:
  void onCreate() override;
};

class WheelTestItems : public Component {
 public:
  static inline Ref<WheelTestItems> instance;

  WheelTestItems() { instance = this; }

  Ref<Object> Wheel;       // its children are the slices
  Handle<Texture> s1, s2;  // of chips, and of tokens
  std::vector<SpinWheelItem> data;

 protected:
  void onCreate() override;
};

}  // namespace carrom
