#pragma once

#include "app/Script.h"
#include "engine/Texture.h"

namespace carrom {

class CarromPlayer;
class MultiPLayerIngameUIGovernor;
struct PlayerPanel;

// Builds the HUD of a match.
Object& buildMatchHud(Object& parent);

// Fills a player's panel from the top down. Where colours count, the score is a row of pieces, else points.
// Of somebody who only shares the device, neither chips nor level are known.
void buildPlayerPanel(PlayerPanel& player, bool byColour, bool isGuest);
void buildSearchPanel(PlayerPanel& player);

// A line of chat below a panel.
Object& buildBubble(Object& panel, const std::string& text);

// What the table knows of a player, above all else.
Ref<Object> buildProfile(MultiPLayerIngameUIGovernor& hud, const CarromPlayer& player,
                         const Handle<engine::Texture>& face);

}  // namespace carrom
