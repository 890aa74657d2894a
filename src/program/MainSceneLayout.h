#pragma once

namespace carrom {

// Registers the game's scenes and templates with the engine.
void addScenes();

}  // namespace carrom
