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

bool isPassed(const SinglePlayerCampaignInfo& record, int number);  // won or skipped
void unlockAfter(SinglePlayerCampaignInfo& record, int number);     // the next level, where there is one

// Stars, flags and the current level go over to another record, level by level.
void carryProgress(const SinglePlayerCampaignInfo& from, SinglePlayerCampaignInfo& to);
// Takes the service's stars: a text for each world, with a digit for each level that was passed. False, and
// nothing changes, when one of them isn't 0 to 3.
bool mergeStars(SinglePlayerCampaignInfo& record, const std::vector<std::string>& stars);

std::filesystem::path campaignCacheFile();
std::filesystem::path downloadedLevelFile();
bool saveCampaign(const SinglePlayerCampaignInfo& record);  // a failure is logged

}  // namespace carrom
