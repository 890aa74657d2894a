#pragma once

#include <string_view>

#include "records/CampaignRecords.h"

// The XML document that defines the campaign; assets/levels/make.py writes the one that comes with the game.
namespace carrom {

constexpr const char* kPackagedLevelFile = "levels/OnePlayerCampaignFinal.xml";  // among the assets

// The campaign of a level file, as nobody has played it yet. Throws std::runtime_error, which says what is
// wrong, unless the file is well-formed and passes `checkLevels`.
Handle<SinglePlayerCampaignInfo> readLevelFile(std::string_view text);

// Throws the same unless there are levels, numbered from 1, and each can be set out and won.
void checkLevels(const SinglePlayerCampaignInfo& record);

}  // namespace carrom
