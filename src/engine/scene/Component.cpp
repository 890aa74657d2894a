/*
 * Takes a component through its life: wake() creates and enables it, sleep() disables it, and
 * destroy() ends it for good. The engine's lists of running and starting components are kept in
 * step here. Callbacks go through Engine::guard, and since they may change the component's state,
 * that state is set before them or checked again after.
 */
#include "engine/scene/Component.h"

#include <stdexcept>

#include "engine/scene/Engine.h"

namespace engine {
namespace {
Object* adding = nullptr;
}

// Keeps the previous object, so that an add inside another component's constructor gives the outer
// one its target back.
Component::Adding::Adding(Object& object) : before(std::exchange(adding, &object)) {}
Component::Adding::~Adding() { adding = before; }

Component::Component() : object_(adding) {
  if (!object_) throw std::logic_error("components are made by Object::add");
}
Component::~Component() = default;

void Component::setEnabled(bool enabled) {
  if (enabled_ == enabled || !exists()) return;
  enabled_ = enabled;
  // Enabling on an inactive object ends in sleep(), which does nothing for a component that isn't
  // running.
  enabled && object_->active() ? wake() : sleep();
}

void Component::wake() {
  if (!created_) {
    created_ = true;
    Engine::guard(*this, "onCreate", [this] { onCreate(); });
  }
  // Comes after onCreate, which may itself have disabled or destroyed the component.
  if (!enabled_ || running_ || !object_->active() || !exists()) return;
  running_ = true;
  Engine& engine = Engine::get();
  engine.running_.push_back(this);
  if (!started_) engine.toStart_.emplace_back(*this);
  Engine::guard(*this, "onEnable", [this] { onEnable(); });
}

void Component::sleep() {
  if (!running_) return;
  running_ = false;
  // The entry is nulled, not erased, so the others keep their indexes; whoever walks the list must
  // skip nulls.
  for (Component*& component : Engine::get().running_)
    if (component == this) component = nullptr;
  Engine::guard(*this, "onDisable", [this] { onDisable(); });
}

void Component::end() {
  if (created_) Engine::guard(*this, "onDestroy", [this] { onDestroy(); });
}

void Component::destroy() {
  if (!exists()) return;
  sleep();
  stopSequences();
  end();
  subscriptions.end();
  // Only now, since setEnabled() and destroy() do nothing once exists() is false.
  expire();
  auto& all = object_->components_;
  for (auto at = all.begin(); at != all.end(); ++at)
    if (at->get() == this) {
      // The engine takes ownership, so the component outlives this call even when its own callback
      // made it.
      Engine::get().destroyedComponents_.push_back(std::move(*at));
      all.erase(at);
      return;
    }
}

SequenceHandle Component::start(Sequence sequence, std::string kind) {
  if (!object_->active()) {
    Engine::logFailure(*this, "start", "no sequence begins on an inactive object");
    return {};
  }
  return Engine::get().sequences.start(*this, std::move(sequence), std::move(kind));
}
void Component::stopSequences() { Engine::get().sequences.stopOf(*this); }
void Component::stopSequences(const std::string& kind) { Engine::get().sequences.stopOf(*this, &kind); }

}  // namespace engine
