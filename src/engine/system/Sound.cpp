/*
 * Lets sources keep their own time by the engine's clock and makes the device follow them. A
 * source's play, pause and stop change just its state; once a frame Sound::stepTweens carries the
 * states over to the mixer, first freeing voices and then beginning fresh sources. Clips are
 * shared by name in one map, which holds their lengths and what the mixer has loaded of them. So
 * playing gives the same answer with or without a device.
 */
#include "engine/system/Sound.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <map>

#include "base/Log.h"
#include "engine/system/Assets.h"

namespace engine {
namespace {

struct Clip {
  std::string file;
  float length = 0;              // in seconds
  Mix_Chunk* decoded = nullptr;  // as the device wants it
  Mix_Music* stream = nullptr;   // decoded while it plays
  int begunIn = -1;              // the last frame in which it began
};
std::map<std::string, Clip> clips;

// In seconds, as the header of a WAV file tells it; 0 when that makes no sense.
float lengthOf(SDL_RWops* file) {
  constexpr Uint32 kFormat = 0x20746d66, kData = 0x61746164;  // "fmt " and "data"
  Uint32 bytesPerSecond = 0;
  // Skips the RIFF header: its mark, the size and "WAVE", 4 bytes each.
  SDL_RWseek(file, 12, RW_SEEK_SET);
  while (const Uint32 part = SDL_ReadLE32(file)) {
    const Uint32 size = SDL_ReadLE32(file);
    // Parts begin at even places: one of 5 bytes is followed by a filler byte, so the next is 6
    // on.
    const Sint64 next = SDL_RWtell(file) + size + size % 2;
    if (part == kData && bytesPerSecond > 0)
      return static_cast<float>(size) / static_cast<float>(bytesPerSecond);
    if (part == kFormat) {
      // Passes over the format, the channels and the sample rate. At 176400 bytes per second, a
      // data part of 352800 bytes lasts 2 seconds.
      SDL_RWseek(file, 8, RW_SEEK_CUR);
      bytesPerSecond = SDL_ReadLE32(file);
    }
    SDL_RWseek(file, next, RW_SEEK_SET);
  }
  return 0;
}

Clip& clipCalled(const std::string& name) {
  const auto [place, isNew] = clips.try_emplace(name);
  Clip& clip = place->second;
  // A clip that couldn't be read stays in the map with length 0, so it is logged a single time.
  if (!isNew || name.empty()) return clip;
  clip.file = assetPath("sounds/" + name + ".wav");
  if (SDL_RWops* file = SDL_RWFromFile(clip.file.c_str(), "rb")) {
    clip.length = lengthOf(file);
    SDL_RWclose(file);
  }
  if (clip.length <= 0) carrom::log("The sound " + clip.file + " is missing or makes no sense");
  return clip;
}

}  // namespace

float clipLength(const std::string& clip) { return clipCalled(clip).length; }

// --- Sources

void SoundSource::onEnable() {
  all_.push_back(this);
  if (playsWhenEnabled) play();
}
void SoundSource::onDisable() {
  // The silent state makes the next stepTweens halt the voice, and a later play start from the
  // beginning.
  stop();
  std::erase(all_, this);
}

void SoundSource::play() {
  if (!running()) return;
  if (state_ == State::kPaused) {
    // Shifts the beginning by the length of the pause: begun at 10, paused at 13 and resumed at 20
    // gives 17, so 3 seconds have been played.
    begun_ += realNow() - paused_;
  } else {
    begun_ = realNow();
    fresh_ = true;
  }
  state_ = State::kPlaying;
}
void SoundSource::pause() {
  if (!playing()) return;
  paused_ = realNow();
  state_ = State::kPaused;
}
void SoundSource::stop() { state_ = State::kSilent; }

bool SoundSource::playing() const {
  // A clip that has run out keeps the state kPlaying; the clock tells that it is over.
  if (state_ != State::kPlaying) return false;
  const float length = clipLength(clip);
  return length > 0 && (loops || realNow() - begun_ < length);
}

float SoundSource::heard() const {
  const vec3 place = object().position();
  const vec3 inWindow(glm::clamp(vec2(place), vec2(0), Engine::get().screen), 0);
  // The nearer of the world's middle and the window counts. With the defaults, a distance of 300
  // gives half the volume, and 1500 or more a tenth.
  const float distance = std::min(glm::length(place), glm::distance(place, inWindow));
  return volume * near / std::clamp(distance, near, far);
}

void stopAllSounds() {
  for (SoundSource* source : SoundSource::all_) source->stop();
}

// --- The device

namespace {

// The system's libraries complain at length about a missing device. One line of ours does.
bool openDevice() {
  // Standard error is redirected for the whole process, so the copy has to be made first and put
  // back as soon as the device has answered.
  const int errors = dup(STDERR_FILENO), nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
  dup2(nowhere, STDERR_FILENO);
  const bool opened =
      SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 512) == 0;
  dup2(errors, STDERR_FILENO);
  close(errors);
  close(nowhere);
  return opened;
}

}  // namespace

