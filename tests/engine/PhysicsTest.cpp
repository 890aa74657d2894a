/*
 * Moves spheres and boxes in counted steps and compares positions, velocities and touches with
 * numbers worked out by hand. The fixture switches gravity off, so things move as a test tells
 * them to. Its balls carry a Feeler that writes down their touches, and felt() takes that text,
 * leaving it empty for the next check. Sweeps and rays are mostly asked without a step after a
 * change, so they must see the scene as it stands.
 */
#include "engine/physics/Physics.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Writes down what its object touches: "+" begins, "-" ends, "=" stays.
struct Feeler : Component {
  std::string felt;
  // Runs inside the callback, after the entry is written, so a test can act in the middle of a
  // step.
  std::function<void()> also;
  void tell(const char* sign, const Object& other) {
    felt += sign + other.name + " ";
    if (also) also();
  }
  void onTriggerEnter(Collider& other) override { tell("+", other.object()); }
  void onTriggerStay(Collider& other) override { tell("=", other.object()); }
  void onTriggerExit(Collider& other) override { tell("-", other.object()); }
  void onContactBegin(const Contact& contact) override { tell("+", contact.object); }
  void onContactEnd(const Contact& contact) override {
    tell("-", contact.object);
    last = contact.velocity;
  }
  vec3 last;
  std::string take() { return std::exchange(felt, {}); }
};

enum class Kind { kFixed, kKinematic, kDynamic };

class PhysicsTest : public testing::Test {
 protected:
  // The engine is declared before the reference to its physics, because members are set up in that
  // order.
  PhysicsTest() : physics(engine.add<Physics>()) { physics.gravity = vec3(0); }

  static Object& ball(const std::string& name, vec3 position, Kind kind = Kind::kDynamic, float radius = 1) {
    Object& object = Object::create(name);
    object.setPosition(position);
    object.add<Feeler>();
    auto& collider = object.add<SphereCollider>(radius);
    // Without friction and with full bounce, a head-on hit between equal balls hands the whole
    // velocity over, which keeps the results easy to work out.
    collider.friction = 0;
    collider.bounce = 1;
    // A fixed ball is a collider without a Body, so bodyOf() is not for these.
    if (kind != Kind::kFixed) object.add<Body>().setKinematic(kind == Kind::kKinematic);
    return object;
  }
  static Body& bodyOf(Object& object) { return *object.get<Body>(); }
  static std::string felt(Object& object) { return object.get<Feeler>()->take(); }
  void step(int count = 1) {
    // A frame as long as a physics step makes exactly one step.
    for (int i = 0; i < count; ++i) engine.frame(kPhysicsStep);
  }

  Engine engine;
  Physics& physics;
};

}  // namespace

TEST_F(PhysicsTest, AForceActsForOneStep) {
  Object& object = ball("ball", {});
  Body& body = bodyOf(object);
  body.mass = 4;
  body.drag = 2;
  body.addForce({800, 0, 0});
  step();
  // 800 * 0.01 / 4 adds 2, and the drag of 2 leaves 1 - 2 * 0.01 of it: 1.96.
  EXPECT_NEAR(body.velocity.x, 800 * 0.01f / 4 * 0.98f, 1e-4f);
  const float x = object.position().x;
  step();
  // The force is used up, so just the drag acts again. The ball then moves by the new velocity,
  // not by the one before the step.
  EXPECT_NEAR(body.velocity.x, 2 * 0.98f * 0.98f, 1e-4f);
  EXPECT_NEAR(object.position().x - x, 2 * 0.98f * 0.01f, 1e-5f);
}

