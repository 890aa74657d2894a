/*
 * Turns seconds into local day numbers and texts.
 */
#include "server/economy/Calendar.h"

#include "base/LocalTime.h"

namespace carrom::server {

// With an offset of 19800 seconds, time 66600 gives 86400 / 86400, which is day 1.
std::int64_t dayOf(std::int64_t time) { return (time + localTime(time).tm_gmtoff) / (24 * 60 * 60); }
std::string dateOf(std::int64_t time) { return localTimeText("%d %b %Y", time); }
std::string timeOf(std::int64_t time) { return localTimeText("%H:%M", time); }
std::string dateTimeOf(std::int64_t time) { return dateOf(time) + ", " + timeOf(time); }

}  // namespace carrom::server
