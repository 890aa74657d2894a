/*
 * Starts a campaign level and has it judged after each shot. A new `SinglePlayerMode` takes over
 * the cleared board; then each shot is checked for fouls, judged by the rules and stored as the
 * state for the next undo.
 */
#include "campaign/modes/SinglePlayerCampaignManager.h"

#include <stdexcept>

#include "shell/MainApplication.h"

namespace carrom {

void SinglePlayerCampaignManager::onStart() {
  LevelManager::onStart();
  object().setActive(false);
}

void SinglePlayerCampaignManager::InitializedOnePlayerCampaignMode(
    const Handle<SinglePlayerCampaignInfoData>& singlePlayerCampaignInfoPassed) {
  const ModeRules* rules = findRules(singlePlayerCampaignModeActivated);
  // Tested before anything changes, so a throw leaves the level before it in place.
  if (!rules || rules->mode_id == ModeRules::kNoMode) throw std::runtime_error("no mode plays such a level");
  singlePlayerCampaignInfo = singlePlayerCampaignInfoPassed
                                 ? singlePlayerCampaignInfoPassed
                                 : navigator().singlePlayerCampaignInfoRecievedFromUI;
  currentLevelBeingPlayed = singlePlayerCampaignInfo->levelNumber;
  numberOfShots = 0;
  // Comes before the new mode, whose constructor lays out its pieces.
  clearBoard();
  singlePlayerMode = make<SinglePlayerMode>(*rules, singlePlayerCampaignInfo);
}

void SinglePlayerCampaignManager::SetnumberOfShots(int numberOfShotsPassed) {
  singlePlayerMode->numberOfShotsByPlayer = numberOfShots = numberOfShotsPassed;
  singlePlayerMode->checkStrikerPotted();
  // May undo the shot, so it has to run before `checkForTimer` stores the board; otherwise an undo
  // would return to the foul.
  singlePlayerMode->checkForFoul();
  checkForTimer();
  tellWhatWasTakenBack();
}

// What the rules have put back belongs to the board that an undo returns to.
void SinglePlayerCampaignManager::checkForTimer() {
  singlePlayerMode->CheckCarromRulesInsideUpdate();
  storeCarromensPositon();
  singlePlayerMode->storeQuotas();
}

}  // namespace carrom