TEST_F(PhysicsTest, OnlyDynamicBodiesFallAndPlacedOnesStayUnpushed) {
  physics.gravity = {0, -10, 0};
  Object& falling = ball("falling", {0, 0, 0});
  Object& floating = ball("floating", {5, 0, 0});
  Object& held = ball("held", {10, 0, 0}, Kind::kKinematic);
  Object& frozen = ball("frozen", {15, 0, 0});
  bodyOf(floating).gravity = false;
  bodyOf(frozen).constraints = kFreezePositionY;
  bodyOf(held).addForce({100, 0, 0});
  bodyOf(frozen).addForce({100, 100, 0});
  step(10);
  // Ten steps are 0.1 seconds, and 10 * 0.1 gives 1.
  EXPECT_NEAR(bodyOf(falling).velocity.y, -1, 0.01f);
  EXPECT_EQ(floating.position(), vec3(5, 0, 0));
  EXPECT_EQ(held.position(), vec3(10, 0, 0));
  EXPECT_EQ(frozen.position().y, 0);
  EXPECT_GT(frozen.position().x, 15);

  falling.setPosition({0, 7, 0});
  falling.setActive(false);
  falling.setActive(true);
  // Switching the object off and on drops its velocity. The one step that follows lets it fall by
  // just 0.001, so it stays near the height where it was placed.
  EXPECT_EQ(bodyOf(falling).speed(), 0);
  step();
  EXPECT_NEAR(falling.position().y, 7, 0.01f);
}

TEST_F(PhysicsTest, TriggersSeeAllKindsOfBodies) {
  for (const Kind mover : {Kind::kKinematic, Kind::kDynamic})
    for (const Kind other : {Kind::kFixed, Kind::kKinematic, Kind::kDynamic})
      for (const bool bothTriggers : {false, true}) {
        // The radii add up to 2, so the balls are apart at a distance of 5 and overlap at 1.5 on
        // either side. That gives one step each for begin, stay and end.
        Object& a = ball("a", {-5, 0, 0}, mover);
        Object& b = ball("b", {0, 0, 0}, other);
        a.get<Collider>()->trigger = true;
        b.get<Collider>()->trigger = bothTriggers;
        step();
        EXPECT_EQ(felt(a) + felt(b), "");
        a.setPosition({-1.5f, 0, 0});
        step();
        a.setPosition({1.5f, 0, 0});
        step();
        a.setPosition({5, 0, 0});
        step();
        EXPECT_EQ(felt(a), "+b =b -b ") << static_cast<int>(mover) << static_cast<int>(other);
        EXPECT_EQ(felt(b), "+a =a -a ") << static_cast<int>(mover) << static_cast<int>(other);
        // Both go before the next round, or its balls would start inside these.
        a.destroy();
        b.destroy();
      }
}

TEST_F(PhysicsTest, ATouchWithinOneStepBeginsAndEnds) {
  Object& striker = ball("striker", {-2.5f, 0, 0});
  Object& piece = ball("piece", {0, 0, 0});
  // 300 * 0.01 is 3 units in a step, and the gap is 2.5 - 2 = 0.5. The balls meet and part within
  // the step, and both ends of the touch must still be told.
  bodyOf(striker).velocity = {300, 0, 0};
  step();
  EXPECT_EQ(felt(striker), "+piece -piece ");
  EXPECT_EQ(felt(piece), "+striker -striker ");
  EXPECT_NEAR(bodyOf(striker).velocity.x, 0, 1);
  EXPECT_NEAR(bodyOf(piece).velocity.x, 300, 1);
  // The striker has stopped by now, but the contact still carries the speed of the hit.
  EXPECT_NEAR(striker.get<Feeler>()->last.x, 300, 1);
}

TEST_F(PhysicsTest, KinematicBodiesTouchWithoutAWordAndWhatIsSwitchedEndsItsTouches) {
  Object& a = ball("a", {0, 0, 0}, Kind::kKinematic);
  Object& b = ball("b", {2, 0, 0}, Kind::kKinematic);
  step(2);
  // The touch began while both were kinematic and nobody was told. Making them dynamic doesn't
  // report it afterwards.
  bodyOf(a).setKinematic(false);
  bodyOf(b).setKinematic(false);
  step(2);
  EXPECT_EQ(felt(a) + felt(b), "");
  // As a trigger the collider starts anew, so the overlap that was there already counts as an
  // entry.
  a.get<Collider>()->trigger = true;
  step();
  EXPECT_EQ(felt(a), "+b ");
  // Being switched off ends the touch without an exit for the other side.
  b.setActive(false);
  step();
  EXPECT_EQ(felt(a), "");
}

