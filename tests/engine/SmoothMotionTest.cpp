/*
 * Checks that objects are seen to move evenly while physics moves them in steps of its own. Watch
 * passes frame times and physics steps on to SmoothMotion, whose shift is added to an object's
 * position to get the place where it is seen.
 */
#include "engine/physics/SmoothMotion.h"

#include <gtest/gtest.h>

#include "engine/drawing/Visible.h"
#include "engine/physics/Physics.h"

using namespace engine;

namespace {

struct Watch : Module {
  SmoothMotion motion;
  void readInput() override { motion.frame(frameTime()); }
  void stepPhysics(float seconds) override { motion.step(seconds); }
};

struct SmoothMotionTest : testing::Test {
  Engine engine;
  Physics& physics = engine.add<Physics>();
  Watch& watch = engine.add<Watch>();
  Object& ball = Object::create("ball");
  Object& shadow = Object::create("shadow", ball);
  Body& body = ball.add<Body>();
  SmoothMotionTest() {
    ball.add<SphereCollider>();
    ball.add<Model>();
    body.gravity = false;
  }
  float seenAt(const Object& object) { return (object.position() + watch.motion.shift(object)).x; }
};

TEST_F(SmoothMotionTest, EachFrameShowsTheSameAdvance) {
  body.velocity = {60, 0, 0};
  engine.frame(0.1f);
  float last = seenAt(ball);
  for (int i = 0; i < 60; ++i) {
    engine.frame(1 / 60.f);
    // 60 units a second make 1 unit in a frame of 1/60 s.
    EXPECT_NEAR(seenAt(ball) - last, 1, 0.02f) << i;
    // The shadow has no body; as a child of the ball it has to get the ball's shift.
    EXPECT_FLOAT_EQ(seenAt(shadow), seenAt(ball));
    last = seenAt(ball);
  }
}

TEST_F(SmoothMotionTest, WhatIsPutElsewhereIsThereAtOnce) {
  body.velocity = {60, 0, 0};
  engine.frame(0.105f);
  ball.setPosition({30, 0, 0});
  EXPECT_FLOAT_EQ(seenAt(ball), 30);
  engine.frame(0.01f);
  // It goes on from the new place at its old speed, about 0.6 units in 0.01 s.
  EXPECT_NEAR(seenAt(ball), 30, 0.7f);
}

}  // namespace
