#pragma once

#include <filesystem>

#include "records/CampaignRecords.h"

// How far the player has come in the campaign, and the file that keeps it. A level whose stars the service
// doesn't know yet is flagged `NeedToUpdateServer`; nothing here takes such a win away.
namespace carrom {

SinglePlayerCampaignInfo& campaign();  // the app shell's

Handles<SinglePlayerCampaignInfoData> levelsOf(const SinglePlayerCampaignInfo& record);  // of all its worlds
Handle<SinglePlayerCampaignInfoData> levelNumbered(const SinglePlayerCampaignInfo& record,
                                                   int number);  // or none

bool isPassed(const SinglePlayerCampaignInfo& record, int number);       // won or skipped
void unlockAfter(SinglePlayerCampaignInfo& record, int number);          // the next level, where there is one
void countWin(SinglePlayerCampaignInfo& record, int number, int stars);  // fewer than before change nothing

// Stars, flags and the current level go over to another record, level by level.
void carryProgress(const SinglePlayerCampaignInfo& from, SinglePlayerCampaignInfo& to);
// Adds what was won in one record to another.
void addWins(const SinglePlayerCampaignInfo& from, SinglePlayerCampaignInfo& to);
// Takes the service's stars: a text for each world, with a digit for each level that was passed. False, and
// nothing changes, when one of them isn't 0 to 3.
bool mergeStars(SinglePlayerCampaignInfo& record, const std::vector<std::string>& stars);

// Each account has a record and a file of its own. In use is that of the account which would log in now. Before
// the first login it belongs to nobody, and its owner is an empty text.
inline std::string campaignOwner;  // of the shell's record
std::string nextCampaignOwner();   // whose the shell's has to be

std::filesystem::path campaignCacheFile(const std::string& owner = nextCampaignOwner());
Handle<SinglePlayerCampaignInfo> loadCampaign(const std::string& owner);  // or none
bool saveCampaign(const SinglePlayerCampaignInfo& record,
                  const std::string& owner = campaignOwner);  // a failure is logged
// What belongs to nobody goes to the account that has logged in last, and is added to what that one has. So
// does the only record of an earlier version.
void claimCampaign();

std::filesystem::path downloadedLevelFile();

}  // namespace carrom