TEST_F(PhysicsTest, BodiesFeelForTheirChildrenAndMayEndInACall) {
  const Ref<Object> piece = ball("piece", {0, 0, 0});
  // The halo has neither Body nor Feeler of its own; its touches go to the body above it.
  Object& halo = Object::create("halo", piece);
  halo.add<SphereCollider>(3.f).trigger = true;
  std::string felt;
  piece->get<Feeler>()->also = [&] {
    // Copied before the destruction, because the Feeler's text goes with the object.
    felt = piece->get<Feeler>()->felt;
    piece->destroy();
  };
  ball("striker", {-10, 0, 0}, Kind::kKinematic);
  step();
  bodyOf(*piece).velocity = {-100, 0, 0};
  // The halo reaches the striker when the centres are 3 + 1 = 4 apart, after 6 of the 10 units at
  // 1 a step. The piece's own sphere would need 8 steps, so this touch is the halo's.
  step(7);
  EXPECT_FALSE(piece);
  EXPECT_EQ(felt, "+striker ");
}

TEST_F(PhysicsTest, ASweepFindsTheFirstSolidThingAsTheSceneIsNow) {
  Object& mover = ball("mover", {0, 0, 0}, Kind::kKinematic);
  Object& twin = ball("twin", {0.1f, 0, 0}, Kind::kKinematic);  // overlaps it
  Object& ghost = ball("ghost", {5, 0, 0}, Kind::kKinematic);
  Object& wall = ball("wall", {20, 0, 0}, Kind::kFixed);
  Object& piece = ball("piece", {0, 0, 30});
  ghost.get<Collider>()->trigger = true;
  piece.tag = "queen";
  Object::create("floor").add<MeshCollider>(std::vector<vec3>{// on which the mover lies
                                                              {-40, -1, -40},
                                                              {-40, -1, 40},
                                                              {5, -1, 0},
                                                              {5, -1, 0},
                                                              {-40, -1, 40},
                                                              {40, -1, 40}});
  const auto first = [&] {
    const Hit hit = bodyOf(mover).sweep({1, 0, 0});
    return hit ? hit.object->name : "";
  };
  // The twin overlaps the mover from the start, the ghost is a trigger, the floor is merely slid
  // along and the piece is far off in z. None of them stops the sweep.
  EXPECT_EQ(first(), "wall");
  piece.setPosition({10, 1, 0});
  // The longer direction doesn't change the distance. The centres are 2 apart at the touch and 1
  // of that is height, so the mover stops sqrt(3) short of 10, at about 8.27. This is also why the
  // limit of 8 below finds nothing.
  const Hit hit = bodyOf(mover).sweep({2, 0, 0});
  EXPECT_EQ(hit.tag, "queen");
  EXPECT_NEAR(hit.distance, 10 - std::sqrt(3.f), 0.01f);
  // Halfway between the two centres, as the radii are equal. The normal points from the piece to
  // the mover.
  EXPECT_NEAR(glm::distance(hit.point, {10 - std::sqrt(0.75f), 0.5f, 0}), 0, 0.01f);
  EXPECT_NEAR(glm::distance(hit.normal, {-std::sqrt(0.75f), -0.5f, 0}), 0, 0.01f);
  EXPECT_FALSE(bodyOf(mover).sweep({1, 0, 0}, 8));

  piece.get<Collider>()->setEnabled(false);
  EXPECT_EQ(first(), "wall");
  ghost.get<Collider>()->trigger = false;
  EXPECT_EQ(first(), "ghost");
  ghost.setActive(false);
  wall.destroy();
  EXPECT_EQ(first(), "");
  twin.setPosition({2, 0, 0});  // touches it
  // A thing that is touched already counts when the sweep leads into it, but not when it leads
  // past it, as upwards below.
  EXPECT_EQ(first(), "twin");
  EXPECT_FALSE(bodyOf(mover).sweep({0, 1, 0}));
}

