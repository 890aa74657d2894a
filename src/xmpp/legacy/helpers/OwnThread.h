#pragma once

#include <stdexcept>

#include "xmpp/threads/TalkThread.h"

namespace carrom::legacy {

// The calling thread, for what can't do without its queue.
inline TalkThread& ownThread() {
  if (!TalkThread::Current()) throw std::logic_error("this needs a thread with a queue");
  return *TalkThread::Current();
}

}  // namespace carrom::legacy
