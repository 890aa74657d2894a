/*
 * Closes a single-player level, won or lost. A win turns the time used into stars, enters them in
 * the record of the account that began the level, copies the stored result back to
 * singlePlayerCampaignInfo, then reports, saves and opens the win dialog. A loss counts no stars
 * here and opens its dialog before its ledger line is posted. Both ways go through endLevel, and
 * both build one comma-separated ledger line, which is stored for upload and, with a network, also
 * handed on at once.
 */
#include <algorithm>

#include "app/MainApp.h"
#include "base/Text.h"
#include "campaign/levels/Progress.h"
#include "campaign/modes/SinglePlayerCampaignManager.h"
#include "campaign/modes/SinglePlayerMode.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "records/TimeHelper.h"
#include "scene/hud/SinglePLayerUIGovernor.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogSteps.h"
#include "social/InvitationReceived.h"

// How a level ends: stars, progress, the ledger and the result screen.
namespace carrom {
namespace {

// A new line is let in while there are fewer than 50 marks, so the text grows here to 51 lines at
// most.
constexpr std::ptrdiff_t kLedgerMarks = 50;  // between the lines that wait for their upload
constexpr int kMilestones[] = {1, 5, 15, 50};

void endLevel() {
  SinglePlayerCampaignManager::m_SinglePlayerCampaignManager->changeGameStatus(GameStatusEnum::GAME_ENDED);
  if (const auto bars = notifier()) bars->dropScores();
}

}  // namespace

// With 60 seconds allowed, up to 45 give three stars, up to 54 give two, and anything slower still
// gives one. Both limits count as reached in time.
int SinglePlayerMode::starsFor(float seconds, float allowed) {
  return seconds <= allowed * 3 / 4 ? 3 : seconds <= allowed * 9 / 10 ? 2 : 1;
}

// A login or a new level file may have replaced the campaign's records since the level began. Its stars go to
// the account that has begun it.
void SinglePlayerMode::OnWin() {
  // The clock stops first, so that the stars and the ledger line are worked out from the same
  // time.
  m_Timer.pauseTimer();
  const int number = singlePlayerCampaignInfo->levelNumber;
  const bool isAnothers = !levelOwner.empty() && levelOwner != campaignOwner;
  // A null result, for the same owner or for a record that could not be loaded, makes the win
  // count in the current campaign.
  const auto earlier = isAnothers ? loadCampaign(levelOwner) : nullptr;
  SinglePlayerCampaignInfo& record = earlier ? *earlier : campaign();
  countWin(record, number, starsFor(m_Timer.currentTime, timeAllowed));
  // The current campaign needs no saving here, since commoncodeForWin saves it in either case.
  if (earlier) saveCampaign(record, levelOwner);
  // Must come before ledgerOf, which takes the stars for the ledger line from
  // singlePlayerCampaignInfo.
  if (const Level stored = levelNumbered(record, number)) {
    singlePlayerCampaignInfo->starRating = stored->starRating;
    singlePlayerCampaignInfo->NeedToUpdateServer = stored->NeedToUpdateServer;
  }
  commoncodeForWin(ledgerOf("win"));
}

void SinglePlayerMode::commoncodeForWin(const SinglePlayerLedgerStruct& structs) {
  const int number = singlePlayerCampaignInfo->levelNumber;
  tellAnalytics("Single_Player_Campaign_Level_Success ");
  if (std::ranges::count(kMilestones, number) > 0)
    Platform::get().analytics->event("Single_Player_Campaign_Level_" + std::to_string(number) + "_Cleared ");
  PostLedgerDataToServer(structs);
  saveSinglePlayerCampaignInfoAfterWin();
  endLevel();
  if (const auto hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor)
    hud->showOnWinDialogOnePlayerCampaignMode();
  MainApplication::mApp->startCommunicatioWithServerForSinglePLayer(campaign());
}

void SinglePlayerMode::saveSinglePlayerCampaignInfoAfterWin() { saveCampaign(campaign()); }

void SinglePlayerMode::OnLoose(const std::string& heading, const std::string& content, ReasonLoose reason) {
  reasonLoose = reason;
  commonCodeForLoose();
  endLevel();
  if (const auto hud = SinglePLayerUIGovernor::m_SinglePLayerUIGovernor)
    hud->showOnLooseDialogOnePlayerCampaignMode(heading, content, reason);
  for (FrameCountdown& timer : m_Timer_pot) timer.pauseTimer();
  PostLedgerDataToServer(ledgerOf("Loose"));
}

// Reading the time spent also stops its timer, so a call ends the measurement for the level.
void SinglePlayerMode::tellAnalytics(const std::string& event) const {
  Platform::get().analytics->event(
      event,
      {{"timeSpentOnLevel", TimeHelper::getInstance().stopTimer(TimerType::OnePlayerCampaignGameLength)},
       {"currentLevel", std::to_string(singlePlayerCampaignInfo->levelNumber)}});
}

// Leaves the potted pieces and both shot counts unset; PostLedgerDataToServer fills them in on its
// own copy.
SinglePlayerLedgerStruct SinglePlayerMode::ledgerOf(std::string result) const {
  return {.currentTime = m_Timer.currentTime,
          .totalTime = timeAllowed,
          .stars = singlePlayerCampaignInfo->starRating,
          .totalCarromen = potCarrommenToWinCount,
          .result = std::move(result),
          .CurrentLevel = singlePlayerCampaignInfo->levelNumber};
}

// A line is kept until its upload has succeeded.
void SinglePlayerMode::PostLedgerDataToServer(SinglePlayerLedgerStruct structs) const {
  structs.CarromenPotted = numberOfCarromensPotted;
  structs.shotsPlayed = numberOfShotsByPlayer;
  structs.totalShots = shotRestriction;
  using std::to_string;
  // Eleven fields, whose order is the format. A "|" in the mode's name becomes "/", because that
  // mark separates the waiting lines and would split this one.
  const std::string line =
      join({"sp", structs.result, to_string(structs.CurrentLevel), to_string(structs.CarromenPotted),
            to_string(structs.totalCarromen), writeRounded(structs.currentTime),
            writeRounded(structs.totalTime), to_string(structs.stars), to_string(structs.shotsPlayed),
            to_string(structs.totalShots), replaceAll(singlePlayerCampaignInfo->gameModeName, "|", "/")},
           ",");
  auto& ledger = AppSettings::Instance().SPLedgerDataToUpload;
  const std::string waiting = ledger;
  // The first line goes in without a mark. When the store is full the older lines stay, and the
  // new one is not added.
  if (std::ranges::count(waiting, '|') < kLedgerMarks) ledger = waiting.empty() ? line : waiting + "|" + line;
  if (DeviceNetworkInformation::isNetworkAvailableBool && MainApp::m_mainApp)
    MainApp::m_mainApp->SetLedgerData(line, true);
}

}  // namespace carrom
