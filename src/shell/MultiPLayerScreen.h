#pragma once

#include "app/Script.h"

namespace carrom {

// The multiplayer lobby; a second one lets two people on this device choose their rules.
class MultiPLayerScreen : public Component {
 public:
  void SetAnimateScreen_(bool animate, bool isForLocalMultiplayer) {
    AnimateScreen_ = animate;
    IsForLocalMultiplayer = isForLocalMultiplayer;
  }

  bool IsForLocalMultiplayer = false;

 private:
  bool AnimateScreen_ = false;
};

}  // namespace carrom
