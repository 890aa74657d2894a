// The game shows points in `PlayerPanel` today.
#pragma once

#include "engine/widgets/Tween.h"
#include "ui/Script.h"

namespace carrom {

class rotateProfile;

// The points that rise from a player's panel. The player's picture makes room for them.
class scoreFloatingScript : public Component {
 public:
  Ref<rotateProfile> rotateProfileScript;

 protected:
  void onStart() override { initialPos_ = object().get<TweenPosition>()->from; }
  void onEnable() override;
  void onDisable() override;

 private:
  vec3 initialPos_;
  bool isPlayerPicActivated_ = false;
};

}  // namespace carrom
