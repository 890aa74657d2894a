/*
 * Runs a Bullet world beside the scene. Bodies and colliders enrol when they are enabled; before
 * each step or query, refresh() compares the scene with what was last built, makes anew what
 * differs and places what was moved. A step is cut into sub-steps, looks for touches after each,
 * and then writes the poses and speeds of the moving bodies back. What components are to hear is
 * queued meanwhile and sent by stepPhysics() at the end, as they may change the scene. Rays and
 * sweeps ask the same world.
 */
#include "engine/physics/Physics.h"

#include <btBulletDynamicsCommon.h>

#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {
namespace {

constexpr float kLongestSubStep = 0.005f;  // longer ones let flat things climb on each other
constexpr int kMostSubSteps = 16;
constexpr float kMostTravel = 0.3f;  // of a body in one sub-step, as a share of its size
constexpr float kTouching = 0.005f;  // a gap this small is a touch
constexpr float kOverlap = 0.05f;    // a sweep skips what lies deeper in the body
constexpr float kSliding = 0.03f;    // a sweep skips what stands against it less: the floor under a body
constexpr float kFarAway = 5000;     // stands for any distance

btVector3 toBullet(vec3 v) { return {v.x, v.y, v.z}; }
// Bullet's quaternion takes w last, glm's takes it first; hence the changed order here and on the
// way back.
btTransform toBullet(vec3 position, quat rotation) {
  return btTransform(btQuaternion(rotation.x, rotation.y, rotation.z, rotation.w), toBullet(position));
}
vec3 fromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
quat fromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

// All that makes a collider's place in the world. When any of it changes, the place is made anew.
struct Form {
  const Body* body = nullptr;  // that it belongs to
  bool trigger = false;
  int layer = 0;
  vec3 measures, scale;
  vec3 position;  // seen from the body, else in the world
  quat rotation = kNoTurn;
  bool operator==(const Form&) const = default;
};

// What stands in Bullet's world: a body with its solid colliders, one trigger, or a fixed part of the scene.
struct Part {
  const Body* body = nullptr;
  int layer = 0;
  // In the order of the compound's children, so that a child's index finds its collider.
  std::vector<Collider*> colliders;
  // Bullet holds plain pointers to these, so they must live as long as the object is in the world.
  std::vector<std::unique_ptr<btCollisionShape>> shapes;  // the last is that of the whole
  btTransform offset = btTransform::getIdentity();        // of the whole, seen from the body
  std::unique_ptr<btCollisionObject> object;
};
const Part& partOf(const btCollisionObject* object) {
  return *static_cast<const Part*>(object->getUserPointer());
}
Collider& colliderOf(const btCollisionObject* object, int index) {
  const auto& all = partOf(object).colliders;
  // With a single collider the index may be that of a triangle in its mesh, so it is ignored; with
  // several it is the child of the compound.
  return *all[all.size() == 1 ? 0 : static_cast<std::size_t>(index)];
}

bool setMaterials(btManifoldPoint& point, const btCollisionObjectWrapper* one, int partOne, int indexOne,
                  const btCollisionObjectWrapper* other, int partOther, int indexOther) {
  // Smooths the normal at inner edges of a triangle mesh, where a body gliding over flat ground
  // would otherwise bump. Called both ways round because either side may be the mesh.
  btAdjustInternalEdgeContacts(point, one, other, partOne, indexOne);
  btAdjustInternalEdgeContacts(point, other, one, partOther, indexOther);
  const Collider& a = colliderOf(one->getCollisionObject(), indexOne);
  const Collider& b = colliderOf(other->getCollisionObject(), indexOther);
  // A product, so 0 on either side means no friction at all, and 0.5 with 0.4 gives 0.2. Bounces
  // are joined likewise.
  point.m_combinedFriction = a.friction * b.friction;
  const vec3 at = fromBullet(point.getPositionWorldOnB());
  const auto bounceOf = [&](const Collider& collider) {
    return collider.bounceAt ? collider.bounceAt(at) : collider.bounce;
  };
  point.m_combinedRestitution = bounceOf(a) * bounceOf(b);
  return true;
}

btVector3 velocityOf(const btCollisionObject* object) {
  const btRigidBody* body = btRigidBody::upcast(object);
  // Kinematic bodies and fixed parts aren't rigid bodies in Bullet, so they count as standing
  // still.
  return body ? body->getLinearVelocity() : btVector3(0, 0, 0);
}

// The radius of a shape that is round all about: a sphere's, or an upright capsule's.
float roundness(const btCollisionObject* object) {
  const btCollisionShape* shape = object->getCollisionShape();
  if (shape->getShapeType() == SPHERE_SHAPE_PROXYTYPE)
    return static_cast<const btSphereShape*>(shape)->getRadius();
  if (shape->getShapeType() == CAPSULE_SHAPE_PROXYTYPE)
    return static_cast<const btCapsuleShape*>(shape)->getRadius();
  // Other shapes, compounds too, give 0, which turnToTouch() takes for not round.
  return 0;
}

class Simulation final : public btDiscreteDynamicsWorld {
 public:
  using btDiscreteDynamicsWorld::btDiscreteDynamicsWorld;

