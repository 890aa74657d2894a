/*
 * Keeps the tree of objects, their activity and their poses. An object is owned by its parent's
 * list of children or, without a parent, by the engine's roots. `refreshActive` works out whether
 * it is active, and `wake` and `sleep` pass a change down. These run component code that may
 * change the tree, so their loops go by index or over copies. Only the local pose is stored; world
 * values are composed up the parents.
 */
#include "engine/scene/Object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/Engine.h"

namespace engine {

Object::~Object() = default;

Object& Object::make(std::string name, Ref<Object> parent, bool held) {
  std::unique_ptr<Object> object(new Object(std::move(name)));
  Object& made = *object;
  made.parent_ = parent.get();
  made.held_ = held;
  made.siblings().push_back(std::move(object));
  return made;
}
// A root of a scene that isn't whole yet stays held.
void Object::release() {
  held_ = !parent_ && Engine::get().buildingScene_;
  refreshActive();
}
Object& Object::create(std::string name, Ref<Object> parent) {
  Object& object = make(std::move(name), std::move(parent), false);
  object.release();
  return object;
}
Object& Object::build(std::string name, Ref<Object> parent, const Builder& builder) {
  // Held, so components that the builder adds don't wake yet, nor do those of children, whose
  // parent isn't active. They wait for `release`.
  Object& object = make(std::move(name), std::move(parent), true);
  try {
    builder(object);
  } catch (...) {
    object.destroy();
    throw;
  }
  object.release();
  return object;
}
Object& Object::createWidget(std::string name, Ref<Object> parent) {
  Object& object = create(std::move(name), std::move(parent));
  object.addRect();
  return object;
}
Rect& Object::addRect() {
  if (rect_) return *rect_;
  rect_.reset(new Rect(*this));
  if (vec2(position_) != vec2(0)) rect_->setLocalPosition(vec2(position_));  // it stays where it was
  return *rect_;
}

void Object::attach(std::unique_ptr<Component> component) {
  if (!exists()) throw carrom::Missing(typeid(Object));
  components_.push_back(std::move(component));
  if (active_) components_.back()->wake();
}

// --- Activity

void Object::setActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  refreshActive();
}

void Object::refreshActive() {
  const bool active = activeSelf_ && !held_ && !leaving_ && (!parent_ || parent_->active_);
  if (active == active_) return;
  active ? wake() : sleep();
}

void Object::wake() {
  active_ = true;
  // A component's code may add others or switch the object off, so size and flag are read anew
  // each round.
  for (std::size_t i = 0; i < components_.size() && active_; ++i) components_[i]->wake();
  for (Object* child : children())
    if (active_ && child->exists()) child->refreshActive();
}

void Object::sleep() {
  std::vector<Object*> below;
  visit([&](const Object& object) {
    if (object.active_) below.push_back(const_cast<Object*>(&object));
  });
  // All flags go down before the first callback, so that one doesn't find half of the branch still
  // active.
  for (Object* object : below) object->active_ = false;
  for (Object* object : below)
    for (std::size_t i = 0; i < object->components_.size(); ++i) {
      object->components_[i]->sleep();
      if (i < object->components_.size()) object->components_[i]->stopSequences();
    }
}

// --- The end

std::vector<std::unique_ptr<Object>>& Object::siblings() const {
  return parent_ ? parent_->children_ : Engine::get().roots_;
}
std::unique_ptr<Object> Object::takeOut() {
  // The object must stand in this list. Afterwards the caller owns it and has to put it somewhere,
  // or it is freed.
  auto& all = siblings();
  const auto at =
      std::find_if(all.begin(), all.end(), [this](const auto& object) { return object.get() == this; });
  auto self = std::move(*at);
  all.erase(at);
  return self;
}

void Object::destroy() {
  if (leaving_ || !exists()) return;
  // Makes a nested `destroy` return and keeps `refreshActive` from waking the object again.
  leaving_ = true;
  Engine::get().destroyed_.push_back(takeOut());
  refreshActive();
  std::vector<Object*> all;
  visit([&](const Object& object) { all.push_back(const_cast<Object*>(&object)); });
  // Who destroys it may be an ancestor that is just being disabled, before the turn of these has come.
  for (Object* object : all)
    for (std::size_t i = 0; i < object->components_.size(); ++i) object->components_[i]->sleep();
  // The passes are separate: all components are put to sleep before the first one ends, and
  // references expire only after the last end, so a component can still reach the others while it
  // ends.
  for (Object* object : all) {
    object->leaving_ = true;
    for (std::size_t i = 0; i < object->components_.size(); ++i) object->components_[i]->end();
  }
  for (Object* object : all) {
    for (const auto& component : object->components_) {
      component->stopSequences();
      component->subscriptions.end();
      component->expire();
    }
    object->expire();
  }
  parent_ = nullptr;
}
void Object::destroyLater(float seconds) {
  // Counts in scaled time and is checked once near the end of a frame; 0 seconds means the next
  // such check.
  Engine::get().toDestroy_.emplace_back(timeNow() + seconds, *this);
}

