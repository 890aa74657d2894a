/*
 * Checks that a timer ticks until it is stopped, can be started again and may be stopped by its
 * own tick.
 */
#include "records/legacy/TimerEx.h"

#include <gtest/gtest.h>

#include <atomic>
#include <semaphore>

using namespace carrom;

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
  // The callback is built before the timer exists, so it reaches it through this pointer, which
  // must be set before Start().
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