 protected:
  // Bullet finds a bounce a little before or after it happens. Here it gets the strength and the direction of
  // the very moment.
  void solveConstraints(btContactSolverInfo& info) override {
    // Runs between the search for contacts and the solver, so what is changed here is what the
    // solver sees.
    for (int i = 0; i < m_dispatcher1->getNumManifolds(); ++i) {
      btPersistentManifold& pair = *m_dispatcher1->getManifoldByIndexInternal(i);
      for (int k = 0; k < pair.getNumContacts(); ++k) {
        btManifoldPoint& point = pair.getContactPoint(k);
        if (point.m_combinedRestitution <= 0) continue;
        // The normal points from the second body to the first, so this has a positive part along
        // it when they close in.
        const btVector3 approach = velocityOf(pair.getBody1()) - velocityOf(pair.getBody0());
        if (point.m_distance1 > 0) {
          // If the gap would close within this sub-step, the contact counts as touching now. At a
          // speed of 4 and a step of 0.005 that is any gap up to 0.02.
          if (approach.dot(point.m_normalWorldOnB) * info.m_timeStep >= point.m_distance1)
            point.m_distance1 = 0;
        } else if (point.m_lifeTime <= 1) {
          // Just for a new contact; one that lasts keeps its normal.
          turnToTouch(point, pair, approach, info.m_timeStep);
        }
      }
    }
    btDiscreteDynamicsWorld::solveConstraints(info);
  }

 private:
  // Two round bodies that lie in each other by now: the normal was another one when they met.
  static void turnToTouch(btManifoldPoint& point, const btPersistentManifold& pair, btVector3 approach,
                          float seconds) {
    const float one = roundness(pair.getBody0()), other = roundness(pair.getBody1()), reach = one + other;
    if (one == 0 || other == 0) return;
    // The distance is negative here: two radii of 1 that overlap by 0.1 have their middles 1.9
    // apart.
    const btVector3 apart = point.m_normalWorldOnB * (reach + point.m_distance1);  // of their middles
    // Motion along a capsule's axis doesn't change how far its round side is away, so it is left
    // out.
    if (pair.getBody0()->getCollisionShape()->getShapeType() == CAPSULE_SHAPE_PROXYTYPE) {
      const btVector3 axis = pair.getBody0()->getWorldTransform().getBasis().getColumn(1);
      approach -= axis * axis.dot(approach);
    }
    const float speed2 = approach.length2(), along = apart.dot(approach);
    // They part already or don't move against each other. This also keeps a speed of 0 from the
    // division below.
    if (along <= 0) return;
    // Solves |apart + approach * back| = reach for the time since they met. With a reach of 2,
    // middles 1.9 apart and a head-on speed of 20, it is (sqrt(38 * 38 + 400 * 0.39) - 38) / 400 =
    // 0.005.
    const float back =
        (std::sqrt(along * along + speed2 * (reach * reach - apart.length2())) - along) / speed2;
    // If they met longer ago than this sub-step, the straight way back can't be relied on, and the
    // normal stays.
    if (back <= seconds) point.m_normalWorldOnB = (apart + approach * back).normalized();
  }
};

}  // namespace

