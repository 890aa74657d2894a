#include "match/CarromPlayer.h"

namespace carrom {

const std::string& CarromPlayer::getPlayerLevel() {
  if (playerLevel.empty()) playerLevel = "Level 1";
  return playerLevel;
}

}  // namespace carrom
