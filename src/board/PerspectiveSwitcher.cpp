#include "board/PerspectiveSwitcher.h"

#include "scene/CameraController.h"

namespace carrom {

mat4 MatrixBlender::MatrixLerp(const mat4& from, const mat4& to, float time) {
  const float factor = clamp01(time);
  return from * (1 - factor) + to * factor;
}

SequenceHandle MatrixBlender::BlendToMatrix(const mat4& targetMatrix, float duration, bool isOrtho) {
  stopSequences();
  return start(LerpFromTo(object().getBelow<Camera>()->projection(), targetMatrix, duration, isOrtho));
}

// Towards the view from above it begins half-way; both ways take a second to arrive.
Sequence MatrixBlender::LerpFromTo(mat4 src, mat4 dest, float duration, bool isOrtho) {
  const double end = timeNow() + duration;
  float factor = isOrtho ? 0.5f : 0;
  while (timeNow() < end) {
    factor += frameTime() * (isOrtho ? 0.5f : 1);
    object().getBelow<Camera>()->setProjection(MatrixLerp(src, dest, factor));
    co_await nextFrame();
  }
  object().getBelow<Camera>()->setProjection(dest);
  if (isOrtho) co_return;
  cameraControllerScript->SlideTo(1);
  if (playerInfoTween) start(startAnimProfileForward());
}

Sequence MatrixBlender::startAnimProfileForward() {
  co_await seconds(0.5f);
  playerInfoTween->setStartToCurrent();
  playerInfoTween->to = playerInfoTargetObj->localPosition();
  playerInfoTween->play();
}

void PerspectiveSwitcher::onCreate() {
  const Camera& camera = *object().getBelow<Camera>();
  const vec4 view = camera.viewInPixels();
  ortho_ = camera.projection();
  perspective_ = perspective(fov, view.z / view.w, near, far);
}

void PerspectiveSwitcher::resetOrthoGraphicSize(int) { ortho_ = object().getBelow<Camera>()->projection(); }
void PerspectiveSwitcher::switchToOrtho(float time) {
  object().get<MatrixBlender>()->BlendToMatrix(ortho_, time, true);
}
void PerspectiveSwitcher::switchToPerspective(float time) {
  object().get<MatrixBlender>()->BlendToMatrix(perspective_, time, false);
}

}  // namespace carrom