struct Physics::World final : btOverlapFilterCallback {
  struct Shape {
    Collider* collider;
    Form form;
    Part part;  // none where it is a solid part of a body
    bool known = false;
  };
  struct Mover {
    Body* body;
    Part part;
    // The pose that Bullet and the scene last agreed on. If the object stands elsewhere, something
    // else has moved it.
    vec3 position;
    quat rotation = kNoTurn;
    // The size is half the shortest side of the box around the solid colliders, 0 when there are
    // none.
    float mass = 0, size = 0;
    bool kinematic = false, known = false;
    btRigidBody* rigid() const { return btRigidBody::upcast(part.object.get()); }  // none when kinematic
  };
  struct Touch {
    // Plain pointers, so a collider that is switched off must take its touches along; onDisable()
    // calls forget() for that.
    Collider *one, *other;
    vec3 point, normal;  // towards the first
    bool trigger;
    // Seen in the latest sub-step; fresh when begun within the present step.
    bool seen = true, fresh = true;
  };
  // A call that is due when all have moved.
  struct Call {
    void (*send)(Component&, const Contact&);
    const char* name;
    // These may go before the call is sent, since an earlier call can destroy them.
    Ref<Collider> to, from;
    vec3 point, normal, velocity;
  };

  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher{&configuration};
  btDbvtBroadphase broadphase;
  btSequentialImpulseConstraintSolver solver;
  // After the parts it is built from, so that it is destroyed before them.
  Simulation simulation{&dispatcher, &broadphase, &solver, &configuration};
  // Held by pointer, since Bullet's objects point back to the parts within and the vectors may
  // move their contents.
  std::vector<std::unique_ptr<Shape>> shapes;
  std::vector<std::unique_ptr<Mover>> movers;
  std::vector<Touch> touches;
  std::vector<Call> calls;
  std::array<unsigned, 32> apart{};  // for each layer a mask of those that it passes through

  World() {
    // One callback for the whole process. Bullet calls it just for objects with the flag that
    // add() sets.
    gContactAddedCallback = setMaterials;
    broadphase.getOverlappingPairCache()->setOverlapFilterCallback(this);
    simulation.getSolverInfo().m_splitImpulsePenetrationThreshold = 0;  // parting adds no speed
  }
  ~World() override {
    // The lists are declared after the simulation and so destroyed before it; their objects must
    // leave it first.
    for (const auto& shape : shapes) remove(shape->part);
    for (const auto& mover : movers) remove(mover->part);
  }

  // Everything that could move meets everything else, so that triggers see it all.
  bool needBroadphaseCollision(btBroadphaseProxy* one, btBroadphaseProxy* other) const override {
    const Part& a = partOf(static_cast<btCollisionObject*>(one->m_clientObject));
    const Part& b = partOf(static_cast<btCollisionObject*>(other->m_clientObject));
    // Parts of one body never meet. Neither do two fixed parts, triggers included, as both have no
    // body. Otherwise the bit decides: when entry 2 has bit 3 set, layers 2 and 3 pass through
    // each other.
    return a.body != b.body && !(apart[static_cast<std::size_t>(a.layer)] >> b.layer & 1);
  }

  // --- Bringing the scene's changes into the world

  Mover* moverOf(const Body* body) const {
    // For null it finds nothing, which callers rely on for colliders without a body.
    for (const auto& mover : movers)
      if (mover->body == body) return mover.get();
    return nullptr;
  }

  static Form formOf(const Collider& collider) {
    Form form;
    form.trigger = collider.trigger;
    // Keeps the layer within the 32 entries of `apart`: 33 becomes 1.
    form.layer = collider.object().layer & 31;
    form.measures = collider.measures();
    form.scale = collider.object().scale();
    form.position = collider.center;
    // A body that isn't running doesn't count, so its colliders stand as fixed parts of the scene.
    if (const Ref<Body> body = collider.body(); body && body->running()) form.body = body.get();
    const Object* end = form.body ? &form.body->object() : nullptr;
    // Climbs from the collider's object to the body's, or to the root when there is none, and
    // applies each object's scale, turn and place on the way. On the body's own object the loop
    // doesn't run.
    for (const Object* at = &collider.object(); at != end; at = at->parent().get()) {
      form.position = at->localPosition() + at->localRotation() * (at->localScale() * form.position);
      form.rotation = at->localRotation() * form.rotation;
    }
    // The body's pose in Bullet has no scale, so that is applied to the place here.
    if (end) form.position *= end->scale();
    return form;
  }

  void remove(Part& part) {
    // Out of the world before the next line frees the object and its shapes. An empty part may be
    // passed too.
    if (part.object) simulation.removeCollisionObject(part.object.get());
    part = {};
  }

  // Several colliders make a compound about their middle.
  static void fill(Part& part, const Body* body, const std::vector<const Shape*>& of) {
    // Adds to the part's lists, so the part must be empty: callers remove() it first. The object
    // itself comes later, with add().
    part.body = body;
    for (const Shape* shape : of) {
      part.layer = shape->form.layer;
      part.colliders.push_back(shape->collider);
      part.shapes.push_back(shape->collider->shape(shape->form.scale));
    }
    if (of.size() == 1) {
      // A single shape needs no compound; the object stands at the collider itself.
      part.offset = toBullet(of[0]->form.position, of[0]->form.rotation);
      return;
    }
    vec3 middle;
    // Bullet turns a body about its object's origin. Colliders at x = 0 and x = 2 give a middle of
    // 1 and children at -1 and 1.
    for (const Shape* shape : of) middle += shape->form.position / static_cast<float>(of.size());
    part.offset.setOrigin(toBullet(middle));
    auto whole = std::make_unique<btCompoundShape>();
    for (std::size_t i = 0; i < of.size(); ++i)
      whole->addChildShape(toBullet(of[i]->form.position - middle, of[i]->form.rotation),
                           part.shapes[i].get());
    // Goes last, where add() and build() look for the shape of the whole. A body without solid
    // colliders gets an empty compound.
    part.shapes.push_back(std::move(whole));
  }

