/*
 * Pauses and resumes a campaign level and carries its buttons to the next screen. onFrame is the
 * hub: it weighs the level's status against the open dialogs, pauses under a dialog, and once
 * nothing covers the board either resumes or brings back the screen that the player came from. The
 * skip and help buttons therefore just open a dialog and leave the return to it. Replay and next
 * share one path: they set the level in the navigator, and the game is opened with it a few frames
 * later.
 */
#include "app/MainApp.h"
#include "campaign/levels/Progress.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "records/TimeHelper.h"
#include "scene/CanvasScript.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/navigation/Tap.h"

// Pausing a level, and the ways out of it.
namespace carrom {
namespace {

using enum GameStatusEnum;

DialogManagerUI& dialogs() { return *navigator().getDialogManagerScript; }
int playedLevel() { return navigator().singlePlayerCampaignInfoRecievedFromUI->levelNumber; }
void hideDirector() { navigator().gameDirector->setActive(false); }

void showSliderByState() {
  using enum GamePLayUIGoverner::SliderStateEnum;
  const auto root = GamePLayUIGoverner::m_GamePLayUIGoverner;
  // In the state NONE the slider is left as it is; otherwise it shows in ON and hides in the rest.
  if (root && root->ReturnSliderState() != NONE)
    root->ReturnSlider().setActive(root->ReturnSliderState() == ON);
}

}  // namespace

// The board takes no touches below a dialog, so the level waits for one that comes unasked, as an invitation
// does. A dialog can be swept away without an answer, as by a login: then all is as if the answer had been
// no.
void SinglePLayerUIGovernor::onFrame() {
  if (!IsUISet || !SinglePlayerCampaignManagerRef->running()) return;
  const GameStatusEnum status = SinglePlayerCampaignManagerRef->gameStatus;
  if (status == GAME_ENDED) navigator().SetPowerStrikerAndOppHUD(false);
  // pausePieces moves the status on to GAME_PAUSE, so this isn't repeated in the next frame.
  if (status == GAME_RUNNING && DialogManagerUI::isDialogShown) PauseGame();
  if (DialogManagerUI::isDialogShown || dialogs().isAnyDialogOpen() || PauseScreen->activeSelf()) return;
  // Reached when nothing covers the board. An ended level or a skip that was turned down gets its
  // screen back, and a later pause just resumes. The first pause is the one for the opening
  // dialog, and its end starts the level and its timer.
  if (status == GAME_ENDED || WasPauseScreenOn) {
    SetPauseOrWinScreenOnSkipReject();
  } else if (status == GAME_PAUSE && IsFirstDialogShown) {
    ResumeGame();
  } else if (status == GAME_PAUSE) {
    IsFirstDialogShown = true;
    ResumeGameOnStartAfterPopPup();
  }
}

// --- The pause

void SinglePLayerUIGovernor::pausePieces() {
  const auto manager = SinglePlayerCampaignManagerRef;
  if (!manager) return;
  manager->singlePlayerMode->OnPauseStriker();
  for (int i = 0; i < std::ssize(manager->singlePlayerMode->Goatie); ++i)
    manager->singlePlayerMode->OnPauseGame(i);
  manager->changeGameStatus(GAME_PAUSE);
}

void SinglePLayerUIGovernor::resumePieces() {
  const auto manager = SinglePlayerCampaignManagerRef;
  if (!manager) return;
  manager->singlePlayerMode->OnResumeStriker();
  for (int i = 0; i < std::ssize(manager->singlePlayerMode->Goatie); ++i)
    manager->singlePlayerMode->OnResumeGame(i);
  // Any other status stays, so a level that has ended isn't set going again.
  if (manager->gameStatus == GAME_PAUSE) manager->changeGameStatus(GAME_RESUME);
}

void SinglePLayerUIGovernor::ResumeGameOnStartAfterPopPup() {
  if (!SinglePlayerCampaignManagerRef || PauseScreen->activeSelf()) return;
  resumePieces();
  navigator().SetPowerStrikerAndOppHUD(true);
  // resumePieces gets no further than GAME_RESUME, so the start of the level sets GAME_RUNNING
  // itself.
  SinglePlayerCampaignManagerRef->changeGameStatus(GAME_RUNNING);
  TimeHelper::getInstance().startTimer(TimerType::OnePlayerCampaignGameLength);
}

void SinglePLayerUIGovernor::PauseGame() {
  warn(false);
  showSliderByState();
  pausePieces();
}

void SinglePLayerUIGovernor::ResumeGame() {
  if (PauseScreen) PauseScreen->setActive(false);
  // Left set, it would make onFrame put the pause screen up again in the next frame.
  WasPauseScreenOn = false;
  showSliderByState();
  resumePieces();
}

void SinglePLayerUIGovernor::OnPauseClicked() {
  if (dialogs().isAnyDialogOpen()) return;
  PauseScreen->setActive(true);
  warn(false);
  showSkipButton();
  if (SinglePlayerCampaignManagerRef->gameStatus == GAME_PAUSE)
    resumePieces();
  else
    pausePieces();
  showSliderByState();
}

void SinglePLayerUIGovernor::showSkipButton() {
  const bool passed = isPassed(campaign(), playedLevel());
  // The names are those that buildPauseScreen gives. A passed level shows the tick on a button
  // that can't be used; any other shows the price, if one is known.
  Object& button = *PauseScreen->descendant("Skip");
  button.get<Button>()->usable = !passed;
  button.child("Passed")->setActive(passed);
  button.child("Price")->setActive(!passed && !priceOfSkip().empty());
  button.child("Price")->getBelow<Text>()->text = priceOfSkip();
}

void SinglePLayerUIGovernor::OnSoundClicked() {
  AppSettings::Instance().IsGameSoundEnabled = !AppSettings::Instance().IsGameSoundEnabled;
  showSoundSwitch();
  CanvasScript::m_CanvasScript->OnSoundChange();
}

void SinglePLayerUIGovernor::OnHelpClicked() {
  // WasPauseScreenOn isn't set here, unlike in OnSkipClicked, so after the rules onFrame resumes
  // the level and doesn't return to the pause screen.
  PauseScreen->setActive(false);
  dialogs().showRulesDialog(DialogManagerUI::dialogType::COMBINED_RULES);
}

// --- Skipping

std::string SinglePLayerUIGovernor::priceOfSkip() {
  // Both ends of a range count, and a later range wins over an earlier one that holds the same
  // level. With a range from 11 to 20 at 5 gems, level 20 gives "5", and level 21 gives an empty
  // string unless another range has it.
  std::string price;
  if (const auto core = MainApp::m_mainApp)
    for (const SkipLevelWorldStruct& world : core->listOfWorldStuctForSkipLevel)
      for (const auto& [first, last, gems] : world.skipLevelStructList)
        if (first <= playedLevel() && playedLevel() <= last) price = std::to_string(gems);
  return price;
}

void SinglePLayerUIGovernor::OnSkipClicked() {
  // Lets onFrame return to the pause screen if the offer is declined, or if `passes` stops it
  // before a dialog opens.
  WasPauseScreenOn = true;
  PauseScreen->setActive(false);
  offerSkip();
}

void SinglePLayerUIGovernor::offerSkip() {
  if (passes(kService)) OnSkipClickedSinglePlayer();
}

void SinglePLayerUIGovernor::OnSkipClickedSinglePlayer() {
  dialogs().ShowSkipLevelDialog("SKIP LEVEL", priceOfSkip());
}

void SinglePLayerUIGovernor::SetPauseOrWinScreenOnSkipReject() {
  // The flag is cleared as it is read, so the pause screen comes back once and a later call goes
  // to the result.
  if (const auto screen = std::exchange(WasPauseScreenOn, false) ? PauseScreen : OnWinOnLooseGameObj)
    screen->setActive(true);
}

// --- From the result

void SinglePLayerUIGovernor::OnSkipOrNextClicked() {
  if (IsAnimatingWinOrLoosePopUp) return;
  if (isPassed(campaign(), playedLevel()))
    OnNextClickedSinglePlayer();
  else
    offerSkip();
}

void SinglePLayerUIGovernor::OnNextClickedSinglePlayer() {
  const auto next = levelNumbered(campaign(), playedLevel() + 1);
  // The next level must be open already: with CurrentLevel at 7, going on from 7 stops here, while
  // at 8 it opens level 8.
  if (!next || next->levelNumber > campaign().CurrentLevel) return;
  navigator().singlePlayerCampaignInfoRecievedFromUI = next;
  playAgain();
}

void SinglePLayerUIGovernor::OnReplayClickedSinglePlayer() {
  if (IsAnimatingWinOrLoosePopUp) return;
  const SinglePlayerCampaignInfoData& level = *SinglePlayerCampaignManagerRef->singlePlayerCampaignInfo;
  Platform::get().analytics->event("SinglePlayer_Retry ",
                                   {{"currentLevel", std::to_string(level.levelNumber)},
                                    {"currentLevelRating", std::to_string(level.starRating)}});
  if (const auto latest = levelNumbered(campaign(), playedLevel()))  // a new level file may have come
    navigator().singlePlayerCampaignInfoRecievedFromUI = latest;
  playAgain();
}

void SinglePLayerUIGovernor::playAgain() {
  IsAnimatingWinOrLoosePopUp = true;  // no second press counts
  hideDirector();
  start(SwitchSinglePLayerAfterDelay());
}

Sequence SinglePLayerUIGovernor::SwitchSinglePLayerAfterDelay() {
  for (int i = 0; i < 3; ++i) co_await frameEnd();
  // Read after the wait, so it is the level that the navigator has by then.
  const auto level = navigator().singlePlayerCampaignInfoRecievedFromUI;
  navigator().OpenGamePlayOnePLayerCampaign(level->mode_id, level->ModeType, level);
}

void SinglePLayerUIGovernor::OnHomeClicked() {
  navigator().SwitchMainScreen();
  navigator().ShowAdAfterSinglePlayer();
}

void SinglePLayerUIGovernor::SwitchToLevelSelectionScreen() {
  hideDirector();
  navigator().SwitchToLevelSelectionScreen();
  navigator().ShowAdAfterSinglePlayer();
}

void SinglePLayerUIGovernor::OnBackToLobbyClicked() { navigator().onBackPressedGamePlayScreen(); }
void SinglePLayerUIGovernor::OnShareButtonClicked() { Platform::get().phone.call("share"); }

}  // namespace carrom
