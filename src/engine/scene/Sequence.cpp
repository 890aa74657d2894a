/*
 * Drives coroutines that pause between frames. A started run holds a stack of coroutines: awaiting
 * another sequence pushes it, awaiting a Wait stores a condition, and both hand control back to
 * `advance`, which goes on with the top of the stack or leaves the run until `step` finds the
 * condition true. Frames and frame ends have counters of their own, and a wait is due once its
 * counter has moved on. Stopped runs stay listed until a later `step` removes them.
 */
#include "engine/scene/Sequence.h"

#include "base/Log.h"
#include "engine/scene/Engine.h"

namespace engine {

struct RunningSequence {
  Ref<Component> owner;
  std::string kind;
  std::vector<Sequence::Coroutine>
      stack;  // the last one runs; each of the others waits for the next and owns it
  std::function<bool()> ready;
  Wait::Phase phase = Wait::Phase::kFrame;
  int since = 0;        // the frame, or frame's end, in which the wait began
  bool inside = false;  // its code is running now
  bool stopped = false;

  ~RunningSequence() { end(); }
  // Destroying the first coroutine is enough: its frame holds the Sequence it awaits, whose
  // destructor destroys the next one. While the code is running its frame can't go, so this leaves
  // a mark and `advance` calls again.
  void end() {
    stopped = true;
    if (inside) return;
    if (const auto all = std::exchange(stack, {}); !all.empty()) all.front().destroy();
  }
};

void Sequence::await_suspend(Coroutine waiting) {
  RunningSequence* run = waiting.promise().run;
  coroutine_.promise().run = run;
  run->stack.push_back(coroutine_);
}
void Sequence::await_resume() {
  // It has ended, but is still ours: its frame holds the failure.
  if (coroutine_.promise().failure) std::rethrow_exception(coroutine_.promise().failure);
}

void Wait::await_suspend(Sequence::Coroutine waiting) {
  RunningSequence& run = *waiting.promise().run;
  run.ready = std::move(ready_);
  run.phase = phase_;
  run.since = Engine::get().sequences.count(phase_);
}

Wait nextFrame() {
  return Wait([] { return true; });
}
Wait frameEnd() {
  return Wait([] { return true; }, Wait::Phase::kFrameEnd);
}
Wait seconds(float time) {
  return Wait([end = timeNow() + time] { return timeNow() >= end; });
}
Wait realSeconds(float time) {
  return Wait([end = realNow() + time] { return realNow() >= end; });
}
Wait until(std::function<bool()> condition) { return Wait(std::move(condition)); }

Sequences::~Sequences() {
  for (const auto& run : all_) run->end();
}

SequenceHandle Sequences::start(Component& owner, Sequence sequence, std::string kind) {
  auto run = std::make_shared<RunningSequence>();
  run->owner = owner;
  run->kind = std::move(kind);
  // The handle is taken out of `sequence`, whose destructor would otherwise destroy the coroutine.
  run->stack.push_back(std::exchange(sequence.coroutine_, {}));
  run->stack.back().promise().run = run.get();
  all_.push_back(run);
  advance(*run);
  return SequenceHandle(run);
}

int Sequences::count(Wait::Phase phase) const {
  return phase == Wait::Phase::kFrameEnd ? frameEnds_ : frameCount();
}

void Sequences::step(Wait::Phase phase) {
  // Counted before the check: a wait begun at count 5 is due at 6, while one begun during this
  // step has 6 already and stays for the next.
  if (phase == Wait::Phase::kFrameEnd) ++frameEnds_;
  const auto now = all_;  // sequences may start others
  for (const auto& run : now) {
    if (run->stopped || run->inside || run->phase != phase || run->since >= count(phase)) continue;
    try {
      if (!run->ready()) continue;
    } catch (const std::exception& error) {
      carrom::log("A sequence's condition failed: " + std::string(error.what()));
      run->end();
      continue;
    }
    advance(*run);
  }
  std::erase_if(all_, [](const auto& run) { return run->stopped && !run->inside; });
}

void Sequences::advance(RunningSequence& run) {
  while (!run.stopped && !run.stack.empty()) {
    const auto current = run.stack.back();
    run.inside = true;
    current.resume();
    run.inside = false;
    if (!current.done()) {
      if (run.stack.back() != current) continue;  // it waits for another sequence, which begins now
      break;
    }
    // The inner sequence has ended: the one below resumes, and its `await_resume` throws on any
    // failure of the inner one.
    if (run.stack.size() > 1) {
      run.stack.pop_back();
      continue;
    }
    if (const auto failure = current.promise().failure) try {
        std::rethrow_exception(failure);
      } catch (const std::exception& error) {
        carrom::log("A sequence failed: " + std::string(error.what()));
      }
    run.stopped = true;
  }
  if (run.stopped) run.end();
}

void Sequences::stopOf(const Component& owner, const std::string* kind) {
  const auto now = all_;
  for (const auto& run : now)
    if (run->owner == &owner && (!kind || run->kind == *kind)) run->end();
}

void SequenceHandle::stop() {
  if (const auto run = run_.lock()) run->end();
}
bool SequenceHandle::running() const {
  const auto run = run_.lock();
  return run && !run->stopped;
}

}  // namespace engine
