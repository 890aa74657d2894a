#include "platform/Platform.h"

namespace carrom {

Platform& Platform::get() {
  static Platform none;
  Platform* found = engine::Engine::exists() ? engine::Engine::get().find<Platform>() : nullptr;
  return found ? *found : none;
}

}  // namespace carrom
