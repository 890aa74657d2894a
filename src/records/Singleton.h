#pragma once

#include "engine/scene/Engine.h"

namespace carrom {

// The class without its namespace.
template <class T>
std::string shortNameOf() {
  const std::string name = nameOf(typeid(T));
  const auto colon = name.rfind(':');
  return colon == name.npos ? name : name.substr(colon + 1);
}

// A new component on an object of its own, which outlasts every scene.
template <class T>
T& makeLasting(std::string name = shortNameOf<T>()) {
  auto& object = engine::Object::create(std::move(name));
  object.surviveSceneLoads();
  return object.template add<T>();
}

// A component of which the scene has one: that which stands there, or else a new one on an object of its own.
// It goes with its scene; the next use finds or makes another.
template <class T>
class Singleton : public engine::Component {
 public:
  static engine::Ref<T> Instance() {
    if (!instance) instance = engine::find<T>(true);
    if (!instance) instance = engine::Object::create(shortNameOf<T>() + "Container").template add<T>();
    return instance;
  }

 protected:
  static inline engine::Ref<T> instance;
};

// One for the whole run, which survives scene loads when it was made here. Once a component of this kind has
// been destroyed there is none any more.
template <class T>
class PersistentSingleton : public engine::Component {
 public:
  static engine::Ref<T> Instance() {
    if (destroyed_) return {};
    if (!instance_) instance_ = engine::find<T>(true);
    if (!instance_) instance_ = makeLasting<T>();
    return instance_;
  }

 protected:
  void onDestroy() override {
    destroyed_ = true;
    if (instance_ && instance_.get() != this) std::exchange(instance_, {})->destroy();
  }

 private:
  static inline engine::Ref<T> instance_;
  static inline bool destroyed_ = false;
};

}  // namespace carrom
