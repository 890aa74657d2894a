#pragma once

#include <cstdint>

namespace carrom {

// Milliseconds on a clock that only runs forward, also while the machine sleeps. All deadlines and timers go
// by it.
std::int64_t steadyMilliseconds();

// Stops the clock at where it is and moves it only by hand, so that a scripted run doesn't depend on the
// machine's speed. There is no way back.
void stepClockByHand();
void advanceClock(double milliseconds);

}  // namespace carrom
