#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace carrom {

// Free text for whoever looks into a fault; may be called on any thread. Lines go to standard error, or to
// the function set last (none: back to standard error).
void log(std::string_view line);
// The same for what comes all the time; it isn't written to standard error.
void logDetail(std::string_view line);
void setLog(std::function<void(const std::string&)> sink);

}  // namespace carrom