TEST_F(PhysicsTest, RaysTakeLayersAndTriggersOnRequest) {
  Object& trigger = ball("trigger", {0, 10, 0}, Kind::kFixed);
  trigger.get<Collider>()->trigger = true;
  Object& piece = ball("piece", {0, 5, 0});
  piece.layer = 12;
  Object& floor = Object::create("floor");
  floor.add<BoxCollider>(vec3(100, 2, 100));
  const auto down = [](int layers, bool triggers) {
    return castRay({0, 400, 0}, {0, -1, 0}, kAnyDistance, layers, triggers).object->name;
  };
  EXPECT_EQ(down(kAllLayers, true), "trigger");
  EXPECT_EQ(down(kAllLayers, false), "piece");
  // The mask has a bit for each layer, so this takes all but layer 12, the piece's.
  EXPECT_EQ(down(~(1 << 12), false), "floor");
  const Hit hit = testLine({3, 5, 0}, {3, 0, 0});
  // The floor is 2 high around 0, so its top is at 1: 5 - 1 = 4. The line that ends at 1.5 stays
  // above it.
  EXPECT_NEAR(hit.distance, 4, 0.001f);
  EXPECT_NEAR(glm::distance(hit.normal, {0, 1, 0}), 0, 0.001f);
  EXPECT_FALSE(testLine({3, 5, 0}, {3, 1.5f, 0}));
}

TEST_F(PhysicsTest, CollidersFollowTheScaleAndPoseAboveThem) {
  Object& model = Object::create("model");
  model.setLocalScale(200);
  model.setLocalAngles({0, 90, 0});
  Object& wall = Object::create("wall", model);
  wall.setLocalPosition({0.05f, 0, 0});  // at z = -10
  wall.add<BoxCollider>(vec3(0.01f)).center = {0.005f, 0, 0};
  // The turn leads local x to -z. The centre of the box is at (0.05 + 0.005) * 200 = 11 and its
  // side is 2, so it reaches from -12 to -10. The ray starts at -30 and meets it after 18.
  EXPECT_NEAR(castRay({0, 0, -30}, {0, 0, 1}).distance, 18, 0.001f);

  Object& piece = Object::create("piece", model);
  piece.setLocalPosition({-0.05f, 0, 0});
  piece.add<CapsuleCollider>(0.01f, 0.03f);
  Body& body = piece.add<Body>();
  // The height of 0.03 becomes 6, so the capsule's top is at 3.
  EXPECT_NEAR(castRay({0, 30, 10}, {0, -1, 0}).distance, 27, 0.001f);
  body.velocity = {0, 0, 50};
  step(10);
  // 50 * 0.1 moves it from z = 10 to 15 in the world, and -15 / 200 is the local x. The step has
  // to write the pose back through the parent without touching the scale.
  EXPECT_NEAR(piece.localPosition().x, -0.075f, 1e-4f);
  EXPECT_NEAR(piece.localScale().x, 1, 1e-5f);
  model.setLocalScale(100);
  // The halved scale also halves the distance, 15 to 7.5, and the top, 3 to 1.5. The collider must
  // follow without a step.
  EXPECT_NEAR(castRay({0, 30, 7.5f}, {0, -1, 0}).distance, 28.5f, 0.001f);
}

TEST_F(PhysicsTest, AContinuousBodyPassesThroughNothing) {
  Object::create("pane").add<BoxCollider>(vec3(0.1f, 100, 100));
  Object& flying = ball("flying", {-30, 0, 0}, Kind::kDynamic, 0.2f);
  bodyOf(flying).continuous = true;
  // 90 units a step against a pane 0.1 thick: checking just the end of each step would miss it.
  bodyOf(flying).velocity = {9000, 0, 0};
  step(3);
  EXPECT_LT(flying.position().x, 0);
}

TEST_F(PhysicsTest, SeparateLayersPassThroughEachOther) {
  Object& a = ball("a", {0, 0, 0});
  Object& b = ball("b", {0, 0, 2.5f}, Kind::kFixed);
  b.layer = 13;
  physics.separateLayers(0, 13);
  bodyOf(a).velocity = {0, 0, 100};
  step(10);
  EXPECT_EQ(felt(a), "");
  // With full bounce a touch would have thrown the ball back at b. It covers the whole 100 * 0.1
  // instead.
  EXPECT_NEAR(a.position().z, 10, 0.001f);
}
