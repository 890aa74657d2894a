#pragma once

#include "board/AimFoul.h"
#include "board/CarromBoardScript.h"
#include "board/Relay.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Visible.h"
#include "engine/system/Input.h"
#include "records/TableRecords.h"

namespace carrom {

// On the hand that aims the striker: lets the player slide the striker along the baseline, drop it, and turn
// the aim by dragging a finger around it; draws the lines that show where the shot will lead. At an online
// table the samples of all that go to the opponent, and here the opponent's are played back.
class handScript : public Component {
 public:
  enum class inGameTutorialStateEnum {
    NONE,
    MOVE_STRIKER,
    MOVE_STRIKER_DONE,
    AIM_STRIKER,
    AIM_STRIKER_DONE,
    SHOOT_STRIKER
  };

  static constexpr float moveStrikerTimer = 1;          // seconds between two batches of samples
  static inline int countOfShotsOnePlayerCampaign = 0;  // in the running level
  // Where the aim leads after its first touch: the direction of the struck piece, the rebound from the frame.
  static inline float angle = 0;
  static inline vec3 reflectVec;

  // Set with the scene.
  Ref<GameManager> gameManagerScript;
  Ref<Camera> camera;
  Ref<Object> striker;
  Ref<Body> strikerClone;                      // tries where the striker could go
  Ref<Line> rayLineStriker, rayLineCarrommen;  // to the first touch, and on from there
  Ref<Model> strikerRayClone;                  // the circle where the striker will be at its first touch
  Ref<Object> rotateAnimArrow1;                // says that the formation can be turned
  Ref<Object> arrowParent, tutorialMoveTextMesh, tutorialRotateTextMesh;

  bool isStartCalled = false;
  vec3 initialPosition;
  bool isCurrentPlayer = false;             // it is the turn of this device's user
  bool isStrikerMoving = false;             // the opponent holds the striker
  float raylineCarrommenLength = kAimLine;  // of the struck piece's line
  Ref<Object> hitCarrommen;                 // the piece that the aim meets
  int PracticeModeTurnNumber = 0;

  void Initialize();  // for a new game
  void ResetVariables();
  void M_Update();
  // The player of this turn sits at this device.
  bool takesInput() const;

  // Turns.
  void InitializeResetOnTurnChangedPracticeMode(bool retainShot) { commonTaskOnTurnChanged(retainShot); }
  void InitializeResetingOnTurnChanged(bool retainShot) { commonTaskOnTurnChanged(retainShot); }
  void ResetOnTurnChangedPracticeMode(bool IsResetButtonClicked);
  void resetOnTurnChangedMultiPlayerMode();
  void WaitToCallHorizontal();  // drops the striker as soon as it can be
  void resetOnShootStriker();
  void logicForCountingShotsInOnePlayerCampaign();
  void offerRotation(bool offer);  // shows that the opening formation can be turned, or no longer
  void deactivaRotateAnimArrow() { offerRotation(false); }
  void activateRotationAnimPractice();
  void deactivateInGameTutorialArrows();

  // The striker.
  void setStrikerGrip();
  void slideStriker(float x);  // the held one, along the baseline
  void releaseStrikerHorizontal();
  bool GetIsHighlighterOn() const { return IsHighLighterOn_; }
  void SetIsHighLighterOn(bool on);  // a piece lies under the striker

  // The aim lines.
  void setAimLineOfTable();  // a level keeps its own
  // Around the striker; after the last step the opponent hears of it at once.
  void turnAim(float degrees, bool last);
  void OnGenerateRays();
  void showRays(bool show);

  // The opponent's samples.
  void receiveMovePacket(std::vector<float> strikerX, bool isHeld);
  void receiveAimPacket(const std::vector<float>& moveX, const std::vector<float>& moveY,
                        const std::vector<float>& moveAngle);
  void receiveRotateCarrommen(std::vector<float> moveAngle);

  // --- Not reached by any flow

