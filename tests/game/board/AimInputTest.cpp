/*
 * Drives a practice table with fingers and checks how the striker slides, drops and is aimed. A
 * press on the striker moves it along the baseline, a press elsewhere on the board turns the aim,
 * and a press on the frame does neither. The fixture plays the opening shot first, so the tests
 * begin at a turn whose aim can be changed.
 */
#include <gtest/gtest.h>

#include "game/Table.h"
#include "shell/dialogs/DialogManagerUI.h"

using namespace carrom;

namespace {

struct AimInputTest : testing::Test {
  Table table{GameManager::PRACTICE_MODE};
  AimInputTest() {
    table.waitUntil([&] { return table.state() == StrikerState::READY_TO_SHOOT; });
    table.shoot(0, 0, 0.3f);  // the opening can't be turned any more
    table.waitUntil([&] { return table.state() == StrikerState::READY_TO_SHOOT; });
  }
  vec3 striker() const { return table.director->striker->position(); }
  float yaw() const { return angleBetween(0, table.director->hand->angles().y); }
};

}  // namespace

TEST_F(AimInputTest, SlidesTheStrikerAlongTheBaseline) {
  // Beyond 25 to either side the striker stops: -36 gives -25 and 60 gives 25. The finger's z of
  // -20 is ignored, as the striker keeps to the baseline.
  const struct { float to, x; } cases[] = {{10, 10}, {-36, -25}, {60, 25}, {0, 0}};
  for (const auto& [to, x] : cases) {
    table.press(striker());
    EXPECT_EQ(table.state(), StrikerState::PLACE_STRIKER);
    table.drag({to, 0, -20});
    EXPECT_NEAR(striker().x, x, 0.01f);
    EXPECT_NEAR(striker().z, -kBaseline, 1e-3f);
    EXPECT_GT(striker().y, 4) << "it is held above the pieces";
    table.release({to, 0, -20});
    EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
    EXPECT_NEAR(striker().y, kRestHeight, 1e-3f);
  }
}

TEST_F(AimInputTest, AStrikerThatIsLetGoBehindADialogDropsAfterIt) {
  table.press(striker());
  table.drag({10, 0, -28});
  DialogManagerUI::isDialogShown = true;
  // The release happens while the dialog is up, so the drop has to be made up for once it has
  // closed.
  table.release({10, 0, -28});
  table.frames(2);
  DialogManagerUI::isDialogShown = false;
  table.frames(2);
  EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);
  EXPECT_NEAR(striker().x, 10, 0.01f);
  EXPECT_NEAR(striker().y, kRestHeight, 1e-3f);
}

TEST_F(AimInputTest, DropsTheStrikerOnFreeSpotsOnly) {
  // The piece at x = 12 blocks a drop at 11, one unit away, but not at 5. A blocked striker stays
  // held up with the highlighter on until it is pressed again.
  table.piece(4).object().setPosition({12, kRestHeight, -27});
  table.press(striker());
  table.drag({11, 0, -28});
  table.release({11, 0, -28});
  EXPECT_TRUE(table.hand().GetIsHighlighterOn());
  EXPECT_GT(striker().y, 4);
  table.press(striker());
  EXPECT_FALSE(table.hand().GetIsHighlighterOn());
  table.drag({5, 0, -28});
  table.release({5, 0, -28});
  EXPECT_FALSE(table.hand().GetIsHighlighterOn());
  EXPECT_NEAR(striker().y, kRestHeight, 1e-3f);
}

TEST_F(AimInputTest, WhoLeavesTheStrikerAboveAPieceIsToldToSlideIt) {
  const auto told = [&] { return table.hand().tutorialMoveTextMesh->active(); };
  table.piece(4).object().setPosition({12, kRestHeight, -27});
  for (const auto& [x, blocked] : {std::pair{11.f, true}, {5.f, false}}) {
    table.press(striker());
    table.drag({x, 0, -28});
    table.release({x, 0, -28});
    EXPECT_FALSE(told());
    // The hint comes after a wait, not at the release, and a striker on a free spot gets none.
    table.frames(4 * 60);
    EXPECT_EQ(told(), blocked);
  }
}

TEST_F(AimInputTest, TurnsTheAimWithAFingerAroundTheStriker) {
  const auto around = [&](float degrees) {
    return striker() + 18.f * vec3(std::sin(glm::radians(degrees)), 0, std::cos(glm::radians(degrees)));
  };
  table.press(around(-30));
  // Goes degree by degree, because a large jump between two positions is not taken as a turn.
  for (int degrees = -29; degrees <= 30; ++degrees) table.drag(around(static_cast<float>(degrees)));
  const float right = yaw();
  EXPECT_GT(right, 5);
  table.board().isSlider = true;  // the power slider is being pulled
  table.drag(around(0));
  EXPECT_EQ(yaw(), right);
  table.board().isSlider = false;
  // Twenty quarter turns to the right push against the limit. The finger is lifted before it goes
  // back to 0, so the way back doesn't undo the turn.
  for (int turn = 0; turn < 20; ++turn)
    for (int degrees = 0; degrees <= 90; ++degrees) {
      if (degrees == 0) table.release(around(90)), table.press(around(0));
      table.drag(around(static_cast<float>(degrees)));
    }
  EXPECT_GT(yaw(), 80);
  EXPECT_LT(yaw(), 90) << "one never aims backwards";

  table.release(around(0));
  table.press({0, 0, 42});  // on the frame
  table.drag({20, 0, 42});
  EXPECT_GT(yaw(), 80);
}

TEST_F(AimInputTest, ASecondFingerStopsAll) {
  table.press(striker());
  table.input.press(1, {400, 300});
  table.drag({10, 0, -28});
  EXPECT_EQ(striker().x, 0);
}

TEST_F(AimInputTest, AFingerThatRestedDuringTheShotAimsNoMore) {
  table.press({15, 0, -10});
  // The shot starts with the finger still down and ends after its release. Nothing of that touch
  // may be left, or the press on the frame would turn the aim.
  table.board().shootStriker(powerFactor(0.1f));
  table.release({15, 0, -10});
  table.waitUntil([&] { return table.state() == StrikerState::READY_TO_SHOOT; });
  table.press({0, 0, 42});  // on the frame
  for (float x = 0; x < 10; ++x) table.drag({x, 0, 42});
  EXPECT_EQ(yaw(), 0);
}
