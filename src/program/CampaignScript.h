/*
 * Adds the condition by which a script asks whether the campaign has come at least as far as a
 * given level.
 */
#pragma once

#include "campaign/levels/Progress.h"
#include "engine/system/ScriptRunner.h"

namespace carrom {

// What scripts can ask about the campaign.
inline void addCampaignWords(engine::ScriptWords& words) {
  words.conditions["unlocked"] = {"LEVEL", "that level of the campaign can be played",
                                  [](const engine::ScriptArguments& level) {
                                    // A fraction is cut off: 3.9 asks for level 3.
                                    return campaign().CurrentLevel >= static_cast<int>(level.number(0));
                                  }};
}

}  // namespace carrom
