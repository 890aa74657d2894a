/*
 * Blends a camera's projection from its present matrix to an orthographic or perspective one, a
 * step each frame. The switcher builds the target matrix and hands it to the blender on the same
 * object. Arriving at perspective also slides the camera and, where there is one, brings in the
 * panel. Meanwhile the helper keeps the camera's size or field of view up to date.
 */
#include "board/PerspectiveSwitcher.h"

#include "scene/CameraController.h"

namespace carrom {

namespace {

float aspectOf(const Camera& camera) {
  const vec4 view = camera.viewInPixels();
  return view.z / view.w;
}

}  // namespace

mat4 MatrixBlender::MatrixLerp(const mat4& from, const mat4& to, float time) {
  return from + (to - from) * clamp01(time);
}

SequenceHandle MatrixBlender::BlendToMatrix(const mat4& targetMatrix, float duration, bool isOrtho) {
  isChangeToOrtho = isOrtho;
  isStartProfileAnim = true;
  // Two running blends would both set the projection. The new one starts from the matrix reached
  // so far, so an interrupted blend doesn't jump back.
  stopSequences();
  return start(LerpFromTo(object().getBelow<Camera>()->projection(), targetMatrix, duration));
}

// Towards the view from above it begins half-way; both ways take a second to arrive.
Sequence MatrixBlender::LerpFromTo(mat4 src, mat4 dest, float duration) {
  const double end = timeNow() + duration;
  float factor = isChangeToOrtho ? 0.5f : 0;
  while (timeNow() < end) {
    // The duration only ends the loop and doesn't set the pace: with 0.5 seconds towards
    // perspective the factor gets to about 0.5, and the exact target set after the loop covers the
    // rest at once.
    factor += frameTime() * (isChangeToOrtho ? 0.5f : 1);
    object().getBelow<Camera>()->setProjection(MatrixLerp(src, dest, factor));
    co_await nextFrame();
  }
  if (isChangeToOrtho) {
    object().getBelow<Camera>()->resetProjection();  // the same, and from now on it fits the window
    co_return;
  }
  object().getBelow<Camera>()->setProjection(dest);
  cameraControllerScript->SlideTo(1);
  if (playerInfoTween) start(startAnimProfileForward());
}

Sequence MatrixBlender::startAnimProfileForward() {
  co_await seconds(0.5f);
  // Read after the wait, so the panel sets out from where it is by then.
  playerInfoTween->setStartToCurrent();
  playerInfoTween->to = playerInfoTargetObj->localPosition();
  playerInfoTween->play();
}

Sequence MatrixBlender::startAnimProfileReverse() {
  co_await seconds(0.1f);
  if (playerInfoTween && playerInfoTween->factor() == 1) playerInfoTween->playReverse();
}

void PerspectiveSwitcher::resetOrthoGraphicSize(int value) {
  object().getBelow<Camera>()->size = static_cast<float>(value);
}

void PerspectiveSwitcher::switchToOrtho(float time) {
  const Camera& camera = *object().getBelow<Camera>();
  // The aspect is taken once, here; a window reshaped during the blend doesn't change the target.
  object().get<MatrixBlender>()->BlendToMatrix(
      orthographic(camera.size, aspectOf(camera), camera.near, camera.far), time, true);
}

void PerspectiveSwitcher::switchToPerspective(float time) {
  const Camera& camera = *object().getBelow<Camera>();
  object().get<MatrixBlender>()->BlendToMatrix(perspective(fov, aspectOf(camera), camera.near, camera.far),
                                               time, false);
}

void ZelvoCameraHelper::onFrame() {
  Camera& camera = *object().getBelow<Camera>();
  const float aspect = aspectOf(camera);
  // A narrower window gets a larger size, to keep the board's width in view: 4:3 (1.33) gives 47,
  // 16:9 (1.78) gives 45, 2:1 gives 42.
  if (camera.orthographic)
    object().get<PerspectiveSwitcher>()->resetOrthoGraphicSize(aspect < 1.5f ? 47 : aspect > 1.8f ? 42 : 45);
  else
    camera.fieldOfView = 70;
}

}  // namespace carrom
