#pragma once

#include <string>
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/drawing/Lamp.h"
#include "engine/drawing/Visible.h"
#include "engine/physics/Physics.h"
#include "ui/Script.h"

namespace carrom {

class OnBoardingUIScript;

// The things on the tutorial's board, set with its layout.
struct TutorialScene {
  static constexpr const char* kPocketTag = "Finish";  // of what the deflection must reach

  Ref<Camera> camera;
  Ref<Lamp> onBoardingDirLight;
  Ref<Object> striker, goti;  // the goti is the one piece
  Ref<Object> strikerParent;
  Ref<Collider> strikerGrip;  // where a finger takes the striker
  // The hand gives the direction of the shot, seen or not. A finger turns its guide, and it follows.
  Ref<Object> GamePlayHand, handClone;
  // A clip of the hand is a child of that name, with the tweens that move it. The hand may have none.
  static constexpr const char* kGripClip = "HandIdeal";
  Ref<Model> handTextureObj;
  float alphaValue = 1;  // of that picture
  Ref<Line> rayLineStriker, rayLineCarrommen;
  Ref<Object> strikerRayClone;  // where the striker will touch

  Ref<Object> leftLimit, rightLimit, centerLimit;  // of the striker's way in the first demonstration
  Ref<Object> arrowParent, StrikerOuterRotatingRing, rotatingArrowParent;

  // The dotted line to the piece: two rows of dots that take turns, an arrow towards it, a ring at its end.
  Ref<Object> Brick1, Brick2, BrickParent, BrickParent2, BrickParent3;
  Ref<Object> ArrowPointingDottedLine, StrikerCloneForDottedLine;

  Ref<Object> ParentOnBoarding;  // when there is one, it is hidden with the tutorial's end
};

// How far one run through the tutorial has come. A restart begins with all of it anew.
struct TutorialRun {
  enum class notifiactionenum {
    first,
    byPassFirst,
    second,
    byPassSecond,
    byPassSeconAgain,
    third,
    byPassThird,
    byPassThirdAgain,
    fourth,  // after a miss
    TempSecond,
    TempThird
  };
  enum class GenerateRayEnum { GENERATING, DONE, NOT_GENERATING };
  enum Turning { kTurningOut = 1, kTurningBack = 2, kTurned = 4, kWaiting = 5 };

  notifiactionenum notificationState = notifiactionenum::first;
  float Totaltimer = 0;  // seconds without a dialog
  int shotCount = 1;
  bool isAnalyticsSent = false;  // the success has been told

  // The finger.
  bool isStrikerHeld = false, isBoardTouched = false, isSliderPressed = false;
  int currentFingureId = 0;
  float touchedAngel = 0, presentAngel = 0;  // radians around the striker
  float differenceAngle = 0, rotationSpeed = 40;
  float movedTimer = 0;  // pixels
  float handPositionDiff = 0, initialStrikerPositionX = 0;
  float timer = 0;  // since the press, or since the shot

  // The aim.
  GenerateRayEnum generateRayState = GenerateRayEnum::NOT_GENERATING;
  Hit hit, hitStriker, hitRay;  // of the striker's sweep, of the finger, and of the deflection
  Ref<Object> hitCarrommen;
  float angle = 0;  // in which the piece will move
  vec3 strikerRayEndPoint;
  bool IsCarromenHitted = false;                   // by any sweep so far
  bool IsCarromenTouchedByStrikerRayLine = false;  // the deflection has reached a pocket

  // The shot.
  bool ShouldShootPOwerStriker = false;  // letting the slider go shoots
  bool isStrikerShot = false;            // the shot is being watched
  bool IsStrikerShooted = false;         // the pointer doesn't aim, until the line grows again
  bool IsStrickerShooted = false;        // no lines are drawn, until the pieces are back
  bool isStrikerTouchedOnce = false;     // there has been a shot
  bool IsFirstShot = true;               // there has been no miss
  bool IsTweenBackStrikerCompletes = false, IsTweenBAckCarromenCompletes = false;
  vec3 initialStrikerPos, initialGotiPos;
  quat initialStrikerRotation = kNoTurn, initialGotiRotation = kNoTurn;

  // The demonstrations.
  Ref<Object> tempObj;  // the limit to which the striker slides
  float smoothTime = 0.5f;
  vec3 currentVelocity;
  Turning AnimateRotateLeft = kTurningOut;
  float Aim_RotationSpeed = 20;  // degrees a second
  bool isAnimatingDottedLine = false, IsInsideWhileLoopInAnimattedDottedLine = false;
  bool TempPreventAnimateDottedLIneFromFirst = true;  // the aim has never locked
};

// The tutorial of the first run; none while it isn't shown. On a board of its own it shows how the striker is
// placed and lets the player do it, then the same for the aim, and gives the power slider once the aim is
// locked on a pocket. After a miss it says why and puts the pieces back; a pot ends it. It stands still under
// any dialog, and knows nothing of matches or the service.
class OnBoardingNew : public Component, public TutorialScene, public TutorialRun {
 public:
  enum class onBoardStateEnum {
    STARTING,
    ANIMATE_MOVE_STRIKER,
    STRIKER_MOVING,
    ANIMATE_AIM_STRIKER,
    STRIKER_AIMING,
    SHOT_STRIKER,  // the aim has locked
    NO_STATE,      // the welcome is due
    BY_PASS,       // a sequence has the word
    NOT_POTTED,
    COMPLETED,
    GO_LIVE_DIALOG_SHOWN
  };
  enum class StrikerForceAppliedEnum { BY_PASS, LOW, HIGH, FINE };