  void add(Part& part, std::unique_ptr<btCollisionObject> object, bool trigger = false) {
    part.object = std::move(object);
    part.object->setCollisionShape(part.shapes.back().get());
    // The way back for partOf(); the part mustn't move in memory from here on.
    part.object->setUserPointer(&part);
    // Without the callback flag setMaterials() isn't called. A trigger's contacts are found, but
    // push nothing.
    part.object->setCollisionFlags(part.object->getCollisionFlags() |
                                   btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK |
                                   (trigger ? btCollisionObject::CF_NO_CONTACT_RESPONSE : 0));
    if (btRigidBody* rigid = btRigidBody::upcast(part.object.get()))
      simulation.addRigidBody(rigid, btBroadphaseProxy::DefaultFilter, btBroadphaseProxy::AllFilter);
    else
      simulation.addCollisionObject(part.object.get());
  }

  void refresh(Shape& shape) {
    const Form form = formOf(*shape.collider);
    // The usual case: nothing has changed, and what Bullet has is kept.
    if (shape.known && form == shape.form) return;
    if (form.trigger != shape.form.trigger) forget(*shape.collider);
    // Both the body it left and the one it joined must be built anew. Movers are refreshed after
    // the shapes, so they notice it in the same round.
    for (const Body* body : {shape.form.body, form.body})
      if (Mover* mover = moverOf(body)) mover->known = false;
    shape.form = form;
    shape.known = true;
    remove(shape.part);
    // A solid collider of a body has no part of its own; build() puts it into the body's.
    if (form.body && !form.trigger) return;
    fill(shape.part, form.body, {&shape});
    auto object = std::make_unique<btCollisionObject>();
    // For a trigger on a body this is only its place seen from there; carryTriggers() sets the
    // right one.
    object->setWorldTransform(shape.part.offset);
    add(shape.part, std::move(object), form.trigger);
  }

  void refresh(Mover& mover) {
    Body& body = *mover.body;
    const vec3 position = body.object().position();
    const quat rotation = body.object().rotation();
    // A change of kind or mass needs a new object, and a new object has no place yet, so it is
    // placed in any case.
    if (!mover.known || mover.kinematic != body.kinematic() || mover.mass != body.mass) {
      mover.kinematic = body.kinematic();
      mover.mass = body.mass;
      mover.known = true;
      build(mover);
      place(mover, position, rotation);
    } else if (position != mover.position || rotation != mover.rotation) {
      place(mover, position, rotation);
    }
    btRigidBody* rigid = mover.rigid();
    // A kinematic body has no speed in Bullet, so the scene's is cleared as well.
    if (!rigid) return body.stop();
    // The flags for y and z are twice and four times that for x. With y frozen the result is (1,
    // 0, 1), and multiplying by it takes the speed off the frozen axis.
    const auto free = [&](int x) {
      return btVector3(!(body.constraints & x), !(body.constraints & 2 * x), !(body.constraints & 4 * x));
    };
    rigid->setLinearFactor(free(kFreezePositionX));
    rigid->setAngularFactor(free(kFreezeRotationX));
    rigid->setLinearVelocity(toBullet(body.velocity) * rigid->getLinearFactor());
    rigid->setAngularVelocity(toBullet(body.angularVelocity) * rigid->getAngularFactor());
  }

  void build(Mover& mover) {
    remove(mover.part);
    std::vector<const Shape*> solid;
    for (const auto& shape : shapes)
      if (shape->form.body == mover.body && !shape->form.trigger) solid.push_back(shape.get());
    fill(mover.part, mover.body, solid);
    // A plain object: Bullet never moves it, it just goes where the scene puts it.
    if (mover.kinematic) return add(mover.part, std::make_unique<btCollisionObject>());

    btCollisionShape* shape = mover.part.shapes.back().get();
    // The mass serves as inertia where there is no shape to work it out from.
    btVector3 low, high, inertia(mover.mass, mover.mass, mover.mass);
    shape->getAabb(btTransform::getIdentity(), low, high);
    // Half the shortest side: about 0.5 for a box of 2 by 1 by 4, and the radius for a ball.
    mover.size = solid.empty() ? 0 : (high - low)[(high - low).minAxis()] / 2;
    if (mover.size > 0) shape->calculateLocalInertia(mover.mass, inertia);
    auto rigid = std::make_unique<btRigidBody>(mover.mass, nullptr, shape, inertia);
    // step() sets gravity for each body, as some have none; without the flag the world would put
    // its own on it.
    rigid->setFlags(rigid->getFlags() | BT_DISABLE_WORLD_GRAVITY);
    // Never falls asleep, so speeds and forces from the scene take effect without waking it first.
    rigid->setActivationState(DISABLE_DEACTIVATION);
    add(mover.part, std::move(rigid));
  }

