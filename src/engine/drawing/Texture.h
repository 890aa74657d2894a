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

  // The resource of that name, which at first is the picture assets/pictures/NAME.png (or .jpg), read when it
  // is first needed. When there is none or it is broken, one line is logged and a plain grey stands in for
  // it.
  static carrom::Handle<Texture> named(const std::string& name);
  // None where `load` refuses. Any thread may call it, and hand the texture on.
  static carrom::Handle<Texture> fromBytes(std::string_view bytes);

  // Takes on a PNG or JPEG from outside, scaled down if large. False if none, or costly: nothing changes.
  bool load(std::string_view bytes);
  // Rows from the top down.
  void setPixels(int width, int height, std::vector<Pixel> pixels);

  int width() const { return ready().width_; }
  int height() const { return ready().height_; }
  const std::vector<Pixel>& pixels() const { return ready().pixels_; }

  std::string toPng() const;
  std::string toJpeg() const;  // clear parts turn black

  // The OpenGL texture, with its first row at t = 0. Only while drawing: it is brought up to date here.
  unsigned glId() const;
  int version() const { return ready().version_; }  // grows with each change
  bool repeats = false;                             // goes on beyond its edges

 private:
  const Texture& ready() const;
  void upload() const;
  void forget() const;

  int width_, height_;
  std::vector<Pixel> pixels_;
  mutable std::string unread_;  // the name of a picture that nobody needed yet
  mutable unsigned id_ = 0;
  mutable int context_ = 0;  // the window's that holds it
  int version_ = 1;
  mutable int uploaded_ = 0;  // the version that it holds
};

}  // namespace engine
