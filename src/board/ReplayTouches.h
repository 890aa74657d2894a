#pragma once

#include <vector>

#include "board/GotiData.h"

namespace carrom {

// Something that is to be heard of a shot that comes as samples.
struct ReplayTouch {
  static constexpr int kFrame = 0;

  std::size_t step;  // the first sample after it
  int piece;         // the higher number of the two, so the striker where it takes part
  int other;         // a piece, or `kFrame`
  float speed;       // of one against the other, in units a second
};

// The touches of a shot, in the order of their steps. Samples lie too far apart to show them: what is fast
// has bounced off long before the next one. So each body is taken on from a sample the way it came, and back
// from the next one the way it leaves; where those ways meet another's or the frame, there was a touch.
std::vector<ReplayTouch> touchesOf(const GotiData& shot);

}  // namespace carrom
