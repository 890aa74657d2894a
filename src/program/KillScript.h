#pragma once

#include "engine/system/ScriptRunner.h"

namespace carrom {

// For scripts that see whether the player loses anything when the program is killed.
void addKillWords(engine::ScriptWords& words);

}  // namespace carrom
