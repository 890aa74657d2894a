/*
 * Scales a root object so that its fixed height in units fills the screen.
 */
#include "engine/widgets/Canvas.h"

#include "engine/scene/Engine.h"

namespace engine {

Canvas::Canvas(int itsOrder) : order(itsOrder) {
  object().addRect();
  fit();
}
Object& Canvas::create(std::string name, int order) {
  Object& object = Object::createWidget(std::move(name));
  object.add<Canvas>(order);
  return object;
}

void Canvas::fit() {
  const vec2 screen = Engine::get().screen;
  const float scale = screen.y / kHeight;
  if (scale <= 0) return;  // a minimised window
  // A screen of 1280 x 720 gives scale 1.5 and a rectangle of about 853 x 480 units.
  object().rect()->place({0.5f, 0.5f}, screen / scale);
  object().setLocalPosition({screen / 2.f, 0});
  object().setLocalScale(scale);
}

}  // namespace engine
