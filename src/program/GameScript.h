#pragma once

#include "engine/system/ScriptRunner.h"
#include "engine/widgets/Slider.h"

namespace carrom {

// What a script can say to the game.
engine::ScriptWords gameScriptWords();

// The script's finger pulls a power slider from its lower end to a value, and lets it go.
engine::Sequence pullSlider(engine::ScriptRunner& script, const engine::Slider& slider, float power);

}  // namespace carrom
