/*
 * Feeds presses, drags and releases between frames and checks what a component sees. The Watcher
 * adds to its text in each frame: a letter for the phase and the movement in x per touch, then the
 * state of the pointer.
 */
#include "engine/system/Input.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Watcher : Component {
  std::string seen;
  void onFrame() override {
    for (const Touch& touch : touches())
      seen += "bmsec"[static_cast<int>(touch.phase)] + std::to_string(int(touch.movement.x));
    seen += pointerDown() ? "v " : pointerHeld() ? "- " : pointerUp() ? "^ " : ". ";
  }
};

}  // namespace

TEST(Input, WithoutMultiTouchASecondFingerIsNeverSeen) {
  Engine engine;
  Input& input = engine.add<Input>();
  input.multiTouch = false;
  Watcher& watcher = Object::create("a").add<Watcher>();
  input.press(0, {10, 10});
  input.press(1, {90, 90});
  engine.frame(0);
  // The second finger is still down, but it doesn't take the place of the first one.
  input.release(0, {10, 10});
  input.drag(1, {95, 90});
  for (int i = 0; i < 2; ++i) engine.frame(0);
  input.release(1, {95, 90});
  input.press(2, {50, 50});
  engine.frame(0);
  EXPECT_EQ(watcher.seen, "b0v e0^ . b0v ");
}

TEST(Input, AQuickTapIsSeenAsBeganThenEnded) {
  Engine engine;
  Input& input = engine.add<Input>();
  Watcher& watcher = Object::create("a").add<Watcher>();
  input.press(0, {10, 10});
  input.drag(0, {12, 10});
  input.release(0, {15, 10});
  input.press(0, {50, 50});
  // Began and ended need a frame each, so the first tap takes two and the second press waits for
  // the third. Drag and release are joined: 15 - 10 gives e5.
  for (int i = 0; i < 4; ++i) engine.frame(0);
  input.cancel(0);
  for (int i = 0; i < 2; ++i) engine.frame(0);
  EXPECT_EQ(watcher.seen, "b0v e5^ b0v s0- c0^ . ");
}
