/*
 * Checks the camera's way from world to screen and back on a screen of 1280 by 720 pixels. Screen
 * points carry their distance in front of the camera as z, which is what lets toWorld undo
 * toScreen.
 */
#include "engine/drawing/Camera.h"

#include <gtest/gtest.h>

#include "engine/scene/Engine.h"

using engine::Camera;
using engine::vec2;
using engine::vec3;

namespace {

void expectNear(vec3 a, vec3 b) {
  EXPECT_LT(glm::distance(a, b), 0.01f)
      << a.x << " " << a.y << " " << a.z << " is not " << b.x << " " << b.y << " " << b.z;
}

struct CameraTest : testing::Test {
  engine::Engine engine;
  Camera& camera = engine::Object::create("camera").add<Camera>();
};

TEST_F(CameraTest, ShowsTheBoardFromAbove) {
  // Half the height of the view: 90 units on 720 pixels make 8 pixels a unit, and half the width
  // is 45 * 16 / 9 = 80.
  camera.size = 45;
  camera.object().setPosition({0, 100, 0});
  camera.object().setAngles({90, 0, 0});
  expectNear(camera.toScreen({0, 0, 0}), {640, 360, 100});
  expectNear(camera.toScreen({80, 0, 45}), {1280, 720, 100});  // x to the right, z up
  expectNear(camera.toWorld({640 + 8, 360 - 16, 100}), {1, 0, -2});
  const auto ray = camera.ray({0, 0});
  expectNear(ray.from, {-80, 100 - camera.near, -45});
  expectNear(ray.direction, {0, -1, 0});
}

TEST_F(CameraTest, MapsThereAndBackHoweverItLooks) {
  camera.object().setPosition({3, 40, -50});
  camera.object().lookAt({2, 0, 5});
  for (const bool orthographic : {true, false})
    for (const engine::vec4& view : {engine::vec4{0, 0, 1, 1}, engine::vec4{0.5f, 0.25f, 0.25f, 0.5f}}) {
      camera.orthographic = orthographic;
      camera.view = view;
      const vec3 point{-4, 1, 9}, screen = camera.toScreen(point);
      expectNear(camera.toWorld(screen), point);
      const auto ray = camera.ray(vec2(screen));
      // The point must lie on the ray at its own distance from the start, which also needs a
      // direction of length 1.
      const vec3 way = point - ray.from;
      expectNear(ray.from + ray.direction * glm::length(way), point);
    }
}

TEST_F(CameraTest, KeepsAProjectionThatIsSet) {
  camera.orthographic = false;
  const auto own = camera.projection();
  camera.setProjection(engine::orthographic(10, 2, 1, 100));
  // This has no effect while the set projection holds, so a height of 10 stays at the upper edge.
  // It shows after the reset.
  camera.fieldOfView = 20;
  expectNear(camera.toScreen({0, 10, 50}), {640, 720, 50});
  camera.resetProjection();
  EXPECT_NE(camera.projection(), own);
}

}  // namespace
