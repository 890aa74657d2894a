/*
 * Fills the panel of a campaign level with the rows that its mode needs, and takes them away when
 * the HUD is disabled. Enabling it leads to StartProcess, which goes straight on if the level is
 * running and otherwise looks again at the end of each frame. ActivateObjects then builds the rows
 * before it has the mode draw its values, because making the rows is what supplies the labels for
 * them.
 */
#include "scene/hud/SinglePLayerUIGovernor.h"

#include <algorithm>

#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "campaign/modes/WInLooseScreenSinglePlayer.h"
#include "engine/system/Sound.h"
#include "scene/CanvasScript.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/RowPanel.h"
#include "shell/MainApplication.h"

// The panel and what it shows.
namespace carrom {
namespace {

using Row = SinglePLayerUIGovernor::LeftMenuElementsEnum;

constexpr int kPockets = 4;
constexpr std::string_view kRowLetters = "TCSPL";  // in the order of the kinds

}  // namespace

// --- Set-up

void SinglePLayerUIGovernor::onCreate() {
  SetIngameGovernerInstance();
  InitializePanels();
}

void SinglePLayerUIGovernor::SetIngameGovernerInstance() {
  StaticRefrenceInGameGoverner = InGameUIGoverner::m_InGameUIGoverner;
}

void SinglePLayerUIGovernor::InitializePanels() {
  findPanels(*StaticRefrenceInGameGoverner);
  OnWinOnLooseGameObj = StaticRefrenceInGameGoverner->ReturnOnWinOnLoosePanel();
}

void SinglePLayerUIGovernor::SetSinGlePLayerGameManagerObject() {
  const auto manager = SinglePlayerCampaignManager::m_SinglePlayerCampaignManager;
  // The reference is rewritten either way, so one left from an earlier level goes back to null
  // while no level runs.
  const bool ready = manager && manager->running() && manager->singlePlayerMode;
  SinglePlayerCampaignManagerRef = ready ? manager : nullptr;
}

void SinglePLayerUIGovernor::StartProcess() {
  WasPauseScreenOn = IsFirstDialogShown = false;
  SetSinGlePLayerGameManagerObject();
  if (SinglePlayerCampaignManagerRef)
    ActivateObjects();
  else
    start(WaitForAllInstances());
}

Sequence SinglePLayerUIGovernor::WaitForAllInstances() {
  // After a look succeeds, one more frame passes before the condition ends the loop. StartProcess
  // then looks again, and waits anew if the level has gone in between.
  for (co_await frameEnd(); !SinglePlayerCampaignManagerRef; co_await frameEnd())
    SetSinGlePLayerGameManagerObject();
  StartProcess();
}

// The level has been on the board for some frames, with nobody to tell its values to.
void SinglePLayerUIGovernor::ActivateObjects() {
  const SinglePlayerCampaignManager& manager = *SinglePlayerCampaignManagerRef;
  setUpFor(manager.singlePlayerCampaignModeActivated);
  IsUISet = true;
  manager.singlePlayerMode->drawUI();
  manager.singlePlayerMode->markPockets();
}

void SinglePLayerUIGovernor::setUpFor(SinglePlayerCampaignGameType mode) {
  // A mode without rules leaves the panel untouched. addRowsOf has no such check, so it needs a
  // mode that findRules knows.
  if (!findRules(mode)) return;
  SetUICommonElements();
  addRowsOf(mode);
}

void SinglePLayerUIGovernor::SetUICommonElements() {
  for (const auto& element : {PauseButton, NameOfMode, BaseImage}) element->setActive(true);
}

void SinglePLayerUIGovernor::addRowsOf(SinglePlayerCampaignGameType mode) {
  // The letter's place in kRowLetters is the value of the enum: "TCP" gives 0, 1 and 3, so TIMER,
  // CARROMEN_POTTED and POINT. Changing the order of one without the other would build the wrong
  // rows. The kinds are appended, and onDisable empties the list for the next level.
  for (const char letter : findRules(mode)->rows)
    LeftMenuElementsTypeList.push_back(static_cast<Row>(kRowLetters.find(letter)));
  GetHeightAndWidthOfBaseImage();
}

void SinglePLayerUIGovernor::GetHeightAndWidthOfBaseImage() {
  rows().clear();
  ResizeBaseImageHeight(heightFor(LeftMenuElementsTypeList.size()));
  for (const Row kind : LeftMenuElementsTypeList) addRow(kind);
  PutElements();
  RepositionUI();
}

void SinglePLayerUIGovernor::addRow(Row kind) {
  switch (kind) {
    case Row::TIMER:
      return addTimerRow();
    case Row::CARROMEN_POTTED:
      PottedLabel = addCounter("CARROMMEN POTTED", CounterMark::kPoints);
      return;
    case Row::SHOTS:
      ScoreLabel = addCounter("SHOTS", CounterMark::kShots);
      return;
    case Row::POINT:  // half of a narrow panel wouldn't hold them
      PointLabel = addCounter("POINTS", CounterMark::kPoints,
                              std::max(kCounterWidth, BaseImage->rect()->size().x / 2));
      return;
    case Row::PLAYER_LEVEL:
      return addLevelRow();
  }
}

void SinglePLayerUIGovernor::ResizeBaseImageHeight(float HeightOfBaseImage) {
  rows().setHeight(HeightOfBaseImage);
}
void SinglePLayerUIGovernor::PutElements() { rows().stack(); }
void SinglePLayerUIGovernor::RepositionUI() { GamePLayUIGoverner::m_GamePLayUIGoverner->RepositionUI(); }

void SinglePLayerUIGovernor::onDisable() {
  if (OnWinOnLooseGameObj) OnWinOnLooseGameObj->get<WInLooseScreenSinglePlayer>()->ResetIsnimated();
  IsUISet = false;
  DeactivatePanels();
  if (BaseImage) rows().clear();
  LeftMenuElementsTypeList.clear();
  warn(false);
}

void SinglePLayerUIGovernor::DeactivatePanels() {
  for (int pocket = 1; pocket <= kPockets && StaticRefrenceInGameGoverner; ++pocket)
    for (const int label : {1, 2})
      if (const auto sign = StaticRefrenceInGameGoverner->PocketCounterLabel(pocket, label))
        sign->setActive(false);
}

// --- The values

void SinglePLayerUIGovernor::highLightPots(const std::vector<int>& ListForActivatedPots) {
  // Each call replaces the whole set of marks: {2, 4} lights pockets 2 and 4 and puts out 1 and 3,
  // and an empty list puts out all four. Duplicates change nothing, and numbers outside 1 to 4 are
  // passed over.
  for (int pocket = 1; pocket <= kPockets && StaticRefrenceInGameGoverner; ++pocket)
    if (const auto mark = StaticRefrenceInGameGoverner->PotHighlighter(pocket))
      mark->setActive(std::ranges::count(ListForActivatedPots, pocket) > 0);
}

void SinglePLayerUIGovernor::SetPotCounter(int pocket, int label, Words Value) {
  const auto all = StaticRefrenceInGameGoverner;
  const auto sign = all ? all->PocketCounterLabel(pocket, label) : nullptr;
  if (!sign) return;
  // Writing a value is what brings the sign up; DeactivatePanels hides all eight, two for each of
  // the four pockets, when the HUD goes.
  sign->setActive(true);
  sign->child("text")->get<Text>()->text = Value;
}

void SinglePLayerUIGovernor::showResult(ReasonLoose reason) {
  // Kept before the screen comes up, so whoever asks ReturnReasonLoose during its activation gets
  // this outcome. A win takes the same path with ReasonLoose::WIN.
  Reason_ = reason;
  if (OnWinOnLooseGameObj) OnWinOnLooseGameObj->setActive(true);
  CanvasScript::m_CanvasScript->StopMusicOnWinOrLoose();
  warn(false);
}

bool SinglePLayerUIGovernor::ReturnNeedToPause() const {
  // A missing screen counts as a need to pause, which keeps the time warning silent until both are
  // there.
  return !PauseScreen || !OnWinOnLooseGameObj || PauseScreen->activeSelf() ||
         OnWinOnLooseGameObj->activeSelf();
}

// --- What no flow reaches

Sequence SinglePLayerUIGovernor::AlphaTweening(Ref<Picture> image) {
  co_await frameEnd();
  // Five steps, 0, 0.25, 0.5, 0.75 and 1: a quarter is exact in a float, so the last one lands on
  // 1 and the picture ends opaque.
  for (float alpha = 0; alpha <= 1; alpha += 0.25f) {
    image->colour = {1, 1, 1, alpha};
    co_await seconds(0.02f);
  }
}

Sequence SinglePLayerUIGovernor::PauseGameOnStart() {
  do co_await frameEnd();
  while (!SinglePlayerCampaignManagerRef);
  pausePieces();
}

// Each fade gives way to one that has begun later.
Sequence SinglePLayerUIGovernor::IncreaseSoundGradually(float rate) {
  const Ref<SoundSource> music = CanvasScript::m_CanvasScript->music;
  music->setEnabled(true);
  // The rate must be above 0, or the volume never gets to 0.9. From 0.5 with a rate of 0.25 it
  // goes to 0.75 and then 1 over two waits, about 0.2 seconds; wherever it ends past 0.9, it is
  // then set to 1.
  for (MusicState_ = MusicState::INCREASING; music->volume < 0.9f; music->volume += rate) {
    co_await seconds(0.1f);
    if (MusicState_ != MusicState::INCREASING) co_return;
  }
  music->volume = 1;
  MusicState_ = MusicState::RUNNING;
}

Sequence SinglePLayerUIGovernor::DeacreaseSoundGradually(float rate) {
  const Ref<SoundSource> music = CanvasScript::m_CanvasScript->music;
  for (MusicState_ = MusicState::DEACREASING; music->volume > 0.05f; music->volume -= rate) {
    co_await seconds(0.1f);
    if (MusicState_ != MusicState::DEACREASING) co_return;
  }
  music->volume = 0;
  music->setEnabled(false);
  MusicState_ = OnWinOnLooseGameObj->activeSelf() ? MusicState::STOP : MusicState::READY;
}

}  // namespace carrom
