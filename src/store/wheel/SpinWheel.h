#pragma once

#include <map>
#include <optional>

#include "records/SpinWheel.h"
#include "ui/Theme.h"

namespace carrom {

// One slice of the wheel: "Kind" shows the kind of the prize, "Amount" how much it is.
class WheelItemScript : public Component {
 public:
  void SetData(int itsPrize, Handle<Texture> itsSprite);
  void SetValuesToUi();

 protected:
  void onCreate() override;

 private:
  Ref<Picture> image;
  Ref<Text> val;
  Handle<Texture> sprite;
  int prize = 0;
  bool isStartCalled = false;
};

// One light of the ring. While it is shown it blinks in turn with its neighbours.
class LightItemScript : public Component {
 public:
  float delay = 1;  // seconds for which it is on, and off
  bool shouldDecreaseDelay = false;

  // Fast, from the next cycle on.
  void SetDecreaseDelayTo(bool condition) { shouldDecreaseDelay = condition; }
  void SetDelay(float seconds) { delay = seconds; }
  Sequence LightTransitionRoutine();

 protected:
  void onCreate() override;
  void onEnable() override;

 private:
  Ref<Picture> myImage;
  Colour myOriginalColor;
  int index = -1;
  SequenceHandle routineStarted;
};

// The daily wheel, on the object that turns. The service has chosen the prize; whenever the wheel is shown it
// takes the core's offer. From the start of a spin on the prize is claimed exactly once: by its button, or
// when the wheel is hidden or the game loses the focus. After that it stands still until there is a new
// offer.
class SpinWheel : public Component {
 public:
  using Sprites = std::map<SpinWheelItem::Type, Handle<Texture>>;

  // Set with the layout.
  std::vector<Curve> animationCurves;
  int animationCurve = 0;
  int randomTime = 5;                     // seconds of a spin, and its full turns
  Ref<Object> Wheel;                      // its children are the slices
  Ref<Object> LightPanel, particlePanel;  // with the lights, and with the bursts of a claim
  Ref<Object> claimBtn, spinBtn1;         // each slides by its height; the claim has a "Kind" and an "Amount"
  Ref<Object> keptNote;                   // in their place while a claim waits for a connection
  Event<int> arranging;                   // `Wheel` must have so many slices, `anglePerItem` apart

  bool spinning = false;
  float anglePerItem = 0;  // whole degrees
  SpinWheelData spinWheelData;

  void SetData(const std::optional<SpinWheelData>& data, const Sprites* sprites,
               std::function<void()> action);
  void SetValuesToUi();
  void OnClickSpinTheWheel();
  void onClickClaimBtn();
  void onCrossClick();  // hides the panel; an offer that wasn't spun is dropped
  void onNewOffer();    // the core has a new overview
  bool claimed() const { return prize_ == Prize::kClaimed; }

  Sequence SpinTheWheel(float time, float maxAngle);
  Sequence ParticleEffect();
  Sequence onTweenFinish();

 protected:
  void onEnable() override;
  void onDisable() override;
  void onFocusLost() override;

 private:
  enum class Prize { kOffered, kDue, kClaimed };

  bool claim();  // whether it was due
  void hideClaimButton();
  void blinkFast(bool fast);

  Prize prize_ = Prize::kOffered;
  Sprites _spriteData;
  std::function<void()> OnCollectPrizeClicked;
};

// Fills the spin panel, an object as large as the screen: its child "SpinWheel" carries the script. Whoever
// owns the panel shows it while the core has `spinData` that isn't claimed; it hides itself when it is
// closed.
void buildSpinWheel(Object& spinPanel);

}  // namespace carrom
