/*
 * Plays the tweens when the object is enabled, and on disabling rewinds them and puts it back at
 * the place that onStart read from its TweenPosition.
 */
#include "board/legacy/scoreFloatingScript.h"

#include <utility>

#include "scene/GameManager.h"
#include "scene/legacy/rotateProfile.h"

namespace carrom {

void scoreFloatingScript::onEnable() {
  for (Tween* tween : object().getAll<Tween>()) tween->play();
  isPlayerPicActivated_ = rotateProfileScript->profilePic->active();
  if (isPlayerPicActivated_) rotateProfileScript->profilePic->get<TweenAlpha>()->play();
}

void scoreFloatingScript::onDisable() {
  for (Tween* tween : object().getAll<Tween>()) tween->reset();
  object().setLocalPosition(initialPos_);
  // The score's fade is reversed only if the picture was showing when this was enabled; the
  // exchange also clears the flag for the next time.
  if (!std::exchange(isPlayerPicActivated_, false)) return;
  const auto& score =
      GameManager::isFreestyle ? rotateProfileScript->freeStyleObj : rotateProfileScript->blackWhiteObj;
  score->get<TweenAlpha>()->playReverse();
}

}  // namespace carrom
