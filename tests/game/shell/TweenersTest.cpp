/*
 * Checks what the tweeners make of a value by setting a curve and sampling at chosen factors,
 * which needs no clock. Frames are run only where a tween has to stop or must not move on. The
 * tests share a fixture with one widget object, and the tweeners work on the components they find
 * on it or below it.
 */
#include <gtest/gtest.h>

#include "engine/system/Input.h"
#include "engine/widgets/Widgets.h"
#include "shell/Tweeners.h"

using namespace carrom;

namespace {

class TweenersTest : public testing::Test {
 protected:
  Engine engine;
  Input& input = engine.add<Input>();
  Widgets& widgets = engine.add<Widgets>();
  Object& object = Object::createWidget("Tweened");

  void pass(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50); ++i) engine.frame(0.02f);
  }
};

}  // namespace

TEST_F(TweenersTest, ACountedNumberShowsItsWholePart) {
  // The fraction is dropped toward zero, not rounded: 0.9999 of 1000 is 999.9 and shows 999, and
  // half of -5.4 is -2.7 and shows -2. The 1e30 fits no 64-bit integer and is held at
  // 9000000000000000000.
  const struct {
    double from, to;
    float factor;
    const char* shown;
  } cases[] = {{0, 1000, 0.5f, "500"},
               {0, 1000, 0.9999f, "999"},
               {0, -5.4, 0.5f, "-2"},
               {0, 123456789012, 1, "123456789012"},
               {0, 1e30, 1, "9000000000000000000"}};
  Text& text = object.add<Text>("none");
  auto& tween = object.add<TweenValue>();
  tween.curve = linear;
  EXPECT_EQ(tween.value(), 0);
  for (const auto& [from, to, factor, shown] : cases) {
    tween.from = from;
    tween.to = to;
    tween.sample(factor);
    EXPECT_EQ(text.text, shown);
  }
}

TEST_F(TweenersTest, ANumberWithoutATextStops) {
  const TweenValue& tween = TweenValue::Begin(object, 10, 5);
  pass(0.1f);
  EXPECT_FALSE(tween.enabled());
}

TEST_F(TweenersTest, AHeightIsWholeAndHalvesGoToTheEvenOne) {
  auto& tween = object.add<TweenRectHeight>();
  tween.curve = linear;
  tween.to = 101;
  tween.sample(0.5f);
  // Halfway from 100 to 101 is 100.5, a tie that goes to the even 100, while 100.75 below goes to
  // 101. The width is left alone.
  EXPECT_EQ(object.rect()->sizeDelta, vec2(100, 100));
  tween.sample(0.75f);
  EXPECT_EQ(object.rect()->sizeDelta, vec2(100, 101));
  // Begin takes up the tween that is already on the object, which is why the older reference reads
  // the new value.
  TweenRectHeight::Begin(object, 0, 40);
  EXPECT_EQ(tween.value(), 40) << "without a duration at once";
}

TEST_F(TweenersTest, AFadeFindsTheGroupBelowAndNeverOvershoots) {
  const Group& group = Object::createWidget("Below", object).add<Group>(0.2f);
  TweenCanavasAlpha& tween = TweenCanavasAlpha::Begin(object, 1, 0.6f);
  // Whatever the factor, this curve answers 1.5. From 0.2 to 0.6 that would lead to 0.8, so the
  // fade has to stop at its end value.
  tween.curve = [](float) { return 1.5f; };
  tween.sample(0.5f);
  EXPECT_FLOAT_EQ(group.alpha(), 0.6f);
}

TEST_F(TweenersTest, APanelIsPutBackWhereItFirstStood) {
  object.setLocalPosition({1, 2, 0});
  auto& tween = object.add<TweenPosition>();
  tween.to = {7, 0, 0};
  auto& again = object.add<ReInitializeTweens>();
  // An empty entry in the list has to be passed over.
  again.allTweenPos = {nullptr, tween};
  again.ReInitializeAllTween();
  for (int round = 0; round < 2; ++round) {
    // Each round breaks off a move halfway. Putting back must restore the place and the target and
    // also stop the move, or the 0.2 s that follow would carry the panel away again.
    tweenTo<TweenPosition>(object, vec3(50, 50, 0), 1);
    pass(0.5f);
    again.ReInitializeAllTween();
    pass(0.2f);
    EXPECT_EQ(object.localPosition(), vec3(1, 2, 0));
    EXPECT_EQ(tween.to, vec3(7, 0, 0));
  }
}
