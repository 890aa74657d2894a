/*
 * Checks the life of objects and components through a log of callbacks. A Teller appends its name
 * and the callback's to one shared text, and its hook can then act from inside that callback, for
 * example destroy an object. take() hands over the text and empties it, so a check covers what
 * happened since the last one. Frames are run by hand, with lengths chosen to hit or miss a
 * physics step.
 */
#include "engine/scene/Object.h"

#include <gtest/gtest.h>

#include "base/Log.h"
#include "engine/scene/Engine.h"

using namespace engine;

namespace {

std::string calls;

struct Teller : Component {
  std::string as;
  std::function<void(Teller&, std::string_view)> also;
  // The hook can't be set yet, so it never hears of "new".
  explicit Teller(std::string name) : as(std::move(name)) { tell("new"); }
  void tell(std::string_view what) {
    calls += as + std::string(what) + " ";
    // Runs after the entry is written, so what it causes follows in the text.
    if (also) also(*this, what);
  }
  void onCreate() override { tell("created"); }
  void onEnable() override { tell("enabled"); }
  void onStart() override { tell("start"); }
  void onPhysicsStep() override { tell("physics"); }
  void onFrame() override { tell("frame"); }
  void onLateFrame() override { tell("late"); }
  void onDisable() override { tell("disabled"); }
  void onDestroy() override { tell("destroyed"); }
};

class ObjectTest : public testing::Test {
 protected:
  // The text outlives the single test, so leftovers would spoil the next one.
  void SetUp() override { calls.clear(); }
  static std::string take() { return std::exchange(calls, {}); }
  Engine engine;
};

}  // namespace

TEST_F(ObjectTest, CallbacksComeInTheOrderOfLife) {
  Object& object = Object::create("a");
  object.add<Teller>("");
  EXPECT_EQ(take(), "new created enabled ");
  engine.frame(0.01f);
  EXPECT_EQ(take(), "start physics frame late ");
  // Half a physics step of 0.01: no physics yet. The next half completes it, which is why physics
  // is back below, while start doesn't come twice.
  engine.frame(0.005f);
  EXPECT_EQ(take(), "frame late ");
  object.setActive(false);
  object.setActive(true);
  engine.frame(0.005f);
  EXPECT_EQ(take(), "disabled enabled physics frame late ");
  object.destroy();
  EXPECT_EQ(take(), "disabled destroyed ");
}

TEST_F(ObjectTest, AnInactiveObjectIsOnlyConstructedUntilItsAncestorsAreActive) {
  Object& top = Object::create("top");
  top.setActive(false);
  Object& object = Object::create("below", top);
  object.add<Teller>("");
  engine.frame(0.01f);
  EXPECT_EQ(take(), "new ");
  EXPECT_TRUE(object.activeSelf());
  EXPECT_FALSE(object.active());
  // Activating the parent brings the creation that was put off. Start is still to come, with a
  // frame.
  top.setActive(true);
  EXPECT_EQ(take(), "created enabled ");
}

TEST_F(ObjectTest, ATemplateIsWholeBeforeItsFirstComponentIsCreated) {
  engine.templates["Panel"] = [](Object& root) {
    // The hook is set and the children are added after the component was constructed. It still
    // counts 2 of them in "created", so that callback waited for the whole template.
    root.add<Teller>("").also = [](Teller& teller, std::string_view what) {
      if (what == "created") calls += std::to_string(teller.object().childCount());
    };
    Object::create("one", root);
    Object::create("two", root);
  };
  EXPECT_EQ(instantiate("Panel").name, "Panel(Clone)");
  EXPECT_EQ(take(), "new created 2enabled ");
  EXPECT_THROW(instantiate("Pannel"), std::out_of_range);
}

TEST_F(ObjectTest, ReferencesHoldThroughDisabledAndThenReadAsNone) {
  Object& top = Object::create("top");
  const Ref<Object> object = Object::create("below", top);
  const Ref<Teller> teller = object->add<Teller>("");
  bool held = false;
  teller->also = [&](Teller&, std::string_view what) {
    // While "disabled" runs, both references still hold, though the parent no longer counts the
    // object among its children.
    if (what == "disabled") held = object && teller && top.childCount() == 0;
  };
  object->destroy();
  EXPECT_TRUE(held);
  EXPECT_FALSE(object);
  EXPECT_THROW(teller->tell(""), carrom::Missing);
  EXPECT_THROW(object->setActive(true), carrom::Missing);
}

