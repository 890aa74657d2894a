#pragma once

#include "ui/Script.h"

namespace carrom {

// Builds what stands around a board, for the game that the scene director is set to. It fills the parent.
Object& buildGamePlayUI(Object& parent);

}  // namespace carrom
