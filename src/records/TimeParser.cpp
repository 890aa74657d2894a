/*
 * Gives deadlines a clock that reads the wall time once and then counts on with the steady clock.
 */
#include "records/TimeParser.h"

#include <chrono>

#include "base/Clock.h"
#include "base/LocalTime.h"

namespace carrom {
namespace {

constexpr std::int64_t kYear1ToEpoch = 62135596800000;

std::int64_t localMilliseconds() {
  using namespace std::chrono;
  const std::int64_t now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  return kYear1ToEpoch + now + localTime(now / 1000).tm_gmtoff * 1000;
}

}  // namespace

std::int64_t TimeParser::getCurrentTime() {
  // Set on the first call only; later calls just add the steady time passed since.
  static const std::int64_t start = localMilliseconds() - steadyMilliseconds();
  return start + steadyMilliseconds();
}

}  // namespace carrom
