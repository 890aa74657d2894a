/*
 * Passes a survived failure to three places in turn, the log first, so its line is there even if a
 * later step throws.
 */
#include "app/CrashReport.h"

#include "base/CrashLog.h"
#include "base/Log.h"
#include "base/Missing.h"
#include "engine/system/Storage.h"
#include "platform/Platform.h"

namespace carrom {

void reportCrash(const std::string& id, const std::exception& failure) {
  log(id + ": " + failure.what());
  Platform::get().analytics->error(id, nameOf(typeid(failure)) + ": " + failure.what());
  appendCrash(engine::dataDirectory() / "GameCrash.txt", failure);
}

}  // namespace carrom
