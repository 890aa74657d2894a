#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>

namespace carrom::server {

// The one clock of the service. It runs with the machine's until a test sets it, and on from there. Calls
// that fall due by that are made before `set` or `advance` returns, in the order of their times.
class Clock {
 public:
  using Call = std::function<void()>;
  using Steady = std::chrono::steady_clock;

  // `setAlarm` has `ring` called after that long, in place of any earlier alarm.
  explicit Clock(std::function<void(Steady::duration)> setAlarm) : setAlarm_(std::move(setAlarm)) {}

  std::int64_t now() const;  // ms since 1970
  std::int64_t seconds() const { return now() / 1000; }
  // For lengths of time: it never goes back, whatever happens to the date.
  Steady::time_point steady() const { return Steady::now() + skipped_; }

  void after(std::chrono::milliseconds delay, Call call);  // never at once
  void at(std::int64_t time, Call call);                   // ms since 1970

  void set(std::int64_t time) { advance(std::chrono::milliseconds(time - now())); }
  void advance(std::chrono::milliseconds by);

  void ring();  // makes the calls that are due
  void clear() { calls_.clear(); }

 private:
  const std::function<void(Steady::duration)> setAlarm_;
  std::chrono::milliseconds offset_{0}, skipped_{0};
  std::multimap<Steady::time_point, Call> calls_;
};

}  // namespace carrom::server
