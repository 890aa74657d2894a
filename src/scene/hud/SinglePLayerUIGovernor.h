#pragma once

#include "campaign/modes/SinglePlayerMode.h"
#include "scene/hud/SoloHud.h"

namespace carrom {

class SinglePlayerCampaignManager;

// What stands around the board of a campaign level: a panel with a row for each value of the level's mode,
// the marks on the pockets, the pause screen and the result. It shows what the mode tells it, and its buttons
// pause the level and lead out of it. None while no level is shown.
class SinglePLayerUIGovernor : public SoloHud {
 public:
  enum class LeftMenuElementsEnum { TIMER, CARROMEN_POTTED, SHOTS, POINT, PLAYER_LEVEL };
  enum class MusicState { READY, STOP, RUNNING, DEACREASING, INCREASING };
  using ReasonLoose = SinglePlayerMode::ReasonLoose;

  static inline Ref<SinglePLayerUIGovernor> m_SinglePLayerUIGovernor;

  SinglePLayerUIGovernor() { m_SinglePLayerUIGovernor = this; }

  Ref<Object> OnWinOnLooseGameObj;
  std::vector<LeftMenuElementsEnum> LeftMenuElementsTypeList;  // the rows of this level
  Ref<Text> PointLabel;

  // --- Set-up

  void SetIngameGovernerInstance();

  // --- From the level's mode

  void SetPottedValue(Words value) { write(PottedLabel, value); }
  void SetPointValue(Words value) { write(PointLabel, value); }
  void highLightPots(const std::vector<int>& ListForActivatedPots);
  void SetPotCounter(int pocket, int label, Words Value);  // label 1 counts the white pieces, 2 the black

  void showOnWinDialogOnePlayerCampaignMode() { showResult(ReasonLoose::WIN); }
  void showOnLooseDialogOnePlayerCampaignMode(Words /*heading*/, Words /*text*/, ReasonLoose Reason) {
    showResult(Reason);
  }
  ReasonLoose ReturnReasonLoose() const { return Reason_; }
  void SetIsAnimatingWinOrLoosePopUp(bool val) { IsAnimatingWinOrLoosePopUp = val; }

  // --- From the board, the back key and the dialogs

  bool ReturnNeedToPause() const override;
  bool ReturnIsShownFirstDialog() const { return IsFirstDialogShown; }  // the rules that open the level
  void ResumeGameOnStartAfterPopPup();
  void SetPauseOrWinScreenOnSkipReject();
  void PauseGame();  // without the pause screen
  void ResumeGame();

  // --- From the buttons

  void OnPauseClicked();
  void OnSkipClicked();
  void OnSkipOrNextClicked();
  void OnSkipClickedSinglePlayer();  // makes the offer
  void OnNextClickedSinglePlayer();
  void OnReplayClickedSinglePlayer();
  void OnHomeClicked();
  void SwitchToLevelSelectionScreen();
  void OnBackToLobbyClicked();
  void OnSoundClicked();
  void OnHelpClicked();
  void OnShareButtonClicked();

  static std::string priceOfSkip();  // of the level that is played, in diamonds; empty when none is known

  // --- No flow reaches these.

  Sequence AlphaTweening(Ref<Picture> image);
  Sequence PauseGameOnStart();
  Sequence IncreaseSoundGradually(float rate);
  Sequence DeacreaseSoundGradually(float rate);
  MusicState MusicState_ = MusicState::READY;

#define CARROM_POT_COUNTERS(pocket)                                                    \
  void SetPotCounter##pocket##Label1(Words Value) { SetPotCounter(pocket, 1, Value); } \
  void SetPotCounter##pocket##Label2(Words Value) { SetPotCounter(pocket, 2, Value); }
  CARROM_POT_COUNTERS(1)
  CARROM_POT_COUNTERS(2)
  CARROM_POT_COUNTERS(3)
  CARROM_POT_COUNTERS(4)
#undef CARROM_POT_COUNTERS

