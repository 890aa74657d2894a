#pragma once

#include <optional>

#include "engine/scene/Engine.h"

namespace carrom {

// Lets a board that no service waits for stand still while the window is minimised, as on a phone, where an
// app in the background runs no frames. Screens, connection and online matches go on.
class Standstill : public engine::Module {
 public:
  // The time scale is only taken away between the frames. What a game does with it meanwhile, as one that is
  // paused by a dialog, holds when the window comes back.
  void readInput() override;
  void frameDone() override;

 private:
  std::optional<float> scale_;  // that was taken away
};

}  // namespace carrom
