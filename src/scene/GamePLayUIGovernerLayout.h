#pragma once

#include "app/Script.h"

namespace carrom {

class GamePLayUIGoverner;

// Builds the power slider below an object that is as large as the screen, and binds it to the governer of
// what stands around the board. Its finger area is much wider than what one sees, since leaving it shoots.
void buildPowerSlider(Object& parent, GamePLayUIGoverner& governer);

}  // namespace carrom
