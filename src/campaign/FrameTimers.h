#pragma once

#include "base/Event.h"
#include "engine/scene/Time.h"

// Game time in seconds. These move only when their owner steps them, by the scaled time of the frame, so a
// paused game stops them. Both run from their construction.
namespace carrom {

class FrameTimer {
 public:
  using OnCompleteDeltegate = Event<>::Handler;

  float endTime = 0;
  float currentTime = 0;  // elapsed
  Event<> OnComplete;
  bool isInProgress = true;

  float getCurrentTime() const { return currentTime; }
  void Reset() { restart(true); }
  void ResetWithIsInProgressOff() { restart(false); }
  // Restarts with another end, but one that hasn't reached its own only when `isDiscardCurrent`.
  void Reset(float endTime_, bool isDiscardCurrent) {
    if (!isDiscardCurrent && currentTime < endTime) return;
    endTime = endTime_;
    restart(true);
  }
  void endTimer() {
    isInProgress = false;
    OnComplete();
  }

 private:
  void restart(bool running) {
    currentTime = 0;
    isInProgress = running;
  }
};

// Counts up to its end, which it may pass by a part of a frame; then it stops and raises `OnComplete`. One
// without time never does.
class FrameCountdown : public FrameTimer {
 public:
  explicit FrameCountdown(float endTime_ = 0) { endTime = endTime_; }

  void m_Update(float seconds = engine::frameTime()) {
    if (!isInProgress || currentTime >= endTime) return;
    currentTime += seconds;
    if (currentTime >= endTime) endTimer();
  }
  void pauseTimer() { isInProgress = false; }
  void resumeTimer() { isInProgress = true; }
};

// Counts up until it is stopped.
class FrameStopwatch : public FrameTimer {
 public:
  void m_Update(float seconds = engine::frameTime()) {
    if (isInProgress) currentTime += seconds;
  }
  void Stop() { isInProgress = false; }
};

}  // namespace carrom
