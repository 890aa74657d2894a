// The game shows a profile in `PlayerProfileScript` and `OpponentProfile` today.
#pragma once

#include "ui/Theme.h"

namespace carrom {

// An older profile pop-up that no screen opens. When it is first shown its two halves slide in from the
// sides; then the picture appears, and the numbers follow. Whoever opens it writes its texts.
class UserProfile : public Component {
 public:
  Ref<Object> LeftBG, RightBG, ProfilePic, UserProfilePic, profilePicEnlarged, transparentOverLay;
  Ref<Object> UserName, UserChips, UserChipsLeft, LevelIcon, achievementIcon, goAchievement, scrollView;
  Ref<Object> TableStats, HandsWon, ChipsWon, GlobalStatsStatic, TotalHandsWons, MaxChips;
  Ref<Object> CloseButton, GiftsButtons, ChatButton, BlockButton;
  Ref<Text> tableStatsText, gloabalStatsText;
  bool isMe = false;

  void OnLeftBGTweenFinished();

 protected:
  void onEnable() override;
  void onStart() override;

 private:
  Sequence slideBackground(Ref<Object> half, float side, float alpha);
  Sequence slideStats(Ref<Object> title, Ref<Object> first, Ref<Object> second, float side);
  Sequence rest();  // only waits
  void setColours();
};

UserProfile& buildUserProfile(Object& parent);  // hidden

}  // namespace carrom
