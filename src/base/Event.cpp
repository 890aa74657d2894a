/*
 * Keeps the handlers of an event in a shared state behind a mutex. Raising copies the list under
 * the lock and calls the handlers outside it, so they may add and remove freely. Subscriptions
 * hold the state only weakly.
 */
#include "base/Event.h"

namespace carrom {

struct EventBase::State {
  std::mutex mutex;
  std::vector<std::shared_ptr<Slot>> slots;
  int last = 0;

  void remove(int id) {
    std::shared_ptr<Slot> removed;  // its captures end outside the lock
    const std::lock_guard lock(mutex);
    const auto found = std::ranges::find(slots, id, &Slot::id);
    if (found == slots.end()) return;
    removed = *found;
    // Copies of the list that are being walked still hold this slot; the flag makes them skip it.
    removed->active = false;
    slots.erase(found);
  }
  std::vector<std::shared_ptr<Slot>> copy() {
    const std::lock_guard lock(mutex);
    return slots;
  }
};

EventBase::EventBase() : state_(std::make_shared<State>()) {}
EventBase::~EventBase() = default;

int EventBase::insert(std::unique_ptr<Slot> slot) {
  const std::lock_guard lock(state_->mutex);
  // Numbers start at 1 and count up, so a removed handler's number isn't handed to the next one.
  slot->id = ++state_->last;
  state_->slots.push_back(std::move(slot));
  return state_->last;
}

void EventBase::remove(int id) { state_->remove(id); }
bool EventBase::empty() const { return state_->copy().empty(); }

Subscription EventBase::ending(int id) {
  // Once the event is gone, the lock gives null and ending does nothing.
  return Subscription([state = std::weak_ptr<State>(state_), id] {
    if (const auto alive = state.lock()) alive->remove(id);
  });
}

void EventBase::each(void (*call)(const Slot&, const void*), const void* with) const {
  for (const auto& slot : state_->copy())  // the event itself may end meanwhile
    if (slot->active) call(*slot, with);
}

}  // namespace carrom
