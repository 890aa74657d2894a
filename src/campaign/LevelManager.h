#pragma once

#include "base/Missing.h"
#include "campaign/PieceSet.h"

// What campaign levels and tourneys have in common: a play against the board alone, with pieces of its own.
namespace carrom {

enum class GameStatusEnum { GAME_READY, GAME_RUNNING, GAME_ENDED, GAME_PAUSE, GAME_RESUME };

// The rules of one such play.
class LevelMode : public PieceSet {
 public:
  virtual ~LevelMode() = default;

  std::vector<int> carromenPotted;  // the numbers of those that count, in the order in which they fell
  int numberOfCarromensPotted = 0;
  int indexOfLastCarromenPotted = -1;  // its number
  int countOfLastShotCarromenPotted = 0;
  // As it was at the last pause; it moves on by itself afterwards.
  Ref<Object> pausedStriker;
  vec3 savedVelocityStriker, savedAngluarVelocityStriker;

  // A piece, which isn't the striker, fell through a pocket.
  virtual void SetCarrommentPotted(Object& piece, vec3 position);
  virtual void OnCarrommenPotted(const std::string& /*carrommenPottedName*/) {}  // once it is listed
  virtual void updateGame() {}                                                   // each frame while it runs
  virtual void OnModeDisable();                                                  // the board is left

  void checkStrikerPotted();             // a striker in a pocket undoes the shot
  virtual void resetCarromBoardState();  // all is as the manager has stored it before the shot
  std::string takenBack;                 // why something of the running shot doesn't count, if so

  // A pause stops the time, and with it all that moves.
  void OnPauseStriker();
  void OnPauseGame(int /*goatieIndex*/) { setTimeScale(0); }
  void OnResumeStriker() {}
  void OnResumeGame(int /*goatieIndex*/) { setTimeScale(1); }

 protected:
  // Gives the player the striker, with so long a line for the struck piece.
  static void readyStriker(float aimLine);
  bool isPotted(int number) const;
  void uncount(int number);
  static constexpr const char* kFoul = "You Commited foul";
  void takeBack(const char* why);  // the first reason stays
};

// Drives such a play. The board steps it each frame, and lets the striker be moved only while it is running.
// Its object is active while the play is on the board.
class LevelManager : public Component {
 public:
  Ref<Object> RigidBodyParent, striker, carrommenParent;  // set with the scene; the last has a match's pieces

  bool isStartCalled = false;
  GameStatusEnum gameStatus = GameStatusEnum::GAME_READY;
  GameStatusEnum prevGameStatus = GameStatusEnum::GAME_READY;
  PieceSet::Positions positonsOfCarromen;  // before the running shot

  virtual Handle<LevelMode> mode() const { return {}; }
  void m_Update();
  // GAME_RESUME is never kept: it asks for the status before, unless that was a pause.
  void changeGameStatus(GameStatusEnum state);
  void storeCarromensPositon();
  void resetCarrommenAfterTurn();  // stops all pieces
  void tellWhatWasTakenBack();     // behind a shot, in one line; nothing once the play has ended

 protected:
  void clearBoard();  // for a new play: nothing is left of a match, or of the play before

  void onStart() override { isStartCalled = true; }
  void onEnable() override;
  void onDisable() override;
};

}  // namespace carrom
