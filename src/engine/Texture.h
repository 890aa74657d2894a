#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/Missing.h"

namespace engine {

// A picture that widgets and materials show, shared by all that hold its handle: a change is seen by all of
// them. Its pixels are kept here, so it can be made, filled and read without a window.
class Texture {
 public:
  using Pixel = std::array<std::uint8_t, 4>;  // red, green, blue, alpha (0 is clear)

  // A texture of one colour; clear when nothing is said.
  explicit Texture(int width = 4, int height = 4, Pixel colour = {0, 0, 0, 0});
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  // The drawing assets/pictures/NAME, or what `share` gave that name: the same texture for each caller. When
  // there is no such picture or it is broken, one line is logged and a plain grey stands in for it.
  static carrom::Handle<Texture> named(const std::string& name);
  static void share(const std::string& name, carrom::Handle<Texture> texture);
  // None when the bytes are no picture.
  static carrom::Handle<Texture> fromBytes(std::string_view bytes);

  // Takes on the size and pixels of a PNG or JPEG picture. False when the bytes are none: nothing changes.
  bool load(std::string_view bytes);
  // Rows from the top down.
  void setPixels(int width, int height, std::vector<Pixel> pixels);

  int width() const { return width_; }
  int height() const { return height_; }
  const std::vector<Pixel>& pixels() const { return pixels_; }

  std::string toPng() const;
  std::string toJpeg() const;  // clear parts turn black

  // The OpenGL texture, with its first row at t = 0. Only while drawing: it is brought up to date here.
  unsigned glId() const;
  bool repeats = false;  // goes on beyond its edges, set before the first drawing

 private:
  void upload() const;
  void forget() const;

  int width_, height_;
  std::vector<Pixel> pixels_;
  mutable unsigned id_ = 0;
  mutable void* context_ = nullptr;  // the window's that holds it
  mutable bool changed_ = true;
};

}  // namespace engine
