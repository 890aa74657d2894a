#pragma once

#include "engine/system/ScriptRunner.h"

namespace carrom {

// `roam SEED MOVES`: somebody who presses, drags, types, goes back and loses the network at random. Every now
// and then they look for the main menu with the back key alone. It fails when they don't get there, or when
// the game has logged a failure; either is told with the moves that led to it. The service answers when it
// does, so a seed repeats a run only roughly.
void addRandomWords(engine::ScriptWords& words);

}  // namespace carrom
