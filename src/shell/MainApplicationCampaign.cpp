/*
 * Keeps the shell's campaign record, the saved one and the service's stars in step. A record
 * passes through FetchDataFromPLayerPref, which reduces it to its first world, saves it and tells
 * the listeners. After that it either applies stars that waited for a new level file or, with
 * network and UPDATED_FROM_SERVER at 0, turns to the service through the core.
 */
#include "app/MainApp.h"
#include "base/Log.h"
#include "campaign/levels/Progress.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"
#include "shell/MainApplication.h"

// The app shell's record of the campaign, and how it keeps in step with the service.
namespace carrom {
namespace {

constexpr int kWorlds = 1, kPlayedCount = 12;

void keep(const char* preference, int value) { AppSettings::AddOrUpdateValue<int>(preference, value); }

}  // namespace

void MainApplication::startCommunicatioWithServerForSinglePLayer(const SinglePlayerCampaignInfo& record) {
  keep(AppData::UPDATED_FROM_SERVER, 0);
  FetchDataFromPLayerPref(record);
}

void MainApplication::FetchDataFromPLayerPref() {
  const auto saved = loadCampaign(campaignOwner);
  // The test for an empty world list also keeps the two overloads from calling each other without
  // end.
  if (saved && !saved->World->empty()) FetchDataFromPLayerPref(*saved);
}

void MainApplication::FetchDataFromPLayerPref(const SinglePlayerCampaignInfo& source) {
  if (source.World->empty()) return FetchDataFromPLayerPref();
  keep(AppData::WORLD_COUNT, kWorlds);
  keep(AppData::PLAYED_COUNT, kPlayedCount);
  const bool network = DeviceNetworkInformation::isNetworkAvailableBool;
  const auto world = make<SinglePlayerCampaignWorld>(), unsent = make<SinglePlayerCampaignWorld>();
  world->LevelDataList = source.World->front()->LevelDataList;
  for (const auto& level : world->LevelDataList())
    if (network && level->NeedToUpdateServer) unsent->LevelDataList->push_back(level);

  // That is why the first world is read above, before own.World is replaced.
  SinglePlayerCampaignInfo& own = SinglePLayerCampaign;  // it may be the source
  own.HashKey = source.HashKey();
  own.PLayedCount = kPlayedCount;
  own.CurrentLevel = source.CurrentLevel;
  own.CurrentWorld = source.CurrentWorld;
  own.AllModeDescriptionData = source.AllModeDescriptionData;
  own.World = {world};
  own.worldCount = kWorlds;
  own.WorldUpdate.clear();
  if (!unsent->LevelDataList->empty()) own.WorldUpdate.push_back(unsent);
  saveCampaign(own);
  FireOnSinglePlayerCampaignUpdated();

  // The flag is cleared as it is read, so the stars are applied once for each new file.
  if (std::exchange(isXmlNew, false))
    logicForUpdatingStars(latestListOfRatingForLevels);
  else if (network && AppSettings::GetValueOrDefault<int>(AppData::UPDATED_FROM_SERVER, 0) == 0)
    UpdateServerAboutSinglePLayer();
}

void MainApplication::logicForUpdatingStars(const std::vector<std::string>& list) {
  // Kept even when there is no world yet, for the time a level file arrives.
  latestListOfRatingForLevels = list;
  if (SinglePLayerCampaign.World->empty()) return;
  if (!mergeStars(SinglePLayerCampaign, list)) return log("The service has sent stars that are none");
  saveCampaign(SinglePLayerCampaign);
  FireOnSinglePlayerCampaignUpdated();
}

void MainApplication::UpdateServerAboutSinglePLayer() {
  if (const auto core = MainApp::m_mainApp) core->getSinglePLayerCampaignInfo();
}

// --- What no flow reaches

void MainApplication::GetUpdateFromSinglePLayerGameManager(const SinglePlayerCampaignInfo& record) {
  keep(AppData::UPDATED_FROM_SERVER, 0);
  SaveDataForSinglePLayerCampaign(record);
}

void MainApplication::HandleSinglePLayerInfoSuccessPlayerPref(const SinglePlayerCampaignInfo& record) {
  // Set before the save, since the reload after it would otherwise turn to the service again.
  keep(AppData::UPDATED_FROM_SERVER, 1);
  SaveDataForSinglePLayerCampaign(record);
}

void MainApplication::SaveDataForSinglePLayerCampaign(const SinglePlayerCampaignInfo& record) {
  keep(AppData::WORLD_COUNT, record.worldCount);
  keep(AppData::PLAYED_COUNT, record.PLayedCount);
  // If saving fails, the shell's record stays as it was.
  if (saveCampaign(record)) FetchDataFromPLayerPref();
}

}  // namespace carrom
