#pragma once

#include "tourney/play/CashTourneyMode.h"
#include "ui/Theme.h"

namespace carrom {

class CashTourneyCampaignManager;
class CashTourneyWaitingScript;
class GamePLayUIGoverner;

// What stands around the board of a tourney play; it is made anew for each, and none while there is none. It
// counts down to the play, shows clock and points, and at the end the score and then the rank.
class CashTourneyUI : public Component {
 public:
  using Words = const std::string&;
  enum class LeftMenuElementsEnum {
    TIMER,
    CARROMEN_POTTED,
    SHOTS,
    POINT,
    PLAYER_LEVEL,
    TIMEREMAINAING,
    TIMETAKEN,
    SCORE
  };

  static inline Ref<CashTourneyUI> m_CashTourneyUI;

  CashTourneyUI() { m_CashTourneyUI = this; }

  Ref<Object> BaseImage;  // the panel; it carries the alarm
  Ref<Object> NameOfMode, PauseButton, PauseScreen;
  Ref<Object> SoundOnGameObj, SoundOffGameObj;  // of the pause screen, where it has them
  Ref<Object> GeneralLeftMenuItemGameObj;       // what a row is like
  Ref<Object> Timer, PlayerLevelGameObj;
  Ref<Text> NameOfModeLabel, TimerrLabel, PottedLabel, ScoreLabel, TotalPoint;
  Ref<Picture> TimerImageToBeFilled;
  // Over the board: the 3-2-1, the score, the rank, the pay panel, the leaderboard.
  Ref<Object> TimerScreendObj, MyScorePanel, OnCompletePanel, RulesScreendObj, EventLeaderboardObj;
  Ref<CashTourneyCampaignManager> CashTourneyCampaignManagerRef;  // once its play is on the board

  std::vector<LeftMenuElementsEnum> LeftMenuElementsTypeList;
  bool IsFirstDialogShown = false, IsUISet = false, WasPauseScreenOn = false;
  ReasonComplete Reason_ = ReasonComplete::TIME_OVER;

  void StartProcess();

  // --- From the mode

  void SetTimerValue(Words text);     // "37/120"; the alarm sounds in the last three tenths
  void SetPottimerValue(Words text);  // "37.40"
  void SetPottedValue(Words text);    // the points
  void SetShotValue(Words text);
  void SetModeName(Words text);
  void enableBonusText(int amount);  // rises beside the points, and fades
  void TimerScreen();                // counts down to the next layout
  void showOnCompleteDialogCTCampaignMode(ReasonComplete reason);
  Ref<CashTourneyWaitingScript> returnMyScorePanel() const;

  // --- Pausing

  bool ReturnNeedToPause() const;  // striker and power slider take nothing now
  void PauseGame();
  void ResumeGameOnStartAfterPopPup();
  void SetIsFirstDialogShown(bool shown) { IsFirstDialogShown = shown; }
  static void releaseDialogFlag();  // unless a dialog holds it

  // --- Buttons

  void OnLeaderboardBtnClick();
  void OnCrossEventLeaderBoardClicked() { EventLeaderboardObj->setActive(false); }
  void OnCrossEventResultClicked();
  bool closeOverlay();  // the back key, for a panel over the board; false when it is for something else

  // --- The steps of the set-up

  void SetIngameGovernerInstance();
  void SetCashTourneyGameManagerObject();
  void SettingUIForTimerMode();
  void SettingUIForShotMode();
  void UIIsSet() { IsUISet = true; }
  void setRows(std::vector<LeftMenuElementsEnum> kinds);
  static float GetRatio(float num, float den) { return num / den; }

 protected:
  void onCreate() override;
  void onEnable() override { StartProcess(); }
  void onLateFrame() override;
  void onDisable() override;

 private:
  Sequence waitForPlay();
  void showSoundIcons();
  void addRow(LeftMenuElementsEnum kind);
  void warn(bool on);
  bool isAwaited(Words eventId) const;
  void showResult(const CTWinnerData& result);
  void showError(Words error);

  int bonusFrame_ = -1, bonuses_ = 0;  // of one shot
};

// Gives the governor its tourney HUD, with the panels among `layers`.
void buildTourneyHud(GamePLayUIGoverner& governer, Object& layers);

}  // namespace carrom
