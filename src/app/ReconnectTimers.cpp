/*
 * Keeps the next login and the start of the wait as points in steady time, each empty while it
 * isn't running.
 */
#include "app/ReconnectTimers.h"

#include "base/Clock.h"

namespace carrom {

void ReconnectTimers::lost(bool somebodyWaits) {
  // From 1000 ms the doubling ends at 32000, since 64000 would pass the limit. A first loss that
  // nobody waits on is thus retried after 2000.
  if (!somebodyWaits && 2 * interval_ < kIntervalLimit) interval_ *= 2;
  const std::int64_t now = steadyMilliseconds();
  retryAt_ = now + interval_;
  if (!lostAt_) lostAt_ = now;
}

bool ReconnectTimers::takeDueRetry() {
  if (!retryAt_ || steadyMilliseconds() < *retryAt_) return false;
  stopRetry();
  return true;
}

void ReconnectTimers::resetInterval(int milliseconds) {
  if (milliseconds < kIntervalLimit) interval_ = milliseconds;
}

int ReconnectTimers::secondsWaited() const {
  return lostAt_ ? static_cast<int>((steadyMilliseconds() - *lostAt_) / 1000) : 0;
}

}  // namespace carrom
