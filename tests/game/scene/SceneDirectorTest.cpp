#include <gtest/gtest.h>

#include "base/Log.h"
#include "game/Table.h"
#include "tourney/play/CashTourneyCampaignManager.h"

using namespace carrom;

TEST(SceneDirector, SetsTheBoardUpAtEachVisit) {
  Table table(GameManager::PRACTICE_MODE);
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
  EXPECT_NEAR(glm::length(table.at(19)), kRestHeight, 1e-3f);
  table.shoot(0, 0, 0.5f);
}

TEST(SceneDirector, PracticeOwesNothingToTheMatchBefore) {
  Table table(GameManager::MULTIPLAYER);
  table.board().setPlayerTurn(false);
  GotiData shot;
  shot[20] = {{0, 0, 28}, {0, 0, 27}, {0, 0, 26}};
  table.board().setOpponentShot(shot.EncodeData(), {}, CarromenState::NO_STATE, {}, 2, 0);
  table.frame();
  table.director->object().setActive(false);  // in the middle of the replay

  table.game->activePlayers.front().second->pottedCaromman = {1, 2, 3};
  table.director->gameTypeEnum = GameManager::ONE_ON_ONE;
  table.director->isRejoin = true;  // from that match
  table.navigator.currentScreen = screenItendifier::SEARCH_OPPONENT_MODE_SCREEN;
  table.director->object().setActive(true);
  table.frames(2);
  EXPECT_TRUE(table.board().isBreak);
  EXPECT_EQ(table.board().ReturnMyScore() + table.board().ReturnOppScore(), 0);
  table.waitUntil([&] { return table.director->resetCarrommenScriptRef->isCarrommenSet; });
  table.shoot(0, 0, 1);
  EXPECT_GT(glm::length(table.at(19)), 1) << "the striker meets the pieces again";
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
  setLog({});
  EXPECT_EQ(lines, 1);
}

TEST(SceneDirector, ALevelPlaysWithPiecesOfItsOwn) {
  Table table(GameManager::PRACTICE_MODE);
  table.director->object().setActive(false);
  table.director->gameTypeEnum = GameManager::CASH_TOURNEY_CAMPAIGN;
  table.navigator.currentScreen = screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY;
  table.navigator.DataReceived = make<Tourney>();
  CashTourneyCampaignManager& tourney = *CashTourneyCampaignManager::m_CashTourneyCampaignManager;
  table.navigator.DataReceived->carromen_Data = "Black^25^25|White^-30^0";
  table.navigator.DataReceived->timeAllocated = 100;
  table.director->object().setActive(true);
  table.frames(3);
  const auto level = tourney.cashTourneyMode;
  const Object& piece = *level->piece(1);
  EXPECT_FALSE(table.piece(1).object().active());
  EXPECT_EQ(table.state(), StrikerState::READY_TO_SHOOT);

  tourney.changeGameStatus(GameStatusEnum::GAME_RUNNING);
  const vec3 touch = vec3(25, 0, 25) - towards(45) * (kPieceRadius + kStrikerRadius);
  const vec3 way = touch - vec3(-20, 0, -28);
  table.shoot(-20, 90 - directionOf(way), 0.5f);
  EXPECT_EQ(level->carromenPotted, std::vector<int>{1});
  EXPECT_FALSE(piece.activeSelf());
  EXPECT_NEAR(table.director->striker->position().z, -kBaseline, 1e-3f);
}
