#pragma once

#include "ui/Script.h"

namespace carrom {

// On the trigger of each pocket: what comes in slowly enough falls. A piece that gets out again is set
// upright.
class holeDetectionScript : public Component {
 public:
  static inline float ACCURACY = 150;  // units a second; faster pieces fly over the hole

 protected:
  void onTriggerEnter(Collider& collider) override;
  void onTriggerStay(Collider& collider) override;
  void onTriggerExit(Collider& collider) override;
};

}  // namespace carrom
