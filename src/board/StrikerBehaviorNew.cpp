/*
 * Holds the striker still between shots and sends it off. onCreate notes the place and rotation
 * that Initialize and the practice reset go back to; both resets freeze the body until
 * shootStriker frees it for the next push.
 */
#include "board/StrikerBehaviorNew.h"

#include "board/Aiming.h"
#include "board/BoardSize.h"
#include "board/restrictYDirection.h"
#include "scene/GameManager.h"

namespace carrom {

void StrikerBehaviorNew::onCreate() {
  const vec3 position = object().position();
  // Only x and y come from the scene; z is set to the near baseline, on the negative side.
  initialPosition = {position.x, position.y, -kBaseline};
  initialRotation = object().rotation();
}

void StrikerBehaviorNew::onStart() {
  isStartCalled = true;
  if (!gameManagerScript->isRejoin) object().setActive(false);
}

void StrikerBehaviorNew::Initialize() {
  strikerState = gameManagerScript->gameTypeEnum == GameManager::MULTIPLAYER ? StrikerState::READY_TO_SHOOT
                                                                             : StrikerState::GAME_READY;
  object().setPosition(initialPosition);
  object().setRotation(initialRotation);
}

void StrikerBehaviorNew::shootStriker(float forceValue) {
  Body& body = *object().get<Body>();
  // This replaces the kFreezeAll of the resets, under which the force would move nothing.
  body.constraints = GameManager::basicConstraints;
  body.addForce(shotForce(gameManagerScript->hand->forward(), strikerForce, forceValue));
  strikerState = StrikerState::STRIKER_SHOT;
}

void StrikerBehaviorNew::resetPositionOnTurnPracticeMode() {
  object().setPosition(initialPosition);
  resetPositionOnTurnMultiplayerMode();
}

void StrikerBehaviorNew::resetPositionOnTurnMultiplayerMode() {
  object().setRotation(initialRotation);
  Body& body = *object().get<Body>();
  body.constraints = kFreezeAll;
  body.stop();
  object().get<restrictYDirection>()->takeOutOfHole();
}

}  // namespace carrom
