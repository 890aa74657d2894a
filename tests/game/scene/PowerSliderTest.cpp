#include <gtest/gtest.h>

#include "engine/widgets/Canvas.h"
#include "engine/widgets/Widgets.h"
#include "game/Table.h"
#include "scene/hud/GamePLayUIGoverner.h"
#include "scene/hud/GamePLayUIGovernerLayout.h"

using namespace carrom;

namespace {

struct PowerSliderTest : testing::Test {
  Table table{GameManager::MULTIPLAYER};

  PowerSliderTest() {
    table.engine.add<Widgets>();
    buildGamePlayUI(Canvas::create("hud"));
    takeTurn();
  }
  void takeTurn() {
    table.board().setPlayerTurn(true);
    table.frames(5);
    ASSERT_TRUE(slider().object().active());
  }
  Slider& slider() { return *GamePLayUIGoverner::m_GamePLayUIGoverner->slider_; }
  // In pixels, at that value.
  vec2 at(float value) {
    const Object& track = *slider().handle->parent();
    const Rect& rect = *track.rect();
    return vec2(track.toWorld(vec3(rect.min() + rect.size() * vec2(0.5f, value), 0)));
  }
  void pull(float value) {
    table.input.press(0, at(0));
    table.frame();
    table.input.drag(0, at(value));
    table.frame();
  }
  // What the striker's speed says of the force.
  float factorOfShot() {
    const Body& striker = table.piece(20);
    while (striker.speed() == 0) table.frame();
    return striker.speed() * striker.mass / kPhysicsStep / glm::length(shotForce({0, 0, 1}, 8000, 1));
  }
};

}  // namespace

TEST_F(PowerSliderTest, ShootsWhenItIsLetGo) {
  pull(0.6f);
  EXPECT_TRUE(table.board().isSlider);
  EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
  table.input.release(0, at(0.6f));
  table.frame();
  EXPECT_EQ(table.state(), StrikerState::STRIKER_SHOT);
  EXPECT_NEAR(factorOfShot(), powerFactor(0.6f), 0.5f);
  EXPECT_FALSE(table.board().isSlider);
  EXPECT_FALSE(slider().object().active());
  EXPECT_EQ(slider().value(), 0);
}

TEST_F(PowerSliderTest, ShootsOnceWhenTheFingerLeavesIt) {
  pull(0.6f);
  table.input.drag(0, {640, 360});
  table.frame();
  EXPECT_EQ(table.state(), StrikerState::STRIKER_SHOT);
  table.waitUntil([&] { return table.state() != StrikerState::STRIKER_SHOT; });
  takeTurn();
  table.input.release(0, {640, 360});
  table.frames(3);
  EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
}

TEST_F(PowerSliderTest, DoesNothingAtZero) {
  pull(0);
  table.input.release(0, at(0));
  table.frames(2);
  EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
  EXPECT_TRUE(slider().object().active());
}

TEST_F(PowerSliderTest, AClickOnTheTrackShootsNothingButADragFromThereDoes) {
  const vec2 slip{0, 4};
  for (const vec2& place : {at(0.5f), at(0) + slip}) {
    table.input.press(0, place);
    table.frame();
    table.input.drag(0, place + slip);
    table.frame();
    EXPECT_EQ(slider().value(), 0);
    table.input.release(0, place + slip);
    table.frames(2);
    EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
  }
  table.input.press(0, at(0.5f));
  table.frame();
  table.input.drag(0, at(0.8f));
  table.frame();
  EXPECT_NEAR(slider().value(), 0.8f, 0.01f);
}

TEST_F(PowerSliderTest, TheFirstShotOfATableIsHeldBack) {
  table.game->turnNumber = 1;
  pull(1);
  table.input.release(0, at(1));
  table.frame();
  EXPECT_NEAR(factorOfShot(), powerFactor(0.75f), 0.5f);
}
