#pragma once

#include "engine/Sound.h"
#include "records/Singleton.h"

namespace carrom {

// Plays the game's sounds, each on an object of its own that lasts as long as the sound, unless the player
// wants none. A clip is named after its file.
class SoundManager : public Singleton<SoundManager> {
 public:
  static inline const std::string ButtonTabNormal = "ButtonTabNormal", startAnimSound = "startAnimSound",
                                  carromStrikerSound = "carromStrikerSound",
                                  CarromenHittingBorder = "CarromenHittingBorder",
                                  StrikerHittingCarromen = "StrikerHittingCarromen",
                                  StrikerPowerMin = "StrikerPowerMin",
                                  StrikerPowerMedium = "StrikerPowerMedium",
                                  StrikerPowerMax = "StrikerPowerMax";
  static const std::string& getRandomBounce();
  static const std::string& getRandomCarrommenColl();
  static const std::string& getRandomMultiCarrommenPot();

  static engine::Ref<engine::SoundSource> Play(const std::string& clip, engine::vec3 position, float volume);
};

}  // namespace carrom
