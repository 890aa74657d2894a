#include "scene/hud/SinglePLayerUIGovernor.h"

#include <algorithm>

#include "base/Text.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "campaign/modes/WInLooseScreenSinglePlayer.h"
#include "engine/system/Sound.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/RowPanel.h"
#include "shell/MainApplication.h"
#include "ui/Theme.h"

// The panel and what it shows.
namespace carrom {
namespace {

using Row = SinglePLayerUIGovernor::LeftMenuElementsEnum;

constexpr int kPockets = 4;
constexpr std::string_view kRowLetters = "TCSPL";  // in the order of the kinds

Ref<Text> addCounter(RowPanel& panel, const char* caption, int decoration, float width) {
  Object& block = panel.add(RowPart::kCounter);
  block.child(2)->child(0)->get<Text>()->text = caption;
  block.child(decoration)->setActive(true);
  block.child(decoration)->rect()->sizeDelta.x = panel.object().rect()->size().x / 3;
  width = std::min(width, panel.object().rect()->size().x - 3 * kGrid);
  for (const int part : {0, 1}) block.child(part)->rect()->sizeDelta.x = width;
  return block.child(1)->get<Text>();
}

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
  const InGameUIGoverner& all = *StaticRefrenceInGameGoverner;
  BaseImage = all.ReturnBaseImageForDisplayGameObj();
  NameOfMode = all.ReturnNameOfModeGameObj();
  NameOfModeLabel = all.ReturnNameOfModeLabel();
  PauseButton = all.ReturnPauseButtonGameObj();
  PauseScreen = all.ReturnPauseScreen();
  OnWinOnLooseGameObj = all.ReturnOnWinOnLoosePanel();
  if (PauseScreen) GetRefFromPauseScreen();
}

void SinglePLayerUIGovernor::GetRefFromPauseScreen() {
  SoundOnGameObj = PauseScreen->descendant("SoundOn");
  SoundOffGameObj = PauseScreen->descendant("SoundOff");
  showSoundSwitch();
}

void SinglePLayerUIGovernor::showSoundSwitch() {
  const bool on = AppSettings::Instance().IsGameSoundEnabled;
  SoundOnGameObj->setActive(on);
  SoundOffGameObj->setActive(!on);
}

void SinglePLayerUIGovernor::SetSinGlePLayerGameManagerObject() {
  const auto manager = SinglePlayerCampaignManager::m_SinglePlayerCampaignManager;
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
  if (!findRules(mode)) return;
  SetUICommonElements();
  addRowsOf(mode);
}

void SinglePLayerUIGovernor::SetUICommonElements() {
  for (const auto& element : {PauseButton, NameOfMode, BaseImage}) element->setActive(true);
}

void SinglePLayerUIGovernor::addRowsOf(SinglePlayerCampaignGameType mode) {
  for (const char letter : findRules(mode)->rows)
    LeftMenuElementsTypeList.push_back(static_cast<Row>(kRowLetters.find(letter)));
  GetHeightAndWidthOfBaseImage();
}

void SinglePLayerUIGovernor::GetHeightAndWidthOfBaseImage() {
  BaseImage->get<RowPanel>()->clear();
  ResizeBaseImageHeight((static_cast<float>(LeftMenuElementsTypeList.size()) - 0.5f) * RowPanel::kRowHeight);
  for (const Row kind : LeftMenuElementsTypeList) addRow(kind);
  PutElements();
  RepositionUI();
}

void SinglePLayerUIGovernor::addRow(Row kind) {
  constexpr int kShotsMark = 3, kPointsMark = 4;
  constexpr float kBox = 85;
  RowPanel& panel = *BaseImage->get<RowPanel>();
  switch (kind) {
    case Row::TIMER: {
      Object& timer = panel.add(RowPart::kLevelTimer);
      RowPanel::show(*timer.parent(), RowPart::kTimerGround);
      TimerrLabel = timer.child(0)->get<Text>();
      TimerImageToBeFilled = timer.child(1)->get<Picture>();
      break;
    }
    case Row::CARROMEN_POTTED:
      PottedLabel = addCounter(panel, "CARROMMEN POTTED", kPointsMark, kBox);
      break;
    case Row::SHOTS:
      ScoreLabel = addCounter(panel, "SHOTS", kShotsMark, kBox);
      break;
    case Row::POINT:  // half of a narrow panel wouldn't hold them
      PointLabel = addCounter(panel, "POINTS", kPointsMark, std::max(kBox, BaseImage->rect()->size().x / 2));
      break;
    case Row::PLAYER_LEVEL:
      panel.add(RowPart::kLevel).child(0)->child(0)->get<Text>()->text =
          "LEVEL-" + std::to_string(navigator().singlePlayerCampaignInfoRecievedFromUI->levelNumber);
      break;
  }
}

void SinglePLayerUIGovernor::ResizeBaseImageHeight(float HeightOfBaseImage) {
  BaseImage->get<RowPanel>()->setHeight(HeightOfBaseImage);
}
void SinglePLayerUIGovernor::PutElements() { BaseImage->get<RowPanel>()->stack(); }
void SinglePLayerUIGovernor::RepositionUI() { GamePLayUIGoverner::m_GamePLayUIGoverner->RepositionUI(); }

void SinglePLayerUIGovernor::onDisable() {
  if (OnWinOnLooseGameObj) OnWinOnLooseGameObj->get<WInLooseScreenSinglePlayer>()->ResetIsnimated();
  IsUISet = false;
  DeactivatePanels();
  if (BaseImage) BaseImage->get<RowPanel>()->clear();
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

float SinglePLayerUIGovernor::GetStartValue(Words temp) {
  const auto slash = temp.rfind('/');
  return slash == temp.npos ? 0 : static_cast<float>(toInt(temp.substr(0, slash)));
}

float SinglePLayerUIGovernor::GetEndValue(Words temp) {
  const auto slash = temp.rfind('/');
  return slash == temp.npos ? 0 : static_cast<float>(toInt(temp.substr(slash + 1)));
}

void SinglePLayerUIGovernor::SetTimerValue(Words value_) {
  constexpr float kShort = 0.3f, kOver = 0.005f;  // of the time
  if (!TimerrLabel) return;
  const float allowed = GetEndValue(value_), left = std::max(0.f, allowed - GetStartValue(value_));
  const float share = allowed > 0 ? left / allowed : 0;
  TimerImageToBeFilled->setFill(share);
  TimerrLabel->text = std::to_string(static_cast<std::int64_t>(left));
  warn(share >= kOver && share <= kShort && !ReturnNeedToPause() &&
       AppSettings::Instance().IsGameSoundEnabled);
}

void SinglePLayerUIGovernor::warn(bool on) {
  if (BaseImage) BaseImage->get<SoundSource>()->setEnabled(on);
}

void SinglePLayerUIGovernor::SetModeName(Words name) {
  if (!NameOfModeLabel) return;
  NameOfMode->setActive(true);
  NameOfModeLabel->text = name;
}

void SinglePLayerUIGovernor::highLightPots(const std::vector<int>& ListForActivatedPots) {
  for (int pocket = 1; pocket <= kPockets && StaticRefrenceInGameGoverner; ++pocket)
    if (const auto mark = StaticRefrenceInGameGoverner->PotHighlighter(pocket))
      mark->setActive(std::ranges::count(ListForActivatedPots, pocket) > 0);
}

void SinglePLayerUIGovernor::SetPotCounter(int pocket, int label, Words Value) {
  const auto all = StaticRefrenceInGameGoverner;
  const auto sign = all ? all->PocketCounterLabel(pocket, label) : nullptr;
  if (!sign) return;
  sign->setActive(true);
  sign->child(0)->get<Text>()->text = Value;
}

void SinglePLayerUIGovernor::showResult(ReasonLoose reason) {
  Reason_ = reason;
  if (OnWinOnLooseGameObj) OnWinOnLooseGameObj->setActive(true);
  CanvasScript::m_CanvasScript->StopMusicOnWinOrLoose();
  warn(false);
}

bool SinglePLayerUIGovernor::ReturnNeedToPause() const {
  return !PauseScreen || !OnWinOnLooseGameObj || PauseScreen->activeSelf() ||
         OnWinOnLooseGameObj->activeSelf();
}

// --- What no flow reaches

Sequence SinglePLayerUIGovernor::AlphaTweening(Ref<Picture> image) {
  co_await frameEnd();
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
