// The game shows players in `PlayerProfileScript` and `OpponentProfile` today.
#pragma once

#include "ui/Script.h"

namespace carrom {

// Fills a card whenever it is shown: with the player of this device, or with the opponent at the table.
class profileScript : public Component {
 public:
  // Set with the layout: a picture, and texts.
  Ref<Object> profilePic, profileName, profileLevel, profileChips, profileXP;
  Ref<Object> gamesWon, gamesLost, winStreak, queensCovered;  // as the table knows them

  bool isGamePlaying = false;  // shows the opponent, until the card is hidden

  void Initialize();

 protected:
  void onEnable() override { Initialize(); }
  void onDisable() override { isGamePlaying = false; }
};

}  // namespace carrom
