#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <semaphore>

#include "records/TimeHelper.h"
#include "records/TimeParser.h"
#include "records/TimerEx.h"

using namespace carrom;

TEST(TimeParser, CountsFromYearOneAndIgnoresAChangeOfTheZone) {
  using namespace std::chrono;
  const auto now = TimeParser::getCurrentTime();
  const auto universal = (floor<milliseconds>(system_clock::now()) - sys_days{year{1} / 1 / 1}).count();
  EXPECT_NEAR(static_cast<double>(now), static_cast<double>(universal), 15 * 3600e3)
      << "zones differ by hours";

  const char* zone = std::getenv("TZ");
  const std::string before = zone ? zone : "";
  setenv("TZ", "XXX-9", 1);
  tzset();
  EXPECT_NEAR(static_cast<double>(TimeParser::getTimeDifference(now + 5000)), 5000, 1000);
  zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST(TimerEx, TicksUntilItIsStopped) {
  std::counting_semaphore<> ticks(0);
  TimerEx timer(1, [&] { ticks.release(); });
  EXPECT_FALSE(timer.IsStarted());
  timer.Start();
  for (int i = 0; i < 3; ++i) ticks.acquire();
  timer.Stop();
  EXPECT_FALSE(timer.IsStarted());
  timer.Start();
  ticks.acquire();
}

TEST(TimerEx, ATickMayStopItsTimer) {
  std::atomic<int> ticks = 0;
  std::binary_semaphore stopped(0);
  TimerEx* self = nullptr;
  TimerEx timer(1, [&] {
    ++ticks;
    self->Stop();
    stopped.release();
  });
  self = &timer;
  timer.Start();
  stopped.acquire();
  EXPECT_FALSE(stopped.try_acquire_for(std::chrono::milliseconds(20)));
  EXPECT_EQ(ticks, 1);
}

TEST(TimeHelper, CountsFramesOfTheTimersThatRun) {
  TimeHelper helper;
  helper.startTimer(TimerType::OpponentProfileView);
  EXPECT_EQ(helper.stopTimer(TimerType::OpponentProfileView), "0") << "there are no timers yet";
  helper.InitTimers();
  helper.startTimer(TimerType::GamePlay_Sessionlength);
  for (int i = 0; i < 6; ++i) helper.Update(0.5f);
  EXPECT_EQ(helper.stopTimer(TimerType::GamePlay_Sessionlength), "3");
  helper.Update(0.5f);
  EXPECT_EQ(helper.stopTimer(TimerType::GamePlay_Sessionlength), "3");
  EXPECT_EQ(helper.stopTimer(TimerType::PracticeSessionMainMenu), "0");
  helper.startTimer(TimerType::PlayMenu_Back);
  helper.Update(4 / 3.f);
  EXPECT_EQ(helper.stopTimer(TimerType::PlayMenu_Back), "1.333333");
}
