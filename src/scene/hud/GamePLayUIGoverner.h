#pragma once

#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

class GameManager;
class ListOfCommonIngameEle;

// What stands around every board. It owns the power slider: letting the slider go, or leaving it with the
// finger, is the shot. It shows the HUD of the kind of game, gives slider and panels their sides, and has the
// menu.
class GamePLayUIGoverner : public Component {
 public:
  enum class PowerStrikerPosState { RIGHT, LEFT };
  enum class SliderStateEnum { NONE, ON, OFF };  // as it was last shown or hidden; a pause doesn't change it

  static constexpr vec2 kSizeOfHud{172, 210};  // of a panel, before it is fitted beside the board

  static inline Ref<GamePLayUIGoverner> m_GamePLayUIGoverner;

  GamePLayUIGoverner() { m_GamePLayUIGoverner = this; }

  // Set with the layout.
  Ref<GameManager> gameManagerScript;
  Ref<ListOfCommonIngameEle> common;
  Ref<Slider> slider_;
  Ref<Object> MultiPlayer, SinglePLayer, CashTourney;  // the HUDs of each kind of game
  Ref<Object> sides;                                   // the room for the panels and the name of the rules
  Ref<Object> buttons;                                 // below my panel
  Ref<Object> sliderOnTheRight, sliderOnTheLeft;       // the faces of the menu's switch, where it has one

  // Shows the slider for a shot, at the side of the player whose turn it is, or hides it. It isn't shown
  // before the pieces are set out; the striker's first drop asks for it again.
  void SetPowerStriker(bool SetOrNot, bool isFromTurnChanged);
  Object& ReturnSlider() const { return slider_->object(); }
  SliderStateEnum ReturnSliderState() const { return sliderState; }
  PowerStrikerPosState returnPowerStrikerPosState() const;
  bool isLocalMatch() const;  // of two people on this device

  // Puts my panel opposite the slider, and the opponent's on its side.
  void RepositionUI();

  // For the back key: closes the menu, or a screen that lies over the board. False when none is open.
  bool closeOverlay();

  // From the slider.
  void OnSliderPressed();
  void OnsliderPointerDrag();
  void OnSliderReleased();

  // From the menu and the way back.
  void OnMenuOpen();
  void OnMenuClose();
  void OnSoundClicked();
  void OnVibrateClicked();
  void OnRepositionUI();
  void OnHelpClicked();
  void OnBackToLobbyClicked();
  void OnBackPressed();
  void OnCashTourneySkipPressed();

  // No flow reaches these.
  void SetUpUIAnchor(bool isMe) { AnchorPowerStiker(isMe); }
  void SetPowerStrikerPosState(PowerStrikerPosState state_) { PowerStrikerPosState_ = state_; }
  void AnchorUserData();
  void AnchorOppData();
  Sequence rotateBaseImage();
  Sequence WaitForInstsnces();  // shows the HUD of the game once the registry of its objects is there
  void OnSliderValueChanged() {}
  PowerStrikerPosState PowerStrikerPosState_ = PowerStrikerPosState::LEFT;

 protected:
  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override;

 private:
  // A dialog came while the slider was held, or the window was minimised: this pull shoots no more.
  bool pullCalledOff_ = false;

  Object& powerIndicator() const;
  void SwitchingToMode();
  void AnchorPowerStiker(bool isMe);
  void SetHUD_Width();
  void turnPanelOfOpponent();
  void showSlider();
  void showSwitches();
  Sequence WaitForMenuBackTween();

  SliderStateEnum sliderState = SliderStateEnum::NONE;
  vec2 window_{0, 0};  // that the panels were fitted to
};

}  // namespace carrom