  static void place(Mover& mover, vec3 position, quat rotation) {
    mover.position = position;
    mover.rotation = rotation;
    // The object stands at the middle of the colliders, not at the body; takeBack() undoes this
    // offset.
    const btTransform pose = toBullet(position, rotation) * mover.part.offset;
    mover.part.object->setWorldTransform(pose);
    // Bullet keeps this second pose as well, and it would still show the old place.
    mover.part.object->setInterpolationWorldTransform(pose);
  }

  // Triggers of a body go where it goes.
  void carryTriggers() {
    // Takes the body's offset off its object's pose, which gives the pose of the body, and sets
    // the trigger from there. Needed after each refresh and each sub-step.
    for (const auto& shape : shapes)
      if (shape->part.object && shape->form.body)
        if (const Mover* mover = moverOf(shape->form.body))
          shape->part.object->setWorldTransform(mover->part.object->getWorldTransform() *
                                                mover->part.offset.inverse() * shape->part.offset);
  }

  void refresh() {
    // The order counts: shapes tell which movers to build anew, and triggers need the movers' new
    // poses.
    for (const auto& shape : shapes) refresh(*shape);
    for (const auto& mover : movers) refresh(*mover);
    carryTriggers();
  }

  // --- Steps

  int subSteps(float seconds) const {
    // A frame of 1/60 second needs 3.33, so 4 sub-steps.
    float count = seconds / kLongestSubStep;
    for (const auto& mover : movers)
      if (mover->rigid() && mover->size > 0) {
        // The speed it may reach by the end of the step under the force that waits for it.
        const float speed = mover->body->speed() + glm::length(mover->body->force_) * seconds / mover->mass;
        // A body of size 0.02 at speed 3 goes 0.05 in 1/60 second, but may go 0.006 in a sub-step:
        // 8.33, so 9 of them.
        count = std::max(count, speed * seconds / (kMostTravel * mover->size));
      }
    // The small amount taken off keeps a count such as 4.0000002 from becoming 5. Beyond the upper
    // limit, fast bodies travel further in a sub-step than the share allows.
    return std::clamp(static_cast<int>(std::ceil(count - 0.001f)), 1, kMostSubSteps);
  }

  void step(float seconds, vec3 gravity) {
    refresh();
    for (const auto& mover : movers)
      if (btRigidBody* rigid = mover->rigid()) {
        rigid->setGravity(toBullet(mover->body->gravity ? gravity : vec3(0)));
        const bool sweeping = mover->body->continuous;
        // A threshold of 0 switches Bullet's own sweeping off.
        rigid->setCcdMotionThreshold(sweeping ? mover->size / 2 : 0);
        rigid->setCcdSweptSphereRadius(sweeping ? mover->size / 2 : 0);
      }
    const int count = subSteps(seconds);
    // Touches from earlier steps get onTriggerStay below; those that begin in this one have had
    // their onTriggerEnter.
    for (Touch& touch : touches) touch.fresh = false;
    for (int i = 0; i < count; ++i) {
      for (const auto& mover : movers)
        if (btRigidBody* rigid = mover->rigid()) {
          // Given again in each sub-step, because Bullet clears the forces at the end of each
          // call.
          rigid->applyCentralForce(toBullet(mover->body->force_) * rigid->getLinearFactor());
          rigid->applyTorque(toBullet(mover->body->torque_) * rigid->getAngularFactor());
        }
      // With 0 Bullet makes one step of exactly this length instead of cutting the time up by
      // itself.
      simulation.stepSimulation(seconds / static_cast<float>(count), 0);
      carryTriggers();
      // After each sub-step, so that a touch shorter than the whole step is told too.
      findTouches();
    }
    for (const auto& mover : movers) {
      // Forces last for one step, on kinematic bodies as well, where they have no effect.
      mover->body->force_ = mover->body->torque_ = vec3(0);
      if (mover->rigid()) takeBack(*mover, seconds);
    }
    for (const Touch& touch : touches)
      if (touch.trigger && !touch.fresh)
        tell(touch, "onTriggerStay",
             [](Component& to, const Contact& contact) { to.onTriggerStay(contact.collider); });
  }

