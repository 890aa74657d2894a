#include "engine/widgets/Widget.h"

#include "engine/scene/Time.h"
#include "engine/widgets/Touchable.h"

namespace engine {

void Widget::crossFade(float alpha, float seconds) {
  stopSequences("fade");
  start(fade(alpha, seconds), "fade");
}
Sequence Widget::fade(float to, float seconds) {
  const float from = alpha();
  for (float passed = 0; passed < seconds; passed += frameTime()) {
    setAlpha(lerp(from, to, passed / seconds));
    co_await nextFrame();
  }
  setAlpha(to);
}

bool Widget::hit(vec2 local) const { return solid && alpha() > 0 && object().rect()->contains(local); }

// One whose look can't be seen lets touches through; one without a look is a mere area.
bool Touchable::hit(vec2 local) const {
  bool drawn = false, seen = false;
  for (const Widget* look : object().getAll<Widget>())
    if (look->isDrawn()) {
      drawn = true;
      seen |= look->running() && look->alpha() > 0;
    }
  return Widget::hit(local) && (seen || !drawn);
}

}  // namespace engine