  // The panel of one mode, and its rows alone. The game uses `setUpFor`: a new mode needs no line here.
#define CARROM_PANEL(name, type) \
  void name() { setUpFor(SinglePlayerCampaignGameType::type); }
#define CARROM_ROWS(name, type) \
  void SetBaseImageElementsFor##name() { addRowsOf(SinglePlayerCampaignGameType::type); }
#define CARROM_BOTH(name, type) CARROM_PANEL(SettingUIFor##name, type) CARROM_ROWS(name, type)
  CARROM_BOTH(TimerMode, TIMER_MODE)
  CARROM_BOTH(ShotMode, SHOT_MODE)
  CARROM_BOTH(SequenceMode, SEQUENCE_MODE)
  CARROM_BOTH(PointMode, POINT_MODE)
  CARROM_BOTH(PocketMode, POCKET_MODE)
  CARROM_BOTH(PocketDurationMode, POCKET_DURATION_SHOT)
  CARROM_BOTH(PocketSequenceMode, POCKET_SEQUENCE_MODE)
  CARROM_BOTH(PocketSequencePotTimerMode, POCKET_SEQUENCE_POT_TIMER_MODE)
  CARROM_BOTH(SequenceShotMode, SEQUENCE_SHOT_MODE)
  CARROM_BOTH(TrickMode, TRICK_MODE)
  CARROM_BOTH(PocketQuantityColorMode, POCKET_QUANTITY_COLOR)
  CARROM_BOTH(PointShotMode, POINT_SHOT_MODE)
  CARROM_BOTH(PocketPointMode, POCKET_POINT_MODE)
  CARROM_BOTH(PocketShotPotMode, POCKET_SHOT_POT_TIMER)
  CARROM_PANEL(SettingUIForPocketShotMode, POCKET_SHOT_MODE)
  CARROM_PANEL(settinguiForQueenCoverMode, QUEEN_COVER)
  CARROM_PANEL(SettingUIForPocketQuantityColorShot, POCKET_QUANTITY_COLOR_SHOT)
  CARROM_PANEL(SettingUIForQueenCoverShot, QUEEN_COVER_SHOT)
  CARROM_ROWS(QueenCoverMode, QUEEN_COVER)
  CARROM_ROWS(PocketQueenCoverShotMode, QUEEN_COVER_SHOT)
#undef CARROM_BOTH
#undef CARROM_ROWS
#undef CARROM_PANEL

 protected:
  void onCreate() override;
  void onEnable() override { StartProcess(); }
  void onFrame() override;
  void onDisable() override;

 private:
  void InitializePanels();
  void SetSinGlePLayerGameManagerObject();  // once its level is on the board
  void StartProcess();
  Sequence WaitForAllInstances();
  void ActivateObjects();
  void setUpFor(SinglePlayerCampaignGameType mode);
  void SetUICommonElements();
  void addRowsOf(SinglePlayerCampaignGameType mode);
  void GetHeightAndWidthOfBaseImage();
  void addRow(LeftMenuElementsEnum kind);
  void ResizeBaseImageHeight(float HeightOfBaseImage);
  void PutElements();
  void RepositionUI();
  void DeactivatePanels();

  void showResult(ReasonLoose reason);
  void showSkipButton();
  void pausePieces();
  void resumePieces();
  void offerSkip();
  void playAgain();  // the level that the navigator has
  Sequence SwitchSinglePLayerAfterDelay();

  Ref<InGameUIGoverner> StaticRefrenceInGameGoverner;
  Ref<SinglePlayerCampaignManager> SinglePlayerCampaignManagerRef;
  bool IsAnimatingWinOrLoosePopUp = false;
  ReasonLoose Reason_ = ReasonLoose::TIME_OVER;
};

// The pause screen and the result, with their buttons bound to the HUD. `layers` must still be being built,
// and its owner hides them.
Object& buildPauseScreen(Object& layers, SinglePLayerUIGovernor& hud);
Object& buildLevelResult(Object& layers, SinglePLayerUIGovernor& hud);

}  // namespace carrom
