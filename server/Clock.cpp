/*
 * Runs calls at their times from a sorted queue, with one outside alarm set for the earliest.
 */
#include "server/Clock.h"

#include <algorithm>
#include <string>

#include "base/Log.h"

namespace carrom::server {

using namespace std::chrono;

std::int64_t Clock::now() const {
  return (duration_cast<milliseconds>(system_clock::now().time_since_epoch()) + offset_).count();
}

void Clock::after(milliseconds delay, Call call) {
  const auto added = calls_.emplace(steady() + delay, std::move(call));
  // Only a new earliest call needs the alarm moved.
  if (added == calls_.begin()) setAlarm_(delay);
}

// It looks at the date now and then, since that goes on while the machine sleeps.
void Clock::at(std::int64_t time, Call call) {
  // A call five minutes off is looked at again after one; one already past still waits for `ring`.
  after(std::clamp<milliseconds>(milliseconds(time - now()), 0ms, 1min),
        [this, time, call = std::move(call)] { now() >= time ? call() : at(time, call); });
}

void Clock::advance(milliseconds by) {
  offset_ += by;
  // Going back moves only the date, so `steady` never falls.
  skipped_ += std::max(by, 0ms);
  ring();
}

void Clock::ring() {
  for (const auto reached = steady(); !calls_.empty() && calls_.begin()->first <= reached;) {
    try {
      // Taken out before it runs, so it may add or clear calls.
      calls_.extract(calls_.begin()).mapped()();
    } catch (const std::exception& failure) {
      log(std::string("Game service: ") + failure.what());
    }
  }
  if (!calls_.empty()) setAlarm_(calls_.begin()->first - steady());
}

}  // namespace carrom::server
