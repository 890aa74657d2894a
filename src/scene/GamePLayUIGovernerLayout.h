#pragma once

#include "app/Script.h"

namespace carrom {

class GamePLayUIGoverner;

// Builds what stands around a board, for the game that the scene director is set to. It fills the parent.
Object& buildGamePlayUI(Object& parent);

// Builds the power slider below an object that is as large as the screen, and binds it to the governer of
// what stands around the board. Its finger area is much wider than what one sees, since leaving it shoots.
void buildPowerSlider(Object& parent, GamePLayUIGoverner& governer);

}  // namespace carrom
