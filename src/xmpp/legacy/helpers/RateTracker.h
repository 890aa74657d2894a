#pragma once

#include <cstdint>

#include "xmpp/threads/Time.h"

namespace carrom::legacy {

// Counts units and tells how many came each second. It measures from the first time that it is asked, over
// whole seconds; what came in the rest of a second counts towards the next answer.
class RateTracker {
 public:
  void AddUnits(std::uint32_t units) { total_units_ += units; }
  std::uint32_t total_units() const { return total_units_; }
  static std::uint32_t CurrentTime() { return Time::CurrentTime(); }

  std::uint32_t units_second() {
    const std::uint32_t now = CurrentTime();
    const std::int32_t elapsed = Time::TimeDiff(now, last_units_second_time_);
    if (last_units_second_time_ != kNone && elapsed >= 1000) {
      const auto all = static_cast<std::uint32_t>(elapsed), spareTime = all % 1000;
      const std::uint32_t units = total_units_ - last_units_second_calc_;
      const auto spareUnits = static_cast<std::uint32_t>(std::uint64_t{units} * spareTime / all);
      units_second_ = (units - spareUnits) / (all / 1000);
      last_units_second_time_ = now - spareTime;
      last_units_second_calc_ = total_units_ - spareUnits;
    }
    if (last_units_second_time_ == kNone) {
      last_units_second_time_ = now;
      last_units_second_calc_ = total_units_;
    }
    return units_second_;
  }

 private:
  static constexpr std::uint32_t kNone = 0xFFFFFFFF;

  std::uint32_t total_units_ = 0, units_second_ = 0;
  std::uint32_t last_units_second_time_ = kNone, last_units_second_calc_ = 0;  // where the measuring began
};

}  // namespace carrom::legacy
