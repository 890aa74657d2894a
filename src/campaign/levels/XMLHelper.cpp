/*
 * Picks the first sound source of the campaign, merges progress into it, saves it and gives it to
 * the shell at the end of the frame. `ParseData` starts the coroutine `temp` and loads at once;
 * `temp` loads again if a download or another owner has turned up meanwhile, and ends in
 * `handOff`. `isParsingInProgress` drops further calls until then, and `owner_` ties the record to
 * its account while it is merged and saved.
 */
#include "campaign/levels/XMLHelper.h"

#include "app/MainApp.h"
#include "base/Log.h"
#include "campaign/levels/Progress.h"
#include "engine/system/Assets.h"
#include "engine/system/Storage.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/ProfileAccounts.h"
#include "shell/MainApplication.h"

namespace carrom {
namespace {

using Record = Handle<SinglePlayerCampaignInfo>;

// An exception from `read` becomes a log line and an empty handle, so that `load` can go on to the
// next source.
template <class Read>
Record ifSound(const std::string& source, const Read& read) try {
  return read();
} catch (const std::exception& error) {
  log(source + " is of no use: " + error.what());
  return {};
}

// A missing text is no error: it gives no record and logs nothing.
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
  claimCampaign();
  owner_ = nextCampaignOwner();
  // Read even if a download is taken, and kept even if `checkLevels` refuses it, since its
  // progress is carried over below.
  const Record cache = loadCampaign(owner_);
  Record& record = singlePlayerCampaignInfo;
  record = fromText("The downloaded level file", readFile(downloadedLevelFile()));
  if (!record && cache)
    record = ifSound("The saved campaign", [&] {
      checkLevels(*cache);
      if (!cache->HashKey->empty())
        AppSettings::AddOrUpdateValue(AppData::HASH_CURRENT_XML, cache->HashKey());
      return cache;
    });
  if (!record) {
    record = fromText("The game's level file", readAsset(xmlFile));
    // Has to be set before the hash is copied into the record below, which would otherwise get
    // that of a source that was given up.
    AppSettings::AddOrUpdateValue(AppData::HASH_CURRENT_XML, AppData::LEVEL_DEFAULT_HASH_ID());
  }
  if (!record) return;
  if (cache && cache != record) carryProgress(*cache, *record);
  record->HashKey =
      AppSettings::GetValueOrDefault(AppData::HASH_CURRENT_XML, AppData::LEVEL_DEFAULT_HASH_ID());
  takeNews();  // where a save has failed
  fullDataDictionary.assign(record->World->back()->LevelDataList->size(), {});
  SerializeObject();
}

// A download stays until the cache has taken it up.
void XMLHelper::SerializeObject() {
  std::error_code ignored;  // it is read once more then
  if (saveCampaign(*singlePlayerCampaignInfo, owner_))
    std::filesystem::remove(downloadedLevelFile(), ignored);
}

// The shell's record may be newer than the file. It can be another account's, or nobody's until this login.
void XMLHelper::takeNews() {
  if (campaignOwner == owner_)
    carryProgress(campaign(), *singlePlayerCampaignInfo);
  else if (campaignOwner.empty() && owner_ == lastAccount())
    addWins(campaign(), *singlePlayerCampaignInfo);
}

void XMLHelper::handOff() {
  if (!singlePlayerCampaignInfo) return;
  takeNews();  // of this very frame
  MainApplication& shell = *MainApplication::mApp;
  if (campaignOwner != owner_) {
    // Has to run before `campaignOwner` changes: `saveCampaign` takes it as its default owner, so
    // later on the old record would go into the new account's file.
    if (!campaignOwner.empty() && !campaign().World->empty())
      saveCampaign(campaign());  // where that has failed
    shell.isXmlNew = false;      // the stars that wait for a new file are the other account's
    campaignOwner = owner_;
  }
  shell.startCommunicatioWithServerForSinglePLayer(*singlePlayerCampaignInfo);
}

Sequence XMLHelper::temp() {
  co_await frameEnd();
  isParsingInProgress = false;
  if (comingFromHandledXmlDownloaded || owner_ != nextCampaignOwner()) load();
  handOff();
}

void XMLHelper::SubscribeEvent() {
  downloads_ = MainApp::m_mainApp->OnNewXmlDownloaded.listen([this] { HandleOnXmlDownloaded(); });
}

void XMLHelper::HandleOnXmlDownloaded() {
  // Set before the call: while a load is under way `ParseData` returns at once, and `temp` then
  // finds the flag.
  comingFromHandledXmlDownloaded = true;
  ParseData();
}

std::string XMLHelper::getValueOf(int id, const std::string& key) const {
  // Ids count from 0. One outside the list throws, and so does a negative one, which turns into a
  // huge index.
  const auto& table = fullDataDictionary.at(static_cast<std::size_t>(id));
  return table.contains(key) ? table.at(key) : "";
}

}  // namespace carrom
