#pragma once

#include <optional>
#include <string>

#include "engine/physics/Physics.h"
#include "ui/Script.h"

namespace carrom {

class CarromBoardScript;
class GameManager;

// On the parent of the pieces: knows the opening formation, sets it out piece by piece or at once, and finds
// free spots for pieces that come back to the board. It is enabled while it sets the pieces out.
class resetCarrommenPosition : public Component {
 public:
  static inline bool isMyTurn = false;  // this device has the first turn

  // Set with the scene: the spots of the formation, each tagged with its colour.
  Ref<GameManager> gameManagerScript;
  Ref<Object> queenPos, innerCircle, outerCircle;

  bool isStartCalled = false;
  bool isCarrommenSet = false;

  void initializeResetCarrommenPositionScript();  // before a game
  void setCarrommenArray();                       // remembers where the pieces come from
  void ResetFirstTime();                          // sets the pieces out anew, then begins the first turn
  void m_Update() { setGameStartPosition(); }
  void syncCarrommenToInitialPos();  // at once

  // Five free spots, the middle in place of missing ones.
  std::vector<std::string> getNextAvailablePosition() const;
  // For a piece that comes back: the spot that the table chose, if it is free, else the first free one.
  vec3 getAvailablePosition(const Body& piece) const;
  static std::optional<vec3> getAvailablePositionServerBasedPos(const Body& piece);
  vec3 getAvailablePositionClientBasedPos(const Body& piece) const;

  // "x,y,z"; what isn't a number reads as 0.
  static std::string vetorToString(vec3 position);
  static vec3 stringToVector3(const std::string& text);

 protected:
  void onStart() override { isStartCalled = true; }

 private:
  struct Spot {
    vec3 position;
    bool outer;
  };
  // Each body but the striker with its spot: the first pieces of a colour lie on the inner circle.
  template <class Action>
  void eachWithSpot(const Action& action) const;
  std::vector<vec3> spots() const;  // the middle, the inner circle, the outer circle
  static bool isFree(vec3 spot, const Body* comer = nullptr);
  void begin();
  void setGameStartPosition();  // one frame of setting out
  void finish();

  std::vector<vec3> startPositions_;  // of the pieces in the body table
  float innerTime_ = 0, outerTime_ = 0;
  bool isFirstTime_ = true;
  bool isAnimationComplete_ = false;
  bool isFirstTurnWaiting_ = false;
  bool wasStrikerShown_ = false;
};

}  // namespace carrom
