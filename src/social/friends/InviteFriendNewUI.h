#pragma once

#include <map>
#include <set>

#include "records/FriendStore.h"
#include "social/friends/InviteFrienItemUI.h"

namespace carrom {

// Friends of the social account, each by the keys of `LoginActivity`.
using SocialFriends = std::vector<std::map<std::string, std::string>>;

// Those of the core's store who can be challenged: neither the user, nor known from a ranking only.
Handles<Friend> challengeableFriends();
Handles<Friend> friendsOf(const SocialFriends& entries);  // they have no address

// The friends screen: those who play, online ones first, to be challenged; on a second tab, which is offered
// when there are any, those who don't. It fills once the login's leaderboard request has been answered, and
// follows who comes and goes. A few rows serve any number of friends.
class InviteFriendNewUI : public Component {
 public:
  enum class ScreenState { CHALLENGE_FRIEND, INVITE_FRIEND };
  static constexpr int itemHeight = ExpandingRow::kPitch;

  static inline Ref<InviteFriendNewUI> m_InviteFriendNewUI;
  static inline Ref<InviteFrienItemUI> lastClicked;  // the open row
  static inline SocialFriends NotPlayingfriend;

  InviteFriendNewUI() { m_InviteFriendNewUI = this; }

  // Set with the layout.
  Ref<Object> root, listParent, Bottom, BackButton;
  Ref<Object> SelectedChalengeFriend, UnSelectedChalengeFriend, SelectedInviteFriend, UnSelectedInviteFriend;
  Ref<Object> noPlayerNotice, waiting;
  Ref<ScrollView> scrollRect;
  Ref<Picture> scrollbarImage, ThumbImage;
  Ref<TextInput> input;
  Ref<Text> NoPlayerFoundText, SelectedButtonText;
  Event<> tabShown;

  ScreenState MyState = ScreenState::CHALLENGE_FRIEND;
  Handles<Friend> allFriends;                      // of the tab
  Handles<Friend> currentFriendList;               // those that are listed, in their order
  std::vector<Ref<InviteFrienItemUI>> buttonList;  // friend i stands in row i modulo their number
  std::vector<std::string> inviteFriendList;       // the ids that are ticked

  void Initialized();
  void ResetUIOnEnable(bool isReInitialized);
  void OnLeaderBoardSuccess() { ResetUIOnEnable(true); }
  void ClearLists();  // at a logout; it waits for the next list

  void OnNewFriendOnline(const Handle<Friend>& player) { setOnlineStatus(player->FriendId()); }
  void setOnlineStatus(const std::string& id);
  void updateCurrentPic(const std::string& id, Handle<Texture> picSprite);
  static std::string TextFormatter(const std::string& text);

  void onMove();
  void OnInputChange();
  void reOrderList();
  void EnableScrolling() { scrollRect->usable = true; }
  void DisableScrolling();

  // That row, or none, becomes the open one, and those below it slide out of its way.
  void makeRoomFor(Ref<InviteFrienItemUI> row);
  // The rows between the open one and the height of the one before.
  void increseInbetweenItemHeight(float prevIndex);
  void decreseInbetweenItemHeight(float prevIndex);

  void OnChallengeFriendClicked() { chooseTab(ScreenState::CHALLENGE_FRIEND); }
  void OnInviteFriendClicked() { chooseTab(ScreenState::INVITE_FRIEND); }
  void OnSelectAllClicked();
  void OnSendInviteToFriendsClicked();  // unticks all
  void OnSendClicked() {}
  void onBackPressed();

  // --- Not reached by any flow

  // A table with the friend of the open row, without the bet screen.
  void OnBlackWhiteClicked();
  void OnFreeStyleClicked();
  const Handles<Friend>& returnAllFriends() const { return allFriends; }
  void updateCurrentPicNewMethod(const std::string& id, int index);
  static void resetTweenPosition(TweenPosition& tween);
  void MakinRootActive() { root->setActive(true); }
  Sequence Delay();
  void DestroyAll();
  void onCommonFriendClicked() {}
  void onCommonFriendClickedPlayReverse() {}
  void onCommonFriendClickedPlayImmediateReverse() {}
  void OnRelease() { isReleased = true; }

 protected:
  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onPhysicsStep() override;
  void onDisable() override;

 private:
  void chooseTab(ScreenState tab);
  void InitializeTable();
  void InitializeCurrentTable();
  void followStore();
  void stopFinding();
  void sayIfEmpty();
  void checkArray(const Handles<Friend>& toCheckList);
  void tickAll(bool ticked);

  int listed() const { return static_cast<int>(currentFriendList.size()); }
  int rowCount() const { return static_cast<int>(buttonList.size()); }
  InviteFrienItemUI& rowFor(int index) const;
  Ref<InviteFrienItemUI> rowOf(const std::string& id) const;
  float heightInView(int index) const;  // of its upper edge, without an open row
  void fillRow(int index);
  void closeOpenRow();
  void fitContent();
  void scrollUp();
  void scrollDown();
  void showScrollBar();
  Sequence revealOpenRow();

  void updatePlayerPicScrolling(InviteFrienItemUI& item, int index);
  void loadNextPicture();
  void restartPictures();
  Sequence downloadFbPic(std::string url, Handle<Friend> m_Friend, int size);
  Sequence backTween2(Ref<Object> obj);
  Sequence reorderListOnStart();

  Handles<Friend> removeList;
  FriendStore notPlayingFriendStore;
  int lowerIndex = 0;                      // of the first friend below the rows
  float upperLimit = 0, lowerLimit = 0;    // rows beyond them go to the other end
  float scrolled_ = 0;                     // at the last move
  std::size_t currentPicCount = 0;         // the next of `allFriends` to get a picture
  std::set<std::string> askedForPicture_;  // since the screen was filled
  bool isPicDownlaoding = false, IsAllSelected = false, isReleased = false;
  bool isInitialized = false, isStartCalled = false;
  bool finding_ = false;  // the alert is this screen's
  Subscriptions news_;
};

void buildFriendsScreen(Object& panel);

}  // namespace carrom
