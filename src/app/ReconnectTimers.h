#pragma once

#include <cstdint>
#include <optional>

namespace carrom {

// The two clocks of a lost connection: when the next login is due, and for how long the player has waited.
// Both are read from the steady clock on the main thread, so a stop can't cross a tick.
class ReconnectTimers {
 public:
  // Makes one login due after the interval. Where nobody waits for it, the interval is doubled first, up to
  // 32 seconds. The wait is counted from the first loss on.
  void lost(bool somebodyWaits);
  bool takeDueRetry();  // true once for each loss
  bool retrying() const { return retryAt_.has_value(); }
  void stopRetry() { retryAt_.reset(); }
  void resetInterval(int milliseconds = kFirstInterval);  // a minute or more is ignored

  int secondsWaited() const;  // whole ones
  void stopCounting() { lostAt_.reset(); }

 private:
  static constexpr int kFirstInterval = 1000, kIntervalLimit = 60000;  // ms

  int interval_ = kFirstInterval;
  std::optional<std::int64_t> retryAt_, lostAt_;
};

}  // namespace carrom
