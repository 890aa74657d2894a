#pragma once

#include "engine/drawing/Painter.h"
#include "engine/drawing/Texture.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows a texture, or without one a plain shape, in its colour.
class Picture : public Widget {
 public:
  using Fill = engine::Fill;
  enum class Fit { kStretch, kInside, kCover };  // kCover fills the rectangle and cuts off what stands out
  static constexpr float kRoundEnds = 1e6f;      // a corner as round as the rectangle allows

  explicit Picture(carrom::Handle<Texture> itsTexture = {}) : texture(std::move(itsTexture)) {}
  explicit Picture(const std::string& name) : texture(Texture::named(name)) {}
  explicit Picture(Colour itsColour, float itsCorner = 0) : corner(itsCorner) { colour = itsColour; }

  carrom::Handle<Texture> texture;
  vec4 part{0, 0, 1, 1};  // of the texture: left, bottom, width and height, each 0 to 1
  Fit fit = Fit::kStretch;

  Fill fillStyle = Fill::kWhole;
  float fill() const { return fill_; }
  void setFill(float fill) { fill_ = clamp01(fill); }  // how much of it is shown, 0 to 1

  // The shape; it cuts a texture too.
  float corner = 0;                   // radius
  float ring = 0;                     // thickness of a ring; 0 is a whole shape
  std::optional<Colour> colourBelow;  // shades from `colour` at the top to this one
  Colour edgeColour = kClear;         // of a line inside the edge
  float edge = 1;                     // its thickness
  float shadow = 0;                   // how far a soft shadow falls
  float lip = 0;                      // height of a darker lower edge, on which the shape seems to lie
  float gloss = 0;                    // strength of a light from above, 0 to 1

 protected:
  bool isDrawn() const override { return true; }
  void paint(Painter& painter) override;

 private:
  float fill_ = 1;
};

}  // namespace engine
