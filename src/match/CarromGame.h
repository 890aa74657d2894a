#pragma once

#include <deque>
#include <map>

#include "match/CarromPlayer.h"

namespace carrom {

// The table at which the user plays, from its first information until it is left or closed. Seat 1 is mine,
// seat 2 the opponent's.
class CarromGame {
 public:
  static inline CarromGame* m_Instance = nullptr;
  static CarromGame* getInstance() { return m_Instance; }  // none at no table

  explicit CarromGame(const CarromTableData& tableInfo);
  ~CarromGame();

  std::map<int, Handle<CarromPlayer>> activePlayers;
  std::vector<Handle<CarromPlayer>> watchingPlayers;
  std::string tableId;
  int myIndex = 0;
  std::vector<int> foulCaromman;  // pieces that a foul returned, and the place of each
  std::vector<std::string> foulCarommanPosition;
  float myCarrommenRayLenght = 0;  // of my aim line
  CarromPlayerTurnStruct m_currentPlayerTurnInfo;
  std::string carromMensState_;  // the last known board, as trajectories
  ETableState tableState_ = ETableState::eTBLStateWaitForPlayer;
  std::string gameType_;
  std::int64_t betAmount = 0;
  std::string chatErrorMsg, chatBlockMsg;
  bool isOpponentChatAvaialbe = false;
  bool isOpponentChatBlocked = false;
  float CameraAngle = 0;  // my side of the board: 0 is the near one
  int turnNumber = 0;

  const std::string& getLastState() const { return carromMensState_; }
  void ResetLastState() { carromMensState_.clear(); }
  Handle<CarromPlayer> myPlayer() const { return getPlayerAtIndex(myIndex); }
  Handle<CarromPlayer> getPlayerAtIndex(int key) const;
};

}  // namespace carrom
