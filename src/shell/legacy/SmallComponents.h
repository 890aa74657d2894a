// No scene of the game has any of these today.
#pragma once

#include <string>

#include "ui/Script.h"

// Little helpers that a scene may put on its cameras, panels and buttons.
namespace carrom {

class CameraController;
class GameManager;
class PerspectiveSwitcher;

struct matchMakingScreen {
  static inline const std::string playingWithFriend = "false";  // as the analytics are told
};

// Fits its camera's part of the window to a picture of 16:9.
class ScaleCamera_Rect : public Component {
 protected:
  void onStart() override;
};

class ActivateConnectingCamera : public Component {
 public:
  Ref<Object> m_camera;

  void Enable() { m_camera->setActive(true); }
  void Disable() { m_camera->setActive(false); }
};

class ActivateSliderThumb : public Component {
 public:
  Ref<Object> thumbObj;

 protected:
  void onEnable() override {
    if (thumbObj) thumbObj->setActive(true);
  }
};

// Stands for the view from above, and offers no other.
class toggleButtonScript : public Component {
 public:
  static inline int cameraView = 0;

  Ref<Object> TopDownCamera;
  Ref<CameraController> cameraControllerScript;
  bool isTopdown = true;

  void OnClick() {}

 protected:
  void onStart() override;
};

// The way back from a panel for sharing.
class ShareGoverner : public Component {
 public:
  void OnShareBackPressed();
};

// A button with a collider, which may be shot out of sight.
class playBtnScript : public Component {
 public:
  vec3 initialPosition{0};
  float speed = 0.4f;
  bool isMoving = false;

  void OnBecameInvisible();  // it comes back, and is solid again

 protected:
  void onStart() override { initialPosition = object().position(); }
};

// A panel to try buttons on: each is lit while it is held, and the one for chips plays its particles. The
// back key ends the program.
class ButtonTestingScript : public Component {
 public:
  Ref<Object> fbbtn, cancelBtn, acceptBtn, okBtn, getChipsBtn;
  Ref<Object> bgSprite, cancelSprite, acceptBg, okBG;  // the lights of the first four

 protected:
  void onStart() override;
  void onFrame() override;
};

// The buttons of an older menu of the match. None of them has an effect.
class ButtonClickListner : public Component {
 public:
  Ref<GameManager> gameManagerScript;
  Ref<PerspectiveSwitcher> perspectiveSwitcher;  // of the director's camera, from the start on
  bool isStartCalled = false;

  void OnResetPracticeModeClicked() {}
  void onSoundClicked() {}
  void onCameraClicked() {}
  void onVibrateBtnClicked() {}
  void OnSettingBtnClicked() {}
  void onSettingCloseClicked() {}
  void ResetonSettingCloseClicked() {}
  void onCancelClicked() {}
  void onStoreClicked() {}
  void onAcceptClicked() {}
  void BackBtnClicked() {}
  void rulesBtnClicked() {}
  void onChatBtnClicked() {}
  void LogAnalyticsEventOnPauseMenu(const std::string& /*nextStep*/) {}
  Sequence settingCloseDelay();

 protected:
  void onStart() override;
};

// Marks of the board's scene, without behaviour.
class GameController : public Component {};
class DragSlider : public Component {};
class StartCountdown : public Component {};
class StartParticularPotCarromenCounter : public Component {};
class StartShotCounter : public Component {};

// Marks of the screens, without behaviour.
struct iconTransition : Component {
  Ref<Object> targetR, targetL;
};
struct ScoreCounter : Component {};
struct ReMatchScreen : Component {};
struct AboutScreen : Component {};
struct popUpMenuSlider : Component {};
struct mainMenuScript : Component {};

}  // namespace carrom
