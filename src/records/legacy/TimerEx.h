// The game has `ReconnectTimers` and timed sequences today.
#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

namespace carrom {

// Calls a function again and again while it is started, on a thread of its own. A tick that is due after
// `Stop` does nothing; one that already runs is not waited for, and may ask `IsStarted`. The function may
// stop and start the timer, but not end it.
class TimerEx {
 public:
  TimerEx(int milliseconds, std::function<void()> elapsed);
  TimerEx(const TimerEx&) = delete;

  void Start();  // the first tick comes after one interval
  void Stop();
  bool IsStarted() const { return started_; }

  std::atomic<int> Interval;  // milliseconds; a change holds from the next tick or start on

 private:
  void run(const std::stop_token& end);

  const std::function<void()> elapsed_;
  std::atomic<bool> started_{false};
  std::mutex mutex_;
  std::condition_variable_any wake_;
  int starts_ = 0;
  std::jthread thread_;
};

}  // namespace carrom
