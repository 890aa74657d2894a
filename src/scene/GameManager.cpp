/*
 * Sets up the board for one of five game types and puts it away again. Enabling wakes the objects
 * and starts the session timer; resetScripts() then waits until the scripts it needs have started,
 * initializes them in a fixed order and lets Initialize() branch on the game type. A set-up that
 * keeps failing leads back to the main screen. Disabling stops the timer, reports the session and
 * undoes what a game may have changed. The flag isRejoin runs through the whole path and keeps the
 * pieces of a running match from being laid out anew.
 */
#include "scene/GameManager.h"

#include "app/MainApp.h"
#include "base/Log.h"
#include "base/Text.h"
#include "board/CarromBoardScript.h"
#include "board/PerspectiveSwitcher.h"
#include "board/handScript.h"
#include "board/holeDetectionScript.h"
#include "board/resetCarrommenPosition.h"
#include "campaign/levels/RegionData.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "integrations/ChipsBucket.h"
#include "match/CarromPlayer.h"
#include "match/CarromViewController.h"
#include "platform/Platform.h"
#include "records/DeviceHelper.h"
#include "records/TimeHelper.h"
#include "scene/CameraController.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "tourney/play/CashTourneyCampaignManager.h"

namespace carrom {

namespace {

constexpr const char* kModel = "CaromBoard";
constexpr float kModelScale = 200;
constexpr float kGiveUpAfter = 5;  // seconds of a set-up that fails

// For the analytics.
void tellOfCameraView(GameManager::GameType type, const char* state) {
  static constexpr const char* kNames[] = {"MULTIPLAYER", "ONE_ON_ONE", "PRACTICE_MODE",
                                           "ONE_PLAYER_CAMPAIGN", "CASH_TOURNEY_CAMPAIGN"};
  // A type without a name here is reported by its number, so the names must keep the order of
  // GameType.
  const auto index = static_cast<std::size_t>(type);
  if (const auto& app = MainApp::m_mainApp)
    app->setAnalyticsForCameraView(index < std::size(kNames) ? kNames[index] : std::to_string(index), state);
}

}  // namespace

// Runs on creation, on enabling once the start is past, and in Initialize(), so the drag is read
// afresh for a new game. The other methods use the references found here, so it must come before
// them.
void GameManager::InitializeScript() {
  const float drag = MainApplication::mApp->valueOfDragsForAllGames;
  for (const char* group : {"whiteCarrommenParent", "blackCarrommenParent"})
    for (Body* body : resetCarrommenObj->child(group)->getAllBelow<Body>()) body->drag = drag;
  striker->get<Body>()->drag = drag;

  cameraControllerScript = TopDownCamera->get<CameraController>();
  perspectiveSwitcher = TopDownCamera->get<PerspectiveSwitcher>();
  handScriptRef = hand->get<handScript>();
  resetCarrommenScriptRef = resetCarrommenObj->get<resetCarrommenPosition>();
  regionDataScript = Area->get<RegionData>();
}

void GameManager::onCreate() { InitializeScript(); }

void GameManager::onEnable() {
  isLocalMultiplayer = MainApp::m_mainApp && MainApp::m_mainApp->bIsLocalServer;
  carromBoardScript->setEnabled(true);
  isScriptReset_ = false;
  failingFor_ = 0;
  // The first time, onStart() does the waking. Later the objects are still off from onDisable()
  // and must be switched on here.
  if (isStartCalled) {
    activateGameObj();
    InitializeScript();
    handScriptRef->deactivateInGameTutorialArrows();
  }
  if (!DeviceNetworkInformation::isNetworkAvailableBool) return;
  TimeHelper::getInstance().startTimer(TimerType::GamePlay_Sessionlength);
  tellOfBeginning();
}

void GameManager::onStart() {
  activateGameObj();
  isStartCalled = true;
  singlePlayerManagerObj->setActive(true);
}

void GameManager::activateGameObj() {
  for (const auto& object : {gamePlayObj, striker, hand}) object->setActive(true);
}

void GameManager::resetScripts() {
  // Can be called again and again: it does nothing after a success, and returns early while a
  // script hasn't started.
  if (isScriptReset_) return;
  try {
    const bool started = resetCarrommenScriptRef->isStartCalled && carromBoardScript->isStartCalled &&
                         m_strikerBehaviorScript->isStartCalled &&
                         singlePlayerCampaignManagerRef->isStartCalled && regionDataScript->isStartCalled &&
                         CashTourneyManagerObj->get<CashTourneyCampaignManager>()->isStartCalled;
    if (!started) return;
    // The objects are off while the scripts are set up. Initialize() switches the single player
    // object on again for a campaign level.
    for (const auto& object : {singlePlayerManagerObj, striker, hand}) object->setActive(false);
    resetCarrommenScriptRef->initializeResetCarrommenPositionScript();
    // The static copy is set before the board script is initialized below.
    CarromBoardScript::isRejoin = isRejoin;
    Initialize();
    handScriptRef->Initialize();
    m_strikerBehaviorScript->Initialize();
    carromBoardScript->Initialized();
    // Set after the last step that initializes a script, so an exception before it leaves the flag
    // false and the next call repeats the whole sequence.
    isScriptReset_ = true;
    tellOfCameraView(gameTypeEnum, "start");
  } catch (const std::exception& error) {
    giveUp(error.what());
  }
}

// A failure may pass with the next frame. When it doesn't, the player isn't left with a dead board.
void GameManager::giveUp(const std::string& why) {
  // A sum of 0 marks the first failure of a series, so the reason is logged once and not for each
  // attempt. The time is unscaled, so it also runs in a paused game; once it adds up to 5 seconds,
  // the player is sent to the main screen and told.
  if (failingFor_ == 0) log("The board can't be set up: " + why);
  failingFor_ += unscaledFrameTime();
  if (failingFor_ < kGiveUpAfter) return;
  failingFor_ = 0;
  MainApplication::screenSwitcher->switchScreen(screenItendifier::MAIN_SCREEN);
  MainApplication::screenSwitcher->getDialogManagerScript->showDefaultDialog(
      "Message", "The board could not be set up. Please try again.");
}

void GameManager::Initialize() {
  InitializeScript();
  isPlayerOne = true;
  handScriptRef->deactivateInGameTutorialArrows();
  gamePlayObj->setActive(true);
  playerOneScore = PlayerTwoScore = 0;
  // SetCarromBoard() leaves the collider off, and it comes on with the game.
  if (carromBoard) carromBoard->get<BoxCollider>()->setEnabled(true);
  if (!isRejoin) resetStrikerBehavior();

  const ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  switch (gameTypeEnum) {
    case MULTIPLAYER:
      resetCarrommenObj->setActive(true);
      launchGame();
      break;
    case ONE_ON_ONE:
      InitializedSearchingForOpponentGame();
      break;
    case PRACTICE_MODE:
      InitializedPracticeGame();
      break;
    case ONE_PLAYER_CAMPAIGN: {
      resetCarrommenObj->setActive(false);
      CashTourneyManagerObj->setActive(false);
      SinglePlayerCampaignManager& campaign = *singlePlayerCampaignManagerRef;
      // The mode comes from what the player picked on the screens and must be stored before the
      // campaign is initialized in it.
      campaign.singlePlayerCampaignModeActivated = navigator.singlePlayerCampaignInfoRecievedFromUI->ModeType;
      if (const auto& hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor) hud->SetModeName("");
      campaign.InitializedOnePlayerCampaignMode({});
      singlePlayerManagerObj->setActive(true);
      // The level is paused before the rules dialog opens over it.
      campaign.changeGameStatus(GameStatusEnum::GAME_PAUSE);
      navigator.getDialogManagerScript->showRulesDialog();
      break;
    }
    case CASH_TOURNEY_CAMPAIGN: {
      // The same order as for a campaign level: pieces off, mode stored, manager initialized,
      // object on, then paused. No rules dialog is opened here.
      resetCarrommenObj->setActive(false);
      CashTourneyCampaignManager& tourney = *CashTourneyManagerObj->get<CashTourneyCampaignManager>();
      tourney.cashTourneyCampaignModeActivated = navigator.DataReceived->modeType;
      tourney.InitializeCashTourneyCampaignMode();
      CashTourneyManagerObj->setActive(true);
      tourney.changeGameStatus(GameStatusEnum::GAME_PAUSE);
      break;
    }
  }
}

void GameManager::resetStrikerBehavior() {
  if (m_strikerBehaviorScript->isStartCalled || striker->activeSelf()) return;
  carromBoardScript->Initialized();
  m_strikerBehaviorScript->Initialize();
  handScriptRef->ResetVariables();
}

// Shared by practice and by the wait for an opponent. The user is the current player at once,
// whereas launchGame() starts a match with that flag off.
void GameManager::InitializedSearchingForOpponentGame() {
  resetCarrommenObj->setActive(true);
  resetCarrommenScriptRef->setEnabled(true);
  m_strikerBehaviorScript->strikerState = StrikerState::GAME_READY;
  handScriptRef->isCurrentPlayer = true;
}

void GameManager::InitializedPracticeGame() {
  isFreestyle = true;
  InitializedSearchingForOpponentGame();
}

// A match. Where the user comes back to a running one, the table knows where the pieces are.
void GameManager::launchGame() {
  // For a new match the placing script is on and the pieces count as not yet set. For a rejoined
  // one both are reversed, so the script doesn't lay them out over the positions from the table.
  resetCarrommenScriptRef->setEnabled(!isRejoin);
  resetCarrommenScriptRef->isCarrommenSet = isRejoin;
  handScriptRef->isCurrentPlayer = false;
  if (const auto& table = CarromViewController::getInstance()) {
    if (isRejoin) table->isFirstTimeTurn = false;
    // A table that already has its striker script keeps it.
    if (!table->strikerBehaviorScript) table->strikerBehaviorScript = carromBoardScript;
  }
}

// Brings a running match back without Initialize(), so the scores here stay as they are. It makes
// the same settings as a rejoin in launchGame(), then initializes the striker and the board
// itself, since resetScripts() isn't involved.
void GameManager::setReSyncGame() {
  if (const auto& table = CarromViewController::getInstance()) table->isFirstTimeTurn = false;
  gameTypeEnum = MULTIPLAYER;
  CarromBoardScript::isRejoin = true;
  resetCarrommenScriptRef->setEnabled(false);
  resetCarrommenScriptRef->isCarrommenSet = true;
  m_strikerBehaviorScript->Initialize();
  carromBoardScript->Initialized();
}

// Builds the model once; further calls keep the one that is there.
void GameManager::SetCarromBoard() {
  if (carromBoard) return;
  Object& model = instantiate(kModel);
  model.name = "carromBoard";
  model.setLocalScale(kModelScale);
  model.get<BoxCollider>()->setEnabled(false);
  model.setActive(true);
  carromBoard = model;
}

void GameManager::DestroyCarromBoard() {
  if (carromBoard) carromBoard->destroy();
}

void GameManager::setCameraView() {
  if (!cameraControllerScript || !cameraControllerScript->prespectiveCamera) return;
  // The cameras are swapped here because CameraController, at the end of a slide to 0, only calls
  // the perspective switcher and leaves both cameras' active state alone.
  cameraControllerScript->prespectiveCamera->setActive(false);
  cameraControllerScript->orthographicCamera->setActive(true);
  isTopdown = true;
  cameraControllerScript->SlideTo(0);
}

void GameManager::DeactivateSceneObjects() {
  for (const auto& object :
       {gamePlayObj, singlePlayerManagerObj, resetCarrommenObj, CashTourneyManagerObj, striker, hand})
    if (object) object->setActive(false);
}

void GameManager::onDisable() {
  // A changed time scale must not outlast the game.
  setTimeScale(1);
  DeactivateSceneObjects();
  m_strikerBehaviorScript->strikerState = StrikerState::NO_STATE;
  // A rejoined match disables this script, so it is switched on again for the next game.
  resetCarrommenScriptRef->setEnabled(true);
  Analytics& analytics = *Platform::get().analytics;
  const double played = toDouble(TimeHelper::getInstance().stopTimer(TimerType::GamePlay_Sessionlength));
  analytics.event(GetGameModeStringName(), {{"Session_length", sessionLength(played)}});
  analytics.event("End_Multiplayer_Game");
  tellOfCameraView(gameTypeEnum, "end");
  const auto& navigator = MainApplication::screenSwitcher;  // none when the scene ends
  if (const auto dialogs = navigator ? navigator->getDialogManagerScript : nullptr) {
    dialogs->disableQuitDialog();
    dialogs->closeChatDialog();
  }
}

void GameManager::tellOfBeginning() const {
  const std::string mode = GetGameModeStringName();
  const ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  const auto& app = MainApp::m_mainApp;
  const auto& user = app ? app->CurrentUser : nullptr;
  const auto& opponent = app ? app->opponentPlayer : nullptr;
  // Only a match has an opponent and a screen it was started from; the other modes report these as
  // not applicable. A match whose opponent isn't known yet sends an empty level.
  const bool match = mode == "Freestyle" || mode == "BlackAndWhite";
  const std::string& from = mode == "Freestyle" ? navigator.cameForFreestyle : navigator.cameForBlackAndWhite;
  Platform::get().analytics->event(mode, {{"Player_Level", user ? std::to_string(user->Level()) : ""},
                                          {"Opponent_Level", !match     ? "Not Applicable"
                                                             : opponent ? opponent->playerLevel
                                                                        : ""},
                                          {"Chips", user ? chipsBucket(user->Money(), " 1000000+ ") : ""},
                                          {"Came_From", match && !from.empty() ? from : "Not Applicable "},
                                          {"CameraUsed", isTopdown ? "2D" : "3D"}});
}

// Matters only while searching for an opponent. Leaving the app withdraws from the table, if there
// is one, and coming back asks for the active tables.
void GameManager::onPause(bool paused) {
  const auto& app = MainApp::m_mainApp;
  if (gameTypeEnum != ONE_ON_ONE || !app) return;
  if (!paused)
    app->GetActiveTables();
  else if (!app->m_tableId.empty())
    app->CancelMatchMaking(app->m_tableId);
}

// The freestyle flag counts only for a multiplayer match. tellOfBeginning() compares against
// "Freestyle" and "BlackAndWhite", so a change of these words must be made there too.
std::string GameManager::GetGameModeStringName() const {
  switch (gameTypeEnum) {
    case ONE_ON_ONE:
    case PRACTICE_MODE:
      return "Practice";
    case ONE_PLAYER_CAMPAIGN:
      return "OnePlayerCampaign";
    case CASH_TOURNEY_CAMPAIGN:
      return "CashTourneyCampaign";
    default:
      return isFreestyle ? "Freestyle" : "BlackAndWhite";
  }
}

void GameManager::onCarromBoardSliderPressedTest(float accuracy) { holeDetectionScript::ACCURACY = accuracy; }
void GameManager::onStrikerForceSliderPressedTest(float force) {
  // A slider at 0 stands for the usual force, so the striker isn't left without any.
  m_strikerBehaviorScript->strikerForce = force == 0 ? StrikerBehaviorNew::kUsualForce : force;
}
void GameManager::onTrajectorySliderPressedTest(float length) {
  handScriptRef->raylineCarrommenLength = length;
}

std::string GameManager::GetAttributionGameModeEventStringName() const {
  if (gameTypeEnum == ONE_PLAYER_CAMPAIGN) return "OnePlayerCampaign";
  // Practice is split by rule set here, unlike in GetGameModeStringName().
  // InitializedPracticeGame() turns the flag on, so practice mode then gives "freest_practice",
  // while a search for an opponent keeps the flag it was given.
  if (gameTypeEnum == ONE_ON_ONE || gameTypeEnum == PRACTICE_MODE)
    return isFreestyle ? "freest_practice" : "bw_practice";
  return isFreestyle ? "freestyle_play" : "play_blackandwhite";
}

}  // namespace carrom
