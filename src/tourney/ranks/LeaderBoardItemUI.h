#pragma once

#include "records/Friend.h"
#include "records/PlayerRecords.h"
#include "tourney/TourneyParts.h"

namespace carrom {

class LeaderBoardScreenUI;

inline ImageSource rankedPicture(const LeaderboardItemInfo& entry) {
  return ImageSource::named(entry.Name(), entry.Hash);
}

// A row of any leaderboard: of the friends, of all players, or of an event.
class LeaderBoardItemUI : public Component, public KeptPictures<LeaderboardItemInfo, rankedPicture> {
 public:
  using Words = const std::string&;

  static constexpr std::size_t NUM_OF_CHAR_IN_NAME = 18;

  // Set with the layout; a row has only those of its kind.
  Ref<Text> nameText, chipsText, gemsText, levelText, score;
  Ref<Text> Rank;            // its parent is the badge
  Ref<Picture> picTexture;   // children 1 and 2 of its parent say that the player is online, or offline
  Ref<Picture> texture2D;    // the face in a row of an event
  Ref<Picture> highlighted;  // the ground of the user's own row

  Ref<LeaderBoardScreenUI> screen;
  Handle<Friend> MyInfo;
  std::string Jid, _fbId, xpText;
  std::string TableId;  // where the player sits, once that was asked for
  int itemRank = 0;     // the place that decides on the badge
  bool isExpanded = false, _isActive = false;

  void SetMayData(const LeaderboardItemInfo& entry, LeaderBoardScreenUI& owner, int place,
                  Handle<Friend> player);
  void setEventData(const LeaderboardItemInfo& entry);
  void setMyEventData(const LeaderboardItemInfo& entry) { setEventData(entry); }

  void setUserName(Words name);
  void setUserChips(Words chips);
  void setUserLevel(Words level) { levelText->text = level; }
  void setUserXp(Words xp) { xpText = xp; }
  void setUserOnline(bool isOnline);  // only a friend has a marker

  void OnClick();  // the player's card takes the place of the list
  void onClick();
  void onInfoBtnClick();  // asks where a friend who is online plays

  // --- What no flow reaches

  static constexpr const char *GO_USER_NAME = "Name", *GO_USER_IMAGE = "LeaderbaordUserImage",
                              *GO_USER_CHIPS = "Item/Chips", *GO_USER_PLAYING_STATUS = "Item/Playing_Status",
                              *GO_USER_ONLINE_STATUS = "Item/Status_Online",
                              *GO_USER_SHADOW = "Item/UserShadow", *GO_CHIPS_ICON = "Item/ChipsIcon",
                              *GO_RANK_ICON = "Item/RankIcon", *GO_LEVEL = "Level",
                              *GO_BTN_JOIN = "Item/Btn_Join", *GO_BTN_INFO = "Item/Btn_Info",
                              *GO_BTN_CHAT = "Item/Btn_Chat";

  void onJoinBtnClick();  // leaves the current table for that of the player
  void onChatBtnClick() {}
  void setUserGems(Words gems);
  void setUserPlayingStatus(Words) {}
  void setActiveUserPlayingStatus(bool) {}
  void setActiveUserPlayingStatusBg(bool) {}
  void setActiveJoinBtn(bool) {}
  void setActiveInfoBtn(bool) {}
  void setActiveChatBtn(bool) {}
  void setActiveRankIcon(bool) {}
  void setUserImage() {}
  void startChipsIconAnim() {}
  void UpdateAnchor() {}
  void UpdateAnchorOfChild() {}
  void updateBgOnPressed() {}
  void onVisible() {}
  void onInvisible() {}

 protected:
  void onCreate() override;

 private:
  void showPlayer(const LeaderboardItemInfo& entry, int place);
  void showMarker(bool isOnline);
};

}  // namespace carrom
