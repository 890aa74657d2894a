/*
 * Checks the queue through which network threads hand results to the game: BeginInvoke may be
 * called from several threads, and each PumpEvents handles one result. The table id serves as the
 * probe, because a handled join writes its text there.
 */
#include <thread>

#include "game/GameFixture.h"

using namespace carrom;
using enum CallbackMessages;

using MainQueueTest = GameFixture;

TEST_F(MainQueueTest, HandsOnOneResultAStepInTheirOrder) {
  constexpr int kThreads = 4, kEach = 500;
  std::vector<std::jthread> network;
  for (int thread = 0; thread < kThreads; ++thread)
    network.emplace_back([this, thread] {
      for (int i = 0; i < kEach; ++i)
        app.BeginInvoke(MSG_JOIN_TABLE_SUCCESS, std::to_string(thread * kEach + i));
    });
  int next[kThreads] = {};
  for (int handled = 0; handled < kThreads * kEach;) {
    app.m_tableId.clear();
    app.PumpEvents();
    if (app.m_tableId.empty()) continue;  // nothing has come yet
    const int number = std::stoi(app.m_tableId), thread = number / kEach;
    ASSERT_EQ(number % kEach, next[thread]++);
    ++handled;
  }
}

TEST_F(MainQueueTest, AResultThatFailsIsReportedAndLost) {
  const auto report = data.folder / "GameCrash.txt";
  std::filesystem::remove(report);
  app.BeginInvoke(MSG_WINNER_RECEIVED, std::string(kTable));  // its second argument is missing
  app.BeginInvoke(MSG_JOIN_TABLE_SUCCESS, 5);                 // a number isn't a text
  app.BeginInvoke(MSG_BET_SUCCESS, std::string("nobody asks for this"));
  app.BeginInvoke(MSG_JOIN_TABLE_SUCCESS, std::string("table1"));
  // Each failing or unwanted result uses up one step, and the good one behind them is still
  // delivered by the fourth.
  for (int step = 0; step < 3; ++step) app.PumpEvents();
  EXPECT_EQ(app.m_tableId, "");
  app.PumpEvents();
  EXPECT_EQ(app.m_tableId, "table1");
  const std::string text = engine::readFile(report).value_or("");
  EXPECT_NE(text.find("out_of_range"), std::string::npos);
  EXPECT_NE(text.find("bad_any_cast"), std::string::npos);
}
