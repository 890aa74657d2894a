#pragma once

#include <optional>
#include <string>

#include "engine/scene/Engine.h"
#include "engine/system/Input.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Touchable.h"
#include "engine/widgets/Tween.h"

namespace engine {

class Camera;

// The engine's part for widgets: it gives them the touches and the typed text, moves the tweens, and draws
// all canvases.
class Widgets : public Module {
 public:
  Widgets();
  ~Widgets() override;
  static Widgets& get();  // throws when the engine has none

  void sendWidgetEvents() override;
  void stepTweens() override;
  void draw() override;

  // Whether this finger came down on a widget, or anywhere while a mask was up: what plays on the scene
  // behind the widgets leaves it alone.
  bool owns(int touchId) const;

  // Where to press a widget that is named so, or shows this text: a pixel at which it takes a touch. Throws,
  // and says why, when there is none or it can't be reached.
  vec2 whereToPress(const std::string& nameOrText) const;

 private:
  friend class Tween;
  friend class TextInput;
  struct Finger {
    Finger(int itsId, vec2 position) : id(itsId), start(position) {}
    int id;
    Ref<Object> on;  // what it came down on
    bool owned = false;
    Ref<Touchable> pressed, dragged;
    std::vector<Ref<Touchable>> over;
    vec2 start;
  };
  struct Hit {
    Ref<Object> object;
    bool blocked = false;  // a mask or a widget keeps the touch from what is behind
  };
  Hit pick(vec2 pixel) const;
  static bool pick(const Object& object, vec2 pixel, Hit& hit);
  void follow(Finger& finger, const Touch& touch);
  void moveOver(Finger& finger, const Touch& touch, std::vector<Ref<Touchable>> now);
  void press(Finger& finger, const Touch& touch);
  void drag(Finger& finger, const Touch& touch);
  void letGo(Finger& finger, const Touch& touch);
  void release(Finger& finger, const Touch& touch);
  static void tell(Ref<Touchable> touchable, const Touch& touch, const char* what, void (Touchable::*hook)(),
                   carrom::Event<> Touchable::*event);

  void paint(const Object& object, mat4 here, float alpha);
  void paintInWorld(const Object& object, const Camera& camera);

  std::unique_ptr<Painter> painter_;  // made for the first frame that is drawn into a window
  std::vector<Finger> fingers_;
  std::vector<Ref<Tween>> tweens_;
  Ref<TextInput> focus_;
};

}  // namespace engine
