#pragma once

#include "base/Missing.h"
#include "ui/Script.h"

namespace carrom {

enum class GameStatusEnum { GAME_READY, GAME_RUNNING, GAME_ENDED, GAME_PAUSE, GAME_RESUME };

// The rules of one play with pieces of its own, as the board sees them.
class LevelMode {
 public:
  virtual ~LevelMode() = default;

  std::vector<Ref<Object>> Goatie;  // the pieces
  std::vector<int> carromenPotted;  // their numbers
  int countOfLastShotCarromenPotted = 0;

  // A piece, which isn't the striker, fell through a pocket.
  virtual void SetCarrommentPotted(Object& piece, vec3 /*position*/) {
    carromenPotted.push_back(std::stoi(piece.name));
  }
};

// Drives a play against the board alone: a campaign level or a tourney. The board steps it each frame, and
// lets the striker be moved only while it is running.
class LevelManager : public Component {
 public:
  bool isStartCalled = false;
  GameStatusEnum gameStatus = GameStatusEnum::GAME_READY;

  virtual Handle<LevelMode> mode() const { return {}; }
  virtual void m_Update() {}
  void resetCarrommenAfterTurn() {}  // stops all pieces
  void changeGameStatus(GameStatusEnum state) { gameStatus = state; }

 protected:
  void onStart() override { isStartCalled = true; }
};

}  // namespace carrom
