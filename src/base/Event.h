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

// What all events share, whatever their arguments. The game has hundreds of kinds, and this is compiled once.
class EventBase {
 public:
  EventBase(const EventBase&) = delete;
  EventBase& operator=(const EventBase&) = delete;

  void remove(int id);
  bool empty() const;

 protected:
  struct Slot {
    virtual ~Slot() = default;
    int id = 0;
    std::atomic<bool> active{true};
  };

  EventBase();
  ~EventBase();
  int insert(std::unique_ptr<Slot> slot);
  Subscription ending(int id);
  void each(void (*call)(const Slot&, const void* with), const void* with) const;

 private:
  struct State;
  std::shared_ptr<State> state_;
};

// A list of handlers, called in the order in which they were added. Handlers may add and remove handlers, and
// end their own listener, while the event is raised: one that was added meanwhile is first called the next
// time, one that was removed is not called any more. Adding, removing and raising may happen on different
// threads.
template <class... Args>
class Event : public EventBase {
 public:
  using Handler = std::function<void(Args...)>;

  Event() = default;

  // Adds a handler that stays until it is removed by the returned number or the event ends.
  int add(Handler handler) { return insert(std::unique_ptr<Slot>(new Handling(std::move(handler)))); }
  // Adds a handler that stays as long as the returned object.
  [[nodiscard]] Subscription listen(Handler handler) { return ending(add(std::move(handler))); }

  void raise(Args... args) const {
    const auto tell = [&](const Slot& slot) { static_cast<const Handling&>(slot).handler(args...); };
    each([](const Slot& slot, const void* with) { (*static_cast<decltype(&tell)>(with))(slot); }, &tell);
  }
  void operator()(Args... args) const { raise(args...); }

 private:
  struct Handling : Slot {
    explicit Handling(Handler call) : handler(std::move(call)) {}
    Handler handler;
  };
};

}  // namespace carrom
