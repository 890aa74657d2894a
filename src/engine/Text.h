#pragma once

#include <string>

#include "engine/Widget.h"

namespace engine {

// Shows a text in its rectangle. Parts can have colours of their own: "Earn <color=yellow>2
// Diamonds</color>", with a name or "#rrggbb".
class Text : public Widget {
 public:
  enum class Weight { kNormal, kStrong, kHeavy };  // for texts, names and numbers, headings and buttons

  explicit Text(std::string itsText = {}, float itsSize = 40 / 3.f)
      : text(std::move(itsText)), size(itsSize) {}

  std::string text;
  float size;
  float smallest = 0;  // when not 0, the text shrinks down to this size until it fits
  Weight weight = Weight::kNormal;
  vec2 align{0.5f, 0.5f};  // 0 is left or bottom, 1 right or top
  bool wraps = false;      // at the width of the rectangle; else only at line breaks
  float lineHeight = 1.25f;
  bool shadow = false;

 protected:
  bool isDrawn() const override { return true; }
};

}  // namespace engine
