#pragma once

#include "ui/Script.h"

namespace carrom {

class GameManager;

// How far the shooter is; the whole board goes by it.
enum class StrikerState {
  NO_STATE,          // a shot was reported, and the next turn hasn't come
  GAME_READY,        // the pieces are still being set out
  PLACE_STRIKER,     // the striker is held
  ROTATE_CARROMMEN,  // the opening formation is being turned
  READY_TO_SHOOT,    // placed: one can aim and shoot
  STRIKER_SHOT,      // pieces are moving
  FOUL_COMMIT
};

// On the striker: its state, and the one force that makes a shot.
class StrikerBehaviorNew : public Component {
 public:
  static constexpr float kUsualForce = 8000;

  Ref<GameManager> gameManagerScript;  // set with the scene

  bool isStartCalled = false;
  StrikerState strikerState = StrikerState::NO_STATE;
  float strikerForce = kUsualForce;
  vec3 initialPosition;  // on the near baseline
  quat initialRotation = kNoTurn;

  void Initialize();                    // for a new game
  void shootStriker(float forceValue);  // along the hand's direction

  // Between two shots it is set upright and held: at its first place, or where it is until the board moves
  // it.
  void resetPositionOnTurnPracticeMode();
  void resetPositionOnTurnMultiplayerMode();

 protected:
  void onCreate() override;
  void onStart() override;
};

}  // namespace carrom
