#pragma once

#include "social/SlotList.h"
#include "social/friends/FriendRow.h"

namespace carrom {

// A row of the screen below.
class NearbyButton : public FriendRow {
 public:
  Handle<Friend> Data;
  int Index = 0;

  void SetFriendData(Handle<Friend> player) { Data = std::move(player); }
  void RefreshMyData(Handle<Friend> player);
  const Handle<Friend>& ReturnMyData() const { return Data; }
  void SetIndex(int index) { moveToSlot(Index = index); }

  void OnBlackAndWhiteClicked();
  void OnFreeStyleClicked();
  void OnPotTheQueenClicked();

 protected:
  void onCreate() override { findWidgets(object()); }
  void onEnable() override { show(*Data); }
  void onDisable() override { object().setActive(false); }
};

// The players close by who have this screen open too, to be challenged. The player can be found only while it
// is shown, and each visit begins with an empty list.
class NearbyScreen : public SlotList {
 public:
  // Set with the layout.
  Ref<Object> BackButton;
  Ref<Object> NotifyScreen;  // its "Text" tells how the search goes
  Ref<Object> searching;     // moves while somebody may yet be found
  Ref<TextInput> input;

  Handles<Friend> allFriends, currentFriendList, removeList;
  int FriendsCount = 0;

  void OnBackPressed();
  void SwitchOfNearby();
  void OnNearByPublishSuccess();
  void OnNearByPublishFailed();
  void OnNearByFriendFound();
  void OnNearByFriendLost(const Handle<Friend>& player);
  void updatePic(const Handle<Friend>& player);  // the rows stay, as a finger may be on one
  void OnLeaderBoardSuccess() {}

  // No flow reaches these: they change the list without building it anew.
  void OnFriendFound(const Handle<Friend>& player);
  void OnFriendLost(const Handle<Friend>& player);

 protected:
  void onEnable() override;
  void onFrame() override;
  void onDisable() override;

 private:
  void publish();
  void startOver(const char* status);
  void showStatus(const std::string& text);  // an empty one hides it
  void rebuild();
  void InitializeTable();
  void InstantiateListElements();
  void addPlayer(const Handle<Friend>& player, float first);
  void fitContent();

  bool nameless_ = false;  // the user was, when last published
  Subscriptions news_;
};

void buildNearbyScreen(Object& panel);

}  // namespace carrom
