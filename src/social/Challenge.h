#pragma once

#include "records/Friend.h"
#include "shell/navigation/OutGameParent.h"

// How a chosen player is asked for a match. `word` names the rules, as messages do.
namespace carrom {

using FriendType = OutGameParent::FriendType;

// Makes them the opponent of the match that is being set up, and leads to the bet screen.
void challenge(const Friend& player, std::string_view word, FriendType type = FriendType::MY_FRIEND);
void setUpChallenge(const Friend& player, std::string_view word, FriendType type = FriendType::MY_FRIEND);

// Asks for the table of the challenge that is set up, and waits there for the other player; a dialog stops
// who has no chips. With a bet of 0 the service chooses. `cameFor` is the navigator's note for the analytics.
void createPrivateTable(std::int64_t bet, std::string& cameFor);
void requestPrivateTable(std::int64_t bet);  // only asks for it

}  // namespace carrom
