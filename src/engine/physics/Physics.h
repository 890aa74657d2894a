#pragma once

#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Engine.h"

class btCollisionShape;

namespace engine {

class Body;
class Physics;

constexpr float kAnyDistance = std::numeric_limits<float>::infinity();
constexpr int kAllLayers = -1;  // a mask: bit n stands for the layer n

// What a sweep, a ray or a line met first. It reads as none when it met nothing.
struct Hit {
  Ref<Object> object;  // the one that carries the collider
  std::string tag;
  vec3 point;
  vec3 normal;  // of the surface met, towards where the movement came from
  float distance = 0;
  explicit operator bool() const { return static_cast<bool>(object); }
};

// Bits for Body::constraints: what the world's forces and collisions can't change.
enum Freeze : int {
  kFreezePositionX = 2,
  kFreezePositionY = 4,
  kFreezePositionZ = 8,
  kFreezeRotationX = 16,
  kFreezeRotationY = 32,
  kFreezeRotationZ = 64,
  kFreezeAll = 126
};

// Makes an object a rigid body, shaped by the colliders on it and below it. Dynamic at first: the world moves
// it. Moving its object puts it elsewhere without a push. When it is switched on again it stands still.
class Body : public Component {
 public:
  float mass = 1;
  float drag = 0;  // the velocity is multiplied by 1 - drag * 0.01 in each step
  float angularDrag = 0.05f;
  bool gravity = true;
  bool continuous = false;  // stops at what a fast movement would pass through
  int constraints = 0;
  vec3 velocity;         // in units a second
  vec3 angularVelocity;  // in radians a second, about the world's axes

  // A kinematic body moves by its object's pose only, and yields to nothing.
  bool kinematic() const { return kinematic_; }
  void setKinematic(bool kinematic);  // also stops it
  float speed() const { return glm::length(velocity); }
  void stop() { velocity = angularVelocity = vec3(0); }

  // Act during the next physics step.
  void addForce(vec3 force) { force_ += force; }
  void addTorque(vec3 torque) { torque_ += torque; }

  // The first solid thing that the body would meet on its way. What it overlaps already doesn't count.
  Hit sweep(vec3 direction, float distance = kAnyDistance) const;

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Physics;
  bool kinematic_ = false;
  vec3 force_, torque_;
};

// The physical shape of its object, in the object's own measures: it follows the object's scale. It belongs
// to the nearest body on its object or above; without one it is a part of the scene that nothing moves. A
// trigger lets everything through, and tells of it: it and the other side get onTriggerEnter, onTriggerStay
// in each step, and onTriggerExit. Solid ones get onContactBegin and onContactEnd, when one is a dynamic
// body. These calls reach all components on the collider's object and on its body's.
class Collider : public Component {
 public:
  vec3 center;
  bool trigger = false;
  float friction = 0.6f;                      // of two surfaces that touch, the values are multiplied
  float bounce = 0;                           // likewise; 1 gives back the whole speed
  std::function<float(vec3 point)> bounceAt;  // instead of it, where the surface isn't the same all over

  Ref<Body> body() const { return object().getAbove<Body>(); }

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  friend class Physics;
  virtual vec3 measures() const = 0;
  virtual std::unique_ptr<btCollisionShape> shape(vec3 scale) const = 0;
};

class SphereCollider : public Collider {
 public:
  float radius;
  explicit SphereCollider(float itsRadius = 0.5f) : radius(itsRadius) {}

 private:
  vec3 measures() const override { return vec3(radius); }
  std::unique_ptr<btCollisionShape> shape(vec3 scale) const override;
};

// Stands upright. The height counts the round ends.
class CapsuleCollider : public Collider {
 public:
  float radius, height;
  explicit CapsuleCollider(float itsRadius = 0.5f, float itsHeight = 2)
      : radius(itsRadius), height(itsHeight) {}

 private:
  vec3 measures() const override { return {radius, height, radius}; }
  std::unique_ptr<btCollisionShape> shape(vec3 scale) const override;
};

class BoxCollider : public Collider {
 public:
  vec3 size;
  explicit BoxCollider(vec3 itsSize = vec3(1)) : size(itsSize) {}

 private:
  vec3 measures() const override { return size; }
  std::unique_ptr<btCollisionShape> shape(vec3 scale) const override;
};

// Triangles, each three corners in turn. On a body they count as their convex hull.
class MeshCollider : public Collider {
 public:
  explicit MeshCollider(std::vector<vec3> corners) : corners_(std::move(corners)) {}
  const std::vector<vec3>& corners() const { return corners_; }

 private:
  vec3 measures() const override { return {}; }
  std::unique_ptr<btCollisionShape> shape(vec3 scale) const override;
  const std::vector<vec3> corners_;
};

// The other side of a touch.
struct Contact {
  Collider& collider;
  Object& object;  // the one that carries the collider
  Ref<Body> body;  // none for a part of the scene
  vec3 point;
  vec3 normal;    // from the other side towards this one
  vec3 velocity;  // of the other body, right after the touch
};

// The first thing on a line. Only these layers count, and triggers only on request.
Hit castRay(vec3 from, vec3 direction, float distance = kAnyDistance, int layers = kAllLayers,
            bool triggers = false);
Hit testLine(vec3 from, vec3 to, int layers = kAllLayers, bool triggers = false);

// The world of all bodies and colliders that run now. Add it to the engine before the first scene. Each step
// and each query sees all moves, switches and changed values up to then.
class Physics : public Module {
 public:
  Physics();
  ~Physics() override;
  static Physics& get();  // throws when the engine has none

  vec3 gravity{0, -9.81f, 0};
  void separateLayers(int one, int other);  // their objects pass through each other unnoticed

  void stepPhysics(float seconds) override;

 private:
  friend class Body;
  friend class Collider;
  friend Hit castRay(vec3, vec3, float, int, bool);
  struct World;
  std::unique_ptr<World> world_;
};

}  // namespace engine
