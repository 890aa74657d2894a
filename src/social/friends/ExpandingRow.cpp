/*
 * Opens and closes a player's row by running two groups of tweens, those that make it grow and
 * those that fade its parts. The rules' buttons become active before they fade in, and inactive
 * only once they have faded out.
 */
#include "social/friends/ExpandingRow.h"

#include "shell/dialogs/DialogManagerUI.h"

namespace carrom {

std::array<Tween*, 2> ExpandingRow::growth() const {
  return {&*object().get<TweenRectHeight>(), &*FriendPic->object().get<TweenScale>()};
}

std::array<Tween*, 3> ExpandingRow::fades() const {
  return {&*buttonCanvasGroupTween, &*levelCanvasGrpTween, &*inviteIconCanvasGroupTween};
}

void ExpandingRow::playTweenForward() {
  for (Tween* tween : growth()) tween->play();
  showGameModeButton();
}

void ExpandingRow::playTweenReverse() {
  for (Tween* tween : growth()) tween->playReverse();
  hideGameModeButton();
}

void ExpandingRow::closeAtOnce() {
  for (Tween* tween : growth()) tween->reset();
  immediateHideGameModeButton();
}

void ExpandingRow::showGameModeButton() {
  for (Tween* tween : fades()) tween->play();
  gameModeSelection->setActive(true);
}

void ExpandingRow::hideGameModeButton() {
  for (Tween* tween : fades()) tween->playReverse();
}

void ExpandingRow::immediateHideGameModeButton() {
  for (Tween* tween : fades()) tween->reset();
  // A reset row doesn't wait for a tween to finish, so the buttons are put away directly.
  onTweenAlphaFinished();
}

void ExpandingRow::onTweenAlphaFinished() {
  // A fade in also ends here, with a value above 0, and then the buttons have to stay.
  if (buttonCanvasGroupTween->value() == 0) gameModeSelection->setActive(false);
}

// The flag is held by reference for a whole second, so it has to outlive the sequence; a static
// one, shared by all rows, also locks the others.
bool ExpandingRow::takesClick(bool& isAlreadyClicked) {
  if (DialogManagerUI::isDialogShown || isAlreadyClicked) return false;
  stopSequences("lock");
  start(disableMoreClick(isAlreadyClicked), "lock");
  return true;
}

Sequence ExpandingRow::disableMoreClick(bool& isAlreadyClicked) {
  isAlreadyClicked = true;
  const Subscription untilTheEnd([&isAlreadyClicked] { isAlreadyClicked = false; });  // or until it is hidden
  co_await seconds(1);
}

}  // namespace carrom
