#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/scene/Engine.h"

namespace engine {

// A finger on the screen. Positions are in pixels from the lower left corner of the window.
struct Touch {
  enum class Phase { kBegan, kMoved, kStationary, kEnded, kCancelled };
  int id = 0;
  Phase phase = Phase::kBegan;
  vec2 position;
  vec2 movement;  // since the last frame
  bool over() const { return phase == Phase::kEnded || phase == Phase::kCancelled; }
};

// What the player's fingers and keys did since the last frame. The window, a script or a test reports it here
// at any time; a frame shows at most one change of phase of a finger, so a quick tap is seen as began, then
// ended.
class Input : public Module {
 public:
  bool multiTouch = true;  // false: a finger that comes down while another one is held isn't seen

  void press(int id, vec2 position);
  void drag(int id, vec2 position);
  void release(int id, vec2 position);
  void cancel(int id);
  void turnWheel(vec2 position, vec2 steps);  // up and to the right
  void pressBack();                           // the back key
  void type(std::string text);  // typed text for the input that has the focus; "\b" erases, "\n" ends

  void readInput() override;
  void frameDone() override;

 private:
  friend const std::vector<Touch>& touches();
  friend vec2 wheelSteps();
  friend vec2 wheelPosition();
  friend bool backPressed();
  friend std::string typedText();
  struct Change {
    int id;
    Touch::Phase phase;
    vec2 position;
  };
  std::deque<Change> changes_;
  std::vector<Touch> touches_;
  vec2 wheelComing_{0, 0}, wheel_{0, 0}, wheelPosition_{0, 0};
  bool backComing_ = false, back_ = false;
  std::string textComing_, text_;
};

const std::vector<Touch>& touches();
vec2 wheelSteps();     // how far the mouse wheel was turned in this frame
vec2 wheelPosition();  // and where the mouse was
bool backPressed();    // in this frame
std::string typedText();

// The first touch as a pointer with one button.
bool pointerDown();  // pressed in this frame
bool pointerHeld();
bool pointerUp();  // released in this frame
vec2 pointerPosition();

}  // namespace engine
