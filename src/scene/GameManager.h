#pragma once

#include "records/CampaignRecords.h"
#include "ui/Script.h"

namespace carrom {

class CameraController;
class CarromBoardScript;
class CashTourneyCampaignManager;
class PerspectiveSwitcher;
class RegionData;
class SinglePlayerCampaignManager;
class StrikerBehaviorNew;
class handScript;
class resetCarrommenPosition;

// The scene director: sets the board up for each kind of game, and knows where its scripts are. Its object is
// active while a board is shown.
class GameManager : public Component {
 public:
  enum GameType { MULTIPLAYER, ONE_ON_ONE, PRACTICE_MODE, ONE_PLAYER_CAMPAIGN, CASH_TOURNEY_CAMPAIGN };
  enum class GamePlayMode { eGamePlayModeNone, eGamePlayModePotTheQ };

  static inline bool isFreestyle = false;  // the table counts points, not colours
  static inline std::string gameMode;      // "blackandwhite", "freestyle" or "potthequeen"
  static inline GamePlayMode gameModeForGamePlay = GamePlayMode::eGamePlayModeNone;
  static inline bool isShadowEnabled = false;
  static inline int playerOneScore = 0;
  static inline int PlayerTwoScore = 0;
  static inline int basicConstraints = 80;  // of pieces: they turn about the vertical axis only

  // Set with the scene.
  Ref<SinglePlayerCampaignManager> singlePlayerCampaignManagerRef;
  Ref<Object> striker, hand, TopDownCamera, Area, gamePlayObj, resetCarrommenObj;
  Ref<Object> singlePlayerManagerObj, CashTourneyManagerObj;
  Ref<CarromBoardScript> carromBoardScript;
  Ref<StrikerBehaviorNew> m_strikerBehaviorScript;

  Ref<Object> carromBoard;  // the model of the board, or none
  GameType gameTypeEnum = MULTIPLAYER;
  bool isPlayerOne = false;  // the player alone sits on the near side
  bool isStartCalled = false;
  bool isRejoin = false;
  bool isLocalMultiplayer = false;  // two people play on this device
  bool isTopdown = true;
  Ref<RegionData> regionDataScript;
  Ref<CameraController> cameraControllerScript;
  Ref<PerspectiveSwitcher> perspectiveSwitcher;
  Ref<handScript> handScriptRef;
  Ref<resetCarrommenPosition> resetCarrommenScriptRef;

  bool isScriptReset() const { return isScriptReset_; }
  void resetScripts();  // sets the game up, once a visit, as soon as all scripts have started
  void SetCarromBoard();
  void DestroyCarromBoard();
  void setReSyncGame();  // a rejoin while the board is shown
  void setCameraView();

  Ref<CarromBoardScript> getCarromBoardScriptRef() const { return carromBoardScript; }
  Ref<handScript> getHandScriptRef() const { return handScriptRef; }
  Ref<StrikerBehaviorNew> getStrikerBehaviorScriptRef() const { return m_strikerBehaviorScript; }
  Ref<resetCarrommenPosition> getResetCarrommenScriptRef() const { return resetCarrommenScriptRef; }
  std::string GetGameModeStringName() const;

  // The equipped striker's accuracy, power (0: the usual one) and length of the guide line.
  void onCarromBoardSliderPressedTest(float accuracy);
  void onStrikerForceSliderPressedTest(float force);
  void onTrajectorySliderPressedTest(float length);
  void StrikerTextureChange() {}
  void HandTextureChange() {}

  // --- Not reached by any flow

  std::string GetAttributionGameModeEventStringName() const;

  // The director has nothing to do about these.
  void setGameStoreEnable() {}
  void setChatIcon() {}
  void InitializedMultiplayerGame() {}
  void HandleOnOpponentImageDownloadedSuccess() {}
  void HandlePlayerOwnPicUpdated() {}

 protected:
  void onCreate() override;
  void onEnable() override;
  void onStart() override;
  void onDisable() override;
  void onPause(bool paused) override;

 private:
  void InitializeScript();  // finds the scripts, and sets the drag of the pieces
  void activateGameObj();
  void Initialize();            // for the kind of game
  void resetStrikerBehavior();  // of a striker that has never been on the board
  void launchGame();
  void InitializedSearchingForOpponentGame();
  void InitializedPracticeGame();
  void DeactivateSceneObjects();
  void giveUp(const std::string& why);
  void tellOfBeginning() const;

  bool isScriptReset_ = false;
  float failingFor_ = 0;  // seconds
};

}  // namespace carrom
