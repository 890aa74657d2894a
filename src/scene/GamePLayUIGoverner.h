#pragma once

#include "app/Script.h"
#include "engine/Slider.h"
#include "engine/Text.h"

namespace carrom {

class GameManager;

// What stands around every board. It owns the power slider: letting the slider go, or leaving it with the
// finger, is the shot.
class GamePLayUIGoverner : public Component {
 public:
  enum class PowerStrikerPosState { RIGHT, LEFT };
  enum class SliderStateEnum { NONE, ON, OFF };  // as it was last shown or hidden; a pause doesn't change it

  static inline Ref<GamePLayUIGoverner> m_GamePLayUIGoverner;

  GamePLayUIGoverner() { m_GamePLayUIGoverner = this; }

  // Set with the layout.
  Ref<GameManager> gameManagerScript;
  Ref<Slider> slider_;
  Ref<Object> BaseImage, BaseImageOpp;  // the panels of both players, where there are two

  // Shows the slider for a shot, at the side of the player whose turn it is, or hides it. It isn't shown
  // before the pieces are set out; the striker's first drop asks for it again.
  void SetPowerStriker(bool SetOrNot, bool isFromTurnChanged);
  Object& ReturnSlider() const { return slider_->object(); }
  SliderStateEnum ReturnSliderState() const { return sliderState_; }
  PowerStrikerPosState returnPowerStrikerPosState() const;

  // From the slider.
  void OnSliderPressed();
  void OnsliderPointerDrag();
  void OnSliderReleased();

 private:
  Object& powerIndicator() const;
  void AnchorPowerStiker(bool isMe);
  void turnPanelOfOpponent(bool turned);

  SliderStateEnum sliderState_ = SliderStateEnum::NONE;
};

}  // namespace carrom
