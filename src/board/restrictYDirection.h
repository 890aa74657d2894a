#pragma once

#include "board/CarromBoardScript.h"

namespace carrom {

// On each piece and on the striker: keeps it on the board while a shot runs, notices when it fell through a
// pocket, and takes it away then. It makes the sounds of its touches, and has the first touch of a shot lead
// where the aim lines said.
class restrictYDirection : public Component {
 public:
  enum { kWhite, kBlack, kRed };
  // Pieces that each side has pocketed, the near one first: in the whole game, and in the running turn.
  static inline int potted[2][3] = {}, pottedThisTurn[2][3] = {};
  static inline int& playerOneWhiteCount = potted[0][kWhite];
  static inline int& playerOneBlackCount = potted[0][kBlack];
  static inline int& playerOneQueen = potted[0][kRed];
  static inline int& playerTwoWhiteCount = potted[1][kWhite];
  static inline int& playerTwoBlackCount = potted[1][kBlack];
  static inline int& playerTwoQueen = potted[1][kRed];
  static inline int& tempPlayerOneWhiteCount = pottedThisTurn[0][kWhite];
  static inline int& tempPlayerOneBlackCount = pottedThisTurn[0][kBlack];
  static inline int& tempPlayerTwoWhiteCount = pottedThisTurn[1][kWhite];
  static inline int& tempPlayerTwoBlackCount = pottedThisTurn[1][kBlack];
  static inline int& tempPlayerOneQueenCount = pottedThisTurn[0][kRed];
  static inline int& tempPlayerTwoQueenCount = pottedThisTurn[1][kRed];
  static inline int tempPlayerOneQueen = 0, tempPlayerTwoQueen = 0;
  static void ReInitializeScore();

  // From a pocket's trigger: the piece came in slowly enough to fall, and falls a little more.
  void holeDetected() { isHoleDetected_ = true; }
  void setCarrommenFall();
  void takeOutOfHole();  // it lies on the board again, with its shadow
  // It falls in the opponent's shot, and has been counted: all that is left is to hide it under the net.
  void sink() { isSinking_ = true; }

  // In the opponent's shot it has met the frame or a piece; no physics tells of that.
  void playReplayedTouch(bool frame, float speed) const;

  Event<> OnCarromenPotted;
  void FireOnCarromenPotted() { OnCarromenPotted(); }

 protected:
  void onCreate() override;
  void onEnable() override;
  void onFrame() override;
  void onContactBegin(const Contact& contact) override;
  void onContactEnd(const Contact& contact) override;

 private:
  CarromBoardScript& board() const;
  handScript& hand() const;
  bool isStriker() const;
  void followWithShadow();
  void UpdateCheck();
  void reportPotted();
  void judgePotted();
  void remove();
  void onCollisionExitFromCarrommen(const Contact& contact);
  void onCollisionExitFromBoundary();
  void playSoundOnCollisionExit(const Contact& contact) const;
  void play(const std::string& sound, float volume = 1) const;
  void play(const std::string& sound, const Contact& contact) const;

  Ref<GameManager> gameManagerScript_;
  Ref<Body> body_;
  Ref<Object> shadow_;
  bool isHoleDetected_ = false;
  bool isSinking_ = false;
};

}  // namespace carrom
