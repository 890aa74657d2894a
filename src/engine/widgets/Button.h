#pragma once

#include "engine/widgets/Touchable.h"

namespace engine {

// A touchable that sinks a little while it is held, and looks pale while it isn't usable.
class Button : public Touchable {
 public:
  float depth = 2;

 protected:
  void affect(Below& below) const override {
    if (held() && touched()) below.sink += depth;
    if (!usable) below.alpha *= 0.45f;
  }
};

// Is on or off. `mark` is shown while it is on.
class Toggle : public Button {
 public:
  carrom::Event<bool> changed;  // by the player or by code

  Ref<Object> mark, unmarked;  // `unmarked` is shown while it is off
  Ref<Object> choice;          // of toggles with the same one only one can be on

  bool on() const { return on_; }
  void setOn(bool on);
  void show();  // after a change of the marks

 protected:
  void onClick() override;
  void onEnable() override { show(); }

 private:
  bool on_ = false;
};

}  // namespace engine
