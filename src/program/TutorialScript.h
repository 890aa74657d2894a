#pragma once

#include "engine/system/ScriptRunner.h"

namespace carrom {

// What a script can say to the tutorial, which it plays by touches as a player does.
void addTutorialWords(engine::ScriptWords& words);

}  // namespace carrom
