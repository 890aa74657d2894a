#pragma once

#include "scene/hud/SoloHud.h"
#include "tourney/play/CashTourneyMode.h"
#include "ui/Theme.h"

namespace carrom {

class CashTourneyCampaignManager;
class CashTourneyWaitingScript;
class GamePLayUIGoverner;

// What stands around the board of a tourney play; it is made anew for each, and none while there is none. It
// counts down to the play, shows clock and points, and at the end the score and then the rank.
class CashTourneyUI : public SoloHud {
 public:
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

  Ref<Object> GeneralLeftMenuItemGameObj;  // what a row is like
  Ref<Text> TotalPoint;
  // Over the board: the 3-2-1, the score, the rank, the pay panel, the leaderboard.
  Ref<Object> TimerScreendObj, MyScorePanel, OnCompletePanel, RulesScreendObj, EventLeaderboardObj;
  Ref<CashTourneyCampaignManager> CashTourneyCampaignManagerRef;  // once its play is on the board

  std::vector<LeftMenuElementsEnum> LeftMenuElementsTypeList;
  ReasonComplete Reason_ = ReasonComplete::TIME_OVER;

  void StartProcess();

  // --- From the mode

  void SetPottimerValue(Words text);  // "37.40"
  void SetPottedValue(Words points) { write(TotalPoint, points); }
  void enableBonusText(int amount);  // rises beside the points, and fades
  void TimerScreen();                // counts down to the next layout
  void showOnCompleteDialogCTCampaignMode(ReasonComplete reason);
  Ref<CashTourneyWaitingScript> returnMyScorePanel() const;

  // --- Pausing

  bool ReturnNeedToPause() const override;  // striker and power slider take nothing now
  void PauseGame();
  void ResumeGameOnStartAfterPopPup();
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
  void setRows(std::vector<LeftMenuElementsEnum> kinds);
  static float GetRatio(float num, float den) { return num / den; }

 protected:
  void onCreate() override;
  void onEnable() override { StartProcess(); }
  void onLateFrame() override;
  void onDisable() override;

 private:
  Sequence waitForPlay();
  void addRow(LeftMenuElementsEnum kind);
  bool isAwaited(Words eventId) const;
  void showResult(const CTWinnerData& result);
  void showError(Words error);

  int bonusFrame_ = -1, bonuses_ = 0;  // of one shot
};

// Gives the governor its tourney HUD, with the panels among `layers`.
void buildTourneyHud(GamePLayUIGoverner& governer, Object& layers);

}  // namespace carrom
