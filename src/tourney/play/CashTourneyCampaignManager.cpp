/*
 * Starts a play, takes it through the steps after each shot, and sees to leaving it and to its
 * notices. Starting makes a mode object that holds the rules, and the work after a shot is handed
 * to that object and to the point calculator in a fixed order. Notices wait in a queue, of which
 * one at a time is shown.
 */
#include "tourney/play/CashTourneyCampaignManager.h"

#include "app/MainApp.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogSteps.h"
#include "social/InvitationReceived.h"
#include "social/InvitationReceivedLayout.h"
#include "tourney/play/CashTourneyPointCalculator.h"

namespace carrom {

// The navigator must already hold the event. The old mode is ended and the board cleared before
// the new mode is made, because the mode's constructor lays out its pieces; clearing later would
// remove them.
void CashTourneyCampaignManager::InitializeCashTourneyCampaignMode() {
  CashTourneyData = navigator().DataReceived;
  CurrentTourneyPlayed = CashTourneyData->TourneyId;
  if (cashTourneyMode) cashTourneyMode->OnModeDisable();
  clearBoard();
  if (cashTourneyCampaignModeActivated == CashTourneyCampaignGameType::SHOT_MODE)
    cashTourneyMode = make<CashTourneyShotMode>(CashTourneyData);
  else
    cashTourneyMode = make<CashTourneyTimerMode>(CashTourneyData);
}

// The order matters: a foul is undone before the positions are stored, so that the fouled ones
// aren't kept. The rules come after the points, since they may end the play and send the score.
void CashTourneyCampaignManager::checkForTimer() {
  if (!cashTourneyMode) return;
  cashTourneyMode->checkStrikerPotted();
  cashTourneyMode->checkForFoul();
  storeCarromensPositon();
  CashTourneyPointCalculator::Instance()->ShotComplete();
  cashTourneyMode->CheckCarromRulesInsideUpdate();
  tellWhatWasTakenBack();
}

void CashTourneyCampaignManager::onDisable() {
  LevelManager::onDisable();
  leaving_.end();
  CashTourneyPopUp.clear();
  isPopUpProgress = false;
}

// --- Quitting

void CashTourneyCampaignManager::quit() {
  if (!running() || !cashTourneyMode || !connected()) return leave();
  changeGameStatus(GameStatusEnum::GAME_PAUSE);  // so that it doesn't end meanwhile
  // The listeners are in place before the request goes out, so that no answer can be missed.
  leaving_ += core().OnTourneyLeaveSuccess.listen([](Words) { leave(); });
  leaving_ += core().OnTourneyLeaveError.listen([](Words) { leave(); });
  leaving_ += core().OnLoggedOutHit.listen(leave);
  core().leaveTourneyTable(CurrentTourneyPlayed);
  start(awaitLeave());
}

Sequence CashTourneyCampaignManager::awaitLeave() {
  constexpr float kPatience = 4;  // seconds
  co_await realSeconds(kPatience);
  leave();
}

void CashTourneyCampaignManager::leave() {
  endPlaying();
  CashTourneyPointCalculator::Instance()->resetTotalScore();
  if (const auto bars = notifier()) bars->dropScores();
  navigator().SwitchToCashTourneyScreen();
}

// --- Notices

void CashTourneyCampaignManager::ShowPopup(Words text, Words) {
  // While a notice is up, a new one just waits. Three that come together show at 0, 4 and 8
  // seconds.
  CashTourneyPopUp.push_back(text);
  if (!isPopUpProgress) checkForNextpopUp();
}

void CashTourneyCampaignManager::checkForNextpopUp() {
  isPopUpProgress = !CashTourneyPopUp.empty();
  if (!isPopUpProgress) return;
  std::string text = std::move(CashTourneyPopUp.front());
  CashTourneyPopUp.pop_front();
  start(executeCashTourneyNotify(std::move(text)));
}

Handle<Texture> CashTourneyCampaignManager::setCashTourneyImage(Words text) { return scorePicture(text); }

// The text is taken by value because the sequence goes on after its caller has returned.
Sequence CashTourneyCampaignManager::executeCashTourneyNotify(std::string text) {
  if (const auto bars = notifier()) bars->ShowPopup(text, "");
  co_await realSeconds(4);
  checkForNextpopUp();
}

std::string CashTourneyCampaignManager::TextFormatter(Words text) {
  return InvitationReceived::TextFormatter(text);
}

}  // namespace carrom
