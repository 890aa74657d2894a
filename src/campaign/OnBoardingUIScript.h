#pragma once

#include "ui/Script.h"

namespace carrom {

// What stands around the board of the tutorial.
class OnBoardingUIScript : public Component {
 public:
  void OnSkipPressed() {}
};

}  // namespace carrom
