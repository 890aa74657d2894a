/*
 * Lets the striker's departure from a piece's trigger push that piece once, then switches the
 * trigger off until something enables it again.
 */
#include "board/triggerEnterCheck.h"

#include "board/Aiming.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "scene/GameManager.h"

namespace carrom {

void triggerEnterCheck::onTriggerExit(Collider& collider) {
  isFirstTouched = true;
  if (std::exchange(isCollisionExit_, true)) return;
  if (collider.object().tag != tags::kStriker || !collider.object().get<CapsuleCollider>()) return;

  Body& piece = *object().parent()->get<Body>();
  const auto director = find<GameManager>();
  const auto& aimed = director->handScriptRef->hitCarrommen;
  if (aimed && aimed->name == piece.object().name && piece.speed() < 1) {
    piece.setKinematic(false);
    // The piece gets a quarter of the striker's speed, so 8 becomes 2; a kinematic body has to be
    // freed first.
    piece.velocity = towards(handScript::angle) * collider.body()->speed() * 0.25f;
    director->carromBoardScript->carrommenStrike = false;
  }
  object().setActive(false);
}

}  // namespace carrom
