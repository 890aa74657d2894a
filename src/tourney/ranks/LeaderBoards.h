#pragma once

#include <map>

#include "shell/profile/OpponentProfile.h"
#include "tourney/ranks/LeaderBoardItemUI.h"
#include "ui/RowList.h"

// The leaderboards. They listen and have rows only while they are shown; each answer replaces the rows.
namespace carrom {

using LeaderRowTemplate = LeaderBoardItemUI& (*)(Object& row);

// Who has the most chips, among the friends or among all; it opens with the friends. Among all the user has a
// row at the top when the service doesn't list them.
class LeaderBoardScreenUI : public Component {
 public:
  enum class LeaderBoardType { LOCAL, GLOBAL };

  // Set with the layout.
  LeaderRowTemplate rowTemplate = nullptr;
  Ref<RowList> scrollrect;
  Ref<Object> UnSelectedButtonFriendList, UnSelectedButtonGlobalList, BackButton, FBConnectObj;
  Ref<Text> CurrentPanelTextGameObj;
  Ref<OpponentProfile> opponentProfile;

  LeaderBoardType Type_ = LeaderBoardType::LOCAL;
  std::map<std::string, Ref<LeaderBoardItemUI>> listItems;  // by address; who is listed twice has one row
  std::vector<Ref<LeaderBoardItemUI>> itemList;             // the same, from the top
  int achievementCount = 0;                                 // rows
  bool AnimatePanel_ = true;
  bool IsTweenFinished = true;  // false locks the tabs, from a switch until its rows have slid in

  void SwitchToLeaderBoardFriendList() { switchTo(LeaderBoardType::LOCAL); }
  void SwitchToLeaderBoardGlobalList() { switchTo(LeaderBoardType::GLOBAL); }
  void onClickChallangeButton();
  void OnFBLoginButtonClicked();

  void OnLeaderBoardSuccess(const LeaderboardItemInfoList& friends, const LeaderboardItemInfoList& global);
  void OnLeaderBoardPlayerInfoRetrieved(const PlayerTableInfo& info);
  void OnNewFriendOnline(const Handle<Friend>& player);  // or offline
  void OnPropertyChanged(const LeaderboardItemInfo& entry, std::string_view name);
  void OnTweenFinished() { IsTweenFinished = true; }
  void destroy();  // the rows

  // --- Not reached by any flow

  Ref<Object> lastClicked;
  bool isPicDownlaoding = false;
  int currentPicCount = 0;

  const auto& getItemsList() const { return listItems; }
  LeaderBoardType ReturnLeaderBoardLype() const { return Type_; }
  void Scrolling() {}
  Sequence DelayBeforeMakingEleTrue();

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  void switchTo(LeaderBoardType tab);
  void showTab();
  void request();
  void giveUp();
  LeaderBoardItemUI& addRow(const LeaderboardItemInfo& entry, int place);
  void addOwnRow();
  void AnimatePanel();
  Sequence DelayIsTweenFinished();

  Subscriptions listening_;
  bool awaited_ = false;
};

// The players of one event in the service's order, with the user's own result apart. It is a screen, and a
// panel over the board.
class EventLeaderBoard : public Component {
 public:
  LeaderRowTemplate rowTemplate = nullptr;
  Ref<RowList> scrollrect;  // it says itself when nobody has played
  Ref<Text> pointText, line;
  Ref<LeaderBoardItemUI> myData;
  Ref<Object> msg;                                // in its place for who hasn't played
  Handle<Tourney> tourneyData = make<Tourney>();  // unused, as is the next
  bool isMe = false;

  void OnEventLeaderBoardSuccess(const LeaderboardItemInfoList& rows, const std::string& myRank,
                                 const std::string& eventId, const std::string& mode);

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  void clear();
  Subscription listening_;
};

class LeaderBoardScript : public Component {
 public:
  void OnBackPressed();
};

void buildLeaderBoard(Object& page);
void buildEventLeaderBoard(Object& page);  // without a way out
void buildEventLeaderBoardScreen(Object& screen);

}  // namespace carrom
