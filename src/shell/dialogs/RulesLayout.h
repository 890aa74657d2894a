#pragma once

#include "shell/dialogs/DialogView.h"

namespace carrom {

// Fills an object with the rules, opened at this page: each rule is a drawing of the board with a few words.
void buildRules(Object& parent, RulesPage page);

}  // namespace carrom
