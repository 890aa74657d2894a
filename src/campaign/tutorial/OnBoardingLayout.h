#pragma once

#include "ui/Script.h"

namespace carrom {

// Adds "OnBoardingNew" to the engine's templates: the tutorial's board with its camera. Its script waits to
// be enabled until what stands around the board is there.
void addTutorialTemplate();

// That: slider, hints and the button to skip. It fills the parent.
Object& buildTutorialUI(Object& parent);

}  // namespace carrom
