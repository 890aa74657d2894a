/*
 * Queues tasks under a mutex for one thread, which runs them in order and unlocked, so that a task
 * may add others.
 */
#include "engine/system/Worker.h"

namespace engine {

void Worker::add(std::function<void()> task) {
  {
    const std::lock_guard lock(mutex_);
    waiting_.push_back(std::move(task));
  }
  wake_.notify_one();
}

void Worker::drop() {
  const std::lock_guard lock(mutex_);
  waiting_.clear();
}

void Worker::work(const std::stop_token& end) {
  while (true) {
    std::function<void()> task;
    {
      std::unique_lock lock(mutex_);
      // A stop ends the loop only once the queue is empty.
      if (!wake_.wait(lock, end, [this] { return !waiting_.empty(); })) return;
      task = std::move(waiting_.front());
      waiting_.pop_front();
    }
    task();
  }
}

}  // namespace engine
