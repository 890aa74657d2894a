#pragma once

#include "engine/system/ScriptRunner.h"

namespace carrom {

// What a script can say to the game.
engine::ScriptWords gameScriptWords();

}  // namespace carrom
