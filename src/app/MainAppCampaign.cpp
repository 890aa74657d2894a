#include "app/MainApp.h"
#include "base/Log.h"
#include "campaign/levels/LevelFile.h"
#include "campaign/levels/Progress.h"
#include "engine/system/Storage.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/ProfileAccounts.h"
#include "service/CarromJabber.h"
#include "shell/MainApplication.h"
#include "ui/Fetch.h"

namespace carrom {
namespace {

// Not while a login ends, or has yet to begin, that is another account's than the record in use.
bool isOfThisLogin() { return lastAccount() == campaignOwner; }

}  // namespace

// The campaign's record belongs to this thread, so the requests carry copies.
void MainApp::getSinglePLayerCampaignInfo() {
  if (!IsLoggedIn() || !isOfThisLogin()) return;  // each login asks
  std::vector<std::vector<LevelStarRatingStruct>> unsent;
  for (const auto& world : std::exchange(campaign().WorldUpdate, {})) {
    auto& stars = unsent.emplace_back();
    for (const auto& level : world->LevelDataList())
      stars.push_back({level->worldNumberLevelBelongsTo, level->levelNumber, level->starRating});
  }
  m_jabber->getSinglePLayerCampaignInfo(unsent);
}

// The service skips whichever level is the current one. That may have moved on since the player was asked, as
// by the late answer to an earlier skip.
void MainApp::SkipLevelData() {
  const auto asked = navigator().singlePlayerCampaignInfoRecievedFromUI;
  if (asked && asked->levelNumber != campaign().CurrentLevel) return;
  m_jabber->SkipLevelData(campaign().CurrentLevel, campaign().CurrentWorld);
}

void MainApp::logicForUpdatingSinglePlayerCampaignData(const std::vector<std::string>& stars, Text fileTag,
                                                       Text fileUrl,
                                                       const std::vector<SkipLevelWorldStruct>& costs) {
  if (!isOfThisLogin()) return;
  MainApplication& shell = *MainApplication::mApp;
  shell.logicForUpdatingStars(stars);
  listOfWorldStuctForSkipLevel = costs;
  const auto known =
      AppSettings::GetValueOrDefault(AppData::HASH_CURRENT_XML, AppData::LEVEL_DEFAULT_HASH_ID());
  if (fileTag.empty() || fileUrl.empty() || fileTag == known) return;
  shell.isXmlNew = true;
  SequenceHandle earlier = std::exchange(levelDownload_, start(StartDownload(fileUrl, fileTag)));
  earlier.stop();
}

// Only a file whose levels can all be played changes anything.
Sequence MainApp::StartDownload(std::string url, std::string hashKey) {
  const Fetched file = co_await fetch(url);
  try {
    if (!file) throw std::runtime_error(file.error);
    readLevelFile(*file.bytes);
    engine::replaceFile(downloadedLevelFile(), *file.bytes);
  } catch (const std::exception& error) {
    log(std::string("The new level file isn't taken: ") + error.what());
    MainApplication::mApp->isXmlNew = false;
    co_return;
  }
  AppSettings::AddOrUpdateValue(AppData::HASH_CURRENT_XML, hashKey);
  FireOnNewXmlDownloaded();
}

void MainApp::HandleSkipLevelDataSuccess(Text world, Text level, Text rating,
                                         const std::vector<SkipLevelWorldStruct>& costs) {
  if (!isOfThisLogin()) return;
  listOfWorldStuctForSkipLevel = costs;
  m_appDelegate.OnHandleSkipCurrentDataSuccess(world, level, rating, costs);
  saveCampaign(campaign());
  MainApplication::mApp->isXmlNew = false;  // the stars that wait for a new file are from before the skip
  Platform::get().analytics->event("SinglePlayer_Skip_Level", {{"currentLevel", level}});
}

}  // namespace carrom
