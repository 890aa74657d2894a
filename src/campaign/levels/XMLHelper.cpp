#include "campaign/levels/XMLHelper.h"

#include "app/MainApp.h"
#include "base/Log.h"
#include "campaign/levels/Progress.h"
#include "engine/system/Assets.h"
#include "engine/system/Storage.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/Serializer.h"
#include "shell/MainApplication.h"

namespace carrom {
namespace {

using Record = Handle<SinglePlayerCampaignInfo>;

template <class Read>
Record ifSound(const std::string& source, const Read& read) try {
  return read();
} catch (const std::exception& error) {
  log(source + " is of no use: " + error.what());
  return {};
}

Record fromText(const std::string& source, const std::optional<std::string>& text) {
  return text ? ifSound(source, [&] { return readLevelFile(*text); }) : Record();
}

}  // namespace

void XMLHelper::ParseData() {
  if (isParsingInProgress || !instance_ || !instance_->object().active()) return;
  isParsingInProgress = true;
  instance_->start(instance_->temp());
  instance_->load();
}

void XMLHelper::load() {
  comingFromHandledXmlDownloaded = false;
  const Record cache = Serializer::Load<SinglePlayerCampaignInfo>(campaignCacheFile());
  Record& record = singlePlayerCampaignInfo;
  record = fromText("The downloaded level file", readFile(downloadedLevelFile()));
  if (!record && cache)
    record = ifSound("The saved campaign", [&] {
      checkLevels(*cache);
      return cache;
    });
  if (!record) {
    record = fromText("The game's level file", readAsset(xmlFile));
    AppSettings::AddOrUpdateValue(AppData::HASH_CURRENT_XML, AppData::LEVEL_DEFAULT_HASH_ID());
  }
  if (!record) return;
  if (cache && cache != record) carryProgress(*cache, *record);
  carryProgress(campaign(), *record);  // it is newer than the cache where a save has failed
  fullDataDictionary.assign(record->World->back()->LevelDataList->size(), {});
  SerializeObject();
}

// A download stays until the cache has taken it up.
void XMLHelper::SerializeObject() {
  std::error_code ignored;  // it is read once more then
  if (saveCampaign(*singlePlayerCampaignInfo)) std::filesystem::remove(downloadedLevelFile(), ignored);
}

void XMLHelper::handOff() {
  if (!singlePlayerCampaignInfo) return;
  carryProgress(campaign(), *singlePlayerCampaignInfo);  // of this very frame
  MainApplication::mApp->startCommunicatioWithServerForSinglePLayer(*singlePlayerCampaignInfo);
}

Sequence XMLHelper::temp() {
  co_await frameEnd();
  isParsingInProgress = false;
  if (comingFromHandledXmlDownloaded) load();
  handOff();
}

void XMLHelper::SubscribeEvent() {
  downloads_ = MainApp::m_mainApp->OnNewXmlDownloaded.listen([this] { HandleOnXmlDownloaded(); });
}

void XMLHelper::HandleOnXmlDownloaded() {
  comingFromHandledXmlDownloaded = true;
  ParseData();
}

std::string XMLHelper::getValueOf(int id, const std::string& key) const {
  const auto& table = fullDataDictionary.at(static_cast<std::size_t>(id));
  return table.contains(key) ? table.at(key) : "";
}

}  // namespace carrom
