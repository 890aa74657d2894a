#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/scene/Engine.h"

namespace engine {

// Plays a clip: a file of assets/sounds, by its name without the ending. The listener is at the middle of the
// world and before the window, so board and widgets are near; what is far from both is heard less, down to a
// tenth.
class SoundSource : public Component {
 public:
  explicit SoundSource(std::string itsClip = {}, float itsVolume = 1, bool itLoops = false)
      : clip(std::move(itsClip)), volume(itsVolume), loops(itLoops) {}

  std::string clip;
  float volume;
  bool loops;
  bool playsWhenEnabled = true;
  float near = 150, far = 1500;

  void play();   // from the beginning, or on from where it was paused
  void pause();  // at once silent, as all the others
  void stop();
  bool playing() const;
  float heard() const;  // the volume that reaches the listener

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Sound;
  friend void stopAllSounds();
  static inline std::vector<SoundSource*> all_;  // that run now
  enum class State { kSilent, kPlaying, kPaused } state_ = State::kSilent;
  double begun_ = 0;    // when it would have begun without any pause, on the engine's unscaled clock
  double paused_ = 0;   // when
  bool fresh_ = false;  // the device has yet to begin it
};

float clipLength(const std::string& clip);  // in seconds; 0 when there is no such clip
void stopAllSounds();

// The sound device. Without one, or with nobody to listen, all sources play silently; so they do while the
// game is minimised. Short clips are decoded when they are first played. Music would hold up the frame, so it
// is decoded while it plays; one piece at a time, and a second one at once is decoded whole after all.
class Sound : public Module {
 public:
  explicit Sound(bool audible = true);
  ~Sound() override;
  void stepTweens() override;

 private:
  static constexpr std::size_t kStream = 32;  // the voice behind the mixer's channels
  static constexpr float kLongest = 10;       // seconds of a clip that is decoded whole

  void begin(SoundSource& source);
  void set(std::size_t voice);  // volume and pause, as its source says

  std::array<Ref<SoundSource>, kStream + 1> voices_;
  bool open_ = false;
};

}  // namespace engine