  // The body's object goes where the world has moved it.
  static void takeBack(Mover& mover, float seconds) {
    Body& body = *mover.body;
    const btRigidBody& rigid = *mover.rigid();
    const btTransform pose = rigid.getWorldTransform() * mover.part.offset.inverse();
    body.object().setPosition(fromBullet(pose.getOrigin()));
    body.object().setRotation(fromBullet(pose.getRotation()));
    // Read back from the object instead of taken from Bullet: any rounding on the way would look
    // like a move in the next refresh().
    mover.position = body.object().position();
    mover.rotation = body.object().rotation();
    // Held at 0, so that strong drag stops a body and doesn't turn it round: 1 - 100 * 0.02 would
    // be -1.
    body.velocity = fromBullet(rigid.getLinearVelocity()) * std::max(0.f, 1 - body.drag * seconds);
    body.angularVelocity =
        fromBullet(rigid.getAngularVelocity()) * std::max(0.f, 1 - body.angularDrag * seconds);
  }

  // --- Touches

  void findTouches() {
    // Marks all as unseen, lets see() mark those still there, then ends and drops the rest.
    for (Touch& touch : touches) touch.seen = false;
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
      const btPersistentManifold& pair = *dispatcher.getManifoldByIndexInternal(i);
      // One point stands for the pair: the one with the smallest gap or the deepest overlap. A
      // pair without points is no touch.
      const btManifoldPoint* nearest = nullptr;
      for (int k = 0; k < pair.getNumContacts(); ++k)
        if (!nearest || pair.getContactPoint(k).getDistance() < nearest->getDistance())
          nearest = &pair.getContactPoint(k);
      if (nearest) see(pair, *nearest);
    }
    for (const Touch& touch : touches)
      if (!touch.seen) end(touch);
    std::erase_if(touches, [](const Touch& touch) { return !touch.seen; });
  }

  // A touch begins at a tiny gap and lasts until Bullet loses the contact, so it doesn't flicker.
  void see(const btPersistentManifold& pair, const btManifoldPoint& nearest) {
    Collider& one = colliderOf(pair.getBody0(), nearest.m_index0);
    Collider& other = colliderOf(pair.getBody1(), nearest.m_index1);
    // Bullet may name the two in either order. One already known stays however wide the gap has
    // grown, as long as there is a contact.
    for (Touch& touch : touches)
      if ((touch.one == &one && touch.other == &other) || (touch.one == &other && touch.other == &one)) {
        touch.seen = true;
        return;
      }
    if (nearest.getDistance() > kTouching) return;
    touches.push_back({&one, &other, fromBullet(nearest.getPositionWorldOnB()),
                       fromBullet(nearest.m_normalWorldOnB), one.trigger || other.trigger});
    begin(touches.back());
  }

  void begin(const Touch& touch) {
    if (touch.trigger)
      tell(touch, "onTriggerEnter",
           [](Component& to, const Contact& contact) { to.onTriggerEnter(contact.collider); });
    else if (moves(*touch.one) || moves(*touch.other))
      tell(touch, "onContactBegin",
           [](Component& to, const Contact& contact) { to.onContactBegin(contact); });
  }
  void end(const Touch& touch) {
    if (touch.trigger)
      tell(touch, "onTriggerExit",
           [](Component& to, const Contact& contact) { to.onTriggerExit(contact.collider); });
    else if (moves(*touch.one) || moves(*touch.other))
      tell(touch, "onContactEnd", [](Component& to, const Contact& contact) { to.onContactEnd(contact); });
  }

  const btRigidBody* rigidOf(const Collider& collider) const {
    const Mover* mover = moverOf(collider.body().get());
    return mover ? mover->rigid() : nullptr;
  }
  bool moves(const Collider& collider) const { return rigidOf(collider) != nullptr; }

  void tell(const Touch& touch, const char* name, void (*send)(Component&, const Contact&)) {
    // Noted now, since by the time the call is sent the speed may be another.
    const auto velocity = [this](const Collider& collider) {
      const btRigidBody* rigid = rigidOf(collider);
      return rigid ? fromBullet(rigid->getLinearVelocity()) : vec3(0);
    };
    // Both sides hear of it, each with the other's speed and a normal that points towards itself.
    calls.push_back(
        {send, name, *touch.one, *touch.other, touch.point, touch.normal, velocity(*touch.other)});
    calls.push_back({send, name, *touch.other, *touch.one, touch.point, -touch.normal, velocity(*touch.one)});
  }

  // What is switched off, or turns into a trigger or back, ends its touches without a word.
  void forget(const Collider& collider) {
    std::erase_if(touches,
                  [&](const Touch& touch) { return touch.one == &collider || touch.other == &collider; });
  }

  static void deliver(const Call& call) {
    // An earlier call may have destroyed either of them.
    if (!call.to || !call.from) return;
    const Contact contact{*call.from, call.from->object(), call.from->body(),
                          call.point, call.normal,         call.velocity};
    // Listed before the first call, as a receiver may add or remove components. The body's object
    // hears of it too, unless it is the collider's own, which would hear it twice.
    std::vector<Component*> receivers = call.to->object().getAll<Component>();
    if (const Ref<Body> body = call.to->body(); body && &body->object() != &call.to->object())
      for (Component* component : body->object().getAll<Component>()) receivers.push_back(component);
    for (Component* component : receivers)
      if (component->exists() && component->running() && component->started() && call.from)
        Engine::guard(*component, call.name, [&] { call.send(*component, contact); });
  }
};

