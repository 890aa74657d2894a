#pragma once

#include "ui/Script.h"

namespace carrom {

// Builds the board with all its scripts, and gives the object of the scene director. That one is inactive,
// and the board hidden, until a game begins.
Object& buildGameScene();

// The board with its pieces as a match shows it, and nobody to play on it.
Object& buildIdleBoard();

}  // namespace carrom
