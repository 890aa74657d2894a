/*
 * Runs a callback at intervals on its own thread, which sleeps on a condition variable while the
 * timer is stopped. `Start` and `Stop` change the state under the mutex and wake the thread to
 * look at it again.
 */
#include "records/legacy/TimerEx.h"

#include <chrono>

#include "base/Log.h"

namespace carrom {

TimerEx::TimerEx(int milliseconds, std::function<void()> elapsed)
    : Interval(milliseconds),
      elapsed_(std::move(elapsed)),
      thread_([this](const std::stop_token& end) { run(end); }) {}

void TimerEx::Start() {
  const std::lock_guard lock(mutex_);
  if (started_.exchange(true)) return;
  // Tells a quick stop and start from an undisturbed wait, so the interval begins anew: with 1000
  // ms, a restart at 400 ticks at 1400.
  ++starts_;
  wake_.notify_one();
}

void TimerEx::Stop() {
  const std::lock_guard lock(mutex_);
  started_ = false;
  wake_.notify_one();
}

void TimerEx::run(const std::stop_token& end) {
  std::unique_lock lock(mutex_);
  while (wake_.wait(lock, end, [this] { return started_.load(); }) && !end.stop_requested()) {
    const int start = starts_;
    const auto changed = [&] { return !started_ || starts_ != start; };
    if (wake_.wait_for(lock, end, std::chrono::milliseconds(Interval), changed) || end.stop_requested())
      continue;
    // The callback may call `Start` or `Stop`, which take this same mutex and would deadlock if it
    // were still held.
    lock.unlock();
    try {
      elapsed_();
    } catch (const std::exception& error) {
      log(std::string("A timer's tick failed: ") + error.what());
    }
    lock.lock();
  }
}

}  // namespace carrom
