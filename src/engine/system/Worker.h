#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {

// A thread for what would hold up the frames. It does one thing after another, and all of it before it ends.
//   const auto sum = worker.run([data] { return sumOf(data); });
//   while (!isDone(sum)) co_await nextFrame();
class Worker {
 public:
  template <class Work>
  auto run(Work work) {
    const auto task = std::make_shared<std::packaged_task<decltype(work())()>>(std::move(work));
    auto result = task->get_future().share();
    add([task] { (*task)(); });
    return result;
  }
  void drop();  // what hasn't begun: nobody waits for it any more

 private:
  void add(std::function<void()> task);
  void work(const std::stop_token& end);

  std::mutex mutex_;
  std::condition_variable_any wake_;
  std::deque<std::function<void()>> waiting_;
  std::jthread thread_{[this](const std::stop_token& end) { work(end); }};
};

template <class T>
bool isDone(const std::shared_future<T>& result) {
  return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// For what needed no thread.
template <class T>
std::shared_future<T> done(T result) {
  std::promise<T> kept;
  kept.set_value(std::move(result));
  return kept.get_future().share();
}

}  // namespace engine
