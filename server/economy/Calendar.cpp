#include "server/economy/Calendar.h"

#include <array>
#include <ctime>

namespace carrom::server {
namespace {

std::tm localTime(std::time_t time) {
  std::tm parts{};
  localtime_r(&time, &parts);
  return parts;
}

std::string written(std::int64_t time, const char* format) {
  std::array<char, 64> text{};
  const std::tm parts = localTime(time);
  return {text.data(), std::strftime(text.data(), text.size(), format, &parts)};
}

}  // namespace

std::int64_t dayOf(std::int64_t time) { return (time + localTime(time).tm_gmtoff) / (24 * 60 * 60); }
std::string dateOf(std::int64_t time) { return written(time, "%d %b %Y"); }
std::string timeOf(std::int64_t time) { return written(time, "%H:%M"); }
std::string dateTimeOf(std::int64_t time) { return dateOf(time) + ", " + timeOf(time); }

}  // namespace carrom::server
