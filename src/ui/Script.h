#pragma once

// What every script of the game starts from.
#include "engine/scene/Engine.h"

namespace carrom {

using namespace engine;

}  // namespace carrom
