// The game shows players and their scores in `PlayerPanel` today.
#pragma once

#include <array>

#include "ui/Script.h"

namespace carrom {

class GameManager;

// Animates a panel that has room for one face at a time: the player's picture or the score. A tap flips it, a
// double tap on the opponent's opens their profile, and notices lie over it for two seconds.
//
// Faces and notices have an alpha tween each. Played forward, the picture's fades it out; the others fade in.
class rotateProfile : public Component {
 public:
  static constexpr const char* blackCarromMenTexture = "black-for-score";
  static constexpr const char* whiteCarromMenTexture = "white-for-score";

  // Set with the layout.
  Ref<Object> profilePic;                   // the player's picture
  Ref<Object> freeStyleObj, blackWhiteObj;  // the score, as points or as pieces
  Ref<Object> scoreFloatingLabel, foulObj, QueenCoverObj, TimeUpObj;
  Ref<Object> profileObj, profileTempContainer, achievementPanel;  // of the opponent's profile
  Ref<Object> doubleTapObj, tryingToReconnectObj, chatBubble, practiceModeObj;
  using Row = std::array<Ref<Object>, 9>;  // of pictures, with a scale tween each
  Row myCarromMen, opponentCarromMen;
  Ref<GameManager> gameManagerScript;
  bool isProfilePicClicked = false;  // the pieces give way to the picture again by themselves, once
  bool countsTaps = true;            // as on a phone; else a click flips the panel at once

  // From taps.
  void onProfilePicClicked();
  void onBlackWhiteClicked() { fade(blackWhiteObj, false); }
  void onFreeStyleClicked() { fade(freeStyleObj, false); }
  void onProfileBackClicekd();

  // From the ends of tweens.
  void onProfileRotationFinished();
  void onBlackWhiteRotationFinished();
  void onFreeStyleRotationFinished();
  void OnBlackWhiteAnimFinished();
  void onScoreMoveFinished() {}

  void AnimateProfileScore();
  void setVariables();  // takes the pieces of this turn from the board
  void resetVariables();
  void activateDoubleTap();
  void ResetTween();  // takes all notices away
  void setPracticeMode() { practiceModeObj->setActive(true); }
  void hidePracticeMode() { practiceModeObj->setActive(false); }
  void setConnectionLost() { fade(tryingToReconnectObj, true); }
  void RemoveConnectionLost() { fade(tryingToReconnectObj, false); }
  void showChatBubble(const std::string& jidStr, const std::string& message);  // for two seconds from now
  Sequence animateFoul() { return notice(foulObj); }
  Sequence animateQueenPot() { return notice(QueenCoverObj); }
  Sequence animateTimeUp() { return notice(TimeUpObj); }
  Sequence WaitAndDeactiveScore();

 protected:
  void onStart() override { currentObj = profilePic; }
  void onDisable() override { forgetTaps(); }

 private:
  void fade(const Ref<Object>& face, bool in);
  void flip(const Ref<Object>& from, const Ref<Object>& to);
  void openProfile();
  void playBlackWhiteAnim();
  void DetectTouch();
  void forgetTaps();
  Sequence notice(Ref<Object> shown);
  Sequence singleOrDouble();
  Sequence WaitAndDeactiveBlackscore();
  Sequence hideChatBubble();

  Ref<Object> currentObj;  // the face that is shown
  int tempPlayerOneWhiteCount = 0, tempPlayerTwoBlackCount = 0;
  bool isFoulAnimating = false;  // a face fades for a notice, and doesn't flip
  float touchDuration = 0;       // of the frames in which the taps came, in seconds
  int taps_ = 0;
};

}  // namespace carrom
