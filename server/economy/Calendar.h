#pragma once

#include <cstdint>
#include <string>

namespace carrom::server {

// Days and dates where the machine stands, of times in seconds since 1970.
std::int64_t dayOf(std::int64_t time);      // grows by one at each midnight
std::string dateOf(std::int64_t time);      // "26 Dec 2026"
std::string timeOf(std::int64_t time);      // "15:45"
std::string dateTimeOf(std::int64_t time);  // "26 Dec 2026, 15:45"

}  // namespace carrom::server
