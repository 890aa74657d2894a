#pragma once

#include <algorithm>
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace carrom {

// Ends a subscription to an event when it goes out of scope. It may outlive the event.
class Subscription {
 public:
  Subscription() = default;
  explicit Subscription(std::function<void()> end) : end_(std::move(end)) {}
  Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      end();
      end_ = std::exchange(other.end_, nullptr);
    }
    return *this;
  }
  ~Subscription() { end(); }

  void end() {
    if (auto call = std::exchange(end_, nullptr)) call();
  }
  explicit operator bool() const { return static_cast<bool>(end_); }

 private:
  std::function<void()> end_;
};

// The subscriptions of one listener, ended together.
class Subscriptions {
 public:
  Subscriptions& operator+=(Subscription subscription) {
    all_.push_back(std::move(subscription));
    return *this;
  }
  void end() { std::exchange(all_, {}).clear(); }
  bool empty() const { return all_.empty(); }

 private:
  std::vector<Subscription> all_;
};

// A list of handlers, called in the order in which they were added. Handlers may add and remove handlers, and
// end their own listener, while the event is raised: one that was added meanwhile is first called the next
// time, one that was removed is not called any more. Adding, removing and raising may happen on different
// threads.
template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  Event() : state_(std::make_shared<State>()) {}
  Event(const Event&) = delete;
  Event& operator=(const Event&) = delete;

  // Adds a handler that stays until it is removed by the returned number or the event ends.
  int add(Handler handler) { return state_->add(std::move(handler)); }
  void remove(int id) { state_->remove(id); }

  // Adds a handler that stays as long as the returned object.
  [[nodiscard]] Subscription listen(Handler handler) {
    return Subscription([state = std::weak_ptr<State>(state_), id = add(std::move(handler))] {
      if (auto alive = state.lock()) alive->remove(id);
    });
  }

  void raise(Args... args) const {
    const auto slots = state_->copy();  // the event itself may end meanwhile
    for (const auto& slot : slots)
      if (slot->active) slot->handler(args...);
  }
  void operator()(Args... args) const { raise(args...); }

  bool empty() const { return state_->copy().empty(); }

 private:
  struct Slot {
    int id;
    Handler handler;
    std::atomic<bool> active{true};
    Slot(int number, Handler call) : id(number), handler(std::move(call)) {}
  };
  struct State {
    std::mutex mutex;
    std::vector<std::shared_ptr<Slot>> slots;
    int last = 0;

    int add(Handler handler) {
      std::lock_guard lock(mutex);
      slots.push_back(std::make_shared<Slot>(++last, std::move(handler)));
      return last;
    }
    void remove(int id) {
      std::shared_ptr<Slot> removed;  // its captures end outside the lock
      std::lock_guard lock(mutex);
      auto found =
          std::find_if(slots.begin(), slots.end(), [id](const auto& slot) { return slot->id == id; });
      if (found == slots.end()) return;
      removed = *found;
      removed->active = false;
      slots.erase(found);
    }
    std::vector<std::shared_ptr<Slot>> copy() {
      std::lock_guard lock(mutex);
      return slots;
    }
  };
  std::shared_ptr<State> state_;
};

}  // namespace carrom
