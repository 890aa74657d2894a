/*
 * Turns a moment into local calendar fields, and those into text.
 */
#include "base/LocalTime.h"

#include <array>

namespace carrom {

std::tm localTime(std::time_t moment) {
  std::tm fields{};
  localtime_r(&moment, &fields);
  return fields;
}

std::string localTimeText(const char* format, std::time_t moment) {
  std::array<char, 64> text{};
  const std::tm fields = localTime(moment);
  // A text that doesn't fit with its terminator into 64 characters comes back empty, as strftime
  // then returns 0.
  return {text.data(), std::strftime(text.data(), text.size(), format, &fields)};
}

}  // namespace carrom
