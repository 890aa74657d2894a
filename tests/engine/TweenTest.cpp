/*
 * Runs tweens on a real engine, frame by frame, and checks the values they set, the factor they
 * reach and the moments they report. The fixture gives each test a new engine with one object, and
 * a test adds a tween to it, plays it and lets frames pass.
 */
#include <gtest/gtest.h>

#include "engine/widgets/Widgets.h"

using namespace engine;

namespace {

class TweenTest : public testing::Test {
 protected:
  Engine engine;
  Widgets& widgets = engine.add<Widgets>();
  Object& object = Object::create("a");
};

struct Waiter : Component {
  // Turns true only when `finished(tween)` lets the coroutine go on.
  bool done = false;
  Sequence waitFor(Tween& tween) {
    co_await finished(tween);
    done = true;
  }
};

}  // namespace

TEST_F(TweenTest, ArrivesExactlyAtBothEndsAndTellsEachTime) {
  TweenPosition& tween = object.add<TweenPosition>();
  tween.from = {1, 2, 3};
  // In floats 1 + (0.1 - 1) gives about 0.10000002, so an end worked out that way would fail the
  // exact comparison below.
  tween.to = {0.1f, 20, 3};
  tween.duration = 0.1f;
  tween.curve = overshoot;
  std::vector<vec3> ends;
  tween.finished.add([&] { ends.push_back(object.localPosition()); });
  engine.frame(0.03f);
  EXPECT_EQ(object.localPosition(), vec3(0));  // it waits to be played

  // The tween must arrive all the same, so it can't depend on scaled time.
  setTimeScale(0);
  tween.play();
  engine.frame(0.03f);
  EXPECT_EQ(object.localPosition(), tween.from);
  // The frame before showed the start; four more make 0.12 seconds, past the duration of 0.1.
  for (int i = 0; i < 4; ++i) engine.frame(0.03f);
  EXPECT_EQ(tween.factor(), 1);
  EXPECT_FALSE(tween.enabled());
  tween.playReverse();
  for (int i = 0; i < 5; ++i) engine.frame(0.03f);
  EXPECT_EQ(ends, (std::vector<vec3>{tween.to, tween.from}));
}

TEST_F(TweenTest, WithoutDurationItFinishesInsideTheCall) {
  TweenNumber& tween = object.add<TweenNumber>();
  tween.to = 7;
  tween.duration = 0;
  std::string calls;
  tween.changed.add([&](float value) { calls += std::to_string(int(value)) + " "; });
  tween.finished.add([&] { calls += "end "; });
  // No frame runs in this test, so all calls must come from within `play` and `playReverse`.
  tween.play();
  tween.playReverse();
  EXPECT_EQ(calls, "7 end 0 end ");
}

TEST_F(TweenTest, TurnsRoundOnTheWayAndWaitsWhileHidden) {
  TweenScale& tween = object.add<TweenScale>();
  tween.to = vec3(2);
  tween.duration = 1;
  tween.curve = linear;
  tween.delay = 0.5f;
  tween.play();
  // 0.7 seconds less the delay of 0.5 leave a factor near 0.2, give or take one frame.
  for (int i = 0; i < 7; ++i) engine.frame(0.1f);
  EXPECT_NEAR(tween.factor(), 0.2f, 0.11f);
  object.setActive(false);
  for (int i = 0; i < 20; ++i) engine.frame(0.1f);
  EXPECT_LT(tween.factor(), 0.4f);
  object.setActive(true);
  tween.delay = 0;
  tween.playReverse();
  Waiter& waiter = object.add<Waiter>();
  waiter.start(waiter.waitFor(tween));
  // The way back starts from the factor reached, below 0.4, so 0.6 seconds are enough where a
  // whole run takes one.
  for (int i = 0; i < 6; ++i) engine.frame(0.1f);
  EXPECT_EQ(object.localScale(), vec3(1));
  EXPECT_TRUE(waiter.done);
}
