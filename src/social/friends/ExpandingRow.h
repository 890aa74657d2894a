#pragma once

#include <array>

#include "shell/Tweeners.h"
#include "ui/Theme.h"

namespace carrom {

// A player's row that opens when it is touched: it grows, and so does the face, and buttons for the rules
// fade in below.
class ExpandingRow : public Component {
 public:
  static constexpr int kPitch = 86;  // of closed rows; an open one takes twice that

  // Set with the layout.
  Ref<Picture> FriendPic;
  Ref<Object> gameModeSelection;
  Ref<TweenCanavasAlpha> buttonCanvasGroupTween, levelCanvasGrpTween, inviteIconCanvasGroupTween;

  bool isCommon = false;  // the player has an address, and so can be challenged

  void playTweenForward();
  void playTweenReverse();
  void closeAtOnce();
  void showGameModeButton();
  void hideGameModeButton();
  void immediateHideGameModeButton();
  void onTweenAlphaFinished();

 protected:
  // Whether a touch counts: not under a dialog, nor within a second of the last one that did.
  bool takesClick(bool& isAlreadyClicked);

 private:
  Sequence disableMoreClick(bool& isAlreadyClicked);
  std::array<Tween*, 2> growth() const;
  std::array<Tween*, 3> fades() const;
};

}  // namespace carrom
