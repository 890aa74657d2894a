#pragma once

#include <array>
#include <deque>

#include "match/MatchRecords.h"
#include "records/Friend.h"
#include "scene/hud/PlayerPanel.h"

namespace engine {
class SoundSource;
}

namespace carrom {

class InGameUIGoverner;

// What stands around the board of a match: both players with their scores and turn timers, and the chat. It
// builds its panels whenever it is enabled, and leaves nothing of them behind. While an opponent is being
// looked for there is only my panel.
class MultiPLayerIngameUIGovernor : public Component {
 public:
  static inline Ref<MultiPLayerIngameUIGovernor> m_MultiPLayerIngameUIGovernor;

  static inline std::array<int, 2> lastScores{};  // mine and the opponent's; they outlast the match

  MultiPLayerIngameUIGovernor() { m_MultiPLayerIngameUIGovernor = this; }

  // Of the common elements, from its first enabling on.
  Ref<Object> TopLayerObj, winOverlay, ChatButton, ChatOffButton, ChatSCreen, ProfileScreen;
  Ref<Object> IngameFriendInvitesScreenGameObj, InviteButton;
  Ref<engine::SoundSource> warning;  // that my time runs out

  void SetModeName(const std::string& name);
  void SetOpponetScoreBoard(bool Set);  // with two people on one device the slider decides

  // What is left of a turn, from 1 to 0; 1.1 while it isn't that player's.
  void SetMyTimer(float val);
  void SetOppTimer(float val) { theirs_.showTime(val); }

  // Points in free style, else potted pieces.
  void MyScoreUpdate(bool IsFreestyle, int Score) { showScore(mine_, IsFreestyle, Score); }
  void OppScoreUpdate(bool IsFreestyle, int Score) { showScore(theirs_, IsFreestyle, Score); }

  // The match is decided, and its winner not yet known.
  void ActieWinOverlLay() { show(winOverlay, true); }
  void deActieWinOverlLay() { show(winOverlay, false); }

  // Covers the board while the connection is lost.
  void OnConnectionLost(bool SetTopLayer, const std::string& Text);

  // --- Chat

  void addChat(const GameMessageStruct& MsgStrct);  // from the opponent; dropped while the chat is off
  void createChatMessage(const std::string& msg);   // from me
  void keepChat(const GameMessageStruct& line) { ChatList.push_back(line); }
  const std::vector<GameMessageStruct>& GetChatList() const { return ChatList; }
  void SetChatMessageCount(int Data) { ChatMessageCount = Data; }  // kept for the chat screen
  int ReturnChatMessageCount() const { return ChatMessageCount; }
  Ref<Object> ReturnChatScreen() const { return ChatSCreen; }
  void ResetChatButtonTextGameObj(bool Val_);  // the preview on the chat button
  void OnChatButtonClciked();
  void OnCrossChatClicked();
  void SetChatButton();
  void OnChatBlockSuccess();

  // --- Other screens above the board

  void OnMyProfileBtnClick() { showProfile(false); }
  void OnOppProfileBtnClick() { showProfile(true); }
  void OnCrossprofileClicked() { show(ProfileScreen, false); }
  void OnInviteScreenClicked() {
    show(IngameFriendInvitesScreenGameObj, !IngameFriendInvitesScreenGameObj->activeSelf());
  }
  void CloseFriendInviteScreen() { show(IngameFriendInvitesScreenGameObj, false); }

  // No flow reaches these: lines that the chat button shows as its preview, ten seconds each.
  std::deque<std::string> MessagesOpp;
  Sequence ShowMessage();

  // Single steps of the above, for a panel that somebody else fills.
  void MyFreestyleScoreUpdate(const std::string& Val);
  void OppFreestyleScoreUpdate(const std::string& Val);
  void OnMyBlackAndWhiteUpdate(int NoOfPottedCarromen) { MyScoreUpdate(false, NoOfPottedCarromen); }
  void OnOpponentBlackAndWhiteUpdate(int NoOfPottedCarromen) { OppScoreUpdate(false, NoOfPottedCarromen); }
  static void ResizeBaseImageHeight(float HeightOfBaseImage, Object& panel);
  static void PutElements(Object& panel);
  static Sequence destroyMessage(Ref<Object> bubble);
  static void RepositionUI();

 protected:
  void onCreate() override;
  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override;

 private:
  static void show(const Ref<Object>& object, bool shown) {
    if (object) object->setActive(shown);
  }
  void GetRefs();
  void SetForMultiplayer();
  void StartProcess();
  Sequence WaitForInstances();
  void SetInGameGovernerInsance();
  void ActivatePanels();
  void SetForSearchingForOpp();
  void SetMyLeftScorePanel();
  void SetOppPanel();
  void GetOpp();  // tells the core who sits opposite, and asks for their picture
  void SetCarromenTypeForOppAndMe();
  void HandleUpdateUserInMainApplicationRecieved();
  void showMyChips();
  void HandleOnOpponentImageDownloadedSuccess() { start(GetOppPic()); }
  Sequence GetMyImage();
  Sequence GetOppPic();
  void showScore(PlayerPanel& player, bool isFreestyle, int score);
  void showTurn();
  void showInvitations();
  void showProfile(bool ofOpponent);

  Ref<InGameUIGoverner> StaticRefrenceInGameGoverner;
  PlayerPanel mine_, theirs_;
  Subscriptions whileShown_;
  std::vector<GameMessageStruct> ChatList;  // of this match, the oldest first
  int ChatMessageCount = 0;
  bool areChipsDue_ = false;
};

}  // namespace carrom
