/*
 * Fixes the text form of GotiData, which holds a list of places for each piece number and travels
 * as Base64. The tests go both ways, from places to text and back, and decoded() takes raw bytes
 * so that torn data can be written down directly.
 */
#include "board/GotiData.h"

#include <gmock/gmock.h>

#include "base/Text.h"

using namespace carrom;
using testing::ElementsAre;

namespace {

GotiData decoded(std::string_view bytes) {
  GotiData data;
  data.DecodeData(toBase64(bytes));
  return data;
}

}  // namespace

TEST(GotiData, SpeaksTheFormatThatTablesStore) {
  const struct {
    std::vector<std::pair<std::uint16_t, GotiData::Samples>> pieces;
    const char* text;
  } cases[] = {
      {{{20, {{0, 0, -28}}}}, "FAEPoASw"},
      {{{19, {{0, 0, 0}, {1.5f, 0, -2.25f}}}, {7, {{50, 0, 0}}}}, "EwIPoA+gEDYOvwcBIygPoA=="},
      {{}, ""},
  };
  for (const auto& [pieces, text] : cases) {
    GotiData data;
    for (const auto& [id, samples] : pieces) data[id] = samples;
    EXPECT_EQ(data.EncodeData(), text);
    GotiData back;
    back.DecodeData(text);
    EXPECT_EQ(back.pieces(), pieces);
  }
}

TEST(GotiData, CutsHundredthsTowardsTheLowerLeft) {
  GotiData data;
  // Both values are cut down and not rounded: 0.004 becomes 0, while -0.004 becomes -0.01.
  data[1] = {{0.004f, 0, -0.004f}};
  GotiData back;
  back.DecodeData(data.EncodeData());
  EXPECT_THAT(back[1], ElementsAre(vec3(0, 0, -0.01f)));
}

TEST(GotiData, ReadsTornTextAsFarAsItGoes) {
  using namespace std::string_literals;
  // The bytes end early, yet both announced places come out, with -40 for each coordinate that is
  // missing.
  EXPECT_THAT(decoded("\x05\x02\x0F\xA0"s)[5], ElementsAre(vec3(0, 0, -40), vec3(-40, 0, -40)));
  EXPECT_EQ(decoded("\x05\0\x06\0\x07"s).pieces().size(), 2u);

  // A text that is refused must leave the data as it was, so piece 3 is still there at the end.
  GotiData data;
  data[3] = {{1, 0, 1}};
  for (const char* nothing : {"", "?", "FAEPoASw!", "BQ=="})
    EXPECT_FALSE(data.DecodeData(nothing)) << nothing;
  EXPECT_EQ(data.pieces().size(), 1u);
}

TEST(GotiData, KeepsBothEndsOfAShotThatIsTooLong) {
  // The lengths lie on and around 255 and 510. A list of 256 is one too long, and half of it is
  // 128, the least that is accepted below.
  for (const int length : {255, 256, 257, 509, 510, 511, 5000}) {
    GotiData data;
    for (int i = 0; i < length; ++i) {
      data[4].emplace_back(static_cast<float>(i) / 100, 0, 0);
      data[20].emplace_back(0, 0, static_cast<float>(i) / 100);
    }
    data[9] = {{3, 0, 3}};
    GotiData back;
    back.DecodeData(data.EncodeData());
    EXPECT_LE(back[4].size(), 255u);
    EXPECT_GE(back[4].size(), 128u);
    // Pieces of equal length are thinned alike, so their samples still belong to the same moments.
    EXPECT_EQ(back[20].size(), back[4].size());
    EXPECT_EQ(back[4].front().x, 0);
    EXPECT_NEAR(back[4].back().x, static_cast<float>(length - 1) / 100, 0.011f) << length;
    EXPECT_THAT(back[9], ElementsAre(vec3(3, 0, 3)));
  }
}
