#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Ref.h"

namespace engine {

class Component;
struct RunningSequence;

// A timed sequence: a coroutine that a component starts, and that goes on after waits.
//   Sequence Banner::show() {
//     co_await seconds(2);
//     object().setActive(false);
//   }
// A sequence can wait for another one with `co_await other()`; that one belongs to the same component.
class [[nodiscard]] Sequence {
 public:
  struct promise_type;
  using Coroutine = std::coroutine_handle<promise_type>;

  Sequence(Sequence&& other) noexcept : coroutine_(std::exchange(other.coroutine_, {})) {}
  Sequence& operator=(Sequence&&) = delete;
  ~Sequence() {
    if (coroutine_) coroutine_.destroy();
  }

  bool await_ready() const noexcept { return false; }
  void await_suspend(Coroutine waiting);
  void await_resume();

 private:
  friend class Sequences;
  explicit Sequence(Coroutine coroutine) : coroutine_(coroutine) {}
  Coroutine coroutine_;
};

// What a sequence waits for. `ready` is asked once a frame, from the next frame on.
class Wait {
 public:
  enum class Phase { kFrame, kFrameEnd };
  explicit Wait(std::function<bool()> ready, Phase phase = Phase::kFrame)
      : ready_(std::move(ready)), phase_(phase) {}
  bool await_ready() const noexcept { return false; }
  void await_suspend(Sequence::Coroutine waiting);
  void await_resume() const noexcept {}

 private:
  std::function<bool()> ready_;
  Phase phase_;
};

Wait nextFrame();
Wait frameEnd();           // after drawing
Wait seconds(float time);  // on scaled time
Wait realSeconds(float time);
Wait until(std::function<bool()> condition);

struct Sequence::promise_type {
  RunningSequence* run = nullptr;
  std::exception_ptr failure;

  Sequence get_return_object() { return Sequence(Coroutine::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { failure = std::current_exception(); }
};

// Stops a started sequence, or tells whether it still runs.
class SequenceHandle {
 public:
  SequenceHandle() = default;
  void stop();
  bool running() const;

 private:
  friend class Sequences;
  explicit SequenceHandle(std::weak_ptr<RunningSequence> run) : run_(std::move(run)) {}
  std::weak_ptr<RunningSequence> run_;
};

// All running sequences, in the order in which they were started.
class Sequences {
 public:
  ~Sequences();
  SequenceHandle start(Component& owner, Sequence sequence, std::string kind);
  void step(Wait::Phase phase);
  void stopOf(const Component& owner, const std::string* kind = nullptr);

 private:
  void advance(RunningSequence& run);
  int count(Wait::Phase phase) const;
  std::vector<std::shared_ptr<RunningSequence>> all_;
  int frameEnds_ = 0;
  friend class Wait;
};

}  // namespace engine
