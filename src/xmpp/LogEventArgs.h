#pragma once

#include <string>
#include <utility>

#include "base/EventArgs.h"

namespace carrom {

// A block of traffic, as it was read from or written to the connection.
struct LogEventArgs : EventArgsBase {
  std::string bytes;
  explicit LogEventArgs(std::string block) : bytes(std::move(block)) {}
};

}  // namespace carrom
