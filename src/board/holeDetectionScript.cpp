/*
 * Turns trigger events of a pocket into calls on the piece's restrictYDirection. Entering below
 * ACCURACY marks the piece as falling, and while it stays inside, setCarrommenFall is called on
 * it, which does nothing until that mark is set.
 */
#include "board/holeDetectionScript.h"

#include "board/Pieces.h"
#include "board/restrictYDirection.h"
#include "scene/GameManager.h"

namespace carrom {

namespace {

// The piece that a collider is a part of, unless it only stands for one.
Ref<Body> pieceOf(const Collider& collider) {
  return collider.object().name == "collider" ? Ref<Body>() : collider.body();
}

void showShadow(const Object& piece, bool show) {
  if (const auto shadow = piece.child("shadow")) shadow->setActive(show);
}

}  // namespace

void holeDetectionScript::onTriggerEnter(Collider& collider) {
  const auto body = pieceOf(collider);
  if (body && body->speed() < ACCURACY)
    if (const auto piece = body->object().get<restrictYDirection>()) piece->holeDetected();
  showShadow(collider.object(), false);
}

void holeDetectionScript::onTriggerStay(Collider& collider) {
  if (const auto body = pieceOf(collider))
    if (const auto piece = body->object().get<restrictYDirection>()) piece->setCarrommenFall();
}

void holeDetectionScript::onTriggerExit(Collider& collider) {
  const auto body = pieceOf(collider);
  // At height 0 or below it has left downwards, so it is falling and stays as it is. Above that,
  // its tilt goes, and the constraints that the fall cleared come back.
  if (!body || body->object().position().y <= 0) return;
  Object& piece = body->object();
  piece.setAngles({0, piece.angles().y, 0});
  body->constraints = GameManager::basicConstraints;
  showShadow(piece, piece.tag == tags::kStriker);
}

}  // namespace carrom
