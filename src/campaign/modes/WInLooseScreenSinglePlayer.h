#pragma once

#include "campaign/modes/SinglePlayerMode.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Tween.h"

namespace carrom {

// The result of a level. When it is first shown its texts come in, three empty stars appear one by one, and
// a golden one flies onto each that the level has earned; the HUD's buttons wait for that. It counts the
// results, and asks for an advert after as many as the service wants.
class WInLooseScreenSinglePlayer : public Component {
 public:
  // Set with the layout.
  Ref<Button> RightButton;  // shares a win
  Ref<Object> BottomPanel;  // "NextOrSkip" is the button for the next level, or for a skip
  Ref<Object> Flair, CenterChips;
  Ref<Object> TopStars;                 // "Slots", "Golden" and "Sparks": three of each
  Ref<Object> TextImages;               // "Win", "TimeOver" and "ShotsOver"
  Ref<Object> CameraForChipsAnimation;  // what rains over it all
  Ref<Tween> thump;                     // of the panel, when a star lands

  int StarRating = 0;  // the golden stars to show
  int numberOfWinOrLoose = 0;

  void ResetIsnimated() { Isnimated = false; }

  // From the ends of the tweens.
  void PutGoldenStarOnWin();
  void OnStarTweenScaleFinished() { thump->restart(); }
  void OnLeftGoldenStarAnimFinished() { start(ActivateStarParent(0)); }
  void OnMiddleGoldenStarAnimFinished() { start(ActivateStarParent(1)); }
  void OnRightGoldenStarAnimFinished() { start(ActivateStarParent(2)); }

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  static SinglePlayerMode::ReasonLoose reason();
  void resetObjects();
  void CheckForCashTourneyComplete();
  void OnLoose();
  void OnWin();
  void showWayOn(bool skip);
  Sequence StartStarAnimation();
  void TextMessages(int childNumber);
  void CenterChipAnimate();
  void AnimateFlair();
  void AnimateTopStars();
  void AnimateGoldenStar(int number);
  Sequence ActivateStarParent(int childNumber);
  Sequence WaitForAnimFinished();
  void SetCameraForChipsAnimation(bool Activate) { CameraForChipsAnimation->setActive(Activate); }

  int currentGoldenStarNumber = 0;
  bool Isnimated = false;
  bool replayIsBright_ = false;  // else the button for the next level; a skip, which costs diamonds, never is
};

}  // namespace carrom
