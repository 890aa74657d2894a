#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Pose.h"
#include "engine/scene/Rect.h"
#include "engine/scene/Ref.h"

namespace engine {

// A thing in the scene: a pose below its parent's, ordered children, and components that give it looks and
// behaviour. It is active in effect when it and all that stand above it are. All look-ups give weak
// references, none when there is no such thing.
class Object final : public Referable {
 public:
  std::string name;
  std::string tag;
  int layer = 0;

  // A new active object, the last child of its parent. It belongs to the engine.
  static Object& create(std::string name, Ref<Object> parent = {});
  // The same with a rectangle, as widgets have one.
  static Object& createWidget(std::string name, Ref<Object> parent = {});

  // Builds an object and all below it before any of their components is created, then activates it.
  using Builder = std::function<void(Object&)>;
  static Object& build(std::string name, Ref<Object> parent, const Builder& builder);

  // Takes the object out of the scene at once: *disabled* runs through all that hangs below it, then
  // *destroyed*, then the references end. The memory stays until the end of the frame, so a running call may
  // finish.
  void destroy();
  void destroyLater(float seconds);
  void surviveSceneLoads();  // becomes a root

  bool activeSelf() const { return activeSelf_; }
  bool active() const { return active_; }  // in effect
  void setActive(bool active);

  Ref<Object> parent() const { return parent_; }
  Ref<Object> ancestor(int steps) const;  // 1 is the parent
  int childCount() const { return static_cast<int>(children_.size()); }
  Ref<Object> child(int index) const;              // throws std::out_of_range
  Ref<Object> child(std::string_view name) const;  // "a/b" is the child b of the child a
  std::vector<Object*> children() const;           // as they stand now
  Ref<Object> descendant(std::string_view name) const;
  void setParent(Ref<Object> parent, bool keepWorldPose = true);
  int siblingIndex() const;
  void setSiblingIndex(int index);
  void moveToFirst() { setSiblingIndex(0); }
  void moveToLast() { setSiblingIndex(-1); }

  // Adds a component; when the object is active, it is created and enabled inside this call.
  template <class T, class... Args>
  T& add(Args&&... args) {
    const Component::Adding adding(*this);
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    T& added = *component;
    attach(std::move(component));
    return added;
  }
  template <class T>
  Ref<T> get() const {
    for (const auto& component : components_)
      if (T* found = as<T>(*component)) return found;
    return {};
  }
  template <class T>
  T& getOrAdd() {
    const Ref<T> found = get<T>();
    return found ? *found : add<T>();
  }
  template <class T>
  std::vector<T*> getAll() const {
    std::vector<T*> all;
    each<T>([&](T& found) { all.push_back(&found); });
    return all;
  }
  // For each component of a type, and for each child. The action must not change the object.
  template <class T, class F>
  void each(const F& action) const {
    for (const auto& component : components_)
      if (T* found = as<T>(*component)) action(*found);
  }
  template <class F>
  void eachChild(const F& action) const {
    for (const auto& child : children_) action(*child);
  }
  // On this object or the nearest one above.
  template <class T>
  Ref<T> getAbove() const {
    for (const Object* at = this; at; at = at->parent_)
      if (Ref<T> found = at->get<T>()) return found;
    return {};
  }
  // On this object or what hangs below it, parents first.
  template <class T>
  std::vector<T*> getAllBelow(bool inactiveToo = true) const {
    std::vector<T*> all;
    visit([&](const Object& object) {
      if (!inactiveToo && !object.active_) return;
      for (T* found : object.getAll<T>()) all.push_back(found);
    });
    return all;
  }
  template <class T>
  Ref<T> getBelow(bool inactiveToo = true) const {
    const auto all = getAllBelow<T>(inactiveToo);
    return all.empty() ? Ref<T>() : Ref<T>(all.front());
  }
  template <class F>
  void visit(const F& action) const {  // this object, then all below it
    action(*this);
    for (const auto& child : children_) child->visit(action);
  }

  // The pose, seen from the parent.
  vec3 localPosition() const;
  void setLocalPosition(vec3 position);
  quat localRotation() const { return rotation_; }
  void setLocalRotation(quat rotation) { rotation_ = glm::normalize(rotation); }
  vec3 localAngles() const { return toAngles(rotation_); }
  void setLocalAngles(vec3 degrees) { rotation_ = fromAngles(degrees); }
  vec3 localScale() const { return scale_; }
  void setLocalScale(vec3 scale) { scale_ = scale; }
  void setLocalScale(float scale) { scale_ = vec3(scale); }

  // The pose in the world.
  vec3 position() const;
  void setPosition(vec3 position);
  quat rotation() const;
  void setRotation(quat rotation);
  vec3 angles() const { return toAngles(rotation()); }
  void setAngles(vec3 degrees) { setRotation(fromAngles(degrees)); }
  vec3 scale() const;  // exact while no turned object has an uneven scale above it
  vec3 right() const { return rotation() * vec3(1, 0, 0); }
  vec3 up() const { return rotation() * vec3(0, 1, 0); }
  vec3 forward() const { return rotation() * vec3(0, 0, 1); }

  void move(vec3 way) { setPosition(position() + way); }
  void turnBy(vec3 degrees) { setLocalRotation(rotation_ * fromAngles(degrees)); }
  void turnAbout(vec3 point, vec3 axis, float degrees);
  void lookAt(vec3 point, vec3 up = {0, 1, 0});

  mat4 toParent() const;
  mat4 toWorld() const;
  vec3 toWorld(vec3 local) const;
  vec3 toLocal(vec3 world) const;

  // The rectangle of a widget, or none.
  Rect* rect() const { return rect_.get(); }
  Rect& addRect();

  ~Object() override;

 private:
  friend class Engine;
  friend class Component;
  explicit Object(std::string itsName) : name(std::move(itsName)) {}

  template <class T>
  static T* as(Component& component) {
    return component.exists() ? dynamic_cast<T*>(&component) : nullptr;
  }
  static Object& make(std::string name, Ref<Object> parent, bool held);
  void release();
  void attach(std::unique_ptr<Component> component);
  void refreshActive();
  void wake();
  void sleep();
  std::vector<std::unique_ptr<Object>>& siblings() const;
  std::unique_ptr<Object> takeOut();

  Object* parent_ = nullptr;
  std::vector<std::unique_ptr<Object>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  std::unique_ptr<Rect> rect_;
  vec3 position_{0, 0, 0};
  quat rotation_ = kNoTurn;
  vec3 scale_{1, 1, 1};
  bool activeSelf_ = true;
  bool active_ = false;
  bool held_ = false;     // still being built: not active yet
  bool leaving_ = false;  // being destroyed
  bool survives_ = false;
};

}  // namespace engine