  static inline Ref<OnBoardingNew> m_OnBoarding;

  OnBoardingNew() { m_OnBoarding = this; }

  onBoardStateEnum onBoardingState = onBoardStateEnum::NO_STATE;
  StrikerForceAppliedEnum StrikerForceAppliedPrevState = StrikerForceAppliedEnum::BY_PASS;
  float PrevStrikerForceApplied = 0;
  bool isStartCalled = false;
  std::vector<vec3> dotPositions;  // of the marching dots

  static bool isInterrupted();  // by a dialog, or by the question of the first start
  bool isAimOnPocket() const { return hitCarrommen && hitRay.tag == kPocketTag; }

  // The ways out of it. The first two count it as ended.
  void activateGame();
  void activateOnePlayerCampaign();
  void activatePracticeGame();
  void switchToPreviousScreen();

  // From the slider, and from the ends of slides.
  void onSliderPressedNew();
  void onSliderValueChanged();
  void onSliderReleasedNew();
  void PowerSliderPointerExit() { onSliderReleasedNew(); }
  void OnTweenNotificationFinished() { start(HideFourthNotifictionAfterDalay()); }
  void OnTweenBackStrikerCompleted() { IsTweenBackStrikerCompletes = true; }
  void OnTweenBackCarromenCompletes() { IsTweenBAckCarromenCompletes = true; }

  // No flow reaches these.
  void showNotificationLeftToRight() { start(TweenPanelLeftToRight()); }
  void showNotificationRightToLeft() { start(TweenPanelRightToLeft()); }
  void HideNotificationLeftToRight() { start(TweenPanelBack()); }
  void tutorialHandTweenFinished() { onBoardingState = onBoardStateEnum::STRIKER_MOVING; }
  void onTweenFinished() {}
  void moveStrikerHorizontal();
  void ChangingOnboardingLightIntensity();
  Sequence reSetPosition();
  Sequence tweenRayLineObjects();

 protected:
  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDisable() override;

 private:
  using Component::start;
  static OnBoardingUIScript& ui();

  // The run and its hints: OnBoardingNew.cpp
  void start();
  void resetOnBoarding();
  void deactivateAllObjects();
  void activateSkipButton();
  void welcome();
  void succeed();
  void leave(bool ended);
  std::string getTimerStr() const;
  void showHint(notifiactionenum step);
  void takeHintBack(notifiactionenum step);
  void chooseToShowNotification();
  void NotifyOnGotiNotPotted();
  Sequence slideHintIn(bool fromLeft);
  Sequence TweenPanelLeftToRight() { return slideHintIn(true); }
  Sequence TweenPanelRightToLeft() { return slideHintIn(false); }
  Sequence TweenPanelBack();
  Sequence HideFourthNotifictionAfterDalay();
  Sequence SettingOnBoardingStateToAnimateAimStriker();

  // The finger on the board: OnBoardingNewInput.cpp
  void CarromInput(bool isRotationAllowed);
  void followTouch(bool isRotationAllowed);
  void followPointer(bool isRotationAllowed);
  bool pointAt(vec2 pixel);  // whether that is the striker
  float angleAroundStriker(vec2 pixel) const;
  bool easeHand(float rate);  // whether it has turned
  void rotationHandTest();
  void setStrikerGrip();
  void playGripClip(bool plays);
  void dragStriker(vec2 pixel);
  void releaseStrikerHorizontal();
  void OnButtonOrTouchEnd();

  // Lines and shot: OnBoardingNewShot.cpp
  void holdOnBoard();
  void showLines(bool shown);
  void OnGenerateRays();
  void aimAtPiece();
  void reachPocket();
  void aimAtFrame();
  void GenerateRayForBoundary();
  Sequence ConstructRayLine();
  void offerSlider();
  void withdrawSlider();
  Sequence DelayForPowerStrikerVariables();
  void shootStriker(float forceValue);
  void WaitingForPlayerToShootStriker();
  void reInitializeStriker();
  Sequence TweenBackCarromComponents();

  // What moves by itself: OnBoardingNewDemonstrations.cpp
  void placeHandBehindStriker();
  void AnimationHorizontalMoveOfStriker();
  void RotationAnimation();
  Sequence DelayIfStrikerCloneHitsCarromer();
  void DrawDottedLine();
  void bringDottedLineBack();
  void destroyDottedLine();
  Sequence LocateCircularPoints();
  Sequence ConstructDottedLine();
  Sequence AnimateDottedLine();
  Sequence GotiOutsideRingBlink();
  void activatePowerSliderAnimationComponent() { showSliderHint(true); }
  void deactivatePowerSliderAnimationComponent() { showSliderHint(false); }
  void showSliderHint(bool shown);
  void startSliderHint();
  Sequence AnimatePowerSlider();

  // As all stood in the first frame.
  vec3 StrikerPosition, CarromenPosition, strikerParentInitialPosition;
  vec3 handInitialPosition, handCloneInitialPosition;
  quat TempRotationStriker, TempCarromenRotation, strikerParentInitialRotation, handInitialRotation;
  quat arrowPointingDottedLineInitialRotation;
};

}  // namespace carrom
