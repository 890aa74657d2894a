#pragma once

#include <chrono>
#include <map>
#include <string>
#include <vector>

#include "engine/scene/Engine.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

// The window that the game is drawn into, with an OpenGL 3.3 context that is current on the main thread. The
// mouse is touch 0, fingers follow from 1. Add it first of all modules: it reads the events that `Input` then
// shows, and modules that were added later draw on top of earlier ones.
//
// Each module that draws sets the OpenGL state that it needs, and leaves the window as the target.
class Window : public Module {
 public:
  // Throws std::runtime_error, with the reason, where no window can be opened.
  explicit Window(const std::string& title, int width = 1280, int height = 720);
  ~Window() override;

  void readInput() override;
  void draw() override;       // clears the window
  void frameDone() override;  // shows the frame, then waits until the next one is due

  // Holds the screen's width over its height between these. In a window of another shape the screen is as
  // large as fits, and stands in the middle between black bars.
  void limitShape(float narrowest, float widest);

  bool paced = true;  // false: frames follow each other as fast as the machine can
  // For a game that runs faster than it can be drawn: only a few frames a second are, and those of pictures.
  bool hurried = false;
  bool drawsFrame() const { return drawsFrame_; }  // for the modules that draw
  // How long the last frame took in seconds, waiting included: what `Engine::frame` wants to know.
  float frameLength() const { return frameLength_; }

  // Writes the frame that is being made to a PNG file once it is whole. What fails is logged.
  void savePicture(std::string path) { pictures_.push_back(std::move(path)); }

 private:
  using Clock = std::chrono::steady_clock;
  void take(const SDL_Event& event);
  void fitScreen();
  void moveToMiddle();
  void takePictures();
  void waitForNext();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  float narrowest_ = 0.001f, widest_ = 1000;
  vec2 size_{0}, bars_{0};  // in pixels: the whole window, and what lies left of and below the screen
  unsigned spareFrame_ = 0, spareColours_ = 0;  // hold the screen while it is moved
  vec2 spareSize_{0};
  std::map<std::int64_t, int> fingers_;  // touches by SDL's finger
  bool minimised_ = false, drawsFrame_ = true;
  std::vector<std::string> pictures_;
  Clock::time_point shown_ = Clock::now(), due_ = shown_;
  float frameLength_ = 0;
};

}  // namespace engine
