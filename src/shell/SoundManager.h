#pragma once

#include "app/Script.h"

namespace carrom {

// Plays the game's sounds, as long as the player wants any.
class SoundManager : public Component {
 public:
  static inline const std::string ButtonTabNormal = "ButtonTabNormal", startAnimSound = "startAnimSound",
                                  carromStrikerSound = "carromStrikerSound",
                                  CarromenHittingBorder = "CarromenHittingBorder",
                                  StrikerHittingCarromen = "StrikerHittingCarromen",
                                  StrikerPowerMin = "StrikerPowerMin",
                                  StrikerPowerMedium = "StrikerPowerMedium",
                                  StrikerPowerMax = "StrikerPowerMax";
  static std::string getRandomBounce() { return "boundaryStrike1"; }
  static std::string getRandomCarrommenColl() { return "carrommenCollisionSound1"; }
  static std::string getRandomMultiCarrommenPot() { return "carrommenMultiplePotSound1"; }

  static void Play(const std::string& /*clip*/, vec3 /*position*/, float /*volume*/) {}
};

}  // namespace carrom
