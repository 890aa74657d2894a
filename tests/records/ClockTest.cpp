/*
 * Checks a clock that counts milliseconds from the year 1, and timers that add up the seconds
 * given to Update. A timer counts between its start and its stop, and stopping returns the sum as
 * text.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>

#include "records/TimeHelper.h"
#include "records/TimeParser.h"

using namespace carrom;

TEST(TimeParser, CountsFromYearOneAndIgnoresAChangeOfTheZone) {
  using namespace std::chrono;
  const auto now = TimeParser::getCurrentTime();
  // Universal time in the same count. The allowed 15 hours cover a clock that runs on local time,
  // as zones reach 14 hours from it.
  const auto universal = (floor<milliseconds>(system_clock::now()) - sys_days{year{1} / 1 / 1}).count();
  EXPECT_NEAR(static_cast<double>(now), static_cast<double>(universal), 15 * 3600e3)
      << "zones differ by hours";

  const char* zone = std::getenv("TZ");
  // Copied, because setenv may make the pointer from getenv invalid.
  const std::string before = zone ? zone : "";
  // The sign is reversed in this notation: nine hours east of universal time. A difference that
  // mixed old and new zone would be hours off, not near 5000.
  setenv("TZ", "XXX-9", 1);
  tzset();
  EXPECT_NEAR(static_cast<double>(TimeParser::getTimeDifference(now + 5000)), 5000, 1000);
  zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST(TimeHelper, CountsFramesOfTheTimersThatRun) {
  TimeHelper helper;
  helper.startTimer(TimerType::OpponentProfileView);
  EXPECT_EQ(helper.stopTimer(TimerType::OpponentProfileView), "0") << "there are no timers yet";
  helper.InitTimers();
  helper.startTimer(TimerType::GamePlay_Sessionlength);
  // Six frames of half a second make 3.
  for (int i = 0; i < 6; ++i) helper.Update(0.5f);
  EXPECT_EQ(helper.stopTimer(TimerType::GamePlay_Sessionlength), "3");
  // A stopped timer keeps its sum while time goes on.
  helper.Update(0.5f);
  EXPECT_EQ(helper.stopTimer(TimerType::GamePlay_Sessionlength), "3");
  EXPECT_EQ(helper.stopTimer(TimerType::PracticeSessionMainMenu), "0");
  helper.startTimer(TimerType::PlayMenu_Back);
  helper.Update(4 / 3.f);
  EXPECT_EQ(helper.stopTimer(TimerType::PlayMenu_Back), "1.333333");
}
