#pragma once

#include "ui/Script.h"

namespace carrom {

class PerspectiveSwitcher;

// Moves the board's cameras along a path, from straight above to a seat at the board, and has them look at
// the point of a second path that lies as far along it.
class CameraController : public Component {
 public:
  // Set with the scene.
  std::vector<Ref<Object>> movePath, lookPath;
  Ref<Object> lookTarget, orthographicCamera, prespectiveCamera;
  Ref<PerspectiveSwitcher> perspectiveSwitcher;

  float percentage = 0;  // 0 is above, 1 at the seat

  void SlideTo(float position);  // in a second
  void SlidePercentage(float p) { percentage = p; }

 protected:
  void onFrame() override;

 private:
  Sequence slide(float to);
  void onFinish();
};

}  // namespace carrom
