#include "ui/Late.h"

#include <algorithm>

#include "engine/scene/Curve.h"

namespace carrom {

void Late::onEnable() {
  if (hiddenIn_ != frameCount()) shownAt_ = realNow();
}
void Late::onDisable() { hiddenIn_ = frameCount(); }

void Late::affect(Below& below) const {
  constexpr float kFading = 0.2f, kUnseen = 0.001f;  // what has no alpha at all takes no touches
  const float age = static_cast<float>(realNow() - shownAt_) - delay;
  below.alpha *= std::max(kUnseen, easeOut(clamp01(age / kFading)));
}

}  // namespace carrom
