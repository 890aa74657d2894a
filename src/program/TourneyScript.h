#pragma once

#include "engine/system/ScriptRunner.h"

namespace carrom {

void addTourneyWords(engine::ScriptWords& words);

// Takes the one-time code from the notice that brings it, and types it into its field. False while that
// notice isn't shown.
bool copyOneTimeCode();

}  // namespace carrom
