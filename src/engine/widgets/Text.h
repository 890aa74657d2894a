#pragma once

#include <string>

#include "engine/drawing/Painter.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows a text in its rectangle. Parts can have colours of their own: "Earn <color=yellow>2
// Diamonds</color>", with a name or "#rrggbb".
class Text : public Widget {
 public:
  using Weight = engine::Weight;

  explicit Text(std::string itsText = {}, float itsSize = 40 / 3.f, Weight itsWeight = Weight::kNormal)
      : text(std::move(itsText)), size(itsSize), weight(itsWeight) {}

  std::string text;
  float size;
  float smallest = 0;  // when not 0, the text shrinks down to this size until it fits, then is cut with "…"
  Weight weight;
  vec2 align{0.5f, 0.5f};   // 0 is left or bottom, 1 right or top
  bool wraps = false;       // at the width of the rectangle; else only at line breaks
  float lineHeight = 1.3f;  // in sizes
  bool marked = true;       // false shows the colour marks as they are, for what players write
  float shadow = 0;         // how dark its shadow is, 0 to 1
  bool caret = false;       // a line behind the last letter

  vec2 printedSize() const;  // of what it shows, in units
  float shownSize() const { return layout().size; }

 protected:
  bool isDrawn() const override { return true; }
  void paint(Painter& painter) override;

 private:
  struct Layout {
    std::string text;
    float asked = -1, smallest = 0, lineHeight = 0;
    Weight weight{};
    bool wraps = false, marked = false;
    vec2 room{0, 0};
    bool operator==(const Layout&) const = default;
  };
  struct Printed {
    Lines lines;
    std::vector<Colour> colours;
    float size = 0;
  };
  const Printed& layout() const;
  void balance(const Typeset& typeset) const;
  mutable Layout asked_;
  mutable Printed printed_;
  float drawnSize_ = 0, lastSize_ = 0;  // in pixels
};

}  // namespace engine
