/*
 * Hands a list of pictures to ReadAhead, then asks for the same ones through Texture::named and
 * compares them pixel by pixel with a fresh decoding of the asset.
 */
#include "engine/drawing/ReadAhead.h"

#include <gtest/gtest.h>

#include "base/Log.h"
#include "engine/system/Assets.h"

using namespace engine;

// Whether the thread has read a picture already, is at it, or has yet to begin.
TEST(ReadAheadTest, APictureIsTheSameWhoeverReadsIt) {
  const std::vector<std::string> names = {"slideArrows", "turnArrows", "icons/chip", "icons/wallet",
                                          "hintAim"};
  std::vector<std::string> missing;
  carrom::setLog([&](const std::string& line) { missing.push_back(line); });
  {
    Engine engine;
    auto wanted = names;
    wanted.emplace_back("no such picture");
    engine.add<ReadAhead>(wanted);
    // Goes through the names backwards, so that the requests don't simply follow the order in
    // which the list was handed over.
    for (auto name = names.rbegin(); name != names.rend(); ++name) {
      const auto bytes = readAsset("pictures/" + *name + ".png");
      ASSERT_TRUE(bytes) << *name;
      EXPECT_EQ(Texture::named(*name)->pixels(), Texture::fromBytes(*bytes)->pixels()) << *name;
    }
    EXPECT_EQ(Texture::named("no such picture")->pixels().front(), (Texture::Pixel{128, 128, 128, 255}));
  }
  carrom::setLog(nullptr);
  // The missing picture was wanted twice, by the list and by the test, yet gives one line.
  EXPECT_EQ(missing.size(), 1u);
}
