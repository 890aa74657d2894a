#pragma once

#include <memory>
#include <optional>

#include "engine/drawing/Font.h"

struct ImDrawList;

namespace engine {

class Texture;

struct Box {
  vec2 min, max;
  vec2 size() const { return max - min; }
  vec2 middle() const { return (min + max) / 2.f; }
  Box grown(float by) const { return {min - by, max + by}; }
  Box moved(vec2 way) const { return {min + way, max + way}; }
};

struct Shade {  // from the upper to the lower edge of a shape
  Shade(Colour one) : above(one), below(one) {}
  Shade(Colour itsAbove, Colour itsBelow) : above(itsAbove), below(itsBelow) {}
  Colour above, below;
};
enum class Fill { kWhole, kRight, kUp, kRound };  // kRound goes clockwise from the top
struct Part {                                     // how much of a shape is shown, 0 to 1
  Fill style = Fill::kWhole;
  float fill = 1;
};
struct Image {
  const Texture* texture = nullptr;
  vec4 part{0, 0, 1, 1};  // left, bottom, width and height
};

// What widgets draw with. All lengths are in the units of the object that is being drawn, y up, seen from its
// pivot.
class Painter {
 public:
  Painter();
  ~Painter();

  void shape(Box box, float corner, Shade shade, Part part = {}, Image image = {});
  void outline(Box box, float corner, float thickness, Colour colour);     // inside the edge
  void ring(Box box, float thickness, Shade shade, float fill = 1);        // with round ends
  void shadow(Box box, float corner, float reach, float strength = 0.4f);  // of something that covers the box
  void line(vec2 from, vec2 to, float thickness, Colour colour);

  // Draws letters of this size. While a text grows or shrinks, it is drawn from letters of a steady size.
  void letters(const Lines& lines, float size, float drawnSize, const std::vector<vec2>& starts,
               const std::vector<Colour>& colours, Colour colour);
  // Draws something turned to the left about a place, seen from there.
  template <class F>
  void turned(vec2 place, float degrees, const F& draw) {
    const Space before = space_;
    turn(place, degrees);
    draw();
    space_ = before;
  }
  float scale() const { return space_.scale.y; }  // pixels to a unit
  float sink() const { return sink_; }            // how deep the object is pressed into its ground

 private:
  friend class Widgets;
  struct Atlas;
  void turn(vec2 place, float degrees);
  void begin(vec2 screen);
  void end();
  void enter(const mat4& world, float alpha, float sink);
  void clip(Box box, vec2 fade = {0, 0});  // from how far on it fades towards the lower and the upper edge
  void unclip();
  bool sees(Box box) const;

  vec2 place(vec2 local) const;
  Box place(Box box) const;
  void finish(int firstVertex) const;
  void tint(int firstVertex, float top, float bottom, Shade shade) const;

  std::unique_ptr<Atlas> atlas_;
  std::unique_ptr<ImDrawList> list_;
  vec2 screen_{0, 0};
  struct Space {
    vec2 origin{0, 0}, right{1, 0}, down{0, 1};  // the object's place and directions on the screen
    vec2 scale{1, 1};
    bool upright = true;
  } space_;
  float alpha_ = 1, sink_ = 0;
};

}  // namespace engine