TEST_F(ObjectTest, WhatAParentDestroysWhileItIsDisabledIsDisabledFirst) {
  Object& top = Object::create("top");
  Object& below = Object::create("below", top);
  below.add<Teller>("below:");
  top.add<Teller>("top:").also = [&](Teller&, std::string_view what) {
    // The parent is in the middle of being disabled, and its child hasn't been told yet.
    // Destroying it must still send "disabled" first, and just once.
    if (what == "disabled") below.destroy();
  };
  take();
  top.setActive(false);
  EXPECT_EQ(take(), "top:disabled below:disabled below:destroyed ");
}

TEST_F(ObjectTest, AComponentMayDestroyItsObjectInItsOwnCallbackAndTheCallFinishes) {
  Object& object = Object::create("a");
  object.add<Teller>("").also = [](Teller& teller, std::string_view what) {
    if (what != "frame") return;
    teller.object().destroy();
    // Reads a member after the destruction, so the component has to stay in memory until its
    // callback returns. The late callback no longer comes.
    calls += teller.as + "finished ";
  };
  engine.frame(0);
  EXPECT_EQ(take(), "new created enabled start frame disabled destroyed finished ");
  engine.frame(0);
  EXPECT_EQ(take(), "");
}

TEST_F(ObjectTest, AFailingCallbackIsLoggedAndStopsNoOther) {
  std::string logged;
  carrom::setLog([&](const std::string& line) { logged += line; });
  Object& object = Object::create("board");
  object.add<Teller>("a").also = [](Teller&, std::string_view what) {
    // Using an empty reference throws inside the callback.
    if (what == "frame") Ref<Object>()->setActive(false);
  };
  object.add<Teller>("b");
  engine.frame(0);
  // The log function refers to a local string, so it is taken out before that string goes.
  carrom::setLog({});
  EXPECT_NE(take().find("bframe"), std::string::npos);
  EXPECT_NE(logged.find("board: "), std::string::npos);
  EXPECT_NE(logged.find("Teller::onFrame failed: there is no engine::Object"), std::string::npos);
}

TEST_F(ObjectTest, AnotherParentKeepsTheWorldPoseOrTheLocalOne) {
  Object& top = Object::create("top");
  top.setPosition({10, 0, 0});
  top.setAngles({0, 90, 0});
  top.setLocalScale(2);
  Object& object = Object::create("a");
  object.setPosition({1, 2, 3});
  // The world scale stays 1 under a parent of scale 2, so the local one becomes a half.
  object.setParent(top);
  EXPECT_LT(glm::distance(object.position(), vec3(1, 2, 3)), 1e-4f);
  EXPECT_LT(glm::distance(object.scale(), vec3(1)), 1e-5f);
  object.setParent({});
  // The local values are kept now: (1, 2, 3) doubles to (2, 4, 6), turns to (6, 4, -2) and moves
  // by 10 in x.
  object.setParent(top, false);
  EXPECT_LT(glm::distance(object.position(), vec3(16, 4, -2)), 1e-4f);  // z leads to x
  // An object can't go below its own child, as that would close a circle.
  EXPECT_THROW(top.setParent(object), std::invalid_argument);
}

TEST_F(ObjectTest, AScenesObjectsWakeTogetherWhenTheOldOnesAreGone) {
  Object::create("old").add<Teller>("old-");
  Object& kept = Object::create("kept");
  kept.surviveSceneLoads();
  engine.scenes = {
      {"main",
       {[] { Object::create("a").add<Teller>("a-"); }, [] { Object::create("b").add<Teller>("b-"); }}}};
  take();
  // Each frame runs one of the two steps after its late callbacks, so progress is 1 / 2 after the
  // first. The new objects are merely constructed until the last step is done and the old ones are
  // destroyed; then they are created and enabled in order.
  const auto load = loadScene(0);
  engine.frame(0);
  EXPECT_EQ(load->progress, 0.5f);
  engine.frame(0);
  EXPECT_TRUE(load->done);
  EXPECT_EQ(take(),
            "old-start old-frame old-late a-new old-frame old-late b-new old-disabled old-destroyed "
            "a-created a-enabled b-created b-enabled ");
  EXPECT_TRUE(kept.exists());
  EXPECT_FALSE(findObject("old"));
  EXPECT_EQ(currentScene(), "main");
}
