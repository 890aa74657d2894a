#include "shell/ScreenSwitcherScript.h"

namespace carrom {

void ScreenSwitcherScript::SetPowerStrikerAndOppHUD(bool) {}

}  // namespace carrom
