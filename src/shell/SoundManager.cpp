#include "shell/SoundManager.h"

#include <array>
#include <cstdlib>

#include "app/Script.h"
#include "records/AppSettings.h"

namespace carrom {

namespace {

const std::string& anyOf(const std::array<std::string, 3>& clips) {
  return clips[static_cast<std::size_t>(std::rand()) % clips.size()];
}

}  // namespace

const std::string& SoundManager::getRandomBounce() {
  static const std::array<std::string, 3> clips{"boundaryStrike1", "boundaryStrike2", "boundaryStrike3"};
  return anyOf(clips);
}
const std::string& SoundManager::getRandomCarrommenColl() {
  static const std::array<std::string, 3> clips{"carrommenCollisionSound1", "carrommenCollisionSound2",
                                                "carrommenCollisionSound3"};
  return anyOf(clips);
}
const std::string& SoundManager::getRandomMultiCarrommenPot() {
  static const std::array<std::string, 3> clips{"carrommenMultiplePotSound1", "carrommenMuliplePotSound2",
                                                "carrommenMultiplePotSound1"};
  return anyOf(clips);
}

Ref<SoundSource> SoundManager::Play(const std::string& clip, vec3 position, float volume) {
  if (!AppSettings::Instance().IsGameSoundEnabled || !Engine::get().find<Sound>()) return {};
  Object& object = Object::create("Audio: " + clip);
  object.setPosition(position);
  SoundSource& source = object.add<SoundSource>(clip, volume);
  object.destroyLater(clipLength(clip));
  return source;
}

}  // namespace carrom
