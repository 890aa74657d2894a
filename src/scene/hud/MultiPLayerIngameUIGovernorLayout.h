#pragma once

#include "ui/Script.h"

namespace carrom {

class ListOfCommonIngameEle;
class MultiPLayerIngameUIGovernor;

// Builds the common elements that a match uses, and binds them to its HUD: buttons beside the menu's, and
// screens that lie over the board.
void buildMatchElements(MultiPLayerIngameUIGovernor& hud, ListOfCommonIngameEle& common, Object& buttons,
                        Object& layers);

}  // namespace carrom
