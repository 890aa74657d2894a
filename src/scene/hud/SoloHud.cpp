/*
 * Finds the parts of a level's panel, makes its rows and shows the time, the sound switch and the
 * name of the mode. findPanels must come first, since the row makers use BaseImage without a
 * check. The timer and counter rows hand out the labels that later values go to, and SetTimerValue
 * does nothing until the timer row has been made.
 */
#include "scene/hud/SoloHud.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/system/Sound.h"
#include "records/AppSettings.h"
#include "records/CampaignRecords.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/RowPanel.h"
#include "shell/MainApplication.h"
#include "ui/Theme.h"

namespace carrom {

void SoloHud::findPanels(const InGameUIGoverner& all) {
  BaseImage = all.ReturnBaseImageForDisplayGameObj();
  NameOfMode = all.ReturnNameOfModeGameObj();
  NameOfModeLabel = all.ReturnNameOfModeLabel();
  PauseButton = all.ReturnPauseButtonGameObj();
  PauseScreen = all.ReturnPauseScreen();
  if (PauseScreen) GetRefFromPauseScreen();
}

void SoloHud::GetRefFromPauseScreen() {
  SoundOnGameObj = PauseScreen->descendant("SoundOn");
  SoundOffGameObj = PauseScreen->descendant("SoundOff");
  showSoundSwitch();
}

void SoloHud::showSoundSwitch() {
  const bool on = AppSettings::Instance().IsGameSoundEnabled;
  if (SoundOnGameObj) SoundOnGameObj->setActive(on);
  if (SoundOffGameObj) SoundOffGameObj->setActive(!on);
}

// --- The rows

RowPanel& SoloHud::rows() const { return *BaseImage->get<RowPanel>(); }

float SoloHud::heightFor(std::size_t rowCount) {
  // Half a row less than the count: 3 rows get 2.5 row heights. At least one row is expected, as 0
  // would give a negative height.
  return (static_cast<float>(rowCount) - 0.5f) * RowPanel::kRowHeight;
}

void SoloHud::addTimerRow(bool alone) {
  Timer = rows().add(RowPart::kLevelTimer);
  RowPanel::show(*Timer->parent(), alone ? RowPart::kSingleGround : RowPart::kTimerGround);
  TimerrLabel = Timer->child("Seconds")->get<Text>();
  TimerImageToBeFilled = Timer->child("Time")->get<Picture>();
}

Ref<Text> SoloHud::addCounter(const char* caption, CounterMark mark, float width) {
  const float room = BaseImage->rect()->size().x;
  Object& block = rows().add(RowPart::kCounter);
  block.child("Caption/Text")->get<Text>()->text = caption;
  Object& decoration = *block.child(mark == CounterMark::kShots ? "ShotsMark" : "PointsMark");
  decoration.setActive(true);
  decoration.rect()->sizeDelta.x = room / 3;
  // The box and its value get the same width, cut so that 3 grid steps of the panel stay free.
  for (const char* part : {"Box", "Value"})
    block.child(part)->rect()->sizeDelta.x = std::min(width, room - 3 * kGrid);
  return block.child("Value")->get<Text>();
}

void SoloHud::addLevelRow() {
  PlayerLevelGameObj = rows().add(RowPart::kLevel);
  PlayerLevelGameObj->child("Field/Text")->get<Text>()->text =
      "LEVEL-" + std::to_string(navigator().singlePlayerCampaignInfoRecievedFromUI->levelNumber);
}

// --- The values

float SoloHud::GetStartValue(Words temp) {
  // The text reads like "30/120" and is split at the last slash: 30 here, 120 in GetEndValue.
  // Without a slash both give 0.
  const auto slash = temp.rfind('/');
  return slash == temp.npos ? 0 : static_cast<float>(toInt(temp.substr(0, slash)));
}

float SoloHud::GetEndValue(Words temp) {
  const auto slash = temp.rfind('/');
  return slash == temp.npos ? 0 : static_cast<float>(toInt(temp.substr(slash + 1)));
}

void SoloHud::SetTimerValue(Words text) {
  constexpr float kShort = 0.3f, kOver = 0.005f;  // of the time
  if (!TimerrLabel) return;
  // "90/120" leaves 30 of 120, a share of 0.25: the label says 30 and the warning may sound, as
  // 0.25 is under 0.3. At "120/120" the share is 0 and it stops. The max keeps the upper bound of
  // the clamp from falling below the lower one, and an allowed time of 0 gives a share of 0
  // instead of a division by zero.
  const float allowed = std::max(0.f, GetEndValue(text));
  const float left = std::clamp(allowed - GetStartValue(text), 0.f, allowed);
  const float share = allowed > 0 ? left / allowed : 0;
  TimerImageToBeFilled->setFill(share);
  TimerrLabel->text = std::to_string(static_cast<std::int64_t>(left));
  warn(share >= kOver && share <= kShort && !ReturnNeedToPause() &&
       AppSettings::Instance().IsGameSoundEnabled);
}

void SoloHud::warn(bool on) {
  if (BaseImage) BaseImage->get<SoundSource>()->setEnabled(on);
}

void SoloHud::SetModeName(Words name) {
  if (!NameOfModeLabel) return;
  NameOfMode->setActive(true);
  NameOfModeLabel->text = name;
}

}  // namespace carrom
