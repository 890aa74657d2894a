#pragma once

#include "engine/widgets/Widget.h"
#include "ui/Script.h"

namespace carrom {

// Fades its object in some time after it was shown, as a sign that a short wait isn't worth. It takes the
// touches from the first frame on. Hidden and shown again in one frame, it stays as it was.
class Late : public Widget {
 public:
  static constexpr float kAtOnce = -1;
  explicit Late(float itsDelay) : delay(itsDelay) {}
  float delay;  // seconds

 protected:
  void onEnable() override;
  void onDisable() override;
  void affect(Below& below) const override;

 private:
  double shownAt_ = 0;
  int hiddenIn_ = -1;  // the number of that frame
};

}  // namespace carrom
