/*
 * Checks that a Texture takes on good pictures, and refuses broken or costly ones without losing
 * what it shows. The helpers png() and jpeg() make files in memory, and several tests then change
 * single bytes to get files that an encoder wouldn't write. PictureFile looks at the bytes apart
 * from the decoding: it tells the claimed size, whether the picture is modest, and the bytes
 * without their texts. The two have to agree on what a file holds, which the test with random
 * damage tries out.
 */
#include "engine/drawing/Texture.h"

#include <gtest/gtest.h>

#include <cstdio>  // the next one needs it

#include <jpeglib.h>

#include <random>

#include "engine/drawing/PictureFile.h"
#include "engine/scene/Resource.h"

using engine::Texture;

namespace {

const Texture::Pixel kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255}, kFaint{10, 200, 30, 40};

std::string png(int width, int height, Texture::Pixel colour) {
  return Texture(width, height, colour).toPng();
}

// A square of one colour, as cameras and printers write it: drawn in so many scans, or in the usual ones.
std::string jpeg(unsigned side, std::vector<JSAMPLE> colour, J_COLOR_SPACE kind, int scans = 0) {
  jpeg_compress_struct to{};
  jpeg_error_mgr errors{};
  // The standard handler ends the program on an error, so the calls below have no results to
  // check.
  to.err = jpeg_std_error(&errors);
  jpeg_create_compress(&to);
  unsigned char* bytes = nullptr;
  unsigned long size = 0;
  // libjpeg allocates the memory and may move it as it grows. Pointer and size are final after
  // jpeg_finish_compress, and freeing is left to the caller.
  jpeg_mem_dest(&to, &bytes, &size);
  to.image_width = to.image_height = side;
  to.input_components = static_cast<int>(colour.size());
  to.in_color_space = kind;
  // Takes the colour space set above as its starting point and clears the list of scans, so it has
  // to stand between the two.
  jpeg_set_defaults(&to);
  // The first scan holds the mean of each block, the following ones a single coefficient each, and
  // the last one all that remain up to 63. With 20 scans the last goes from 19 to 63. Only
  // component 0 is listed, so a number of scans can be given for pictures of one component only.
  std::vector<jpeg_scan_info> steps = {{1, {0}, 0, 0, 0, 0}};
  for (int i = 1; i < scans; ++i) steps.push_back({1, {0}, i, i + 1 < scans ? i : 63, 0, 0});
  if (scans == 0) {
    jpeg_simple_progression(&to);
  } else {
    to.scan_info = steps.data();
    to.num_scans = scans;
  }
  jpeg_start_compress(&to, TRUE);
  std::vector<JSAMPLE> row;
  for (unsigned i = 0; i < side; ++i) row.insert(row.end(), colour.begin(), colour.end());
  // All rows are alike, so one row is written again and again.
  for (JSAMPROW line = row.data(); to.next_scanline < side;) jpeg_write_scanlines(&to, &line, 1);
  jpeg_finish_compress(&to);
  jpeg_destroy_compress(&to);
  std::string file(reinterpret_cast<char*>(bytes), size);
  std::free(bytes);
  return file;
}

TEST(Texture, TakesOnAPictureInPlace) {
  const auto texture = carrom::make<Texture>(4, 4);
  // The second owner has to see the new picture, since load() changes the object and doesn't put
  // another in its place.
  const auto owner = texture;
  ASSERT_TRUE(texture->load(png(3, 5, kFaint)));
  EXPECT_EQ(owner->width(), 3);
  EXPECT_EQ(owner->height(), 5);
  EXPECT_EQ(owner->pixels(), std::vector<Texture::Pixel>(15, kFaint));
}

TEST(Texture, ReadsJpegToo) {
  const auto texture = Texture::fromBytes(Texture(16, 8, kRed).toJpeg());
  ASSERT_TRUE(texture);
  EXPECT_EQ(texture->width(), 16);
  EXPECT_EQ(texture->height(), 8);
  EXPECT_GT(texture->pixels()[0][0], 240);
  EXPECT_LT(texture->pixels()[0][1], 20);
}

