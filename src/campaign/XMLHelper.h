#pragma once

#include "ui/Script.h"

namespace carrom {

// Reads the campaign's level file.
class XMLHelper : public Component {
 public:
  static inline bool isParsingInProgress = false;

  static void ParseData() {}  // after each login
};

}  // namespace carrom
