/*
 * Settles a player's level on first asking, and copies players without what they gathered in a
 * match.
 */
#include "match/CarromPlayer.h"

namespace carrom {

const std::string& CarromPlayer::getPlayerLevel() {
  // The default is stored, so the field itself is filled afterwards.
  if (playerLevel.empty()) playerLevel = "Level 1";
  return playerLevel;
}

Handle<CarromPlayer> CarromPlayer::copy() const {
  auto other = make<CarromPlayer>(*this);
  for (auto* text :
       {&other->Color, &other->strikerUrl, &other->handUrl, &other->strikerIndex, &other->handIndex})
    text->clear();
  other->pottedCaromman.clear();
  other->privateChatVector.clear();
  other->isChatBlock = false;
  return other;
}

}  // namespace carrom
