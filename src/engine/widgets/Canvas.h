#pragma once

#include "engine/scene/Object.h"

namespace engine {

// Makes a root object the ground of widgets: 480 units high and as wide as the window, so that a position in
// the world is a pixel seen from the window's lower left corner.
class Canvas : public Component {
 public:
  static constexpr float kHeight = 480;

  explicit Canvas(int itsOrder = 0);
  static Object& create(std::string name, int order = 0);

  int order;   // canvases with a higher one are drawn above
  void fit();  // takes on the window's size
};

}  // namespace engine
