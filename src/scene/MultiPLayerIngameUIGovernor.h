#pragma once

#include "app/Script.h"
#include "match/MatchRecords.h"

namespace carrom {

// What stands around the board of a match: both players with their scores and turn timers, and the chat.
class MultiPLayerIngameUIGovernor : public Component {
 public:
  static inline Ref<MultiPLayerIngameUIGovernor> m_MultiPLayerIngameUIGovernor;

  MultiPLayerIngameUIGovernor() { m_MultiPLayerIngameUIGovernor = this; }

  // What is left of a turn, from 1 to 0; 1.1 while it isn't that player's.
  void SetMyTimer(float /*left*/) {}
  void SetOppTimer(float /*left*/) {}

  Ref<Object> ProfileScreen;
  void OnCrossprofileClicked() {}
  void SetOpponetScoreBoard(bool /*isOpponentsTurn*/) {}
  void MyScoreUpdate(bool /*isFreeStyle*/, int /*score*/) {}
  void OppScoreUpdate(bool /*isFreeStyle*/, int /*score*/) {}

  void ActieWinOverlLay() {}
  void deActieWinOverlLay() {}
  void OnConnectionLost(bool /*lost*/, const std::string& /*text*/) {}
  void OnChatBlockSuccess() {}
  Ref<Object> ReturnChatScreen() const { return {}; }
  void addChat(const GameMessageStruct& /*line*/) {}
};

}  // namespace carrom
