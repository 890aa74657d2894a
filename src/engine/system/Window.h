#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/drawing/Changes.h"
#include "engine/scene/Engine.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

// The window that the game is drawn into, with an OpenGL 3.3 context that is current on the main thread. The
// mouse is touch 0, fingers follow from 1. Add it first of all modules: it reads the events that `Input` then
// shows, and modules that were added later draw on top of earlier ones.
//
// It keeps the picture from frame to frame. Modules hand it layers, which say what they would draw and where;
// only the areas in which that has changed are drawn again, and a frame without any costs the renderer
// nothing.
class Window : public Module {
 public:
  enum class Place { kMiddle, kLeft, kRight };  // of the screen
  // Without a size it is as large as suits the screen. Throws std::runtime_error, with the reason, where no
  // window can be opened.
  explicit Window(const std::string& title, int width = 0, int height = 0, Place place = Place::kMiddle);
  ~Window() override;

  void readInput() override;
  void draw() override;       // brings the picture up to date
  void frameDone() override;  // shows the frame, then waits until the next one is due

  // Holds the screen's width over its height between these. In a window of another shape the screen is as
  // large as fits, and stands in the middle between black bars.
  void limitShape(float narrowest, float widest);

  // At the target rate, but never below 60 frames a second: what goes by slower steps is shown between them.
  bool paced = true;  // false: frames follow each other as fast as the machine can
  // For a game that runs faster than it can be drawn: only a few frames a second are, and those of pictures.
  bool hurried = false;
  bool thrifty = true;                              // false: all of each frame is drawn, changed or not
  int drawnPixels() const { return drawnPixels_; }  // in the last frame

  // For the modules that draw.
  struct Layer {
    std::vector<Mark> marks;
    // Draws into the bound frame buffer, inside these areas only. Sets the OpenGL state that it needs.
    std::function<void(const std::vector<Area>&)> draw;
    bool hidesAll = false;  // nothing of the layers below shines through
  };
  bool drawsFrame() const { return dueForDrawing_ || !pictures_.empty(); }
  void addBelow(Layer layer);                                                   // for this frame
  bool covered() const { return !layers_.empty() && layers_.back().hidesAll; }  // by those added so far

  // How long the last frame took in seconds, waiting included: what `Engine::frame` wants to know.
  float frameLength() const { return frameLength_; }

  // Writes the frame that is being made to a PNG file once it is whole. What fails is logged.
  void savePicture(std::string path) { pictures_.push_back(std::move(path)); }

 private:
  using Clock = std::chrono::steady_clock;
  void take(const SDL_Event& event);
  void fitScreen();
  void bindPicture();
  void show();
  void takePictures();
  void waitForNext();

  SDL_Window* window_ = nullptr;
  void* context_ = nullptr;
  float narrowest_ = 0.001f, widest_ = 1000;
  vec2 size_{0}, bars_{0};  // in pixels: the whole window, and what lies left of and below the screen
  unsigned frame_ = 0, colours_ = 0, depths_ = 0;  // hold the picture
  glm::ivec2 pictureSize_{0};
  std::vector<Layer> layers_;  // from the top down
  Changes changes_;
  int drawnPixels_ = 0;
  std::map<std::int64_t, int> fingers_;  // touches by SDL's finger
  bool minimised_ = false, dueForDrawing_ = true, drawn_ = false;
  bool upToDate_ = false;  // the window shows the picture
  std::vector<std::string> pictures_;
  Clock::time_point shown_ = Clock::now(), due_ = shown_;
  float frameLength_ = 0;
};

}  // namespace engine
