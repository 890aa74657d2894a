#pragma once

#include "base/Text.h"
#include "engine/widgets/Text.h"
#include "ui/Script.h"

namespace carrom {

// Measures how many frames a second are shown.
class showFPSLabel : public Component {
 public:
  static inline float fps = 0;  // as measured last; the board takes fewer samples of a shot at a high rate

  float updateInterval = 1;  // seconds
  Ref<Text> fpsLabel;        // shows the rate, if there is one

 protected:
  void onStart() override { lastInterval_ = realNow(); }
  void onFrame() override {
    ++frames_;
    const double passed = realNow() - lastInterval_;
    if (passed <= updateInterval) return;
    fps = static_cast<float>(frames_ / passed);
    if (fpsLabel) fpsLabel->text = " fps : " + writeRounded(fps) + " quality 0";  // the only level
    frames_ = 0;
    lastInterval_ = realNow();
  }

 private:
  double lastInterval_ = 0;
  int frames_ = 0;
};

}  // namespace carrom
