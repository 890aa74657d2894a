#pragma once

#include <cstdint>

#include "records/Friend.h"
#include "rules/RuleSet.h"
#include "ui/Looks.h"

// What the screens between the matches have in common.
namespace carrom {

class CarromPlayer;

// --- The player

Handle<CurrentUser> shownUser();  // the shell's copy; none before it is read
// The first one at the table who is the user, or who isn't; none when there is no such player.
Handle<CarromPlayer> seatedPlayer(bool isUser);

// The player's picture, name, level and money. A screen sets those that it has.
struct UserWidgets {
  Ref<Picture> PlayerPic, PlayerProgress;
  Ref<Text> PlayerName, PlayerLevel, PlayerChips, PlayerDiamonds;

  void updateUserInfo();  // what isn't known reads ".."
};
Button& playerCard(Object& parent, const Place& place, UserWidgets& player, bool withLevel = true);

// Tells the analytics of something only the first time in an installation; the preference remembers it.
void tellOnce(const std::string& preference, const std::string& event);

// A rule set's name, and in one sentence how it is won.
std::string titleOf(const RuleSet& rules);
std::string goalOf(const RuleSet& rules);

}  // namespace carrom
