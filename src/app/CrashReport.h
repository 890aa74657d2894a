#pragma once

#include <exception>
#include <string>

namespace carrom {

// Tells the log, the analytics service and "GameCrash.txt" in the data directory of a failure that the game
// survived. The id says where it was caught.
void reportCrash(const std::string& id, const std::exception& failure);

}  // namespace carrom
