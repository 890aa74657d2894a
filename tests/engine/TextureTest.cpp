#include "engine/drawing/Texture.h"

#include <gtest/gtest.h>

#include "engine/scene/Resource.h"

using engine::Texture;

namespace {

const Texture::Pixel kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255}, kFaint{10, 200, 30, 40};

std::string png(int width, int height, Texture::Pixel colour) {
  return Texture(width, height, colour).toPng();
}

TEST(Texture, TakesOnAPictureInPlace) {
  const auto texture = carrom::make<Texture>(4, 4);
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
  huge.replace(16, 8, "\x7f\xff\xff\xff\x7f\xff\xff\xff");
  const std::pair<const char*, std::string> cases[] = {{"nothing", ""},
                                                       {"text", "<html>not found</html>"},
                                                       {"only a signature", good.substr(0, 8)},
                                                       {"a PNG cut off", good.substr(0, good.size() / 2)},
                                                       {"a JPEG cut off in its head", jpeg.substr(0, 30)},
                                                       {"a claim of gigabytes", huge}};
  for (const auto& [what, bytes] : cases) {
    Texture texture(2, 2, kBlue);
    EXPECT_FALSE(texture.load(bytes)) << what;
    EXPECT_EQ(texture.pixels(), std::vector<Texture::Pixel>(4, kBlue)) << what;
    EXPECT_FALSE(Texture::fromBytes(bytes)) << what;
  }
}

TEST(Texture, NamesAreSharedAndMissingOnesHaveAStandIn) {
  const auto missing = Texture::named("no such picture");
  EXPECT_GT(missing->width(), 0);
  EXPECT_EQ(Texture::named("no such picture"), missing);
  const auto own = engine::resource<Texture>("own picture") = carrom::make<Texture>(1, 1, kRed);
  EXPECT_EQ(Texture::named("own picture"), own);
}

}  // namespace
