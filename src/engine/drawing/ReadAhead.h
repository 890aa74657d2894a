#pragma once

#include <atomic>
#include <map>
#include <optional>
#include <string>
#include <thread>
#include <vector>

#include "engine/drawing/Texture.h"
#include "engine/scene/Engine.h"

namespace engine {

// Reads named pictures on a thread of its own before anybody needs them, and hands them to the renderer, a
// few in each frame. Who needs one earlier gets it as `Texture::named` all the same. Add it after the window.
class ReadAhead : public Module {
 public:
  explicit ReadAhead(const std::vector<std::string>& names);
  void draw() override;

  struct Picture {
    int width, height;
    std::vector<Texture::Pixel> pixels;
    std::vector<std::vector<Texture::Pixel>> levels;  // as the texture wants them
  };
  // For its texture alone. Waits while the picture is being read; none: the caller has to read it.
  std::optional<Picture> take(const std::string& name);

 private:
  enum class State { kWaiting, kReading, kRead, kTaken };
  struct Entry {
    std::atomic<State> state = State::kWaiting;
    std::optional<Picture> picture;  // once it is read
  };
  static Picture readPicture(const std::string& name);  // stands with the texture
  void read(const std::stop_token& end);

  std::map<std::string, Entry> entries_;
  std::map<std::string, Entry>::iterator next_;  // for the renderer
  std::jthread thread_;                          // ends first
};

}  // namespace engine