Sound::Sound(bool audible) {
  if (!audible) return;
  open_ = openDevice();
  if (open_)
    Mix_AllocateChannels(kStream);
  else
    carrom::log(std::string("There is no sound: ") + SDL_GetError());
}

Sound::~Sound() {
  if (open_) {
    // The channels must be still before the chunks they play from are freed.
    Mix_HaltChannel(-1);
    for (auto& [name, clip] : clips) {
      Mix_FreeChunk(clip.decoded);
      Mix_FreeMusic(clip.stream);
    }
    Mix_CloseAudio();
  }
  // The entries point to freed chunks now; a later call reads the clip anew.
  clips.clear();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

// The mixer has other names for its one stream than for the channels.
void Sound::set(std::size_t voice) {
  const SoundSource& source = *voices_[voice];
  // While the engine is paused the voice runs on at volume 0 and so keeps step with the source's
  // clock. The voice must have a living source.
  const float heard = Engine::get().paused() ? 0 : clamp01(source.heard());
  const int volume = static_cast<int>(heard * MIX_MAX_VOLUME + 0.5f), channel = static_cast<int>(voice);
  const bool paused = source.state_ == SoundSource::State::kPaused;
  if (voice == kStream) {
    Mix_VolumeMusic(volume);
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
  } else {
    Mix_Volume(channel, volume);
    paused ? Mix_Pause(channel) : Mix_Resume(channel);
  }
}

void Sound::begin(SoundSource& source) {
  // Stores this frame and compares the former one, so a second source with the same clip gets no
  // voice, though it counts as playing.
  Clip& clip = clipCalled(source.clip);
  // The same sound twice at once would only be too loud.
  if (std::exchange(clip.begunIn, frameCount()) == frameCount()) return;
  const int times = source.loops ? -1 : 0;
  if (clip.length > kLongest && !Mix_PlayingMusic()) {
    if (!clip.stream) clip.stream = Mix_LoadMUS(clip.file.c_str());
    // The volume is set before the music starts; a channel's number is known only after its start.
    voices_[kStream] = source;
    set(kStream);
    Mix_PlayMusic(clip.stream, times);
    return;
  }
  if (!clip.decoded) clip.decoded = Mix_LoadWAV(clip.file.c_str());
  const int channel = Mix_PlayChannel(-1, clip.decoded, times);
  if (channel < 0) return;  // too many at once
  voices_[static_cast<std::size_t>(channel)] = source;
  set(static_cast<std::size_t>(channel));
}

void Sound::stepTweens() {
  if (!open_) return;
  for (std::size_t voice = 0; voice < voices_.size(); ++voice) {
    auto& source = voices_[voice];
    // A restarted source gives up its old voice before begin finds it a new one, or it would be
    // heard twice. One whose clip has run out stays here until the mixer gives its channel to
    // another.
    if (source && (source->fresh_ || source->state_ == SoundSource::State::kSilent)) source = nullptr;
    if (source)
      set(voice);
    else
      voice == kStream ? Mix_HaltMusic() : Mix_HaltChannel(static_cast<int>(voice));
  }
  for (SoundSource* source : SoundSource::all_)
    if (std::exchange(source->fresh_, false) && source->playing()) begin(*source);
}

}  // namespace engine
