/*
 * Reads the time since boot, sleep included, until stepClockByHand freezes it into an atomic count
 * that only advanceClock moves from then on.
 */
#include "base/Clock.h"

#include <time.h>

#include <atomic>

namespace carrom {
namespace {

std::atomic<std::int64_t> stepped{-1};  // microseconds, or below 0 while the machine's clock counts

std::int64_t machineMicroseconds() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return now.tv_sec * std::int64_t{1'000'000} + now.tv_nsec / 1000;
}

}  // namespace

std::int64_t steadyMilliseconds() {
  const auto fixed = stepped.load();
  return (fixed >= 0 ? fixed : machineMicroseconds()) / 1000;
}

void stepClockByHand() {
  // A second call changes nothing, so the time already stepped is kept.
  if (stepped < 0) stepped = machineMicroseconds();
}

void advanceClock(double milliseconds) {
  // Fractions of a millisecond add up: 16.5 becomes 16500 microseconds.
  if (stepped >= 0) stepped += static_cast<std::int64_t>(milliseconds * 1000);
}

}  // namespace carrom
