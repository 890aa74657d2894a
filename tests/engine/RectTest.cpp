/*
 * Checks the arithmetic that ties a rect's anchors, pivot, size and offsets to local and world
 * positions, on a canvas scaled by 2.
 */
#include "engine/scene/Rect.h"

#include <gtest/gtest.h>

#include "engine/scene/Engine.h"

using namespace engine;

TEST(Rect, AnchorsPivotAndPositionsAgree) {
  const Engine engine;
  Object& canvas = Object::createWidget("canvas");
  canvas.rect()->sizeDelta = {800, 480};
  canvas.setLocalScale(2);
  canvas.setPosition({800, 480, 0});  // the middle of a window of 1600 × 960

  Object& corner = Object::createWidget("corner", canvas);
  corner.rect()->place({1, 0}, {100, 50}, {-10, 20});
  // The anchor is the canvas's lower right corner at (400, -240), which gives (390, -220); in the
  // world that is 800 + 2 × 390 = 1580 and 480 - 2 × 220 = 40.
  EXPECT_EQ(vec2(corner.localPosition()), vec2(390, -220));
  EXPECT_EQ(vec2(corner.position()), vec2(1580, 40));
  EXPECT_EQ(corner.rect()->min(), vec2(-100, 0));

  Object& strip = Object::createWidget("strip", canvas);
  strip.rect()->stretch(10, 0, 30, 400);
  // The margins come off the canvas: 800 - 10 - 30 = 760 and 480 - 0 - 400 = 80.
  EXPECT_EQ(strip.rect()->size(), vec2(760, 80));
  EXPECT_EQ(strip.rect()->sizeDelta, vec2(-40, -400));
  EXPECT_EQ(strip.rect()->anchoredPosition, vec2(-10, -200));
  EXPECT_EQ(vec2(strip.localPosition()), vec2(-10, -200));
  strip.rect()->setSize({700, 80});
  EXPECT_EQ(strip.rect()->offsetMax(), vec2(-60, -400));

  corner.rect()->movePivot({0.5f, 0.5f});
  // The rect stays where it is and only its point of reference moves, by 50 to the left and 25 up,
  // doubled by the canvas.
  EXPECT_EQ(vec2(corner.position()), vec2(1480, 90));
  corner.rect()->movePivot({1, 0});

  corner.setLocalPosition({0, 0, 0});
  EXPECT_EQ(corner.rect()->anchoredPosition, vec2(-400, 240));
  corner.setParent(strip);
  EXPECT_EQ(vec2(corner.position()), vec2(800, 480));

  Object& sign = Object::create("sign");
  sign.setPosition({1, 2, 3});
  sign.addRect();
  EXPECT_EQ(sign.position(), vec3(1, 2, 3));
}
