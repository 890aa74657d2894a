/*
 * Flips a toggle, shows the mark that fits and switches off the others of its choice.
 */
#include "engine/widgets/Button.h"

#include "engine/scene/Engine.h"

namespace engine {

void Toggle::onClick() {
  // With a choice, clicking the one that is on leaves it on.
  if (!choice || !on_) setOn(!on_);
}
void Toggle::setOn(bool on) {
  if (on_ == on) return;
  on_ = on;
  show();
  if (on && choice)
    for (Toggle* other : findAll<Toggle>(true))
      if (other != this && other->choice == choice) other->setOn(false);
  changed(on);
}
void Toggle::show() {
  if (mark) mark->setActive(on_);
  if (unmarked) unmarked->setActive(!on_);
}

}  // namespace engine
