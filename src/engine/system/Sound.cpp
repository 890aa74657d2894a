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
  float length = 0;
  Mix_Chunk* chunk = nullptr;  // as the device wants it
  int begunIn = -1;            // the last frame in which it began
};
std::map<std::string, Clip> clips;

Clip& clipCalled(const std::string& name) {
  const auto [place, isNew] = clips.try_emplace(name);
  Clip& clip = place->second;
  if (!isNew || name.empty()) return clip;
  clip.file = readAsset("sounds/" + name + ".wav").value_or("");
  SDL_AudioSpec form{};
  Uint8* samples = nullptr;
  Uint32 size = 0;
  if (!clip.file.empty() &&
      !SDL_LoadWAV_RW(SDL_RWFromConstMem(clip.file.data(), static_cast<int>(clip.file.size())), 1, &form,
                      &samples, &size))
    carrom::log("The sound " + name + " makes no sense: " + SDL_GetError());
  else if (samples)
    clip.length = static_cast<float>(size) /
                  static_cast<float>(form.freq * form.channels * SDL_AUDIO_BITSIZE(form.format) / 8);
  SDL_FreeWAV(samples);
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
  stop();
  std::erase(all_, this);
}

void SoundSource::play() {
  if (!running()) return;
  if (state_ == State::kPaused) {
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
  if (state_ != State::kPlaying) return false;
  const float length = clipLength(clip);
  return length > 0 && (loops || realNow() - begun_ < length);
}

float SoundSource::heard() const {
  const vec3 place = object().position();
  const vec3 inWindow(glm::clamp(vec2(place), vec2(0), Engine::get().screen), 0);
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
    Mix_AllocateChannels(static_cast<int>(voices_.size()));
  else
    carrom::log(std::string("There is no sound: ") + SDL_GetError());
}

Sound::~Sound() {
  if (open_) {
    Mix_HaltChannel(-1);
    for (auto& [name, clip] : clips) Mix_FreeChunk(clip.chunk);
    Mix_CloseAudio();
  }
  clips.clear();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Sound::stepTweens() {
  if (!open_) return;
  const auto set = [](int channel, const SoundSource& source) {
    const float volume = Engine::get().paused() ? 0 : clamp01(source.heard());
    Mix_Volume(channel, static_cast<int>(volume * MIX_MAX_VOLUME + 0.5f));
    source.state_ == SoundSource::State::kPaused ? Mix_Pause(channel) : Mix_Resume(channel);
  };
  for (int channel = 0; auto& source : voices_) {
    if (source && (source->fresh_ || source->state_ == SoundSource::State::kSilent)) source = nullptr;
    source ? set(channel, *source) : void(Mix_HaltChannel(channel));
    ++channel;
  }
  for (SoundSource* source : SoundSource::all_) {
    if (!std::exchange(source->fresh_, false) || !source->playing()) continue;
    Clip& clip = clipCalled(source->clip);
    // The same sound twice at once would only be too loud.
    if (std::exchange(clip.begunIn, frameCount()) == frameCount()) continue;
    if (!clip.chunk)
      clip.chunk =
          Mix_LoadWAV_RW(SDL_RWFromConstMem(clip.file.data(), static_cast<int>(clip.file.size())), 1);
    const int channel = Mix_PlayChannel(-1, clip.chunk, source->loops ? -1 : 0);
    if (channel < 0) continue;  // too many at once
    voices_[static_cast<std::size_t>(channel)] = *source;
    set(channel, *source);
  }
}

}  // namespace engine
