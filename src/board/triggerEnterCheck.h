#pragma once

#include "engine/physics/Physics.h"
#include "ui/Script.h"

namespace carrom {

// On a trigger around each piece, which is switched off at first. Once it is on, the striker that leaves it
// gives the piece a push along the aim, when it was aimed at and still lies all but still.
class triggerEnterCheck : public Component {
 public:
  static inline bool isFirstTouched = false;  // the striker has touched a piece in this shot

 protected:
  void onCreate() override { object().setActive(false); }
  void onEnable() override { isCollisionExit_ = false; }
  void onTriggerExit(Collider& collider) override;

 private:
  bool isCollisionExit_ = false;
};

}  // namespace carrom
