#pragma once

#include "ui/Script.h"

namespace carrom {

struct Region {
  int regionNumber = 0;
  std::vector<vec3> positionsOfCarromens;  // its slots; the level file counts them from 1
};

// The places where a campaign level's pieces can stand at the start: a grid over the board that leaves the
// striker's line free. Regions 1 to 3 lie on its far half and 4 to 6 on the near one, each from the left;
// their slots run in rows from the far left corner. Neighbouring slots are too close for two pieces.
class RegionData : public Component {
 public:
  static constexpr int kRegions = 6, kColumns = 11, kRows = 14, kSlots = kColumns * kRows;
  static constexpr float kPitch = 2;
  static vec3 slot(int region, int number);  // both from 1

  bool isStartCalled = false;
  std::vector<Region> regionDataList;

  void RD();  // builds the list, once it has started

 protected:
  void onStart() override;
};

}  // namespace carrom