TEST(Texture, StaysAsItWasWhenBytesAreNoPicture) {
  const std::string good = png(20, 20, kRed), jpeg = Texture(20, 20, kRed).toJpeg();
  std::string huge = good;
  // In a PNG, width and height take bytes 16 to 23, behind the signature and the length and name
  // of the first chunk.
  huge.replace(16, 8, "\x7f\xff\xff\xff\x7f\xff\xff\xff");
  // The length is given since the bytes include zeros, where a string made from a plain literal
  // would end.
  const std::string frame(
      "\xff\xc0\0\x14\x08\2\0\2\0\4\1\x11\0\2\x11\0\3\x11\0\4\x11\0"  // 512 pixels a side in four inks
      "\xff\xda\0\x0e\4\1\0\2\0\3\0\4\0\0\x3f\0...\xff\xd9",
      43);
  const std::string future("\xff\xe0\0\x10JFIF\0\2\0\0\0\1\0\1\0\0", 18);
  const std::pair<const char*, std::string> cases[] = {{"nothing", ""},
                                                       {"text", "<html>not found</html>"},
                                                       {"only a signature", good.substr(0, 8)},
                                                       {"a PNG cut off", good.substr(0, good.size() / 2)},
                                                       {"a JPEG cut off in its head", jpeg.substr(0, 30)},
                                                       {"a JPEG without tables", "\xff\xd8" + frame},
                                                       {"one behind a warning", "\xff\xd8" + future + frame},
                                                       {"a claim of gigabytes", huge}};
  for (const auto& [what, bytes] : cases) {
    Texture texture(2, 2, kBlue);
    EXPECT_FALSE(texture.load(bytes)) << what;
    EXPECT_EQ(texture.pixels(), std::vector<Texture::Pixel>(4, kBlue)) << what;
    EXPECT_FALSE(Texture::fromBytes(bytes)) << what;
  }
}

TEST(Texture, ShowsUnusualPicturesFromOutsideSmallerWhereTheyAreLarge) {
  std::string flat = jpeg(64, {255, 0, 0}, JCS_RGB);
  // Either sampling puts four blocks of brightness into a unit, of 16 × 16 or 8 × 32 pixels. A
  // side of 64 takes 16 units both ways, so the data behind the head still fits.
  flat.replace(flat.find("\3\1\x22"), 3, "\3\1\x14");  // a colour for four pixels below each other
  // In the files with inks 255 means no ink: {255, 255, 255, 90} gives 255 × 90 / 255 = 90 for
  // each colour.
  const struct {
    const char* what;
    std::string file;
    Texture::Pixel colour;
  } cases[] = {{"in steps", jpeg(2000, {255, 0, 0}, JCS_RGB), kRed},
               {"as inks", jpeg(2000, {255, 0, 0, 255}, JCS_CMYK), kRed},
               {"as inks with much black", jpeg(64, {255, 255, 255, 90}, JCS_CMYK), {90, 90, 90, 255}},
               {"with a rare sampling", flat, kRed},
               {"black", jpeg(64, {0}, JCS_GRAYSCALE), {0, 0, 0, 255}},
               {"grey", jpeg(2000, {90}, JCS_GRAYSCALE, 20), {90, 90, 90, 255}},
               {"with an alpha", png(2000, 2000, kFaint), kFaint}};
  for (const auto& [what, file, colour] : cases) {
    SCOPED_TRACE(what);
    const auto texture = Texture::fromBytes(file);
    ASSERT_TRUE(texture);
    EXPECT_EQ(texture->width(), texture->height());
    // Pictures with a side of 2000 come out at a little over a quarter of it, those of 64
    // unchanged.
    EXPECT_TRUE(texture->width() == 64 || (texture->width() > 540 && texture->width() < 548));
    // The last pixel shows that the picture was decoded to its end. JPEG isn't exact, hence the
    // tolerance of 3.
    for (const auto& pixel : {texture->pixels().front(), texture->pixels().back()})
      for (std::size_t i = 0; i < 4; ++i) EXPECT_NEAR(pixel[i], colour[i], 3);
  }
}

