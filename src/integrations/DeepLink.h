#pragma once

#include <string>

namespace carrom {

// Links that lead into the game.
struct DeepLink {
  static inline std::string urlkey;  // of the last one that was examined; empty before the first
};

}  // namespace carrom
