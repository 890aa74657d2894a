#pragma once

#include "engine/system/Sound.h"
#include "records/Singleton.h"

namespace carrom {

// Plays the game's sounds, each on an object of its own that lasts as long as the sound. While the player
// wants no sound nothing is started, and the source given back is none. A clip is named after its file.
class SoundManager : public Singleton<SoundManager> {
 public:
  using Source = engine::Ref<engine::SoundSource>;

  // The clips of the screens, of the board, and the music.
  static inline const std::string ButtonTabNormal = "ButtonTabNormal", ButtonTabOn = "ButtonTabOn",
                                  ButtonTabOff = "ButtonTabOff", playBtnPressedSound = "playBtnPressedSound",
                                  DialogOpenSound = "DialogOpenSound",
                                  PlayerScrollSound = "PlayerScrollSound",
                                  PlayerFoundSound = "PlayerFoundSound",
                                  ChipsCollectionSound = "ChipsCollectionSound", OnWin = "OnWin",
                                  TimerNormal = "TimerNormal";
  static inline const std::string startAnimSound = "startAnimSound",
                                  carromStrikerSound = "carromStrikerSound",
                                  CarrommenMoveSound = "CarrommenMoveSound",
                                  CarromenHittingBorder = "CarromenHittingBorder",
                                  StrikerHittingCarromen = "StrikerHittingCarromen",
                                  StrikerPowerMin = "StrikerPowerMin",
                                  StrikerPowerMedium = "StrikerPowerMedium",
                                  StrikerPowerMax = "StrikerPowerMax";
  static inline const std::string boundaryStrike1 = "boundaryStrike1", boundaryStrike2 = "boundaryStrike2",
                                  boundaryStrike3 = "boundaryStrike3", boundaryStrike4 = "boundaryStrike4",
                                  carrommenCollisionSound1 = "carrommenCollisionSound1",
                                  carrommenCollisionSound2 = "carrommenCollisionSound2",
                                  carrommenCollisionSound3 = "carrommenCollisionSound3",
                                  carrommenSinglePotSound1 = "carrommenSinglePotSound1",
                                  carrommenSinglePotSound2 = "carrommenSinglePotSound2",
                                  carrommenMultiplePotSound1 = "carrommenMultiplePotSound1",
                                  carrommenMuliplePotSound2 = "carrommenMuliplePotSound2";
  static inline const std::string InGameMusic = "InGameMusic", OutGameMusic = "OutGameMusic";

  // One of several clips that differ a little.
  static const std::string& getRandomBounce();
  static const std::string& getRandomCarrommenColl();
  static const std::string& getRandomSingleCarrommenPot();
  static const std::string& getRandomMultiCarrommenPot();

  static Source Play(const std::string& clip, engine::vec3 position, float volume);
  static Source Play(const std::string& clip, engine::Object& emitter, float volume);  // and follows it
  static void stopSound(const Source& source);
  static void stopAllSound();  // but the music

  static Source PlayLoop(const std::string& clip, engine::Object& emitter, float volume);
  static Source PlayMusic(const std::string& clip, float volume);
  static Source PlayVoiceOver(const std::string& clip, float volume);  // all else is quiet meanwhile
  static void pauseFX();
  static void unpauseFX();
  float defaultVolume = 1;  // nothing goes by it

 protected:
  void onFrame() override;

 private:
  struct ClipInfo {
    Source source;
    float defaultVolume;
  };
  static Source begin(const std::string& clip, engine::vec3 position, float volume, bool loops);
  static std::vector<Source> effects();

  std::vector<ClipInfo> m_activeAudio;
  Source m_activeMusic, m_activeVoiceOver;
};

}  // namespace carrom
