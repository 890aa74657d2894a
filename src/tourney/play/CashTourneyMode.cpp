/*
 * Runs the rules of a play in its two kinds and reports it to the service. Potted pieces are
 * counted as they fall, and after each shot the kind's own rule decides whether the play ends,
 * goes on or gets a new layout. Shots gather in a pending list, which shrinks as the service
 * acknowledges them. Ending a play stores its result, and that stored result is also the mark that
 * it has ended. Points are kept in a calculator shared by all plays, so they are reset at a start
 * or after the result is answered.
 */
#include "tourney/play/CashTourneyMode.h"

#include <algorithm>
#include <charconv>

#include "app/MainApp.h"
#include "base/Text.h"
#include "board/CarromBoardScript.h"
#include "board/Pieces.h"
#include "board/handScript.h"
#include "service/CarromJabber.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogSteps.h"
#include "social/InvitationReceived.h"
#include "tourney/TourneyParts.h"
#include "tourney/entry/Entry.h"
#include "tourney/play/CashTourneyCampaignManager.h"
#include "tourney/play/CashTourneyPointCalculator.h"
#include "tourney/play/CashTourneyUI.h"
#include "tourney/play/Panels.h"

namespace carrom {
namespace {

using Points = CashTourneyPointCalculator;

Points& points() { return *Points::Instance(); }
GameManager& director() { return *navigator().gameManagerScript; }
StrikerState& strikerState() { return director().m_strikerBehaviorScript->strikerState; }

// Null also when the HUD exists but isn't running, so callers test it each time and the play goes
// on without it.
Ref<CashTourneyUI> shownHud() {
  const auto hud = CashTourneyUI::m_CashTourneyUI;
  return hud && hud->running() ? hud : nullptr;
}

// `to_chars` writes no closing zero, so the string is made from the start and the end that it
// returns. 7.5 gives "7.50". The largest float needs 39 digits before the point, so 64 characters
// are enough.
std::string inHundredths(float seconds) {
  char text[64];
  return {text, std::to_chars(text, std::end(text), seconds, std::chars_format::fixed, 2).ptr};
}

// What the service knows a shot by.
std::string keyOf(const SendShotData& shot) { return writeRounded(shot.shotTime); }

void announce(const std::string& name, const char* imageName, int amount) {
  if (const auto bars = notifier()) bars->ShowPopup(name + " (+" + std::to_string(amount) + ")", imageName);
  if (const auto hud = shownHud()) hud->enableBonusText(amount);
}

}  // namespace

// --- Both kinds

CashTourneyMode::CashTourneyMode(Handle<Tourney> event)
    : TourneyData(std::move(event)),
      tourneyId(TourneyData->TourneyId),
      timeAllowed(static_cast<float>(TourneyData->timeAllocated)),
      layout_(layoutOf(*TourneyData)) {
  MainApp& app = core();
  subscriptions_ +=
      app.CashStrikeShoSuccesstHit.listen([this](const auto& shots) { CashStrikeShoSuccesstHit(shots); });
  // An answer to another event, or one that comes before this play has ended, must not wipe the
  // points being collected.
  const auto answered = [this](Words eventId) {
    if (hasEnded() && eventId == tourneyId) points().resetTotalScore();
  };
  subscriptions_ +=
      app.OnCTWinnerSuccess.listen([=](const CTWinnerData& result) { answered(result.eventId); });
  subscriptions_ += app.OnCTWinnerError.listen([=](Words, Words eventId) { answered(eventId); });
  Initialized(layout_, 0);
}

void CashTourneyMode::Initialized(const std::vector<UnitCarromen>& carromenData, int count) {
  // Later layouts skip the striker, which the player already has.
  InitializeCarromen(carromenData, count);
  if (count == 0) readyStriker(0);
}

void CashTourneyMode::InitializeCarromen(const std::vector<UnitCarromen>& carromenData, int countN) {
  std::vector<Start> starts;
  for (const UnitCarromen& one : carromenData)
    starts.push_back({static_cast<Kind>(kindOf(one)), one.Location});
  CashTourneyCampaignManager& manager = *CashTourneyCampaignManager::m_CashTourneyCampaignManager;
  layOut(starts, *manager.RigidBodyParent, countN * 100 + 1);
  // Added to rather than set, since the pots are counted over the whole play. With nine pieces a
  // layout, the first is cleared at 9 pots and the second at 18.
  potCarrommenToWinCount += static_cast<int>(starts.size());
  // Stored at once, so that positions are already on record before the first shot of this layout.
  manager.positonsOfCarromen = positionsNow();
}

void CashTourneyMode::SetCarrommentPotted(Object& piece, vec3) {
  carromenPotted.push_back(indexOfLastCarromenPotted = pieceNumber(piece));
  numberOfCarromensPotted = static_cast<int>(carromenPotted.size());
  OnCarrommenPotted(piece.tag);
}

// Acts on the queen's foul state alone, and clears it at the end so that the next call doesn't
// undo another shot.
void CashTourneyMode::checkForFoul() {
  CarromenState& state = director().carromBoardScript->carromenState;
  if (state != CarromenState::QUEEN_FOUL_STATE) return;
  takeBack(kFoul);
  resetCarromBoardState();
  state = CarromenState::NO_STATE;
}

void CashTourneyMode::resetCarromBoardState() {
  LevelMode::resetCarromBoardState();
  points().ResetOnFoul();
}

// Resending goes on after the end, so that late shots still arrive, but drawing stops, as the
// points may then be reset.
void CashTourneyMode::updateGame() {
  if (resendAt_ != 0 && TimeParser::getCurrentTime() >= resendAt_) sendPending();
  if (!hasEnded()) drawUI();
}

// The HUD is drawn once more before the result is stored, because updates no longer draw it
// afterwards. The result is sent even if no HUD is there to show the dialog.
void CashTourneyMode::OnComplete(ReasonComplete reason) {
  if (hasEnded()) return;
  drawUI();
  SendWinnerPacket(points().getTotalScore(), tourneyId, elapsed(), TourneyData->modeType);
  const auto hud = shownHud();
  if (!hud) return;
  hud->showOnCompleteDialogCTCampaignMode(reason);
  subscriptions_ += hud->returnMyScorePanel()->tryPostingData.listen([this] { retryPostingData(); });
}

// Ending the subscriptions keeps later answers from reaching a mode that has been replaced.
void CashTourneyMode::OnModeDisable() {
  OnDisableParent();
  subscriptions_.end();
}

// --- Reports

void CashTourneyMode::SendShotPackect(SendShotData data) {
  data.TourneyId = tourneyId;
  // The time of play also serves as the shot's key when the service acknowledges it.
  data.shotTime = elapsed();
  data.PlaydChance = TourneyData->playedChance;
  // Listed before sending, so a shot made while offline is kept and goes out with a later one.
  pendingShotData.push_back(std::move(data));
  sendPending();
}

void CashTourneyMode::sendPending() {
  resendAt_ = 0;
  if (connected() && !pendingShotData.empty())
    core().SrikerCashShot(CarromJabber::GAME_SERVER(), pendingShotData);
}

// A service that takes none of them isn't asked again at once.
void CashTourneyMode::CashStrikeShoSuccesstHit(const std::vector<SendShotData>& acknowledged) {
  // Shots are matched by their rounded time as text, so a small change in the float does no harm;
  // an acknowledgement without an event id counts for this event. If two of three are taken, the
  // third is sent again at once. If none is, the list waits 5000 milliseconds, and further such
  // answers don't push that time back.
  constexpr std::int64_t kPatience = 5000;
  const auto removed = std::erase_if(pendingShotData, [&](const SendShotData& shot) {
    return std::ranges::any_of(acknowledged, [&](const SendShotData& taken) {
      return keyOf(taken) == keyOf(shot) && (taken.TourneyId.empty() || taken.TourneyId == tourneyId);
    });
  });
  if (removed > 0)
    sendPending();
  else if (resendAt_ == 0)
    resendAt_ = TimeParser::getCurrentTime() + kPatience;
}

void CashTourneyMode::SendWinnerPacket(int Score, Words eventId, float time,
                                       CashTourneyCampaignGameType gameType) {
  // Stored before it is sent, so that the answer finds the play ended. A Pot Fast time of 83.456
  // is sent as "83.46", while Time Attack sends its points as a whole number.
  result_ = isPotFast(gameType) ? inHundredths(time) : std::to_string(Score);
  core().SendCTWinnerPacket(*result_, eventId);
}

// Sends the stored result rather than working it out anew, since the points may have been reset.
// Before the end there is none, and just the shots go out.
void CashTourneyMode::retryPostingData() {
  sendPending();
  if (result_) core().SendCTWinnerPacket(*result_, tourneyId);
}

// --- Time Attack

CashTourneyTimerMode::CashTourneyTimerMode(Handle<Tourney> event) : CashTourneyMode(std::move(event)) {
  Points& score = points();
  score.resetTotalScore();
  score.gameover = false;
  if (const auto bars = notifier()) bars->clearAllPopUp();
  // When the time runs out during a shot, this check does nothing, and the one after the shot ends
  // the play.
  subscriptions_ += m_Timer.OnComplete.listen([this] { CheckCarromRulesInsideUpdate(); });
  subscriptions_ += score.onRebound.listen([] { announce("REBOUND", "Rebound", Points::kRebound); });
  subscriptions_ += score.onComboCase.listen([] { announce("COMBO CASE", "Combo", Points::kCombo); });
  subscriptions_ += score.onQueenCover.listen([] { announce("QUEEN COVER", "Combo", Points::kQueen); });
  subscriptions_ += score.onPotStreak.listen([](int pots) {
    const std::string name = std::to_string(pots) + " POTSTREAK";
    pots == 3 ? announce(name, "3-streak", Points::kShortStreak)
              : announce(name, "6-streak", Points::kLongStreak);
  });
}

void CashTourneyTimerMode::OnCarrommenPotted(Words carrommenPottedName) {
  points().CarromenPotted(carrommenPottedName);
}

// The wait is measured by `TimeParser` because the play's own clock is paused for it.
void CashTourneyTimerMode::updateGame() {
  m_Timer.m_Update();
  if (timeWait > 0 && TimeParser::getCurrentTime() >= timeWait) ResumeGame();
  CashTourneyMode::updateGame();
}

void CashTourneyTimerMode::drawUI() {
  // The cast drops the fraction: 59.9 seconds of 120 show as "59/120".
  TimerValue_ =
      std::to_string(static_cast<std::int64_t>(elapsed())) + "/" + std::to_string(TourneyData->timeAllocated);
  CarromenValue_ = std::to_string(points().getTotalScore());
  if (const auto hud = shownHud()) {
    hud->SetTimerValue(TimerValue_);
    hud->SetPottedValue(CarromenValue_);
  }
}

// Time is tested first, so a board cleared by the last shot after time is up ends the play instead
// of being laid out again.
void CashTourneyTimerMode::CheckCarromRulesInsideUpdate() {
  if (!onCompleteSent() || strikerState() == StrikerState::STRIKER_SHOT) return;
  if (elapsed() >= timeAllowed)
    OnComplete(ReasonComplete::TIME_OVER);
  else if (numberOfCarromensPotted >= potCarrommenToWinCount)
    OnResest();
}

// The clock stops before the pieces are laid out, so the wait costs no playing time. The count is
// raised first: the second layout is numbered from 101, apart from the first, which began at 1.
void CashTourneyTimerMode::OnResest() {
  constexpr std::int64_t kWait = 4000;
  m_Timer.pauseTimer();
  if (const auto hud = shownHud()) hud->TimerScreen();
  timeWait = TimeParser::getCurrentTime() + kWait;
  Initialized(layout_, ++count);
  director().onTrajectorySliderPressedTest(kAimLine);
}

void CashTourneyTimerMode::ResumeGame() {
  // Cleared first, or each later frame would resume again.
  timeWait = 0;
  if (const auto hud = shownHud()) {
    hud->SetIsFirstDialogShown(true);
    hud->ResumeGameOnStartAfterPopPup();
  }
  m_Timer.resumeTimer();
}

void CashTourneyTimerMode::OnComplete(ReasonComplete reason) {
  points().gameover = true;
  CashTourneyMode::OnComplete(reason);
}

void CashTourneyTimerMode::SendShotPackect(SendShotData data) {
  // The total at the moment of the shot, so a shot sent again later still carries its own score.
  data.myScore = points().getTotalScore();
  CashTourneyMode::SendShotPackect(std::move(data));
}

// --- Pot Fast

void CashTourneyShotMode::updateGame() {
  m_Timer.m_Update();
  CashTourneyMode::updateGame();
}

void CashTourneyShotMode::drawUI() {
  // Written in the same form as the result, so the player sees the time that is sent.
  TimerValue_ = inHundredths(elapsed());
  CarromenValue_ = std::to_string(points().getTotalScore());
  if (const auto hud = shownHud()) {
    hud->SetPottimerValue(TimerValue_);
    hud->SetPottedValue(CarromenValue_);
    hud->SetModeName("POT FAST");
  }
}

// There is no limit of time here; clearing the single layout is what ends the play.
void CashTourneyShotMode::CheckCarromRulesInsideUpdate() {
  if (numberOfCarromensPotted >= potCarrommenToWinCount) OnComplete(ReasonComplete::WIN);
}

void CashTourneyShotMode::OnComplete(ReasonComplete reason) {
  // Stopped before the base draws and sends, so that both use the same time.
  m_Timer.Stop();
  CashTourneyMode::OnComplete(reason);
}

}  // namespace carrom
