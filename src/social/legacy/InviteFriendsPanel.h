// The game lists friends in `InviteFriendNewUI` today.
#pragma once

#include "social/SlotList.h"
#include "social/friends/FriendRow.h"
#include "social/friends/InviteFriendNewUI.h"

namespace carrom {

// A row of the panel below. It keeps one of its two layouts: with challenge buttons for a friend who plays,
// with a switch for any other.
class FriendItem : public FriendRow {
 public:
  Ref<Object> Type1, Type2;  // set with the layout
  Ref<Object> ToggleObject;
  Handle<Friend> MyData;
  int index = 0;
  bool isStartCalled = false;

  void SetFriendData(Handle<Friend> Data) { MyData = std::move(Data); }  // before it is first shown
  void SetIndex(int index_) { moveToSlot(index = index_); }
  void Select(bool sel);
  void StartProcess() { show(*MyData); }
  void OnBlackAndWhiteClicked();
  void OnFreeStyleClicked();

 protected:
  void onCreate() override;
};

// An older list of friends, which no flow shows: a row for each, two tabs, and a search for how names begin.
class InviteFriendsPanel : public SlotList {
 public:
  using ScreenState = InviteFriendNewUI::ScreenState;

  static inline SocialFriends& NotPlayingfriend = InviteFriendNewUI::NotPlayingfriend;

  // Set with the layout.
  Ref<TextInput> input;
  Ref<Object> BottomPanel, selectAllButton;
  Ref<Object> SelectedChalengeFriend, SelectedInviteFriend, UnSelectedInviteFriend, UnSelectedChalengeFriend;

  Handles<Friend> currentFriendList;
  ScreenState MyState = ScreenState::CHALLENGE_FRIEND;
  bool InsideWhile = false;  // all rows come back when the search text is gone
  bool IsSelected = false, isInitialized = false;

  void OnChallengeFriendClicked() { chooseTab(ScreenState::CHALLENGE_FRIEND); }
  void OnInviteFriendClicked() { chooseTab(ScreenState::INVITE_FRIEND); }
  void OnInputChange();
  void OnSearchButtonClicked();
  void OnSelectAllClicked();
  void OnSendClicked() {}
  void OnBackButtonClicked();
  void setOnlineStatus(const std::string& /*id*/) {}

 protected:
  void onStart() override;
  void onEnable() override;
  void onDisable() override { DestroyItems(); }

 private:
  void chooseTab(ScreenState tab);
  void StartProcess();
  void ListPlayingFriends() { currentFriendList = challengeableFriends(); }
  void ListNotPLayingFriends() { currentFriendList = friendsOf(NotPlayingfriend); }
  void InstantiateListElements();
  void DestroyItems();
  void select(bool all);
  void showNamesThatBegin(const std::string& text);
  Sequence RefreshPanel();
  Sequence CheckForInputText();
};

InviteFriendsPanel& buildInviteFriendsPanel(Object& parent);

}  // namespace carrom
