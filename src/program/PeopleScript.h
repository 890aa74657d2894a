#pragma once

#include "engine/system/ScriptRunner.h"

namespace carrom {

void addPeopleWords(engine::ScriptWords& words);  // for scripts in which several games meet

}  // namespace carrom
