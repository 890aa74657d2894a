/*
 * Keeps a row of stopwatches, indexed by `TimerType`, and words a length of time for analytics.
 * `InitTimers` has to come first, since until then starting does nothing and stopping reads "0".
 * After that `Update` adds each frame's time to those that run.
 */
#include "records/TimeHelper.h"

#include "base/Text.h"

namespace carrom {

TimeHelper& TimeHelper::getInstance() {
  static TimeHelper helper;
  return helper;
}

void TimeHelper::InitTimers() {
  // The size comes from the last enumerator: 26 + 1 = 27 slots. A type added after it would be out
  // of range, and `at` would throw.
  Timerdata.assign(static_cast<std::size_t>(TimerType::OnePlayerCampaignGameLength) + 1, {});
}

void TimeHelper::startTimer(TimerType type) {
  if (!Timerdata.empty()) Timerdata.at(static_cast<std::size_t>(type)) = {0, true};
}

std::string TimeHelper::stopTimer(TimerType type) {
  if (Timerdata.empty()) return "0";
  auto& timer = Timerdata.at(static_cast<std::size_t>(type));
  // Only the flag is cleared; `dt` stays, so a second stop gives the same reading.
  timer.isEnable = false;
  return writeRounded(timer.dt);
}

void TimeHelper::Update(float frameTime) {
  for (auto& timer : Timerdata)
    if (timer.isEnable) timer.dt += frameTime;
}

std::string sessionLength(double seconds) {
  if (seconds <= 0) return "8+ minutes";
  return bucket(seconds,
                {{60, "0-60 seconds"},
                 {120, "1-2 minutes"},
                 {180, "2-3 minutes"},
                 {240, "3-4 minutes"},
                 {300, "4-5 minutes"},
                 {360, "5-6 minutes"},
                 {420, "6-7 minutes"},
                 {480, "7-8 minutes"}},
                "8+ minutes");
}

}  // namespace carrom
