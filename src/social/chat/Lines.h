#pragma once

#include "match/MatchRecords.h"

namespace carrom {

GameMessageStruct ownLine(const std::string& text);  // as the user has sent it
bool sendToOpponent(const std::string& text);        // false when there is none

}  // namespace carrom
