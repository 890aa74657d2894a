#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/Colour.h"
#include "engine/drawing/Texture.h"

namespace engine {

enum class Weight { kNormal, kStrong, kHeavy };  // for texts, names and numbers, headings and buttons

// A letter's drawing in one of the fonts.
struct Glyph {
  int face = 0;
  unsigned id = 0;
};

// A text's letters in the places where they are drawn. All lengths are in parts of the text's size, so a text
// twice as large takes twice the room.
struct Lines {
  struct Letter {
    Glyph glyph;
    vec2 at;  // from the line's left end and base line, y up
    int line;
    int colour;  // the number of a colour mark, or -1
  };
  std::vector<Letter> letters;
  std::vector<float> widths;  // of each line
  float width = 0;            // of the widest
};

// A text made ready to be broken into lines. It is shown in Lato, and letters that Lato lacks in an installed
// font that has them, in the order and form that their script asks for.
class Typeset {
 public:
  // `marked`: "<color=yellow>" and "<color=#rrggbb>" up to "</color>" colour a part instead of being shown.
  Typeset(std::string_view text, Weight weight, bool marked);

  Lines lines(float width = std::numeric_limits<float>::infinity()) const;  // no wider than this
  const std::vector<Colour>& colours() const { return colours_; }
  int length() const { return static_cast<int>(text_.size()); }
  Typeset shortened(int length) const;  // with "…" at its end

 private:
  struct Range {
    int from, to;
  };
  template <class F>
  void shape(Range range, const F& put) const;
  std::vector<Range> breakUp(float width) const;

  std::u16string text_;
  std::vector<int> marks_, faces_;  // the colour and font of each unit of text
  std::vector<Colour> colours_;
  Weight weight_;
  bool leftwards_ = false;  // has parts that are written so
};

// A glyph drawn at a size in pixels, with rows from the top down.
struct GlyphPicture {
  int width = 0, height = 0;
  int left = 0, top = 0;  // from the pen to the left edge, and up from the base line to the upper edge
  bool coloured = false;  // has its own colours
  std::vector<Texture::Pixel> pixels;
};
GlyphPicture drawGlyph(Glyph glyph, float size, float shift);  // moved right by a part of a pixel

}  // namespace engine