TEST(Texture, RefusesWhatWouldTakeLongToDecode) {
  // These bytes replace size, depth and colour type in the head of a PNG. The size is one that
  // passes with 8 bits, but 16 bits double the memory, so counting pixels isn't enough.
  const std::string deep("\x00\x00\x07\xd0\x00\x00\x07\xd0\x10\x06", 10);  // with 16 bits for each colour
  const std::string steps = jpeg(8, {90}, JCS_GRAYSCALE, 21), small = jpeg(8, {90}, JCS_GRAYSCALE);
  // The limits lie right between the tests: 20 scans and 2000 × 2000 pixels pass above, 21 scans
  // and 4,002,000 pixels don't pass here. The last file loses the end marker of the small picture
  // and the start marker of the large one, so both frames stand in one file and a check must not
  // stop at the first.
  const std::pair<const char*, std::string> cases[] = {
      {"21 scans", steps},
      {"the same, cut off", steps.substr(0, steps.size() - 4)},
      {"more than four million pixels", png(2001, 2000, kRed)},
      {"as many bytes", png(2000, 2000, kRed).replace(16, 10, deep)},
      {"a large frame behind a small one",
       small.substr(0, small.size() - 2) + jpeg(2500, {90}, JCS_GRAYSCALE).substr(2)}};
  for (const auto& [what, file] : cases) {
    EXPECT_FALSE(engine::PictureFile(file).isModest()) << what;
    EXPECT_FALSE(Texture::fromBytes(file)) << what;
  }
}

// A small picture with a larger one in a part that nobody reads, as long as both see the same parts.
TEST(Texture, NoSpoiltPictureIsLargerThanItClaims) {
  std::string file = jpeg(8, {90}, JCS_GRAYSCALE);
  const std::string hidden = std::string(250, '.') + jpeg(99, {90}, JCS_GRAYSCALE).substr(2);
  // The length of a part counts its own two bytes, and the dots behind fill it up to a multiple of
  // 256. If 600 bytes were hidden, the first byte would be 3 for 768, and 166 dots would be added:
  // 2 + 600 + 166 = 768.
  file.insert(2, "\xff\xe0" + std::string{static_cast<char>(hidden.size() / 256 + 1), '\0'} + hidden +
                     std::string(254 - hidden.size() % 256, '.'));
  // A short part in front, whose length starts at byte 4. If damage turns that length from 4 into
  // 260, reading goes on at byte 264, just inside the hidden picture that starts at 262.
  file.insert(2, std::string("\xff\xe0\x00\x04..", 6));
  std::vector<std::size_t> markers;
  for (std::size_t at = 0; (at = file.find('\xff', at)) != file.npos; ++at) markers.push_back(at);

  // The default seed gives the same damage in each run, so the number shown on a failure leads
  // back to its file.
  std::minstd_rand random;
  for (int i = 0; i < 3000; ++i) {
    std::string spoilt = file;
    spoilt.at(random() % file.size()) = static_cast<char>(random());
    // Aims at the two bytes behind a marker, where many parts have their length. The last marker
    // is left out because the file ends with it, and at() would throw.
    spoilt.at(markers[random() % (markers.size() - 1)] + 2 + random() % 2) = static_cast<char>(random() % 4);
    const engine::PictureFile claimed(spoilt);
    const auto texture = Texture::fromBytes(spoilt);
    // Refusing the file is fine too; a picture may only not be larger than PictureFile says.
    ASSERT_TRUE(!texture || (texture->width() <= claimed.width && texture->height() <= claimed.height)) << i;
  }
}

// Each may unpack to thousands of times its size.
TEST(Texture, ReadsNoTextsOfAPicture) {
  std::string file = png(3, 3, kRed);
  // The signature takes 8 bytes and the head 25, so a further chunk can begin at byte 33. This one
  // has 4 bytes of content, and the underscores take the place of its checksum.
  file.insert(33, std::string("\x00\x00\x00\x04zTXtabcd____", 16));  // behind the head
  EXPECT_EQ(engine::PictureFile(file).bytes, png(3, 3, kRed));
  EXPECT_TRUE(Texture::fromBytes(file));
}

TEST(Texture, NamesAreSharedAndMissingOnesHaveAStandIn) {
  const auto missing = Texture::named("no such picture");
  EXPECT_GT(missing->width(), 0);
  EXPECT_EQ(Texture::named("no such picture"), missing);
  // Storing a texture as the resource of that name is enough for Texture::named to find it,
  // without a file.
  const auto own = engine::resource<Texture>("own picture") = carrom::make<Texture>(1, 1, kRed);
  EXPECT_EQ(Texture::named("own picture"), own);
}

}  // namespace
