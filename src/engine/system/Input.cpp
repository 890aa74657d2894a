/*
 * Turns input events into a steady picture for one frame. Events are gathered as they come;
 * `readInput` moves them into the state that the free functions show, and `frameDone` removes
 * finished touches after the frame has seen them. Changes that would hide a touch's beginning, or
 * reuse its id too early, are kept in order for a later frame.
 */
#include "engine/system/Input.h"

#include <algorithm>

namespace engine {
namespace {

Input& input() {
  // Stands in while there is no engine or no Input in it, so that the questions below get an
  // answer without touches.
  static Input none;
  Input* found = Engine::exists() ? Engine::get().find<Input>() : nullptr;
  return found ? *found : none;
}

}  // namespace

void Input::press(int id, vec2 position) { changes_.push_back({id, Touch::Phase::kBegan, position}); }
void Input::drag(int id, vec2 position) { changes_.push_back({id, Touch::Phase::kMoved, position}); }
void Input::release(int id, vec2 position) { changes_.push_back({id, Touch::Phase::kEnded, position}); }
void Input::cancel(int id) { changes_.push_back({id, Touch::Phase::kCancelled, {}}); }
void Input::turnWheel(vec2 position, vec2 steps) {
  wheelPosition_ = position;
  wheelComing_ += steps;
}
void Input::pressBack() { backComing_ = true; }
void Input::type(std::string text) { textComing_ += text; }

void Input::readInput() {
  wheel_ = std::exchange(wheelComing_, vec2(0));
  back_ = std::exchange(backComing_, false);
  text_ = std::exchange(textComing_, {});
  for (Touch& touch : touches_) {
    touch.phase = Touch::Phase::kStationary;
    touch.movement = {};
  }
  // A press, drag and release of one id in the same frame show as kBegan now; the other two wait,
  // and the next frame applies both and shows kEnded. Once one change of an id waits, its later
  // ones must too, or they would overtake it.
  std::deque<Change> later;
  for (const Change& change : std::exchange(changes_, {})) {
    const auto touch = std::find_if(touches_.begin(), touches_.end(),
                                    [&](const Touch& known) { return known.id == change.id; });
    const bool waits =
        std::any_of(later.begin(), later.end(), [&](const Change& c) { return c.id == change.id; });
    if (change.phase == Touch::Phase::kBegan) {
      const auto isHeld = [&](const Touch& other) { return other.id != change.id && !other.over(); };
      // This press is dropped for good; drags and a release of its id then find no touch and have
      // no effect.
      if (!multiTouch && std::any_of(touches_.begin(), touches_.end(), isHeld)) continue;
      if (touch == touches_.end() && !waits)
        touches_.push_back({change.id, change.phase, change.position, {}});
      else
        later.push_back(change);
    } else if (waits || (touch != touches_.end() && touch->phase == Touch::Phase::kBegan)) {
      later.push_back(change);
    } else if (touch != touches_.end() && !touch->over()) {
      if (change.phase != Touch::Phase::kCancelled) {
        // Adds up over several drags in a frame. A cancellation carries no position, so the touch
        // keeps its last one.
        touch->movement += change.position - touch->position;
        touch->position = change.position;
      }
      touch->phase = change.phase;
    }
  }
  changes_ = std::move(later);
}

void Input::frameDone() {
  // Without this, the next `readInput` would set a finished touch back to kStationary.
  std::erase_if(touches_, [](const Touch& touch) { return touch.over(); });
}

const std::vector<Touch>& touches() { return input().touches_; }
vec2 wheelSteps() { return input().wheel_; }
vec2 wheelPosition() { return input().wheelPosition_; }
bool backPressed() { return input().back_; }
std::string typedText() { return input().text_; }

namespace {
// The first touch in the list is the one that began earliest among those still there.
bool pointerIs(auto test) { return !touches().empty() && test(touches().front()); }
}  // namespace

bool pointerDown() {
  return pointerIs([](const Touch& touch) { return touch.phase == Touch::Phase::kBegan; });
}
bool pointerHeld() {
  return pointerIs([](const Touch& touch) { return !touch.over(); });
}
bool pointerUp() {
  return pointerIs([](const Touch& touch) { return touch.over(); });
}
vec2 pointerPosition() {
  // Keeps the last position seen by a call, for the time when there is no touch.
  static vec2 last;
  if (!touches().empty()) last = touches().front().position;
  return last;
}

}  // namespace engine
