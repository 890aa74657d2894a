#pragma once

#include <exception>
#include <string>

#include "base/Log.h"

namespace carrom {

// Tells the log, the analytics service and "GameCrash.txt" in the data directory of a failure that the game
// survived. The id says where it was caught.
void reportCrash(const std::string& id, const std::exception& failure);

// Makes a call, and reports it so when it fails. True when it didn't.
template <class Call>
bool guarded(const char* id, const Call& call) {
  try {
    call();
    return true;
  } catch (const std::exception& failure) {
    reportCrash(id, failure);
    return false;
  }
}

// Makes a call whose failure is worth a line of the log, and no more.
template <class Call>
void logged(const Call& call) {
  try {
    call();
  } catch (const std::exception& failure) {
    log(std::string("exception caught ") + failure.what());
  }
}

}  // namespace carrom
