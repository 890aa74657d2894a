/*
 * Checks how Text shrinks, cuts, wraps and reads colour marks by measuring it instead of drawing
 * it. Many expected widths come from measuring another text first, which keeps them free of the
 * font's own numbers. The Typeset test goes one layer down and looks at the glyphs and their order
 * in the line.
 */
#include "engine/widgets/Text.h"

#include <gtest/gtest.h>

#include "engine/scene/Engine.h"

using namespace engine;

namespace {

class TextTest : public testing::Test {
 protected:
  Engine engine;
  Text& make(std::string content, vec2 size) {
    Object& object = Object::createWidget("text");
    object.rect()->sizeDelta = size;
    return object.add<Text>(std::move(content), 20.f);
  }
};

}  // namespace

TEST_F(TextTest, ShrinksUntilItFitsThenIsCut) {
  // At size 20 a line is 26 high, so the box has room for one line and the width decides.
  Text& text = make("Twelve words", {100, 26});
  const float width = text.printedSize().x;
  EXPECT_GT(width, 100);
  text.smallest = 8;
  EXPECT_LE(text.printedSize().x, 100.01f);
  EXPECT_GT(text.printedSize().x, 97);
  // Width grows with size: a text 125 wide at size 20 would have to go down to 16.
  EXPECT_NEAR(text.shownSize(), 20 * 100 / width, 0.3f);

  text.text = "Twelve words that go on for longer than anybody would read";
  // Shrinking ends at the smallest size. What still doesn't fit is cut, which leaves the box
  // nearly full.
  EXPECT_EQ(text.shownSize(), 8);
  EXPECT_LE(text.printedSize().x, 100.01f);
  EXPECT_GT(text.printedSize().x, 90);
}

TEST_F(TextTest, BreaksBetweenWordsAndInsideOnlyWhereItMust) {
  const struct {
    const char* text;
    float width;  // in widths of "aaaa"
    int lines;
  } kCases[] = {{"aaaa aaaa aaaa", 1.1f, 3}, {"aaaa aaaa aaaa", 2.5f, 2},  {"aaaa aaaa aaaa", 9, 1},
                {"aaaaaaaa", 1.1f, 2},       {"aaaa\naaaa\n", 9, 3},       {"", 9, 1},
                {"aaaa   ", 1.01f, 1},       {"漢字漢字漢字漢字", 1.6f, 3}};
  const float unit = make("aaaa", {0, 0}).printedSize().x;
  for (const auto& one : kCases) {
    // A height of 500 leaves room for all lines, so only the width makes breaks. Spaces at the end
    // add no line, a line feed at the end opens an empty one, and Chinese text may break between
    // its characters.
    Text& text = make(one.text, {unit * one.width, 500});
    text.wraps = true;
    EXPECT_EQ(std::lround(text.printedSize().y / 26), one.lines) << one.text << one.width;
  }
}

TEST_F(TextTest, NoWordIsBrokenToMakeCentredLinesEven) {
  const float word = make("aaaaaaaaaa", {0, 0}).printedSize().x;
  Text& text = make("aaaaaaaaaa aa", {word * 1.1f, 500});
  text.wraps = true;
  text.align.x = 0.5f;
  // Two even lines would need a cut inside the long word. The widest line has to be that word,
  // whole.
  EXPECT_NEAR(text.printedSize().x, word, 0.01f);
}

TEST_F(TextTest, ColourMarksTakeNoRoomUnlessTheyAreUnknown) {
  const float plain = make("Earn 2 Diamonds", {0, 0}).printedSize().x;
  EXPECT_NEAR(make("Earn <color=yellow>2 Diamonds</color>", {0, 0}).printedSize().x, plain, 0.5f);
  EXPECT_NEAR(make("Earn <color=#Ff8000>2</color> Diamonds", {0, 0}).printedSize().x, plain, 0.5f);
  // An unknown name, a mark that isn't closed and a wrong digit are shown as ordinary letters, so
  // they widen the text.
  for (const char* text :
       {"Earn <color=odd>2 Diamonds", "Earn <color=yellow 2 Diamonds", "Earn <color=#12345g>2 Diamonds"})
    EXPECT_GT(make(text, {0, 0}).printedSize().x, plain * 1.3f) << text;
}

TEST(Typeset, ShowsEveryScriptInItsOrder) {
  for (const char* text : {"Łukasz", "नमस्ते", "محمد", "山田", "한국", "😀", "สวัสดี"}) {
    const Lines lines = Typeset(text, Weight::kNormal, false).lines();
    ASSERT_FALSE(lines.letters.empty()) << text;
    // Glyph 0 is what a font gives for a character it lacks.
    for (const auto& letter : lines.letters) EXPECT_NE(letter.glyph.id, 0u) << text;
  }
  const Lines mixed = Typeset("a אב b", Weight::kNormal, false).lines();
  const Lines apart = Typeset("בא", Weight::kNormal, false).lines();
  // Letters are listed from left to right as shown. After "a" and a space comes the Hebrew pair in
  // reverse, so index 2 is the second Hebrew letter.
  EXPECT_EQ(mixed.letters.at(2).glyph.id,
            Typeset("ב", Weight::kNormal, false).lines().letters.at(0).glyph.id);
  EXPECT_EQ(apart.letters.at(1).glyph.id, mixed.letters.at(2).glyph.id);
  // Bytes that are no UTF-8, and an encoded surrogate, must not throw.
  EXPECT_NO_THROW(Typeset("\xff\xfe \xed\xa0\x80 broken", Weight::kNormal, true).lines(1));
}
