#pragma once

#include <string>

#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

class InGameUIGoverner;
class RowPanel;

// What the HUDs of a campaign level and of a tourney play share: the name of the mode, the pause screen, and
// a panel with a clock and counters. A value without a row isn't shown.
class SoloHud : public Component {
 public:
  using Words = const std::string&;

  Ref<Object> BaseImage;  // the panel; it carries the alarm
  Ref<Object> NameOfMode, PauseButton, PauseScreen;
  Ref<Object> SoundOnGameObj, SoundOffGameObj;  // of the pause screen, where it has them
  Ref<Object> Timer, PlayerLevelGameObj;
  Ref<Text> NameOfModeLabel, TimerrLabel, PottedLabel, ScoreLabel;  // the last has the shots
  Ref<Picture> TimerImageToBeFilled;
  bool IsUISet = false;

  // "12/60": so many of so many seconds have passed. The alarm sounds in the last three tenths.
  void SetTimerValue(Words text);
  void SetShotValue(Words text) { write(ScoreLabel, text); }
  void SetModeName(Words name);
  static float GetStartValue(Words temp);  // before the last "/"; 0 when there is no number
  static float GetEndValue(Words temp);    // behind it

  virtual bool ReturnNeedToPause() const = 0;  // the board takes no touches now
  void SetIsFirstDialogShown(bool shown) { IsFirstDialogShown = shown; }
  void UIIsSet() { IsUISet = true; }

 protected:
  enum class CounterMark { kShots, kPoints };  // what decorates a counter
  static constexpr float kCounterWidth = 85;

  static void write(const Ref<Text>& label, Words text) {
    if (label) label->text = text;
  }

  void findPanels(const InGameUIGoverner& all);
  void GetRefFromPauseScreen();
  void showSoundSwitch();
  void warn(bool on);  // that the time is short

  RowPanel& rows() const;
  static float heightFor(std::size_t rowCount);
  void addTimerRow(bool alone = false);
  Ref<Text> addCounter(const char* caption, CounterMark mark, float width = kCounterWidth);  // its value
  void addLevelRow();  // of the level that the navigator has

  bool IsFirstDialogShown = false;
  bool WasPauseScreenOn = false;  // a skip was offered from there
};

}  // namespace carrom
