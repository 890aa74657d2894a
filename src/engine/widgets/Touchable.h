#pragma once

#include "engine/widgets/Widget.h"

namespace engine {

// Reports what fingers do on its object. A touch goes to the topmost widget under the finger, and from there
// up to the nearest object with a Touchable.
class Touchable : public Widget {
 public:
  Touchable() { solid = true; }

  carrom::Event<> pressed, released;  // each press ends with a release, wherever the finger is then
  carrom::Event<> clicked;            // pressed and released on it, and not dragged away by another
  carrom::Event<> entered, left;      // a touching finger; lifting it leaves too
  carrom::Event<> dragBegan, dragged, dragEnded;

  bool usable = true;  // false: it reports nothing, but still holds touches back from what is behind it

  bool held() const { return held_; }        // from press to release
  bool touched() const { return touched_; }  // a finger is on it
  // The finger that is being reported, in pixels, and seen from the object's pivot.
  vec2 pointer() const { return pointer_; }
  vec2 pointerHere() const { return vec2(object().toLocal(vec3(pointer_, 0))); }
  vec2 pointerMovement() const { return movement_; }  // since the last frame

 protected:
  friend class Widgets;
  // A finger came down on it or on something below it. True keeps the press from what is below.
  virtual bool onTouch() { return false; }
  virtual void onPress() {}
  virtual void onRelease() {}
  virtual void onClick() {}
  virtual void onDragBegin() {}
  virtual void onDrag() {}
  virtual void onDragEnd() {}
  virtual bool takesPresses() const { return true; }
  virtual bool dragsAtOnce() const { return false; }  // without waiting for the finger to move a little
  virtual bool takesDrags(vec2 /*way*/) const {
    return !dragBegan.empty() || !dragged.empty() || !dragEnded.empty();
  }
  bool hit(vec2 local) const override;

 private:
  bool held_ = false, touched_ = false;
  vec2 pointer_{0, 0}, movement_{0, 0};
};

// Has a script's method called at each event, as long as the script lives:
//   on(playButton.clicked, lobby, &Lobby::OnPlayPressed);
template <class Script, class Base, class Result, class... Taken, class... Args>
void on(carrom::Event<Args...>& event, Script& script, Result (Base::*method)(Taken...)) {
  script.subscriptions += event.listen([&script, method](Args... args) {
    if constexpr (sizeof...(Taken) == 0)
      (script.*method)();
    else
      (script.*method)(args...);
  });
}

}  // namespace engine
