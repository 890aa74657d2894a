/*
 * Checks how the director sets up the board when its object is switched off and on again, as on
 * leaving and entering the screen. One test expects a playable board, the other a return to the
 * main screen.
 */
#include <gtest/gtest.h>

#include "base/Log.h"
#include "game/Table.h"

using namespace carrom;

TEST(SceneDirector, SetsTheBoardUpAtEachVisit) {
  Table table(GameManager::PRACTICE_MODE);
  // A shot at full strength moves the pieces, so that setting them out again makes a difference.
  table.shoot(4, -3, 1);
  table.director->object().setActive(false);
  table.director->DestroyCarromBoard();
  table.frame();
  EXPECT_FALSE(table.director->striker->active());
  EXPECT_FALSE(table.director->carromBoard);

  table.director->object().setActive(true);
  table.director->SetCarromBoard();
  table.frames(2);
  EXPECT_FALSE(table.director->resetCarrommenScriptRef->isCarrommenSet) << "the pieces are set out again";
  table.waitUntil([&] { return table.state() == StrikerState::READY_TO_SHOOT; });
  EXPECT_TRUE(table.director->striker->active());
  // A distance from the origin equal to the rest height means that this piece lies in the exact
  // middle.
  EXPECT_NEAR(glm::length(table.at(19)), kRestHeight, 1e-3f);
  table.shoot(0, 0, 0.5f);
}

TEST(SceneDirector, GivesUpABoardThatCanNotBeSetUp) {
  Table table(GameManager::PRACTICE_MODE);
  table.director->object().setActive(false);
  table.director->gameTypeEnum = GameManager::ONE_PLAYER_CAMPAIGN;  // and no level was chosen
  table.navigator.currentScreen = screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN;
  int lines = 0;
  setLog([&](const std::string&) { ++lines; });
  table.director->object().setActive(true);
  table.waitUntil([&] { return table.navigator.currentScreen == screenItendifier::MAIN_SCREEN; });
  // The logger refers to `lines`, which is destroyed before `table`, so it must be taken out here.
  setLog({});
  EXPECT_EQ(lines, 1);
}
