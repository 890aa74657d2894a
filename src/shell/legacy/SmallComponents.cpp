/*
 * Gives a few small components their behaviour: fitting a camera's view, leaving a panel, bringing
 * a shot button back, and lighting test buttons. They share no state; each finds its partners in
 * onStart or through references set beforehand.
 */
#include "shell/legacy/SmallComponents.h"

#include "board/PerspectiveSwitcher.h"
#include "engine/drawing/Camera.h"
#include "engine/physics/Physics.h"
#include "engine/system/Input.h"
#include "engine/widgets/Particles.h"
#include "engine/widgets/Touchable.h"
#include "scene/CameraController.h"
#include "scene/GameManager.h"
#include "shell/MainApplication.h"

namespace carrom {

void ScaleCamera_Rect::onStart() {
  const vec2 screen = Engine::get().screen;
  // The two are reciprocals, and the offsets below keep the view centred. At exactly 16:9 both are
  // 1, and the view is the whole window.
  const float high = screen.x / screen.y / (16.f / 9), wide = 1 / high;
  object().get<Camera>()->view = {(1 - wide) / 2, (1 - high) / 2, wide, high};
}

void toggleButtonScript::onStart() {
  cameraView = 1;
  cameraControllerScript = TopDownCamera->get<CameraController>();
}

void ShareGoverner::OnShareBackPressed() {
  object().setActive(false);
  MainApplication::screenSwitcher->leaveTo(MainApplication::screenSwitcher->previousScreen);
}

void playBtnScript::OnBecameInvisible() {
  // The place was noted in onStart, so a later move of the button doesn't change where it returns
  // to.
  object().setPosition(initialPosition);
  object().get<Collider>()->trigger = false;
  isMoving = false;
}

void ButtonTestingScript::onStart() {
  const auto follow = [this](const Ref<Object>& button, const std::function<void(bool held)>& act) {
    // The listeners hold copies of act, and act holds its light by value, because the loop's
    // variables are gone when a button is pressed.
    subscriptions += button->get<Touchable>()->pressed.listen([act] { act(true); });
    subscriptions += button->get<Touchable>()->released.listen([act] { act(false); });
  };
  for (const auto& [button, light] :
       {std::pair{fbbtn, bgSprite}, {cancelBtn, cancelSprite}, {acceptBtn, acceptBg}, {okBtn, okBG}})
    follow(button, [light](bool held) { light->setActive(held); });
  // The flag is ignored, so the particles play at the press and again at the release.
  follow(getChipsBtn, [this](bool) { getChipsBtn->getBelow<Particles>()->play(); });
}

void ButtonTestingScript::onFrame() {
  if (backPressed()) Engine::get().quit();
}

void ButtonClickListner::onStart() {
  isStartCalled = true;
  perspectiveSwitcher = gameManagerScript->TopDownCamera->get<PerspectiveSwitcher>();
}
Sequence ButtonClickListner::settingCloseDelay() { co_await seconds(1); }

}  // namespace carrom
