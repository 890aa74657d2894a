#pragma once

#include <mutex>
#include <utility>

namespace carrom::legacy {

// A lock that its holder may enter again, and leaves as often.
class CriticalSection {
 public:
  void Enter() { mutex_.lock(); }
  void Leave() { mutex_.unlock(); }

 private:
  std::recursive_mutex mutex_;
};

// Holds a section until it is disposed or ends, on the thread that made it.
class CritScope {
 public:
  explicit CritScope(CriticalSection& crit) : pcrit_(&crit) { crit.Enter(); }
  CritScope(const CritScope&) = delete;
  CritScope& operator=(const CritScope&) = delete;
  ~CritScope() { Dispose(); }

  void Dispose() {
    if (pcrit_) std::exchange(pcrit_, nullptr)->Leave();
  }

 private:
  CriticalSection* pcrit_;
};

}  // namespace carrom::legacy
