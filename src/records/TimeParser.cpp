#include "records/TimeParser.h"

#include <ctime>

namespace carrom {
namespace {

constexpr std::int64_t kYear1ToEpoch = 62135596800000;

std::int64_t milliseconds(clockid_t clock) {
  timespec now{};
  clock_gettime(clock, &now);
  return std::int64_t{now.tv_sec} * 1000 + now.tv_nsec / 1000000;
}

std::int64_t localTimeAtStart() {
  const std::int64_t now = milliseconds(CLOCK_REALTIME);
  const std::time_t seconds = now / 1000;
  std::tm local{};
  localtime_r(&seconds, &local);
  return kYear1ToEpoch + now + local.tm_gmtoff * 1000;
}

}  // namespace

std::int64_t TimeParser::getCurrentTime() {
  static const std::int64_t offset = localTimeAtStart() - milliseconds(CLOCK_BOOTTIME);
  return offset + milliseconds(CLOCK_BOOTTIME);
}

}  // namespace carrom
