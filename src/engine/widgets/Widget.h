#pragma once

#include "engine/drawing/Colour.h"
#include "engine/scene/Object.h"

namespace engine {

class Painter;

// What a widget does to its object and all that hangs below.
struct Below {
  float alpha = 1;
  bool clip = false;          // cuts it off at the edge of the rectangle
  vec2 fade{0, 0};            // and from how far on it fades towards the lower and the upper edge
  bool letsTouches = true;    // false: no touch reaches it
  bool masksTouches = false;  // no touch reaches what is drawn before it
  // Draws it a little aside or smaller; touches don't follow.
  vec2 shift{0, 0};
  float scale = 1;
  float sink = 0;  // how deep it is pressed into its ground
};

// A component that draws itself into the rectangle of its object. What stands later in the tree is drawn
// above what stands before.
class Widget : public Component {
 public:
  Widget() { object().addRect(); }

  Colour colour = kWhite;
  float alpha() const { return colour.a; }
  void setAlpha(float alpha) { colour.a = alpha; }
  // Holds touches back from what is drawn behind it; they go to the nearest Touchable above. Only panels and
  // the like need it: a Touchable is solid itself.
  bool solid = false;
  // Goes over to another alpha, on scaled time.
  void crossFade(float alpha, float seconds);

 protected:
  friend class Widgets;
  friend class Touchable;
  virtual bool isDrawn() const { return false; }
  virtual void paint(Painter&) {}
  virtual void paintOver(Painter&) {}  // after all that hangs below
  virtual void affect(Below&) const {}
  virtual bool hit(vec2 local) const;  // a point seen from the pivot

 private:
  Sequence fade(float to, float seconds);
};

// Fades its object and all that hangs below, and can make it untouchable.
class Group : public Widget {
 public:
  explicit Group(float itsAlpha = 1) { setAlpha(itsAlpha); }
  bool letsTouches = true;

 protected:
  void affect(Below& below) const override {
    below.alpha *= alpha();
    below.letsTouches &= letsTouches;
  }
};

// Cuts off what hangs below its object at the edge of the rectangle.
class Clip : public Widget {
 protected:
  void affect(Below& below) const override { below.clip = true; }
};

// While it is there, only its object, what hangs below it and what is drawn above take touches.
class InputMask : public Widget {
 protected:
  void affect(Below& below) const override { below.masksTouches = true; }
};

}  // namespace engine
