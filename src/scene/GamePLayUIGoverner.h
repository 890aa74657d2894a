#pragma once

#include "app/Script.h"
#include "engine/Slider.h"
#include "engine/Text.h"

namespace engine {
class TweenPosition;
}

namespace carrom {

class GameManager;

// What stands around every board. It owns the power slider: letting the slider go, or leaving it with the
// finger, is the shot. It shows the HUD of the kind of game, and has the menu.
class GamePLayUIGoverner : public Component {
 public:
  enum class PowerStrikerPosState { RIGHT, LEFT };
  enum class SliderStateEnum { NONE, ON, OFF };  // as it was last shown or hidden; a pause doesn't change it

  static inline Ref<GamePLayUIGoverner> m_GamePLayUIGoverner;

  GamePLayUIGoverner() { m_GamePLayUIGoverner = this; }

  // Set with the layout.
  Ref<GameManager> gameManagerScript;
  Ref<Slider> slider_;
  Ref<Object> BaseImage, BaseImageOpp;                 // the panels of both players, where there are two
  Ref<Object> MultiPlayer, SinglePLayer, CashTourney;  // the HUDs of each kind of game
  Ref<Object> NameOfMode, MenuButton, IngameMenuOpen, BackButton;
  Ref<TweenPosition> menu;  // slides the menu in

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

  // From the menu and the way back.
  void OnMenuOpen();
  void OnMenuClose();
  void OnSoundClicked(bool on);
  void OnVibrateClicked(bool on);
  void OnRepositionUI(bool sliderOnTheRight);
  void OnHelpClicked();
  void OnBackToLobbyClicked();
  void OnBackPressed();

 protected:
  void onEnable() override;
  void onFrame() override;

 private:
  Object& powerIndicator() const;
  void showSlider();
  void fitWindow();
  void placePanels();
  void turnPanelOfOpponent(bool turned);
  Sequence endMenu();

  SliderStateEnum sliderState_ = SliderStateEnum::NONE;
  vec2 window_{0, 0};
};

}  // namespace carrom
