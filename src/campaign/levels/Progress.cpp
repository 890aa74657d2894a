/*
 * Keeps what the player has reached in the campaign: stars per level and the furthest level open.
 * Wins enter through `countWin`, progress moves between records through `addWins` and
 * `carryProgress`, and `mergeStars` takes in star digits from outside. `NeedToUpdateServer` marks
 * stars that those digits must not lower. The second half stores the record in one file per owner,
 * where an empty owner stands for a campaign that nobody has claimed yet, and `claimCampaign`
 * hands that one to the last account.
 */
#include "campaign/levels/Progress.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/system/Storage.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/ProfileAccounts.h"
#include "records/Serializer.h"
#include "shell/MainApplication.h"

namespace carrom {

SinglePlayerCampaignInfo& campaign() { return MainApplication::mApp->SinglePLayerCampaign; }

Handles<SinglePlayerCampaignInfoData> levelsOf(const SinglePlayerCampaignInfo& record) {
  Handles<SinglePlayerCampaignInfoData> all;
  for (const auto& world : record.World())
    all.insert(all.end(), world->LevelDataList().begin(), world->LevelDataList().end());
  return all;
}

// The handle leads to the record's own level, so a change through it changes the record. An empty
// one means there is no such level.
Handle<SinglePlayerCampaignInfoData> levelNumbered(const SinglePlayerCampaignInfo& record, int number) {
  for (const auto& world : record.World())
    for (const auto& level : world->LevelDataList())
      if (level->levelNumber == number) return level;
  return {};
}

// The last level stays the current one when it is won.
bool isPassed(const SinglePlayerCampaignInfo& record, int number) {
  const auto level = levelNumbered(record, number);
  return number < record.CurrentLevel || (level && level->starRating > 0);
}

void unlockAfter(SinglePlayerCampaignInfo& record, int number) {
  // Doesn't go back: winning level 5 with 12 open leaves 12. Of 20 levels, winning the last leaves
  // 20, as there is no 21.
  record.CurrentLevel =
      std::max(record.CurrentLevel, levelNumbered(record, number + 1) ? number + 1 : number);
}

void countWin(SinglePlayerCampaignInfo& record, int number, int stars) {
  // A repeat with equal or fewer stars changes no rating and marks nothing for the server.
  if (const auto level = levelNumbered(record, number); level && stars > level->starRating) {
    level->starRating = stars;
    level->NeedToUpdateServer = true;
  }
  unlockAfter(record, number);
}

void addWins(const SinglePlayerCampaignInfo& from, SinglePlayerCampaignInfo& to) {
  for (const auto& won : levelsOf(from))
    if (won->starRating > 0) countWin(to, won->levelNumber, won->starRating);
}

void carryProgress(const SinglePlayerCampaignInfo& from, SinglePlayerCampaignInfo& to) {
  if (from.World->empty()) return;
  // Copied before the loop, because `unlockAfter` only raises it. If the old file ended at level
  // 20 and that was won, a new one with 21 levels opens 21.
  to.CurrentLevel = from.CurrentLevel;
  to.CurrentWorld = from.CurrentWorld;
  for (const auto& known : levelsOf(from)) {
    const auto level = levelNumbered(to, known->levelNumber);
    if (!level) continue;
    level->starRating = known->starRating;
    level->NeedToUpdateServer = known->NeedToUpdateServer;
    if (level->starRating > 0) unlockAfter(to, level->levelNumber);  // a new file may go on behind the last
  }
}

bool mergeStars(SinglePlayerCampaignInfo& record, const std::vector<std::string>& stars) {
  // All strings are tested before anything is written, so a false result leaves the record as it
  // was.
  for (const std::string& digits : stars)
    if (digits.find_first_not_of("0123") != digits.npos) return false;
  for (std::size_t world = 0; world < stars.size(); ++world) {
    const std::string& digits = stars[world];
    record.CurrentLevel = static_cast<int>(digits.size()) + 1;
    if (world >= record.World->size()) continue;
    for (std::size_t at = 0; const auto& level : record.World()[world]->LevelDataList()) {
      // Levels beyond the end of the digits count as 0: "321" gives 3, 2, 1 and then 0.
      const int told = at < digits.size() ? digits[at++] - '0' : 0;
      // Stars still to be sent outlast a lower number: 3 against a told 2 stays marked. A told 3
      // is taken and clears the mark.
      if (level->NeedToUpdateServer && told < level->starRating) continue;
      level->starRating = told;
      level->NeedToUpdateServer = false;
    }
  }
  // The digits have reset the current level above, so wins they don't include must open their next
  // level again.
  for (const auto& level : levelsOf(record))
    if (level->NeedToUpdateServer) unlockAfter(record, level->levelNumber);
  return true;
}

std::string nextCampaignOwner() {
  const std::string next = nextAccount();
  // The empty owner is used only while there is no last account and the next one has no file yet.
  return lastAccount().empty() && !std::filesystem::exists(campaignCacheFile(next)) ? "" : next;
}

std::filesystem::path campaignCacheFile(const std::string& owner) {
  return dataDirectory() /
         ("OnePlayerCampaignFinalSerialized" + (owner.empty() ? "" : "." + escapeUrl(owner)));
}

Handle<SinglePlayerCampaignInfo> loadCampaign(const std::string& owner) {
  auto record = Serializer::Load<SinglePlayerCampaignInfo>(campaignCacheFile(owner));
  // Goes one step at most, as the inner call has an empty owner. The result is empty when neither
  // file loads.
  if (!record && !owner.empty() && owner == lastAccount())
    record = loadCampaign("");  // it couldn't be claimed
  return record;
}

bool saveCampaign(const SinglePlayerCampaignInfo& record, const std::string& owner) {
  return Serializer::Save(campaignCacheFile(owner), record);
}

void claimCampaign() {
  const std::string owner = lastAccount();
  const auto unclaimed = campaignCacheFile(""), own = campaignCacheFile(owner);
  if (owner.empty() || !std::filesystem::exists(unclaimed)) return;
  preferences().flush();  // after a kill it is still known who that was
  const auto claimed = loadCampaign("");
  if (!claimed) return;
  if (claimed->HashKey->empty()) {  // earlier versions kept it here only
    claimed->HashKey = AppSettings::GetValueOrDefault(AppData::HASH_CURRENT_XML, std::string());
    // Written back before the renaming below, which moves the file as it is on disk.
    saveCampaign(*claimed, "");
  }
  std::error_code ignored;
  if (!std::filesystem::exists(own))  // a new name needs no room on a full disk
    return std::filesystem::rename(unclaimed, own, ignored);
  // If the account's own file can't be read, this falls back to the unclaimed one, which has just
  // loaded.
  const auto record = loadCampaign(owner);
  addWins(*claimed, *record);
  // Removed only after the merged record is saved, otherwise the wins would be lost. If it stays,
  // a later claim adds the same wins without effect, since `countWin` keeps the higher stars.
  if (saveCampaign(*record, owner)) std::filesystem::remove(unclaimed, ignored);
}

std::filesystem::path downloadedLevelFile() { return dataDirectory() / "OnePlayerCampaignFinal.xml"; }

}  // namespace carrom
