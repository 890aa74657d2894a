#pragma once

#include "ui/Script.h"

namespace carrom {

// The panel of a screen that the game doesn't have yet: its title, what it will be for, and a way back.
void buildPlainPanel(Object& panel);

}  // namespace carrom