  void generateRaycast() { OnGenerateRays(); }
  CarromBoardScript& getCarromBoardScript() const { return board(); }
  StrikerBehaviorNew& getStrikerBehaviorScript() const { return *board().strikerBehaviorScript; }
  // For sliders, from 0 to 1, that tune the fine aim until the next game.
  void TestingFigUpTime(float value) { fineAim_.testingFingerUpTime = 2 * value + 0.4f; }
  void TestingMinSpeed(float value) { fineAim_.testingMinSpeed = 15 * value + 10; }
  void TestingStickTime(float value) { fineAim_.testingTimeToStick = 3 * value + 0.4f; }

 protected:
  void onStart() override;
  void onEnable() override;
  void onDisable() override;

 private:
  using Hint = inGameTutorialStateEnum;
  struct AimSample {
    float x, z, yaw;  // of the hand
  };
  struct FineAim {
    float testingMinSpeed = 18;        // its gain
    float testingTimeToStick = 0.5f;   // seconds on one piece before the aim grows finer
    float testingFingerUpTime = 1.5f;  // seconds without a finger after which that starts anew
  };

  CarromBoardScript& board() const;
  StrikerState& state() const;
  void InitializeVariables();
  void resetPose();
  void commonTaskOnTurnChanged(bool retainShot);
  bool checkForGettingIntoLoopForCountingShotsInOnePlayerCampaign() const;
  void moveStriker(vec3 position);
  void setBoardTouchable(bool touchable);

  // The player's finger.
  bool mayTouch() const;
  void ExecuteMultiplayerGame();
  void ExecuteOneOnOneGame();
  void JustTouched();
  void TouchMoved();
  void TouchStationary();
  void TouchEnded();
  void moveStrikerHorizontal();
  void rotationHandTest();
  void rotateCarromemen(float step);
  void SetRotationSpeed();
  float fingerAngle(vec3 around) const;
  void followFinger();

  void GenerateRaysForCarromMen(const Hit& hit);
  void GenerateRayForBoundary(const Hit& hit);
  PlannedShot plannedShot() const;
  void RePositionRays();  // both lines shrink to nothing
  void drawAim();
  void drawPath(vec3 from, vec3 to);

  // Live samples.
  bool isTimeToSend(bool last);
  void sendMoveStrikerPacket(bool isHeld);
  void sendAimPacket(bool isEnded);
  void setAimPacket();
  void sendRotateCarrommen(bool finalRotation);
  void sendRotateCarrommenPacket();
  void receivePacket();
  void rotateCarromemenReplay();
  void finishRotation();

  void checkInGameTutorial();
  bool isBlocked() const;  // the striker of a player at this device hangs above a piece
  void activateInGameMoveStrikerTutorial();
  void activateInGameAimTutorial();
  void showHint(Object& text, float z);
  void advanceHint(Hint from, Hint to);

  Sequence drop();
  Sequence DelayForRayAfterReset();

  bool isStrikerHeld_ = false;  // raised, and follows the finger
  bool fingerHolds_ = false;    // the striker; at the start of a turn it is held without one
  bool setStrikerGripComplete_ = false;
  bool IsHighLighterOn_ = false;
  bool isBoardTouched_ = false;  // the touch began on the board: it turns the aim
  bool isAnimateRotation_ = false;
  float strikerFromHand_ = 0;  // along the baseline, while the striker is held

  Touch finger_;
  int currentFingureId_ = 0;
  float touchedAngel_ = 0;  // of the finger around the striker, in radians
  float movedTimer_ = 0;    // pixels that the finger has moved
  float stationaryTimer_ = 0;
  // The gain of the aim: the player's own, or a finer one once the aim has rested on one piece for a while.
  float rotationSpeed_ = 20;
  FineAim fineAim_;
  bool testingBool_ = false;  // it rests on one
  float testingUpTime_ = 0, touchedTimerTesting_ = 0;

  vec3 strikerRayEndPoint_;  // the middle of the striker at its first touch
  vec3 touchedPoint_;

  float touchedTime_ = 0;  // since the last batch of samples
  Relay<float> placement_, rotation_;
  Relay<AimSample> aim_;

  float inGameTutorialTimer_ = 0;
  Hint inGameTutorialState_ = Hint::NONE;
  int practiceModeCurrentCount_ = 0;
};

}  // namespace carrom
