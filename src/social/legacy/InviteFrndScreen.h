// The game lists friends in `InviteFriendNewUI` today.
#pragma once

#include "records/Friend.h"
#include "ui/Theme.h"

namespace carrom {

// A row of the screen below. That of a friend who plays gives way to the tab of the rules when it is tapped.
class InviteFrndsItem : public Component {
 public:
  static inline Ref<Object> lastClicked;  // the row whose place the tab has

  std::string m_friendJID, friendID, m_name;
  bool isGameFriend = false;
  Ref<Object> gameModeSelectionTab;

  void onItemClicked();
  static void closeTab();
};

// An older screen of friends, which no flow shows: those who play above those who don't. Its buttons ask for
// a table at once, without a bet. It fills whenever it is shown.
class InviteFrndScreen : public Component {
 public:
  // Set with the layout.
  std::function<Object&(Object& grid, const Friend& player)> addRow;
  Ref<Object> nguiCamera, playingGrid, notPlayingGrid, midWaySprite, menuUI, matchMakingUI;
  Ref<ScrollView> scrollView;

  Ref<Object> lastGameFriend;

  void updateGrid();
  void OnBlackWhiteClicked() { play("blackandwhite"); }
  void OnFreeStyleClicked() { play("freestyle"); }

 protected:
  void onEnable() override;
  void onFrame() override { placeSecondGrid(); }
  void onDisable() override;

 private:
  void placeSecondGrid();
  void play(const char* word);
};

InviteFrndScreen& buildInviteFrndScreen(Object& parent, Object& menuUI, Object& matchMakingUI);

}  // namespace carrom
