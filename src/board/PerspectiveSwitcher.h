#pragma once

#include "engine/drawing/Camera.h"
#include "engine/widgets/Tween.h"
#include "ui/Script.h"

namespace carrom {

class CameraController;

// Leads the projection of the camera below its object over to another one.
class MatrixBlender : public Component {
 public:
  // Set with the scene; the last two only where a panel makes room for the perspective view.
  Ref<CameraController> cameraControllerScript;
  Ref<TweenPosition> playerInfoTween;
  Ref<Object> playerInfoTargetObj;

  bool isChangeToOrtho = false;     // the last blend leads to the view from above
  bool isStartProfileAnim = false;  // a blend has begun

  SequenceHandle BlendToMatrix(const mat4& targetMatrix, float duration, bool isOrtho);
  static mat4 MatrixLerp(const mat4& from, const mat4& to, float time);
  Sequence startAnimProfileReverse();  // the panel slides back, if it has arrived

 private:
  Sequence LerpFromTo(mat4 src, mat4 dest, float duration);
  Sequence startAnimProfileForward();
};

// Shows the board straight from above, or with perspective.
class PerspectiveSwitcher : public Component {
 public:
  float fov = 60;
  bool orthoOn = false;  // it has started, with the view from above

  void resetOrthoGraphicSize(int value);
  void switchToOrtho(float time);
  void switchToPerspective(float time);

 protected:
  void onStart() override { orthoOn = true; }
};

// Fits what a board's camera shows to the shape of the window.
class ZelvoCameraHelper : public Component {
 protected:
  void onFrame() override;
};

}  // namespace carrom
