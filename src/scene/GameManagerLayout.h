#pragma once

#include "app/Script.h"

namespace carrom {

// Builds the board with all its scripts, and gives the object of the scene director. That one is inactive,
// and the board hidden, until a game begins.
Object& buildGameScene();

}  // namespace carrom
