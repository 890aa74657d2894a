#pragma once

#include <cstdint>

#include "base/Clock.h"

namespace carrom {

// The steady clock as an unsigned 32-bit count of milliseconds, which wraps every 49.7 days.
struct Time {
  static std::uint32_t CurrentTime() { return static_cast<std::uint32_t>(steadyMilliseconds()); }
  static std::int32_t TimeDiff(std::uint32_t later, std::uint32_t earlier) {
    return static_cast<std::int32_t>(later - earlier);
  }
  static std::int32_t TimeSince(std::uint32_t earlier) { return TimeDiff(CurrentTime(), earlier); }
  // Both ends count, and the range may wrap.
  static bool TimeIsBetween(std::uint32_t later, std::uint32_t middle, std::uint32_t earlier) {
    return middle - earlier <= later - earlier;
  }
};

}  // namespace carrom
