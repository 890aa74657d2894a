/*
 * Checks three small components one at a time: the view rectangle of a camera in a wide window,
 * the way back from a sharing panel, and the lights of a panel with trial buttons. Each test
 * builds its object in code and relies on the lobby fixture for frames and screens.
 */
#include "engine/drawing/Camera.h"
#include "engine/widgets/Touchable.h"
#include "game/Lobby.h"
#include "shell/legacy/SmallComponents.h"

using namespace carrom;
using enum screenItendifier;

using SmallComponentsTest = Lobby;

TEST_F(SmallComponentsTest, ACameraInAWideWindowShowsSixteenToNine) {
  engine.screen = {1440, 720};
  Object& object = Object::create("Fitted");
  const Camera& camera = object.add<Camera>();
  object.add<ScaleCamera_Rect>();
  frames(2);
  // The window is 2:1, so the width is (16/9) / 2 = 0.889 and the height is the inverse, 1.125.
  // Each offset is half of what remains: (1 - 0.889) / 2 = 0.056 and (1 - 1.125) / 2 = -0.063.
  EXPECT_LT(glm::distance(camera.view, vec4(0.056f, -0.063f, 0.889f, 1.125f)), 0.002f);
}

TEST_F(SmallComponentsTest, APanelForSharingLeadsBackToTheScreenBefore) {
  enter(LOCAL_MULTIPLAYER_SELECTION);
  enter(SETTING_SCREEN);
  Object::createWidget("Sharing").add<ShareGoverner>().OnShareBackPressed();
  EXPECT_FALSE(shown("Sharing"));
  EXPECT_EQ(screen(), LOCAL_MULTIPLAYER_SELECTION);
}

TEST_F(SmallComponentsTest, OnlyTheTestButtonThatIsHeldIsLit) {
  Object& panel = Object::createWidget("Trial");
  auto& trial = panel.add<ButtonTestingScript>();
  for (auto* button : {&trial.fbbtn, &trial.cancelBtn, &trial.acceptBtn, &trial.okBtn, &trial.getChipsBtn})
    *button = Object::createWidget("Button", panel).add<Touchable>().object();
  for (auto* light : {&trial.bgSprite, &trial.cancelSprite, &trial.acceptBg, &trial.okBG}) {
    *light = Object::createWidget("Light", panel);
    (*light)->setActive(false);
  }
  frames(2);
  trial.acceptBtn->get<Touchable>()->pressed();
  // The four lights share one name and start inactive, so the lookup has to yield the one that was
  // lit.
  EXPECT_EQ(findObject("Light"), trial.acceptBg);
  trial.acceptBtn->get<Touchable>()->released();
  EXPECT_FALSE(shown("Light"));
}
