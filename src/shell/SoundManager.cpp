/*
 * Starts sounds and keeps a list of those still alive, each with the volume it was asked for. The
 * ways to play all go through begin(), which makes the object and the list entry; the music and
 * the voice are remembered besides, so that effects() can leave the one out and onFrame() can
 * quieten the rest for the other. Entries whose source is gone are dropped once a frame.
 */
#include "shell/SoundManager.h"

#include <array>
#include <cstdlib>

#include "base/Log.h"
#include "records/AppSettings.h"
#include "ui/Script.h"

namespace carrom {

namespace {

constexpr float kUnderVoice = 0.1f;  // of their volume is left to other sounds

// Picks among pointers, so no string is copied and the result refers to the caller's own argument.
// A temporary passed here would be gone before the result is used.
const std::string& anyOf(const std::string& first, const std::string& second, const std::string& third) {
  return *std::array{&first, &second, &third}[static_cast<std::size_t>(std::rand()) % 3];
}

}  // namespace

const std::string& SoundManager::getRandomBounce() {
  return anyOf(boundaryStrike1, boundaryStrike2, boundaryStrike3);
}
const std::string& SoundManager::getRandomCarrommenColl() {
  return anyOf(carrommenCollisionSound1, carrommenCollisionSound2, carrommenCollisionSound3);
}
// There are two clips for three places, so the first is drawn about twice as often as the second.
const std::string& SoundManager::getRandomSingleCarrommenPot() {
  return anyOf(carrommenSinglePotSound1, carrommenSinglePotSound2, carrommenSinglePotSound1);
}
const std::string& SoundManager::getRandomMultiCarrommenPot() {
  return anyOf(carrommenMultiplePotSound1, carrommenMuliplePotSound2, carrommenMultiplePotSound1);
}

// --- Starting

SoundManager::Source SoundManager::begin(const std::string& clip, vec3 position, float volume, bool loops) {
  // The empty source returned here is why the callers below test it before they set a parent.
  if (!AppSettings::Instance().IsGameSoundEnabled || !Engine::get().find<Sound>()) return {};
  Object& object = Object::create("Audio: " + clip);
  object.setPosition(position);
  SoundSource& source = object.add<SoundSource>(clip, volume, loops);
  // A loop gets no end and lives until it is stopped or its parent goes.
  if (!loops) object.destroyLater(clipLength(clip));
  Instance()->m_activeAudio.push_back({source, volume});
  return source;
}

SoundManager::Source SoundManager::Play(const std::string& clip, vec3 position, float volume) {
  return begin(clip, position, volume, false);
}
SoundManager::Source SoundManager::Play(const std::string& clip, Object& emitter, float volume) {
  const Source source = begin(clip, emitter.position(), volume, false);
  if (source) source->object().setParent(emitter);
  return source;
}
SoundManager::Source SoundManager::PlayLoop(const std::string& clip, Object& emitter, float volume) {
  const Source source = begin(clip, emitter.position(), volume, true);
  if (source) source->object().setParent(emitter);
  return source;
}
SoundManager::Source SoundManager::PlayMusic(const std::string& clip, float volume) {
  SoundManager& manager = *Instance();
  return manager.m_activeMusic = PlayLoop(clip, manager.object(), volume);
}
SoundManager::Source SoundManager::PlayVoiceOver(const std::string& clip, float volume) {
  SoundManager& manager = *Instance();
  return manager.m_activeVoiceOver = Play(clip, manager.object(), volume);
}

// --- What is playing

void SoundManager::onFrame() {
  // Must come first, as the loop below uses each source without a test.
  std::erase_if(m_activeAudio, [](const ClipInfo& playing) { return !playing.source; });
  for (const auto& [source, volume] : m_activeAudio) {
    // An effect asked for at 0.8 plays at 0.08 while a voice lives and is back at 0.8 in the first
    // frame after it. The music is in the list and is lowered too.
    const bool underVoice = m_activeVoiceOver && source != m_activeVoiceOver;
    source->volume = underVoice ? volume * kUnderVoice : volume;
  }
}

// Returns a list of its own, so stopAllSound() can walk it while stopSound() erases from
// m_activeAudio.
std::vector<SoundManager::Source> SoundManager::effects() {
  const SoundManager& manager = *Instance();
  std::vector<Source> all;
  for (const ClipInfo& playing : manager.m_activeAudio)
    if (playing.source && playing.source != manager.m_activeMusic) all.push_back(playing.source);
  return all;
}

// Destroys a source only if it was still listed, so stopping one twice, or an empty one, just
// writes to the log.
void SoundManager::stopSound(const Source& source) {
  const auto isIt = [&](const ClipInfo& playing) { return playing.source == source; };
  if (source && std::erase_if(Instance()->m_activeAudio, isIt) > 0)
    source->object().destroy();
  else
    log("Error trying to stop audio source " + (source ? source->clip : ""));
}
void SoundManager::stopAllSound() {
  for (const Source& source : effects()) stopSound(source);
}
void SoundManager::pauseFX() {
  for (const Source& source : effects()) source->pause();
}
void SoundManager::unpauseFX() {
  for (const Source& source : effects())
    if (!source->playing()) source->play();
}

}  // namespace carrom
