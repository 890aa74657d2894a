/*
 * Breaks a text into lines, finds its size and draws it. Measuring and painting both go through
 * layout(), which keeps its result until a setting it compares changes. It tries the full size
 * first, then smaller ones if allowed, and last cuts letters off. Line widths are kept in sizes,
 * so they are multiplied by the size to get units.
 */
#include "engine/widgets/Text.h"

#include <algorithm>

namespace engine {
namespace {
constexpr float kCapitals = 0.72f;  // their height
constexpr float kSizeStep = 0.25f;  // of a text that looks for its size
}  // namespace

// Makes the lines of a short paragraph about as long as each other.
void Text::balance(const Typeset& typeset) const {
  const std::size_t count = printed_.lines.widths.size();
  if (count < 2 || count > 4) return;
  // Halves towards the narrowest width that still gives the same number of lines. Widths of 10 and
  // 4 may so become about 7 and 7. The last good try stays in printed_.
  for (float low = 0, high = printed_.lines.width; high - low > 0.3f;) {
    const float tried = (low + high) / 2;
    Lines lines = typeset.lines(tried);
    // A break between words drops the blank there; more letters than before mean a break inside a word.
    const bool wordsWhole = lines.letters.size() <= printed_.lines.letters.size();
    const bool same = wordsWhole && lines.widths.size() == count && lines.width <= tried + 1e-3f;
    (same ? high : low) = tried;
    if (same) printed_.lines = std::move(lines);
  }
}

const Text::Printed& Text::layout() const {
  const Layout now{text, size, smallest, lineHeight, weight, wraps, marked, object().rect()->size()};
  if (now == asked_) return printed_;
  asked_ = now;

  const Typeset typeset(text, weight, marked);
  const auto at = [&](const Typeset& what, float tried) {
    // A room of 200 at size 20 is 10 sizes wide. The small extra keeps rounding from breaking a
    // line that just fits.
    return wraps ? what.lines(now.room.x / tried + 1e-3f) : what.lines();
  };
  const auto fits = [&](const Lines& lines, float tried) {
    // The last line counts without its spacing: three lines at 1.3 are 3.6 sizes high.
    const float height = (static_cast<float>(lines.widths.size()) - 1) * lineHeight + 1;
    return lines.width * tried <= now.room.x + 0.01f && height * tried <= now.room.y + 0.01f;
  };
  printed_ = {at(typeset, size), typeset.colours(), size};
  if (smallest <= 0 || fits(printed_.lines, size)) {
    if (wraps && align.x == 0.5f) balance(typeset);
    return printed_;
  }

  // `low` is the largest size known to fit, or `smallest`, which is not tried here; hence the
  // check after the loop.
  for (float high = size, low = smallest; high - low > kSizeStep;) {
    const float tried = (high + low) / 2;
    (fits(at(typeset, tried), tried) ? low : high) = printed_.size = tried;
    printed_.size = low;
  }
  printed_.size = std::min(printed_.size, size);
  printed_.lines = at(typeset, printed_.size);
  if (fits(printed_.lines, printed_.size)) return printed_;

  int shown = 0;
  for (int most = typeset.length(); shown < most;) {
    // Rounding up is needed for the loop to end: with 4 shown and 5 at most, rounding down would
    // try 4 for ever.
    const int tried = (shown + most + 1) / 2;
    if (fits(at(typeset.shortened(tried), printed_.size), printed_.size))
      shown = tried;
    else
      most = tried - 1;
  }
  printed_.lines = at(typeset.shortened(shown), printed_.size);
  return printed_;
}

vec2 Text::printedSize() const {
  const Printed& shown = layout();
  return vec2(shown.lines.width, static_cast<float>(shown.lines.widths.size()) * lineHeight) * shown.size;
}

void Text::paint(Painter& painter) {
  const Printed& shown = layout();
  const Box box{object().rect()->min(), object().rect()->max()};
  const float step = lineHeight * shown.size, height = step * static_cast<float>(shown.lines.widths.size());
  // align.y shares out the free height: at 0 the lines stand on the lower edge, at 1 they hang
  // from the upper one.
  const float top = box.min.y + (box.size().y - height) * align.y + height;
  std::vector<vec2> starts;
  for (const float width : shown.lines.widths) {
    const float room = box.size().x - width * shown.size;
    const float side = caret && room < 0 ? 1 : align.x;  // a full text input shows its end
    // Centres the capitals in each line's step. At size 10 and line height 1.3 the first baseline
    // is 6.5 + 3.6 = 10.1 below the top.
    starts.emplace_back(box.min.x + room * side,
                        top - (static_cast<float>(starts.size()) + 0.5f) * step - kCapitals / 2 * shown.size);
  }

  const float pixels = shown.size * painter.scale();
  // While the size changes from paint to paint, letters drawn for 20 pixels serve until it passes
  // 40 or falls below 10; once it is the same twice, they get the exact size.
  if (pixels == lastSize_ || drawnSize_ < pixels / 2 || drawnSize_ > pixels * 2) drawnSize_ = pixels;
  lastSize_ = pixels;
  if (shadow > 0) {
    std::vector<vec2> below = starts;
    // At least one pixel, or the shadow of small text would vanish behind it.
    for (vec2& start : below) start.y -= std::max(1 / painter.scale(), shown.size * 0.06f);
    const std::vector<Colour> dark(shown.colours.size(), Colour{0, 0, 0, 1});
    painter.letters(shown.lines, shown.size, drawnSize_, below, dark, {0, 0, 0, shadow * colour.a});
  }
  painter.letters(shown.lines, shown.size, drawnSize_, starts, shown.colours, colour);
  if (caret) {
    const vec2 end = starts.back() + vec2(shown.lines.widths.back() * shown.size + 1, 0);
    painter.line(end - vec2(0, 0.15f * shown.size), end + vec2(0, 0.9f * shown.size), 1, colour);
  }
}

}  // namespace engine
