/*
 * Turns UTF-8 text into placed glyphs, and glyphs into pixels. Typeset cleans the text and chooses
 * a font for each unit when it is made; lines then has breakUp cut it and shape place the glyphs
 * of each line through HarfBuzz, and drawGlyph paints one glyph with FreeType. Both halves share
 * Faces, whose list only grows, so the face number in a Glyph stays valid. The fonts and the
 * shaping buffers are shared without locks, so calls must not overlap.
 */
#include "engine/drawing/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ot.h>
#include <unicode/ubidi.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <optional>

#include "base/Log.h"

namespace engine {
namespace {

constexpr char kFolder[] = "/usr/share/fonts/truetype/";
constexpr char kEmoji[] = "noto/NotoColorEmoji";

// --- The fonts

struct Face {
  FT_Face face;
  hb_font_t* shaper;
  // Dividing by it gives parts of the text's size: with 1000 units, an advance of 500 becomes 0.5.
  float units;  // in its design, for the text's size
  // The size last set on the face, by which drawGlyph knows whether to set it again.
  float size = 0;
};

// All that have been needed so far. They stay until the end of the program.
class Faces {
 public:
  static Faces& get() {
    // Made with new and not deleted, so it can still be used while other static objects are
    // destroyed.
    static Faces& all = *new Faces;
    return all;
  }
  // Throws for -1, so callers check for a missing face first. The reference holds only until open
  // adds another face, since the vector may move.
  Face& at(int face) { return faces_.at(static_cast<std::size_t>(face)); }

  // The font that shows a character, after the one that showed the character before it.
  int faceFor(char32_t letter, Weight weight, int before) {
    const auto code = static_cast<UChar32>(letter);
    if (before >= 0) {
      const UScriptCode script = scriptOf(code);
      // Spaces, digits and marks that many scripts share stay in the font before them if it has
      // them, so a run isn't split. Ignorable characters such as joiners stay even without a
      // glyph, since a split would undo their effect on their neighbours.
      const bool goesAlong = script == USCRIPT_COMMON || script == USCRIPT_INHERITED;
      if (u_hasBinaryProperty(code, UCHAR_DEFAULT_IGNORABLE_CODE_POINT) || (goesAlong && has(before, letter)))
        return before;
    }
    // A result of -1 is kept too, so a letter without a font isn't searched for again.
    auto& known = found_[{letter, weight}];
    if (!known) known = search(letter, weight);
    return *known;
  }

 private:
  Faces() { FT_Init_FreeType(&library_); }

  static UScriptCode scriptOf(UChar32 letter) {
    UErrorCode error = U_ZERO_ERROR;
    return uscript_getScript(letter, &error);
  }
  bool has(int face, char32_t letter) { return FT_Get_Char_Index(at(face).face, letter) != 0; }

  int search(char32_t letter, Weight weight) {
    const auto code = static_cast<UChar32>(letter);
    static constexpr const char* kLato[] = {"lato/Lato-Semibold", "lato/Lato-Heavy", "lato/Lato-Black"};
    const std::string bold = weight == Weight::kNormal ? "-Regular" : "-Bold";
    // The font files write the script without underscores, so Old_Italic becomes OldItalic.
    std::string script = uscript_getName(scriptOf(code));
    std::erase(script, '_');
    // The first font that has the letter wins, so the order is the preference. The weight's number
    // picks the Lato file and must match the order of kLato.
    std::vector<std::string> names{kLato[static_cast<int>(weight)],
                                   "noto/NotoSans" + bold,
                                   "noto/NotoSans" + script + bold,
                                   "noto/NotoSans" + script + "-Regular",
                                   "noto/NotoSerif" + script + "-Regular",
                                   "wqy/wqy-microhei",
                                   "noto/NotoSansSymbols-Regular",
                                   "noto/NotoSansSymbols2-Regular",
                                   "noto/NotoSansMath-Regular",
                                   kEmoji};
    // Characters that are shown as emoji by default try the painted font first, or a plain symbol
    // from another font would win.
    if (u_hasBinaryProperty(code, UCHAR_EMOJI_PRESENTATION)) names.insert(names.begin(), kEmoji);
    int first = -1;
    for (const std::string& name : names) {
      const int face = open(name);
      if (face >= 0 && has(face, letter)) return face;
      if (first < 0) first = face;
    }
    return first;  // it shows its sign for a missing letter
  }