// --- The components

void Body::onEnable() {
  // What was left from before it was switched off doesn't count.
  stop();
  force_ = torque_ = vec3(0);
  auto mover = std::make_unique<Physics::World::Mover>();
  mover->body = this;
  // Just enrolled; its object is built by the next refresh().
  Physics::get().world_->movers.push_back(std::move(mover));
}
void Body::onDisable() {
  Physics::World& world = *Physics::get().world_;
  std::erase_if(world.movers, [&](const auto& mover) {
    // The object must leave the simulation before erasing the mover frees it.
    if (mover->body == this) world.remove(mover->part);
    return mover->body == this;
  });
}
void Body::setKinematic(bool kinematic) {
  // Only noted here; the next refresh() sees the difference and builds the other kind of object.
  kinematic_ = kinematic;
  if (kinematic) stop();
}

void Collider::onEnable() {
  auto shape = std::make_unique<Physics::World::Shape>();
  shape->collider = this;
  Physics::get().world_->shapes.push_back(std::move(shape));
}
void Collider::onDisable() {
  Physics::World& world = *Physics::get().world_;
  // Before the collider goes, since touches hold plain pointers to it.
  world.forget(*this);
  std::erase_if(world.shapes, [&](const auto& shape) {
    if (shape->collider != this) return false;
    // The body's part lists this collider too, so it is taken down at once and built without it by
    // the next refresh().
    if (auto* mover = world.moverOf(shape->form.body)) {
      world.remove(mover->part);
      mover->known = false;
    }
    world.remove(shape->part);
    return true;
  });
}

// --- Queries

namespace {

Hit hitOf(const Collider& collider, const btVector3& point, const btVector3& normal, float distance) {
  return {collider.object(), collider.object().tag, fromBullet(point), fromBullet(normal), distance};
}

struct RayResult final : btCollisionWorld::RayResultCallback {
  btVector3 from, to;
  int layers;
  bool triggers;
  Hit hit;

  btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
    // Bullet gives the child or triangle that was hit; simple shapes come without it.
    const Collider& collider = colliderOf(
        result.m_collisionObject, result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0);
    if ((collider.trigger && !triggers) || !(layers >> collider.object().layer & 1))
      return m_closestHitFraction;
    m_collisionObject = result.m_collisionObject;
    // From now on just nearer hits count. A fraction of 0.25 on a ray of 20 is a distance of 5.
    m_closestHitFraction = result.m_hitFraction;
    const btTransform& pose = result.m_collisionObject->getWorldTransform();
    hit = hitOf(collider, from.lerp(to, result.m_hitFraction),
                inWorld ? result.m_hitNormalLocal : pose.getBasis() * result.m_hitNormalLocal,
                from.distance(to) * result.m_hitFraction);
    return m_closestHitFraction;
  }
};

struct SweepResult final : btCollisionWorld::ConvexResultCallback {
  btCollisionWorld* world;
  btCollisionObject* own;
  btVector3 way;  // of length 1
  float length;
  Hit hit;

