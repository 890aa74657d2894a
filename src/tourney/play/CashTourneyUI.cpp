/*
 * Drives the screens around a tourney play from its first countdown to its result. Set-up waits
 * until the campaign manager has a play on a reset board, then builds the rows that suit the kind
 * of play and shows the countdown, whose end resumes the game. When the play ends, the score panel
 * stays up until a result or an error for the awaited event comes back; a result swaps it for the
 * rank panel. CashTourneyCampaignManagerRef is null as long as no play is ready, and the pausing
 * methods test it first.
 */
#include "tourney/play/CashTourneyUI.h"

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Text.h"
#include "board/StrikerBehaviorNew.h"
#include "records/TimeHelper.h"
#include "records/TourneyErrors.h"
#include "scene/CanvasScript.h"
#include "scene/InGameUIGoverner.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/RowPanel.h"
#include "tourney/TourneyParts.h"
#include "tourney/entry/Entry.h"
#include "tourney/play/CashTourneyCampaignManager.h"
#include "tourney/play/CashTourneyPointCalculator.h"
#include "tourney/play/Panels.h"

namespace carrom {
namespace {

using enum CashTourneyUI::LeftMenuElementsEnum;

DialogManagerUI& dialogs() { return *navigator().getDialogManagerScript; }
GamePLayUIGoverner& governor() { return *GamePLayUIGoverner::m_GamePLayUIGoverner; }

// The rows keep their pitch; `lift` draws what belongs together closer.
Text& addText(RowPanel& panel, const char* words, Type type, float lift) {
  Object& block = panel.add(RowPart::kLabel);
  block.rect()->anchoredPosition.y = lift;
  block.rect()->sizeDelta.y = type.size * 1.5f;
  Text& text = *block.child("Text")->get<Text>();
  text.text = words;
  text.size = type.size;
  text.smallest = type.size * 0.7f;
  text.weight = type.weight;
  text.colour = type.colour;
  text.wraps = false;
  return text;
}

}  // namespace

// --- Set-up

void CashTourneyUI::onCreate() {
  SetIngameGovernerInstance();
  MainApp& app = core();
  on(app.OnCTWinnerSuccess, *this, &CashTourneyUI::showResult);
  on(app.OnStartTourneyError, *this, &CashTourneyUI::showError);
  subscriptions += app.OnCTWinnerError.listen([this](Words error, Words eventId) {
    if (!isAwaited(eventId)) return;
    // The dialog's answer gives the result up, so one that is merely undecided is offered again.
    if (!isUndecided(error)) return showError(error);
    // Both answers keep the score panel up with its RETRY button: an unanswered request reads as a
    // lost connection, another undecided error as a service that can't save now.
    error == kResultUnanswered ? returnMyScorePanel()->OnLoggedOutHit() : returnMyScorePanel()->OnNotSaved();
  });
}

void CashTourneyUI::SetIngameGovernerInstance() {
  const InGameUIGoverner& all = *InGameUIGoverner::m_InGameUIGoverner;
  findPanels(all);
  TimerScreendObj = all.ReturnTimerScreen();
  MyScorePanel = all.ReturnCashTourneyMyScorePanel();
  OnCompletePanel = all.ReturnCashTourneyResultPanel();
  RulesScreendObj = all.ReturnRulesScreen();
  EventLeaderboardObj = all.ReturnEventLeaderBoardScreen();
  GeneralLeftMenuItemGameObj = all.ReturnGeneralLeftMenuItemGameObj();
}

void CashTourneyUI::SetCashTourneyGameManagerObject() {
  const auto manager = CashTourneyCampaignManager::m_CashTourneyCampaignManager;
  const bool ready = manager && manager->running() && navigator().gameManagerScript->isScriptReset();
  // Anything short of a ready play clears the reference, so the null tests in this class also
  // cover a manager that exists but has no play on the board yet.
  CashTourneyCampaignManagerRef = ready && manager->cashTourneyMode ? manager : nullptr;
}

void CashTourneyUI::StartProcess() {
  WasPauseScreenOn = IsFirstDialogShown = false;
  SetCashTourneyGameManagerObject();
  if (!CashTourneyCampaignManagerRef) {
    start(waitForPlay());
    return;
  }
  const CashTourneyCampaignGameType kind = CashTourneyCampaignManagerRef->cashTourneyCampaignModeActivated;
  isPotFast(kind) ? SettingUIForShotMode() : SettingUIForTimerMode();
  SetModeName(modeName(kind));
  UIIsSet();
  CashTourneyCampaignManagerRef->cashTourneyMode->drawUI();
  // Goes last, when the rows and their labels exist; the end of the countdown starts the play
  // through ResumeGameOnStartAfterPopPup.
  TimerScreendObj->setActive(true);
}

Sequence CashTourneyUI::waitForPlay() {
  // One more frame passes between a lookup that succeeds and the test that ends the loop.
  // StartProcess therefore looks the manager up afresh, and begins another wait if the play has
  // gone meanwhile.
  for (co_await nextFrame(); !CashTourneyCampaignManagerRef; co_await nextFrame())
    SetCashTourneyGameManagerObject();
  StartProcess();
}

void CashTourneyUI::SettingUIForTimerMode() { setRows({TIMER, TIMEREMAINAING, POINT, SCORE}); }
void CashTourneyUI::SettingUIForShotMode() { setRows({TIMER, TIMETAKEN}); }

void CashTourneyUI::setRows(std::vector<LeftMenuElementsEnum> kinds) {
  constexpr float kTextsBelow = 40;
  // Stored before the rows are built: the height below and the timer row in addRow both depend on
  // the size of this list.
  LeftMenuElementsTypeList = std::move(kinds);
  PauseButton->setActive(false);
  BaseImage->setActive(true);
  rows().clear();
  rows().setHeight(heightFor(LeftMenuElementsTypeList.size()));
  for (const auto kind : LeftMenuElementsTypeList) addRow(kind);
  rows().stack(kTextsBelow);
  governor().RepositionUI();
}

void CashTourneyUI::addRow(LeftMenuElementsEnum kind) {
  constexpr Type kCaption{11, Weight::kHeavy, kPale}, kPoints{34, Weight::kHeavy, kSaffron};
  switch (kind) {
    case TIMER:
      addTimerRow(LeftMenuElementsTypeList.size() == 1);
      TimerrLabel->lineHeight = 1;
      break;
    case CARROMEN_POTTED:
      PottedLabel = addCounter("CARROMMEN POTTED", CounterMark::kShots);
      break;
    case SHOTS:
      ScoreLabel = addCounter("SHOTS", CounterMark::kShots);
      break;
    case PLAYER_LEVEL:
      addLevelRow();
      break;
    case TIMEREMAINAING:
    case TIMETAKEN:
      addText(rows(), kind == TIMETAKEN ? "TIME TAKEN" : "TIME REMAINING", kCaption, 64);
      break;
    case POINT:
      addText(rows(), "TOTAL POINTS", kCaption, 88);
      break;
    case SCORE:
      TotalPoint = addText(rows(), "0", kPoints, 128);
      break;
  }
}

void CashTourneyUI::onDisable() {
  warn(false);
  IsUISet = false;
  releaseDialogFlag();
}

// --- The values

void CashTourneyUI::SetPottimerValue(Words text) {
  if (!TimerrLabel) return;
  TimerImageToBeFilled->setFill(1);
  TimerrLabel->size = 15;  // two lines
  // "37.40" becomes "37" over ":40". showOnCompleteDialogCTCampaignMode turns this back with the
  // same pair of strings, so change both together.
  TimerrLabel->text = replaceAll(text, ".", "\n:");
}

// Those of one shot rise below one another.
void CashTourneyUI::enableBonusText(int amount) {
  constexpr vec2 kFrom{155, -245};
  constexpr float kRise = 115, kApart = 29, kBelowPoints = 68;
  // Calls in the same frame count as one shot. The first gets 0, the next ones 1 and 2, which
  // lowers their notes by 68, 97 and 126 so that they don't overlap; a call in a later frame
  // starts at 0 again.
  bonuses_ = std::exchange(bonusFrame_, frameCount()) == frameCount() ? bonuses_ + 1 : 0;
  Object& note = rows().addNote(RowPart::kBonusText, "+" + std::to_string(amount), kFrom);
  note.rect()->anchoredPosition.y -= kBelowPoints + kApart * static_cast<float>(bonuses_);
  Object& row = *note.parent();
  // Replaces the x of kFrom. The note is placed within its row, so the row's own offset is taken
  // off: with rows 300 wide and a row at x 40, the note gets 110.
  note.rect()->anchoredPosition.x = rows().object().rect()->size().x / 2 - row.localPosition().x;
  tweenTo<TweenPosition>(row, row.localPosition() + vec3(0, kRise, 0), 0.9f);
}

// --- Pausing

bool CashTourneyUI::ReturnNeedToPause() const {
  // A panel that is missing counts as covering, so input stays off rather than reaching a
  // half-built HUD.
  const auto covers = [](const Ref<Object>& panel) { return !panel || panel->activeSelf(); };
  return !CashTourneyCampaignManagerRef || CashTourneyCampaignManagerRef->cashTourneyMode->hasEnded() ||
         covers(PauseScreen) || covers(OnCompletePanel) || covers(TimerScreendObj);
}

void CashTourneyUI::onLateFrame() {
  if (ReturnNeedToPause() && governor().ReturnSlider().activeSelf())
    navigator().SetPowerStrikerAndOppHUD(false);
}

void CashTourneyUI::TimerScreen() {
  // Held during the countdown; TimerScreen::countDown gives it back through releaseDialogFlag.
  DialogManagerUI::SetIsDialogShown(true);
  TimerScreendObj->setActive(true);
}

void CashTourneyUI::releaseDialogFlag() {
  const auto screens = MainApplication::screenSwitcher;  // none when the scene ends
  const auto manager = screens ? screens->getDialogManagerScript : nullptr;
  // Set to what is really open instead of plain false, so a dialog that came up over the countdown
  // keeps the flag.
  DialogManagerUI::SetIsDialogShown(manager && manager->isAnyDialogOpen());
}

void CashTourneyUI::PauseGame() {
  warn(false);
  if (!CashTourneyCampaignManagerRef) return;
  CashTourneyCampaignManagerRef->cashTourneyMode->OnPauseStriker();
  CashTourneyCampaignManagerRef->changeGameStatus(GameStatusEnum::GAME_PAUSE);
}

// A striker that is under way, or can't be put down, gets no slider.
void CashTourneyUI::ResumeGameOnStartAfterPopPup() {
  // With the pause screen up, the countdown ends without starting anything, and the play stays as
  // it is.
  if (!CashTourneyCampaignManagerRef || PauseScreen->activeSelf()) return;
  const StrikerState striker = navigator().gameManagerScript->m_strikerBehaviorScript->strikerState;
  // The countdown hides itself right after this method with no wait in between, so onLateFrame
  // doesn't take the slider away again.
  if (striker == StrikerState::READY_TO_SHOOT && !governor().ReturnSlider().activeSelf())
    navigator().SetPowerStrikerAndOppHUD(true);
  CashTourneyCampaignManagerRef->cashTourneyMode->OnResumeGame(0);
  CashTourneyCampaignManagerRef->changeGameStatus(GameStatusEnum::GAME_RUNNING);
  TimeHelper::getInstance().startTimer(TimerType::OnePlayerCampaignGameLength);
}

// --- The end

Ref<CashTourneyWaitingScript> CashTourneyUI::returnMyScorePanel() const {
  return MyScorePanel->get<CashTourneyWaitingScript>();
}

void CashTourneyUI::showOnCompleteDialogCTCampaignMode(ReasonComplete reason) {
  Reason_ = reason;
  DialogManagerUI::SetIsDialogShown(true);
  EventLeaderboardObj->setActive(false);
  MyScorePanel->setActive(true);
  const auto manager = CashTourneyCampaignManagerRef;
  const int total = CashTourneyPointCalculator::Instance()->getTotalScore();
  // The time is read back from the label with its two lines joined again, giving "Your Time =
  // 37.40"; the score comes from the calculator.
  returnMyScorePanel()->SetUI(!manager ? ""
                              : isPotFast(manager->cashTourneyCampaignModeActivated)
                                  ? "Your Time = " + replaceAll(TimerrLabel->text, "\n:", ".")
                                  : "Your Score = " + std::to_string(total));
  CanvasScript::m_CanvasScript->StopMusicOnWinOrLoose();
  warn(false);
}

bool CashTourneyUI::isAwaited(Words eventId) const {
  // Drops an answer for another event, and one that arrives when the score panel has already gone.
  return MyScorePanel->active() && eventId == CashTourneyCampaignManagerRef->CurrentTourneyPlayed;
}

void CashTourneyUI::showResult(const CTWinnerData& result) {
  if (!isAwaited(result.eventId)) return;
  const std::string played = returnMyScorePanel()->MyScore->child("Text")->get<Text>()->text;
  MyScorePanel->setActive(false);
  dialogs().disableQuitDialog();  // it warns of a result that isn't sent
  releaseDialogFlag();
  OnCompletePanel->setActive(true);
  TourneyResultUI& view = *OnCompletePanel->get<TourneyResultUI>();
  view.thisPlay->text = played;
  view.TourneyWinnerData(result);
}

void CashTourneyUI::showError(Words error) {
  hideLoading();
  dialogs().showCashTourneyErrorDialog(readable(error));
}

// --- Buttons

void CashTourneyUI::OnLeaderboardBtnClick() { askEventLeaderBoard(navigator().DataReceived->TourneyId); }

void CashTourneyUI::OnCrossEventResultClicked() { CashTourneyCampaignManager::leave(); }

bool CashTourneyUI::closeOverlay() {
  if (!running() || dialogs().isAnyDialogOpen()) return false;
  // The panels are asked from the top down, the reverse of the order in which buildTourneyHud
  // makes them. With the leaderboard over the result, one press closes the leaderboard and the
  // next leaves the play.
  if (EventLeaderboardObj->active()) {
    OnCrossEventLeaderBoardClicked();
  } else if (RulesScreendObj->active()) {
    TourneyTokenPanel& pay = *RulesScreendObj->get<TourneyTokenPanel>();
    pay.panelOkBtn->active() ? pay.PayClicked() : pay.onInviteAndEarnClick();
  } else if (OnCompletePanel->active()) {
    OnCrossEventResultClicked();
  } else if (MyScorePanel->active()) {
    returnMyScorePanel()->onQuitClick();
  } else {
    return false;
  }
  return true;
}

}  // namespace carrom
