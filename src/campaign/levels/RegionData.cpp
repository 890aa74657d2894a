#include "campaign/levels/RegionData.h"

#include "board/BoardSize.h"

namespace carrom {

vec3 RegionData::slot(int region, int number) {
  constexpr int kAcross = 3;    // regions
  constexpr float kFirst = 32;  // from the middle of the board, to the left and to the far side
  const int column = (region - 1) % kAcross * kColumns + (number - 1) % kColumns;
  const int row = (region - 1) / kAcross * kRows + (number - 1) / kColumns;
  return {kPitch * static_cast<float>(column) - kFirst, kRestHeight,
          kFirst - kPitch * static_cast<float>(row)};
}

void RegionData::onStart() {
  isStartCalled = true;
  RD();
}

void RegionData::RD() {
  if (!isStartCalled) return;
  regionDataList.clear();
  for (int number = 1; number <= kRegions; ++number) {
    Region& region = regionDataList.emplace_back(Region{number, {}});
    for (int i = 1; i <= kSlots; ++i) region.positionsOfCarromens.push_back(slot(number, i));
  }
}

}  // namespace carrom
