#pragma once

#include "ui/Script.h"

namespace carrom {

// The places where a campaign level's pieces can stand at the start.
class RegionData : public Component {
 public:
  bool isStartCalled = false;

 protected:
  void onStart() override { isStartCalled = true; }
};

}  // namespace carrom