  btScalar addSingleResult(btCollisionWorld::LocalConvexResult& result, bool inWorld) override {
    const btCollisionObject* other = result.m_hitCollisionObject;
    const Collider& collider =
        colliderOf(other, result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0);
    if (collider.trigger || partOf(other).body == partOf(own).body) return m_closestHitFraction;
    // The costly test for depth is made only for hits near the start. What the body is already
    // deep in doesn't stop it.
    if (result.m_hitFraction * length < kOverlap && overlaps(*other)) return m_closestHitFraction;
    const btVector3 normal =
        inWorld ? result.m_hitNormalLocal : other->getWorldTransform().getBasis() * result.m_hitNormalLocal;
    // 1 when met head on, 0 when passed alongside: a floor with its normal straight up gives 0 for
    // a level sweep.
    if (-normal.dot(way) < kSliding) return m_closestHitFraction;
    m_closestHitFraction = result.m_hitFraction;
    // In spite of its name, Bullet gives this point in the world.
    hit = hitOf(collider, result.m_hitPointLocal, normal, length * result.m_hitFraction);
    return m_closestHitFraction;
  }

  bool overlaps(const btCollisionObject& other) const {
    struct Depth final : btCollisionWorld::ContactResultCallback {
      btScalar nearest = 0;
      btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                               const btCollisionObjectWrapper*, int, int) override {
        // Starts at 0 and only falls, so it ends as the deepest overlap.
        return nearest = std::min(nearest, point.getDistance());
      }
    } depth;
    world->contactPairTest(own, const_cast<btCollisionObject*>(&other), depth);
    return depth.nearest < -kOverlap;
  }
};

}  // namespace

Hit castRay(vec3 from, vec3 direction, float distance, int layers, bool triggers) {
  // It can't be brought to length 1, so the result is an empty hit.
  if (glm::length(direction) == 0) return {};
  Physics::World& world = *Physics::get().world_;
  // Takes in what the scene has changed since the last step. The boxes must follow, because Bullet
  // picks what to test by them and placing an object doesn't renew its box.
  world.refresh();
  world.simulation.updateAabbs();
  RayResult result;
  result.from = toBullet(from);
  result.to = toBullet(from + glm::normalize(direction) * std::min(distance, kFarAway));
  result.layers = layers;
  result.triggers = triggers;
  world.simulation.rayTest(result.from, result.to, result);
  return result.hit;
}
Hit testLine(vec3 from, vec3 to, int layers, bool triggers) {
  return castRay(from, to - from, glm::distance(from, to), layers, triggers);
}

Hit Body::sweep(vec3 direction, float distance) const {
  if (glm::length(direction) == 0) return {};
  Physics::World& world = *Physics::get().world_;
  world.refresh();
  world.simulation.updateAabbs();
  const auto* mover = world.moverOf(this);
  // The body isn't enabled, so it has no place in the world.
  if (!mover) return {};
  SweepResult result;
  result.world = &world.simulation;
  result.own = mover->part.object.get();
  result.length = std::min(distance, kFarAway);
  const btTransform pose = result.own->getWorldTransform();
  result.way = toBullet(glm::normalize(direction));
  const btCollisionShape* whole = result.own->getCollisionShape();
  const auto sweepOne = [&](const btCollisionShape* shape, const btTransform& from) {
    // The turn stays the same all the way; only the origin moves.
    btTransform to = from;
    to.setOrigin(from.getOrigin() + result.way * result.length);
    world.simulation.convexSweepTest(static_cast<const btConvexShape*>(shape), from, to, result);
  };
  // Bullet sweeps single convex shapes, so a compound goes child by child, and the colliders of a
  // swept body must be convex. They share one result, which therefore ends with the nearest hit of
  // them all.
  if (whole->isCompound()) {
    const auto& all = static_cast<const btCompoundShape&>(*whole);
    for (int i = 0; i < all.getNumChildShapes(); ++i)
      sweepOne(all.getChildShape(i), pose * all.getChildTransform(i));
  } else {
    sweepOne(whole, pose);
  }
  return result.hit;
}

// --- The module

Physics::Physics() : world_(std::make_unique<World>()) {}
// Here and not in the header, because World must be complete for its destruction.
Physics::~Physics() = default;

Physics& Physics::get() {
  Physics* physics = Engine::get().find<Physics>();
  if (!physics) throw carrom::Missing(typeid(Physics));
  return *physics;
}

void Physics::separateLayers(int one, int other) {
  // Set both ways, so the filter needs to look up just one: for 2 and 3, entry 2 gets bit 3 and
  // entry 3 gets bit 2.
  world_->apart.at(static_cast<std::size_t>(one)) |= 1u << other;
  world_->apart.at(static_cast<std::size_t>(other)) |= 1u << one;
}

void Physics::stepPhysics(float seconds) {
  world_->step(seconds, gravity);
  // The list is emptied before the first call, so that calls queued by a receiver go into a new
  // one instead of the one being walked.
  for (const auto& call : std::exchange(world_->calls, {})) World::deliver(call);
}

}  // namespace engine
