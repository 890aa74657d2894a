#include "records/TimeParser.h"

#include <chrono>
#include <ctime>

#include "base/Clock.h"

namespace carrom {
namespace {

constexpr std::int64_t kYear1ToEpoch = 62135596800000;

std::int64_t localTime() {
  using namespace std::chrono;
  const std::int64_t now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  const std::time_t seconds = now / 1000;
  std::tm local{};
  localtime_r(&seconds, &local);
  return kYear1ToEpoch + now + local.tm_gmtoff * 1000;
}

}  // namespace

std::int64_t TimeParser::getCurrentTime() {
  static const std::int64_t start = localTime() - steadyMilliseconds();
  return start + steadyMilliseconds();
}

}  // namespace carrom
