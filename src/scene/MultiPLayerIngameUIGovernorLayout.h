#pragma once

#include "app/Script.h"

namespace carrom {

struct PlayerPanel;

// Builds the HUD of a match.
Object& buildMatchHud(Object& parent);

// Fills a player's panel from the top down. Where colours count, the score is a row of pieces, else points.
// Of somebody who only shares the device, neither chips nor level are known.
void buildPlayerPanel(PlayerPanel& player, bool byColour, bool isGuest);
void buildSearchPanel(PlayerPanel& player);

// A line of chat below a panel.
Object& buildBubble(Object& panel, const std::string& text);

}  // namespace carrom
