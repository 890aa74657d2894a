#pragma once

#include <ctime>
#include <string>

namespace carrom {

// A moment as the calendar and the clock of this machine's time zone tell it.
std::tm localTime(std::time_t moment);
// The same as a short text; the format is that of strftime.
std::string localTimeText(const char* format, std::time_t moment = std::time(nullptr));

}  // namespace carrom
