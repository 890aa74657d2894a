#pragma once

#include <cstdint>

namespace carrom {

// The clock of all deadlines: the local time at the start of the program, in milliseconds since the start of
// year 1, plus the time that has passed since then, sleep included. A change of the wall clock or of the time
// zone doesn't move it.
struct TimeParser {
  static std::int64_t getCurrentTime();
  static std::int64_t getTimeDifference(std::int64_t time) {
    return time - getCurrentTime();
  }  // how far ahead
};

}  // namespace carrom
