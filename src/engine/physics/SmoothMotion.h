#pragma once

#include <map>

#include "engine/scene/Object.h"

namespace engine {

class Body;

// Lets bodies be seen moving evenly, though physics moves them in steps that don't fall together with frames:
// each is shown on its way from the last step but one to the last.
class SmoothMotion {
 public:
  void frame(float seconds) { ahead_ += seconds; }  // at each frame's beginning
  void step(float seconds);                         // after each physics step
  // How far aside an object is to be drawn. None when it was put to its place by other means.
  vec3 shift(const Object& object) const;

 private:
  struct Way {
    vec3 from, to;
  };
  std::map<const Body*, Way> ways_;
  float ahead_ = 0;  // time of frames that no step has filled yet
};

}  // namespace engine
