#pragma once

#include <map>

#include "board/GotiData.h"
#include "board/ReplayTouches.h"
#include "board/StrikerBehaviorNew.h"
#include "engine/physics/Physics.h"
#include "records/TableRecords.h"

namespace carrom {

class GameManager;
class LevelManager;
class handScript;
class resetCarrommenPosition;
struct RuleSet;

// The board: steps all its scripts in each frame, fires the striker, tells when a shot is over and what it
// did, replays the opponent's shots, and prepares each turn. Only the device whose player shoots lets physics
// move the pieces; the other one follows the samples that it receives.
class CarromBoardScript : public Component {
 public:
  using CarromenState = carrom::CarromenState;

  static inline std::vector<Ref<Body>> rigidBodies;  // white, black, queen, striker
  static inline bool isRejoin = false;               // the next game goes on where a table stands

  // Does something with each body on the table that passes the filter.
  template <class Filter, class Action>
  static void forEachBody(const Filter& filter, const Action& action) {
    for (const auto& body : rigidBodies)
      if (body && filter(*body)) action(*body);
  }
  static bool any(const Body&) { return true; }
  static bool isPiece(const Body& body);  // not the striker

  // Set with the scene.
  Ref<GameManager> gameManagerScript;
  Ref<Object> striker, hand, carrommenParent;
  Ref<Object> viewParent;  // turns the view to the player's side
  // Frames follow the clock, and so does a replay, which shows the bodies between its samples. Else each
  // frame takes a sample.
  bool isPaced = false;

  bool isStartCalled = false;
  StrikerState tempState = StrikerState::NO_STATE;  // the striker's, as this frame began
  bool isSlider = false;                            // the power slider is held
  bool isSideOne = true;  // this device plays the near side, and the white pieces where colours count
  bool isBreak = false;   // the coming shot is the first one
  bool isQueenCover = false;
  bool carrommenStrike = false, boundaryStrike = false;  // what the aim meets first
  bool isCarromPositionReceived = false;                 // the opponent's shot is being replayed
  CarromenState carromenState = CarromenState::NO_STATE;
  std::vector<int> pottedCarromMen;                      // in this shot
  std::map<std::string, vec2> Pot_CarromMen_Dictionary;  // where they fell
  std::map<int, vec2> foulCarrommen;                     // of the opponent's last shot
  float initialPositionY = 0;                            // the striker's height as the game began
  std::int64_t timeDifference = 0;                       // seconds of the running turn
  Ref<handScript> handScriptRef;
  Ref<resetCarrommenPosition> resetCarrommenScript;
  Ref<StrikerBehaviorNew> strikerBehaviorScript;

  void Initialized();               // for a new game
  Ref<LevelManager> level() const;  // of a campaign level or a tourney; none otherwise
  void updateScoreLabel();
  float secondsOfTurn() const;                      // the usual ones where the table tells none
  bool hasBegun() const { return game_.hasBegun; }  // the first turn has been given
  int ReturnMyScore() const { return game_.myScore; }
  int ReturnOppScore() const { return game_.opponentScore; }
  static bool IsRotateCamera();     // the table has its user on the near side
  void letFormationTurn(bool may);  // by touching the pieces

  // A shot.
  void shootStriker(float forceValue);
  bool checkRigidBodyVelocity() const;  // all is at rest
  void filterCarromMenState(GotiData& target) const;

  // The opponent's shot, and the board as the table knows it.
  void setOpponentShot(const std::string& carromenPositionsReceived,
                       const std::vector<int>& pottedCarromensReceived, CarromenState carromenStateReceived,
                       const std::map<int, vec2>& foulCarrommenTemp, float shotTimer, int opponentscore);
  void setCarormPosition();            // the replay goes on by a frame
  bool SyncCarrommneToCurrentState();  // false when the table knows none
  void syncCarrommenState();
  void setFoulCarrommen(Body& carromMen);  // back on the board, on a free spot

  // Turns.
  void setGameTimer(const CarromPlayerTurnStruct& turn);
  void setPlayerTurn(bool retainShot);  // true: this device shoots next
  void rePositionStriker();
  void contRepostionStriker(bool isResetBtnClicked);  // playing alone; true sets all pieces out again
  void SetOppScoreBoard();
  void Vibrate(std::int64_t milliseconds);

  // What the table says after a shot.
  void OnScoreUpdateListner(const ScoreUpdateStruct& update);
  void onQueenPotChange(const QueenState& state);

  // Puts a piece on the board, shown and held where it lies.
  void place(Body& piece, vec3 position) const;

  // --- Not reached by any flow: all pieces but the striker are held, or let go

  static void setCarrommenKinematic();
  static void setCarrommenDynamic();
  static void setRigidBodiesStatic() { setCarrommenKinematic(); }

 protected:
  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onPhysicsStep() override;
  void onDisable() override;

 private:
  // What each game begins anew.
  struct GameState {
    bool hasBegun = false;
    bool isFinalShot = false;     // the running shot has been reported
    bool wasShot = false;         // since the striker was last put back
    bool isTurnReceived = false;  // while a shot was still running
    bool isRetainShot = false;    // this device shoots in the coming turn
    bool isMyTurn = false;        // as the table said when the user came back
    std::vector<int> pottedList;  // before the running shot
    int myScore = 0, opponentScore = 0;
    float TimerVal = 1;  // what is left of the turn
  };

  void forgetGame();
  void turnView(float angle);
  void setCameraToInitialPosition() { turnView(0); }
  void tellOfNewLook();

  void runTurnTimer();
  static void ResetSliderProperty(float force);
  void settle();
  void report(bool isCashTourney);
  void replaySample();
  void showReplay(float wayToNext);
  void endReplay();
  void updateScoreOpponent(Body& body);
  void hide(int piece);
  void returnToBoard(int piece);

  void setFirstTurn(bool retainShot);
  void contRepostionStrikerMultiplayer();
  void prepareTurn();
  static void resetCarrommenRotation();
  void resetPositionInPracticeMode();
  void RepositionStrikerAfterTurn();
  void goToBaseline(bool near);  // striker and hand

  void updateScore(const ScoreUpdateStruct& update);
  void setFoulFromScoreUpdate(const ScoreUpdateStruct& update);
  void syncGame();
  void syncPots(const RuleSet& rules);
  void SyncScoreAnim(const RuleSet& rules);

  GameState game_;
  GotiData samples_;            // of the running shot
  GotiData gotiDataReceived_;   // of the opponent's, or of the table
  std::size_t replayStep_ = 0;  // the samples that have been replayed
  float replayTime_ = 0;        // since the last of them, in samples
  std::vector<ReplayTouch> replayTouches_;
  int countFrames_ = 0;  // physics steps of the running shot
  float shotTimer_ = 0;
  float stillTime_ = 0;
  bool mayReport_ = true;  // once a turn
  Subscription potted_;
};

}  // namespace carrom
