#pragma once

#include <array>

#include "app/Script.h"
#include "match/MatchRecords.h"
#include "records/Friend.h"

namespace engine {
class Picture;
class SoundSource;
class Text;
class Texture;
}  // namespace engine

namespace carrom {

enum class BlackOrWhite { NONE, BLACK, WHITE };

// One player beside the board: the picture in the ring of the turn's time, name, score, chips and level. What
// a kind of game doesn't show is none.
struct PlayerPanel {
  Ref<Object> object;
  Ref<engine::Picture> picture, ring;
  Ref<engine::Text> name, target, chips, level;
  std::vector<Ref<Object>> pieces;  // ten places for potted ones; the last is the queen's
  BlackOrWhite colour = BlackOrWhite::NONE;
};

// What stands around the board of a match: both players with their scores and turn timers, and the chat.
class MultiPLayerIngameUIGovernor : public Component {
 public:
  static inline Ref<MultiPLayerIngameUIGovernor> m_MultiPLayerIngameUIGovernor;

  static inline std::array<int, 2> lastScores{};  // mine and the opponent's; they outlast the match

  MultiPLayerIngameUIGovernor() { m_MultiPLayerIngameUIGovernor = this; }

  // Set with the layout.
  Ref<Object> TopLayerObj, winOverlay, ChatButton, ChatOffButton, ChatSCreen;
  Ref<Object> IngameFriendInvitesScreenGameObj;
  Ref<engine::SoundSource> warning;  // that my time runs out

  // What is left of a turn, from 1 to 0; 1.1 while it isn't that player's.
  void SetMyTimer(float left);
  void SetOppTimer(float left) { showTime(theirs_, left); }
  void SetOpponetScoreBoard(bool isOpponentsTurn);  // with two people on one device the slider decides

  void MyScoreUpdate(bool isFreeStyle, int score) { showScore(mine_, isFreeStyle, score); }
  void OppScoreUpdate(bool isFreeStyle, int score) { showScore(theirs_, isFreeStyle, score); }

  // The match is decided, and its winner not yet known.
  void ActieWinOverlLay() { winOverlay->setActive(true); }
  void deActieWinOverlLay() { winOverlay->setActive(false); }

  // Covers the board while the connection is lost.
  void OnConnectionLost(bool lost, const std::string& text);

  // --- Chat

  void addChat(const GameMessageStruct& line);  // from the opponent
  void createChatMessage(const std::string& text);
  const std::vector<GameMessageStruct>& GetChatList() const { return ChatList_; }
  Ref<Object> ReturnChatScreen() const { return ChatSCreen; }
  void OnChatButtonClciked();
  void OnCrossChatClicked();
  void SetChatButton();
  void OnChatBlockSuccess() { SetChatButton(); }

  // --- Other screens above the board

  Ref<Object> ProfileScreen;  // what the table knows of a player; none while it isn't shown
  void OnMyProfileBtnClick() { showProfile(1); }
  void OnOppProfileBtnClick() { showProfile(2); }
  void OnCrossprofileClicked() { ProfileScreen->destroy(); }
  void OnInviteScreenClicked() {
    IngameFriendInvitesScreenGameObj->setActive(!IngameFriendInvitesScreenGameObj->activeSelf());
  }
  void CloseFriendInviteScreen() { IngameFriendInvitesScreenGameObj->setActive(false); }

 protected:
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void showMatch();
  void showPlayers();
  void showPictures();
  void showScore(PlayerPanel& player, bool isFreeStyle, int score);
  void showTime(PlayerPanel& player, float left);
  void showBubble(const std::string& text);
  Sequence endBubble();
  void showProfile(int seat);

  PlayerPanel mine_, theirs_;
  Ref<Object> bubble_;
  std::vector<GameMessageStruct> ChatList_;  // received in this match, the oldest first
};

}  // namespace carrom
