#pragma once

#include <functional>
#include <string>

#include "engine/scene/Engine.h"

namespace carrom {

// What a phone would show in front of the game: a canvas above all of the game's own, which takes the touches
// and the back key until it ends.
class DeviceSheet : public engine::Component {
 public:
  explicit DeviceSheet(std::function<void()> dismissed) : dismissed_(std::move(dismissed)) {}

  static DeviceSheet& open(std::string name, std::function<void()> dismissed);
  static bool dismissTopmost();  // for the back key; false when there is none

  void close() { object().destroy(); }
  void dismiss();  // closes it, and tells who opened it

 private:
  std::function<void()> dismissed_;
};

}  // namespace carrom