  int open(const std::string& name) {
    // The name goes in as -1 before the file is tried, so a missing font is looked for, and
    // logged, just once.
    const auto [known, isNew] = opened_.emplace(name, -1);
    if (!isNew) return known->second;
    FT_Face face = nullptr;
    std::string path = kFolder + name + ".ttf";
    if (FT_New_Face(library_, path.c_str(), 0, &face) != 0) path.back() = 'c';  // or a collection
    if (!face && FT_New_Face(library_, path.c_str(), 0, &face) != 0) {
      if (name.starts_with("lato")) carrom::log("The font " + path + " is missing");
      return -1;
    }
    // The path is by now the one that FreeType could open, so both libraries read the same file
    // and their glyph numbers agree.
    hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
    hb_face_t* shape = hb_face_create(blob, 0);
    const auto units = static_cast<float>(hb_face_get_upem(shape));
    faces_.push_back({face, hb_font_create(shape), units});
    // The font keeps its own references to both, so these can be given back.
    hb_face_destroy(shape);
    hb_blob_destroy(blob);
    return known->second = static_cast<int>(faces_.size()) - 1;
  }

  FT_Library library_ = nullptr;
  std::vector<Face> faces_;
  std::map<std::string, int> opened_;
  std::map<std::pair<char32_t, Weight>, std::optional<int>> found_;
};

std::optional<Colour> readColour(std::u16string_view text) {
  static const std::map<std::u16string_view, Colour> kNames{
      {u"white", kWhite},         {u"black", rgb(0x000000)}, {u"red", rgb(0xe5534b)},
      {u"green", rgb(0x5fcf78)},  {u"blue", rgb(0x5aa9e6)},  {u"yellow", rgb(0xffd75e)},
      {u"orange", rgb(0xf9a83c)}, {u"grey", rgb(0xa9b6bd)}};
  if (const auto named = kNames.find(text); named != kNames.end()) return named->second;
  // Besides the names, only # with exactly six hex digits counts; #fff gives nothing, and its tag
  // is then shown as text.
  if (text.size() != 7 || text[0] != u'#') return {};
  unsigned value = 0;
  for (const char16_t c : text.substr(1)) {
    const int digit = u_digit(c, 16);
    if (digit < 0) return {};
    value = value * 16 + static_cast<unsigned>(digit);
  }
  return rgb(value);
}

// The places before which a line may end.
std::vector<bool> breaksIn(std::u16string_view text) {
  // One more than the text has units, as the end is a boundary too.
  std::vector<bool> breaks(text.size() + 1);
  UErrorCode error = U_ZERO_ERROR;
  static UBreakIterator* const finder = ubrk_open(UBRK_LINE, "en", nullptr, 0, &error);
  if (!finder) return breaks;
  ubrk_setText(finder, text.data(), static_cast<int>(text.size()), &error);
  for (int at = ubrk_first(finder); at != UBRK_DONE; at = ubrk_next(finder))
    breaks[static_cast<std::size_t>(at)] = true;
  return breaks;
}

}  // namespace

// --- Text

Typeset::Typeset(std::string_view text, Weight weight, bool marked) : weight_(weight) {
  const auto unicode = icu::UnicodeString::fromUTF8({text.data(), static_cast<int>(text.size())});
  const std::u16string_view all(unicode.getBuffer(), static_cast<std::size_t>(unicode.length()));
  int colour = -1;
  for (std::size_t at = 0; at < all.size(); ++at) {
    static constexpr std::u16string_view kBegin = u"<color=", kEnd = u"</color>";
    if (marked && all.substr(at).starts_with(kEnd)) {
      colour = -1;
      // One less than the tag's length, because the loop adds the last step. An end tag goes back
      // to no colour, even inside another coloured part.
      at += kEnd.size() - 1;
      continue;
    }
    if (marked && all.substr(at).starts_with(kBegin)) {
      const std::size_t name = at + kBegin.size(), end = all.find(u'>', name);
      // Without a closing bracket or a known colour, the tag falls through and is kept as ordinary
      // text.
      if (const auto found = end == all.npos ? std::nullopt : readColour(all.substr(name, end - name))) {
        colour = static_cast<int>(colours_.size());
        colours_.push_back(*found);
        at = end;
        continue;
      }
    }
    // Dropped, so that a Windows line end counts as one break. Other control characters, such as
    // tabs, become spaces.
    if (all[at] == u'\r') continue;
    text_ += all[at] != u'\n' && all[at] < u' ' ? u' ' : all[at];
    // Grows in step with text_; faces_ is filled to the same length below, so one index serves all
    // three.
    marks_.push_back(colour);
  }
  int face = -1;
  for (std::size_t at = 0; at < text_.size();) {
    char32_t letter;
    const std::size_t from = at;
    U16_NEXT(text_.data(), at, text_.size(), letter);
    const int direction = u_charDirection(static_cast<UChar32>(letter));
    leftwards_ |= direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
    // A line break keeps the face before it, or -1 at the start; it is never shaped, as breakUp
    // leaves it out of its ranges.
    if (letter != U'\n') face = Faces::get().faceFor(letter, weight, face);
    // A letter of two units enters its face twice.
    faces_.insert(faces_.end(), at - from, face);
  }
}

// Calls `put(glyph, unit of text, offset, advance)` for the letters of a part of a paragraph, from left to
// right.
template <class F>
void Typeset::shape(Range range, const F& put) const {
  static hb_buffer_t* const buffer = hb_buffer_create();
  const auto shapeRun = [&](int from, int to, bool leftwards) {
    const int face = faces_[static_cast<std::size_t>(from)];
    if (face < 0) return;
    const Face& font = Faces::get().at(face);
    hb_buffer_clear_contents(buffer);
    // The whole text is given as context, so letters at the edge of a run still join as their
    // neighbours ask. The cluster numbers are then places in text_, which callers use as indices.
    hb_buffer_add_utf16(buffer, reinterpret_cast<const std::uint16_t*>(text_.data()),
                        static_cast<int>(text_.size()), static_cast<unsigned>(from), to - from);
    hb_buffer_set_direction(buffer, leftwards ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
    // Fills in the script and language; the direction set above stays.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font.shaper, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // HarfBuzz gives right-to-left runs in visual order too, so the pen moves right in both cases.
    for (unsigned i = 0; i < count; ++i)
      put(Glyph{face, infos[i].codepoint}, infos[i].cluster,
          vec2(places[i].x_offset, places[i].y_offset) / font.units,
          static_cast<float>(places[i].x_advance) / font.units);
  };
  const auto shapeRuns = [&](int from, int to, bool leftwards) {  // each in its own font
    std::vector<Range> runs;
    for (int at = from; at < to; ++at) {
      const auto i = static_cast<std::size_t>(at);
      if (at > from && faces_[i] == faces_[i - 1])
        runs.back().to = at + 1;
      else
        runs.push_back({at, at + 1});
    }
    // In a right-to-left part the last run stands leftmost, so it has to come first.
    if (leftwards) std::reverse(runs.begin(), runs.end());
    for (const Range& run : runs) shapeRun(run.from, run.to, leftwards);
  };

  if (range.from >= range.to) return;
  if (!leftwards_) return shapeRuns(range.from, range.to, false);
  UErrorCode error = U_ZERO_ERROR;
  const std::unique_ptr<UBiDi, decltype(&ubidi_close)> order(ubidi_open(), &ubidi_close);
  // The order is worked out for this range alone, with the first strongly directed letter deciding
  // the main direction. The runs count from the start of the range, so range.from is added back
  // below.
  ubidi_setPara(order.get(), text_.data() + range.from, range.to - range.from, UBIDI_DEFAULT_LTR, nullptr,
                &error);
  const int count = ubidi_countRuns(order.get(), &error);
  for (int i = 0; i < count; ++i) {
    int from = 0, length = 0;
    const bool leftwards = ubidi_getVisualRun(order.get(), i, &from, &length) == UBIDI_RTL;
    shapeRuns(range.from + from, range.from + from + length, leftwards);
  }
}

Typeset Typeset::shortened(int length) const {
  Typeset shorter = *this;
  // Half a surrogate pair and spaces at the cut go as well: "one two" shortened to 4 gives "one…".
  auto keep = static_cast<std::size_t>(std::clamp(length, 0, this->length()));
  if (keep > 0 && U16_IS_LEAD(text_[keep - 1])) --keep;
  while (keep > 0 && text_[keep - 1] == u' ') --keep;
  shorter.text_.resize(keep);
  shorter.marks_.resize(keep);
  shorter.faces_.resize(keep);
  shorter.text_ += u'…';
  shorter.marks_.push_back(keep ? marks_[keep - 1] : -1);
  // Chosen without a font before it, so the ellipsis looks the same after any script.
  shorter.faces_.push_back(Faces::get().faceFor(U'…', weight_, -1));
  return shorter;
}

std::vector<Typeset::Range> Typeset::breakUp(float width) const {
  std::vector<Range> lines;
  const int end = static_cast<int>(text_.size());
  std::vector<bool> breaks;
  // Running up to and including end gives an empty text one empty line, and another after a final
  // line break.
  for (int from = 0; from <= end;) {
    const auto stop = text_.find(u'\n', static_cast<std::size_t>(from));
    const int to = stop == text_.npos ? end : static_cast<int>(stop);
    if (std::isfinite(width)) {
      std::vector<float> widths(text_.size());
      // Several glyphs may belong to one unit, so their advances add up; units without a glyph of
      // their own stay at 0.
      shape({from, to}, [&](Glyph, unsigned unit, vec2, float advance) { widths[unit] += advance; });
      if (breaks.empty()) breaks = breaksIn(text_);
      float used = 0;
      for (int at = from, lastBreak = from; at < to; ++at) {
        const auto i = static_cast<std::size_t>(at);
        if (breaks[i]) lastBreak = at;
        used += widths[i];
        // Spaces may hang over the edge, units of no width stay with their letter, and the first
        // unit is taken however wide it is, so each line moves ahead.
        if (used <= width || text_[i] == u' ' || widths[i] == 0 || at == from) continue;
        // With letters and spaces 1 wide and a width of 5, "aaa bbb" overflows at unit 5 and is
        // cut at 4, the last break.
        const int cut = lastBreak > from ? lastBreak : at;  // a long word breaks anywhere
        lines.push_back({from, cut});
        // Goes back to the cut, whose own width starts the new line, and measures the units after
        // it again.
        at = from = lastBreak = cut;
        used = widths[static_cast<std::size_t>(cut)];
      }
    }
    lines.push_back({from, to});
    from = to + 1;
  }
  // Spaces at the end are dropped only when a width was asked for; otherwise they count in the
  // line's width.
  for (Range& line : lines)
    while (line.to > line.from && text_[static_cast<std::size_t>(line.to - 1)] == u' ' &&
           std::isfinite(width))
      --line.to;
  return lines;
}

Lines Typeset::lines(float width) const {
  Lines lines;
  for (const Range& range : breakUp(width)) {
    const int line = static_cast<int>(lines.widths.size());
    float pen = 0;
    // Shaped anew for each line, since a cut can change how letters join and in which order they
    // stand.
    shape(range, [&](Glyph glyph, unsigned unit, vec2 offset, float advance) {
      lines.letters.push_back({glyph, vec2(pen, 0) + offset, line, marks_[unit]});
      pen += advance;
    });
    lines.widths.push_back(pen);
    lines.width = std::max(lines.width, pen);
  }
  return lines;
}

// --- Drawing

namespace {
// From a font of small paintings, which come in one size.
GlyphPicture drawPainted(FT_Face face, unsigned id, float size) {
  GlyphPicture picture;
  FT_Select_Size(face, 0);
  if (FT_Load_Glyph(face, id, FT_LOAD_COLOR) != 0) return picture;
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return picture;
  // A painting 120 wide in a font of 100 pixels, asked for at size 25, comes out 30 wide.
  const float scale = size / static_cast<float>(face->size->metrics.y_ppem);
  const auto scaled = [&](auto length) {
    return static_cast<int>(std::lround(static_cast<float>(length) * scale));
  };
  picture.coloured = true;
  picture.width = std::max(1, scaled(bitmap.width));
  picture.height = std::max(1, scaled(bitmap.rows));
  picture.left = scaled(face->glyph->bitmap_left);
  picture.top = scaled(face->glyph->bitmap_top);
  const int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x) {  // the mean of the pixels that it covers
      // From 100 rows to 30, row 1 takes the rows 3 to 5. When enlarging, the lower bound still
      // leaves one row to read.
      const int top = y * height / picture.height,
                bottom = std::max(top + 1, (y + 1) * height / picture.height);
      const int left = x * width / picture.width, right = std::max(left + 1, (x + 1) * width / picture.width);
      int sum[4] = {};
      for (int row = top; row < bottom; ++row)
        for (int column = left; column < right; ++column)
          for (int i = 0; i < 4; ++i) sum[i] += bitmap.buffer[row * bitmap.pitch + column * 4 + i];
      const int count = (bottom - top) * (right - left), alpha = std::max(1, sum[3]);
      // FreeType's colours are already multiplied by alpha, so dividing by the summed alpha undoes
      // it. An opaque red pixel beside a clear one gives red 255 with alpha 127, not a darkened
      // red.
      const auto part = [&](int i) { return static_cast<std::uint8_t>(std::min(255, sum[i] * 255 / alpha)); };
      // The bitmap holds blue first, so the parts are taken in reverse.
      picture.pixels.push_back({part(2), part(1), part(0), static_cast<std::uint8_t>(sum[3] / count)});
    }
  return picture;
}
}  // namespace

GlyphPicture drawGlyph(Glyph glyph, float size, float shift) {
  GlyphPicture picture;
  Face& font = Faces::get().at(glyph.face);
  FT_Face face = font.face;
  if (FT_HAS_FIXED_SIZES(face)) return drawPainted(face, glyph.id, size);
  // FreeType counts in 64ths, and at 72 dots per inch a point is a pixel: size 12.5 becomes 800.
  if (font.size != size) FT_Set_Char_Size(face, 0, std::lround(size * 64), 72, 72);
  font.size = size;
  // Embedded bitmaps are refused because the shift below needs an outline.
  if (FT_Load_Glyph(face, glyph.id, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return picture;
  // Must come before rendering, as it moves the outline and not the pixels; 0.25 becomes 16 of 64
  // parts.
  FT_Outline_Translate(&face->glyph->outline, std::lround(shift * 64), 0);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return picture;
  const FT_Bitmap& bitmap = face->glyph->bitmap;
  picture.width = static_cast<int>(bitmap.width);
  picture.height = static_cast<int>(bitmap.rows);
  picture.left = face->glyph->bitmap_left;
  picture.top = face->glyph->bitmap_top;
  // White with the coverage as alpha leaves the colour to whoever draws it. Rows are pitch bytes
  // apart, which may be more than the width.
  for (int y = 0; y < picture.height; ++y)
    for (int x = 0; x < picture.width; ++x)
      picture.pixels.push_back({255, 255, 255, bitmap.buffer[y * bitmap.pitch + x]});
  return picture;
}

}  // namespace engine
