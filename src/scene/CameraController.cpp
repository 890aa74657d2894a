/*
 * Each frame puts the camera and its look target at the same fraction of two paths. A slide only
 * moves that fraction, and its end decides which of the two cameras shows the board.
 */
#include "scene/CameraController.h"

#include "board/PerspectiveSwitcher.h"
#include "engine/scene/Curve.h"

namespace carrom {

namespace {

vec3 pointOn(const std::vector<Ref<Object>>& path, float factor) {
  std::vector<vec3> points;
  for (const auto& point : path) points.push_back(point->position());
  return alongPath(points, factor);
}

}  // namespace

void CameraController::onFrame() {
  const vec3 target = pointOn(lookPath, percentage);
  object().setPosition(pointOn(movePath, percentage));
  lookTarget->setPosition(target);
  object().lookAt(target, object().parent()->forward());  // so that it can look straight down
}

void CameraController::SlideTo(float position) {
  stopSequences();
  start(slide(position));
}

Sequence CameraController::slide(float to) {
  const float from = percentage;
  for (float passed = 0; passed < 1; passed += frameTime()) {
    SlidePercentage(lerp(from, to, easeInOut(passed)));
    co_await nextFrame();
  }
  // The loop ends before the fraction reaches its goal, so the goal is set exactly here;
  // onFinish() compares it with 0.
  SlidePercentage(to);
  onFinish();
}

void CameraController::onFinish() {
  if (percentage == 0) {
    perspectiveSwitcher->switchToOrtho(1);
    return;
  }
  // The perspective camera takes over from the spot where the orthographic one stands.
  prespectiveCamera->setPosition(orthographicCamera->position());
  prespectiveCamera->setRotation(orthographicCamera->rotation());
  orthographicCamera->setActive(false);
  prespectiveCamera->setActive(true);
}

}  // namespace carrom
