/*
 * Builds a practice game directly, without the screens that otherwise lead to one. The shell comes
 * first, because MainApplication::screenSwitcher has to be set for code that looks for the
 * navigator there. Then the scene, the navigator and the hud are linked to the same GameManager.
 */
#include "app/PracticeBoard.h"

#include "app/MainApp.h"
#include "engine/Canvas.h"
#include "scene/GameManager.h"
#include "scene/GameManagerLayout.h"
#include "scene/GamePLayUIGoverner.h"
#include "scene/GamePLayUIGovernerLayout.h"
#include "shell/MainApplication.h"

namespace carrom {

void openPracticeBoard() {
  Object& shell = Object::create("GameController");
  shell.add<MainApplication>();
  shell.add<MainApp>();
  auto& navigator = shell.add<ScreenSwitcherScript>();
  MainApplication::screenSwitcher = navigator;
  navigator.currentScreen = screenItendifier::PRACTICE_MODE;

  Object& scene = buildGameScene();
  GameManager& director = *scene.get<GameManager>();
  navigator.gameDirector = scene;
  navigator.gameManagerScript = director;
  // The mode and the hud's link are set before the scene is switched on and the board is laid out.
  director.gameTypeEnum = GameManager::PRACTICE_MODE;

  Object& hud = Canvas::create("hud");
  auto& governer = hud.add<GamePLayUIGoverner>();
  governer.gameManagerScript = director;
  buildPowerSlider(hud, governer);

  scene.setActive(true);
  director.SetCarromBoard();
}

}  // namespace carrom
