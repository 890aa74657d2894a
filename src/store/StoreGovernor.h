#pragma once

#include "shell/navigation/Screens.h"

namespace carrom {

// The store with its pages.
class StoreGovernor : public Component {
 public:
  static inline screenItendifier PreviousScreenBeforeStore = screenItendifier::MAIN_SCREEN;
};

}  // namespace carrom
