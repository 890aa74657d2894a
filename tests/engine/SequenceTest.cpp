/*
 * Pins down when a Sequence runs, waits and ends, by letting coroutines and the frame callback
 * write into one shared string. A stroke marks the script's step in a frame, and "end" the moment
 * a sequence's locals are destroyed, whether it finished or was stopped. Time passes only when a
 * test calls engine.frame, so the expected texts give the exact order.
 */
#include "engine/scene/Sequence.h"

#include <gtest/gtest.h>

#include "engine/scene/Engine.h"

using namespace engine;

namespace {

struct Script : Component {
  std::string calls;
  struct Guard {
    std::string& calls;
    ~Guard() { calls += "end "; }
  };

  // The name is taken by value, so the coroutine holds its own copy; a reference to the caller's
  // temporary would dangle after the first wait.
  Sequence count(std::string name, int frames) {
    const Guard guard{calls};
    for (int i = 0; i < frames; ++i) {
      calls += name + std::to_string(i) + " ";
      co_await nextFrame();
    }
  }
  Sequence outer() {
    co_await count("in", 1);
    calls += "out ";
    try {
      co_await failing();
    } catch (const std::runtime_error&) {
      calls += "caught ";
    }
  }
  Sequence failing() {
    co_await nextFrame();
    throw std::runtime_error("no");
  }
  Sequence hideItself() {
    const Guard guard{calls};
    // This doesn't cut off the code that is running. The sequence is ended at its next wait, so
    // the last line isn't reached.
    object().setActive(false);
    calls += "hidden ";
    co_await nextFrame();
    calls += "never ";
  }
  Sequence waits() {
    co_await seconds(0.05f);
    calls += "scaled ";
    co_await realSeconds(0.02f);
    calls += "real ";
    co_await until([this] { return calls.ends_with("go "); });
    calls += "went ";
    co_await frameEnd();
    calls += "end1 ";
    co_await frameEnd();
    calls += "end2 ";
  }
  void onFrame() override { calls += "| "; }
};

class SequenceTest : public testing::Test {
 protected:
  Engine engine;
  Script& script = Object::create("a").add<Script>();
};

}  // namespace

TEST_F(SequenceTest, RunsAtOnceThenOnceAFrameInStartingOrder) {
  script.start(script.count("a", 2));
  const SequenceHandle second = script.start(script.count("b", 3));
  EXPECT_EQ(script.calls, "a0 b0 ");
  engine.frame(0);
  EXPECT_EQ(script.calls, "a0 b0 | a1 b1 ");
  engine.frame(0);
  EXPECT_EQ(script.calls, "a0 b0 | a1 b1 | end b2 ");
  EXPECT_TRUE(second.running());
  script.object().destroy();
  EXPECT_FALSE(second.running());
  EXPECT_EQ(script.calls, "a0 b0 | a1 b1 | end b2 end ");
}

TEST_F(SequenceTest, OneThatHidesItsObjectRunsOnToItsNextWait) {
  script.start(script.hideItself());
  engine.frame(0);
  EXPECT_EQ(script.calls, "hidden end ");
}

TEST_F(SequenceTest, EndsWithAnObjectThatItsParentDestroysOnBeingHidden) {
  struct Parent : Component {
    // The child goes away while its parent is still being hidden, and the handle is asked after
    // the script itself is gone.
    void onDisable() override { object().child(0)->destroy(); }
  };
  Object& parent = Object::create("parent");
  parent.add<Parent>();
  Script& below = Object::create("child", parent).add<Script>();
  SequenceHandle counting = below.start(below.count("a", 9));
  parent.setActive(false);
  EXPECT_FALSE(counting.running());
}

TEST_F(SequenceTest, WaitsForAnotherOneAndGetsItsFailure) {
  script.start(script.outer());
  engine.frame(0);
  EXPECT_EQ(script.calls, "in0 | end out ");
  engine.frame(0);
  // failing() throws a frame after it was started, and the exception comes out of the co_await in
  // outer(), where it can be caught.
  EXPECT_EQ(script.calls, "in0 | end out | caught ");
}

TEST_F(SequenceTest, StopsByKind) {
  script.start(script.count("a", 5), "a");
  script.start(script.count("b", 5), "b");
  script.stopSequences("a");
  engine.frame(0);
  EXPECT_EQ(script.calls, "a0 b0 end | b1 ");
}

TEST_F(SequenceTest, WaitsFollowTheirClock) {
  script.start(script.waits());
  setTimeScale(0);
  for (int i = 0; i < 10; ++i) engine.frame(0.01f);
  EXPECT_EQ(script.calls.find("scaled"), std::string::npos);
  setTimeScale(0.5f);
  // At half speed a frame counts for 0.005 s, so 0.05 s take ten frames; the eleventh leaves room
  // for rounding.
  for (int i = 0; i < 11; ++i) engine.frame(0.01f);
  setTimeScale(0);
  // With the scaled clock stopped again the real one goes on: 0.02 s are two frames, hence the two
  // strokes in the text.
  for (int i = 0; i < 3; ++i) engine.frame(0.01f);
  EXPECT_NE(script.calls.find("scaled | | real "), std::string::npos) << script.calls;
  script.calls = "go ";
  engine.frame(0.01f);
  EXPECT_EQ(script.calls, "go | ");  // a frame's step comes first
  script.calls = "go ";
  // A disabled script gets no onFrame, so the text still ends as the condition wants it. Its
  // sequences go on all the same.
  script.setEnabled(false);
  engine.frame(0.01f);
  EXPECT_EQ(script.calls, "go went end1 ");
  engine.frame(0.01f);
  // Two frameEnd() waits in a row need the ends of two frames, not one.
  EXPECT_EQ(script.calls, "go went end1 end2 ");
}