void Object::surviveSceneLoads() {
  // It has to be a root, since `stepScene` looks at `survives_` on roots only.
  setParent({});
  survives_ = true;
}

// --- The tree

Ref<Object> Object::ancestor(int steps) const {
  // With 3 it starts at the parent and climbs twice more; 0 or less gives the parent too.
  Object* at = parent_;
  while (at && --steps > 0) at = at->parent_;
  return at;
}
Ref<Object> Object::child(int index) const { return *children_.at(static_cast<std::size_t>(index)); }
Ref<Object> Object::child(std::string_view path) const {
  const auto slash = path.find('/');
  // Only the first child with a fitting name is followed: if two are called a, "a/b" isn't sought
  // in the second.
  for (const auto& object : children_)
    if (object->name == path.substr(0, slash))
      return slash == path.npos ? Ref<Object>(*object) : object->child(path.substr(slash + 1));
  return {};
}
std::vector<Object*> Object::children() const {
  std::vector<Object*> all;
  for (const auto& object : children_) all.push_back(object.get());
  return all;
}
Ref<Object> Object::descendant(std::string_view itsName) const {
  for (const auto& object : children_) {
    if (object->name == itsName) return *object;
    if (const auto found = object->descendant(itsName)) return found;
  }
  return {};
}

void Object::setParent(Ref<Object> parent, bool keepWorldPose) {
  Object* target = parent.get();
  if (target == parent_ || !exists()) return;
  // Checked before anything changes: a target below this object would close the tree into a ring.
  for (Object* at = target; at; at = at->parent_)
    if (at == this) throw std::invalid_argument("an object can't stand below itself");
  const vec3 oldPosition = position(), oldScale = scale();
  const quat oldRotation = rotation();
  // Has to come before `parent_` changes, as it looks in the old parent's list.
  auto self = takeOut();
  parent_ = target;
  siblings().push_back(std::move(self));
  if (keepWorldPose) {
    const vec3 above = parent_ ? parent_->scale() : vec3(1);
    // A world scale of 6 under a parent's 2 becomes 3. Under a scale of 0 no local scale could
    // restore it, so 0 is taken.
    for (int i = 0; i < 3; ++i) scale_[i] = above[i] == 0 ? 0 : oldScale[i] / above[i];
    setRotation(oldRotation);
    setPosition(oldPosition);
  }
  refreshActive();
}

int Object::siblingIndex() const {
  const auto& all = siblings();
  return static_cast<int>(
      std::find_if(all.begin(), all.end(), [this](const auto& object) { return object.get() == this; }) -
      all.begin());
}
void Object::setSiblingIndex(int index) {
  if (!exists()) return;
  auto self = takeOut();
  auto& all = siblings();
  // The index counts without the object itself: in A B C, moving A to 1 gives B A C.
  const bool last = index < 0 || index > static_cast<int>(all.size());
  all.insert(last ? all.end() : all.begin() + index, std::move(self));
}

// --- The pose

vec3 Object::localPosition() const { return rect_ ? vec3(rect_->localPosition(), position_.z) : position_; }
void Object::setLocalPosition(vec3 position) {
  // With a rectangle, only z is read back from here; x and y come from the rectangle.
  position_ = position;
  if (rect_) rect_->setLocalPosition(vec2(position));
}

mat4 Object::toParent() const {
  mat4 matrix = glm::mat4_cast(rotation_);
  for (int i = 0; i < 3; ++i) matrix[i] *= scale_[i];
  matrix[3] = vec4(localPosition(), 1);
  return matrix;
}
mat4 Object::toWorld() const { return parent_ ? parent_->toWorld() * toParent() : toParent(); }
vec3 Object::toWorld(vec3 local) const {
  for (const Object* at = this; at; at = at->parent_)
    local = at->localPosition() + at->rotation_ * (at->scale_ * local);
  return local;
}
vec3 Object::toLocal(vec3 world) const {
  const vec3 above = parent_ ? parent_->toLocal(world) : world;
  // Undoes the steps of `toWorld` backwards, the outermost parent's first, so no scale on the way
  // may be 0.
  return glm::inverse(rotation_) * (above - localPosition()) / scale_;
}
vec3 Object::position() const { return parent_ ? parent_->toWorld(localPosition()) : localPosition(); }
void Object::setPosition(vec3 position) { setLocalPosition(parent_ ? parent_->toLocal(position) : position); }
quat Object::rotation() const { return parent_ ? parent_->rotation() * rotation_ : rotation_; }
void Object::setRotation(quat rotation) {
  setLocalRotation(parent_ ? glm::inverse(parent_->rotation()) * rotation : rotation);
}
vec3 Object::scale() const { return parent_ ? parent_->scale() * scale_ : scale_; }

void Object::turnAbout(vec3 point, vec3 axis, float degrees) {
  const quat by = turn(degrees, axis);
  // Turning (2, 0, 0) by 90 degrees about y through the origin gives (0, 0, -2).
  setPosition(point + by * (position() - point));
  setRotation(by * rotation());
}
void Object::lookAt(vec3 point, vec3 up) { setRotation(looking(point - position(), up)); }

}  // namespace engine
