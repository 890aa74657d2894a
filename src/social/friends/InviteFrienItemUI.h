#pragma once

#include "records/Friend.h"
#include "social/friends/ExpandingRow.h"

namespace carrom {

class InviteFriendNewUI;

// A row of the friends screen, which shows another friend whenever it has scrolled out of sight. Its first
// child is its look on the challenge tab, the second that on the invite tab.
class InviteFrienItemUI : public ExpandingRow {
 public:
  static inline bool isAlreadyClicked = false;

  // Set with the layout.
  Ref<InviteFriendNewUI> inviteScreen;
  Ref<Text> name, level, chips, NotPlayingFriendName;
  Ref<Picture> NotPlayingFriendImage, onlineImage, offlineImage;
  Ref<Object> levelParent, ToggleItem, selectionPanel;

  Handle<Friend> MyData;  // none while the row is hidden
  std::string friendID, m_friendJID;

  void SetMyData(const Handle<Friend>& Data_);
  Picture& face() const { return isCommon ? *FriendPic : *NotPlayingFriendImage; }
  void setOnline(bool isOnline_);
  bool getOnline() const { return isOnline; }
  // From its place to that below an open row.
  TweenPosition& slide() const { return *object().get<TweenPosition>(); }

  void onClick();
  void OnBlackAndWhiteClicked();
  void OnFreestyleClicked();
  void OnPtTheQueenClicked();

  // --- Not reached by any flow: the check box, and a panel of the rules that slides over the row

  void Select(bool sel);
  void OnCheckClicked();
  void onClickChallenegBtn();
  void OnCrossBtnClick();
  void playTweenImmediateReverse() {}

 private:
  Sequence backTween2(Ref<Object> panel);
  Sequence backTween();

  bool isOnline = false;
};

}  // namespace carrom
