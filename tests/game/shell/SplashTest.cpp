/*
 * Runs the loading components on a bare engine with frames fed by hand and checks their timing:
 * the splash scene, a slower loader, and the texts for dots and status. The main scene is replaced
 * by three steps that only count, so `built` is 0 before it loads and 3 after exactly one load.
 */
#include <gtest/gtest.h>

#include "engine/physics/Physics.h"
#include "engine/system/Sound.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widgets.h"
#include "shell/SplashScreen.h"
#include "ui/Theme.h"

using namespace carrom;

namespace {

class SplashTest : public testing::Test {
 protected:
  Engine engine;
  int built = 0;  // steps of the main scene

  SplashTest() {
    engine.add<Physics>();
    engine.add<Widgets>();
    const auto step = [this] { ++built; };
    engine.scenes = {{kSplashScene, {buildSplash}}, {kMainSceneName, {step, step, step}}};
  }
  void pass(float seconds) {
    // A frame is 0.01 s, so pass(1.3f) runs 130 of them. Rounding keeps a product just below a
    // whole number from losing a frame.
    for (int i = 0; i < std::lround(seconds * 100); ++i) engine.frame(0.01f);
  }
};

}  // namespace

TEST_F(SplashTest, TheLogoPlaysUndisturbedAndThenTheMainSceneComesOnce) {
  loadScene(kSplashScene);
  pass(1.3f);
  EXPECT_EQ(built, 0);
  EXPECT_EQ(findObject("Name")->get<Text>()->alpha(), 1);
  pass(1);
  EXPECT_EQ(currentScene(), kMainSceneName);
  EXPECT_EQ(built, 3);
  EXPECT_TRUE(engine.roots().empty()) << "nothing of the splash stays";
}

TEST_F(SplashTest, TheSlowLoaderBeginsToLoadThreeSecondsAfterHalfOfItsFade) {
  Object& canvas = Canvas::create("canvas");
  const auto part = [&]() -> Picture& { return shape(canvas, "part", filling(), kWhite); };
  auto& loader = canvas.add<LogoAnimManager>();
  loader.anim = loader.Queen = loader.ProgressImage = part().object();
  loader.anim->add<SoundSource>();
  loader.anim->add<TweenScale>().duration = 1;
  loader.LoadingImage = loader.CarromBoard = part();
  pass(5.2f);
  EXPECT_EQ(built, 0);
  // The load has to fall between 5.2 and 7.2 s after the start.
  pass(2);
  EXPECT_EQ(built, 3);
}

TEST_F(SplashTest, TheDotsGoRoundAndTheStatusHidesItself) {
  Text& dots = label(Canvas::create("canvas"), "dots", filling(), "");
  dots.object().add<LoadingScript>();
  dots.object().add<ConnectedToScript>();
  std::string seen = dots.text;
  pass(0.1f);
  for (int i = 0; i < 6; ++i) {
    pass(0.2f);
    seen += " " + dots.text;
  }
  // Seven samples: the text right after the components were added, then six taken 0.2 s apart. The
  // count climbs to four dots and begins again at one.
  EXPECT_EQ(seen, ". . .. ... .... . ..");

  // Switching the object off and on starts the wait afresh. Although 1.3 s have gone by already,
  // it must still be active 3.9 s from here and hidden at 4.1 s.
  dots.object().setActive(false);
  dots.object().setActive(true);
  pass(3.9f);
  EXPECT_TRUE(dots.object().active());
  pass(0.2f);
  EXPECT_FALSE(dots.object().active());
}
