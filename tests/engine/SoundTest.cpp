#include "engine/system/Sound.h"

#include <gtest/gtest.h>
#include <stdlib.h>

#include "base/Log.h"

using namespace engine;

namespace {

class SoundTest : public testing::TestWithParam<bool> {
 protected:
  SoundTest() {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    if (GetParam()) engine.add<Sound>();
  }
  void pass(float seconds) {
    for (float passed = 0; passed < seconds; passed += 0.02f) engine.frame(0.02f);
  }
  Engine engine;
};
INSTANTIATE_TEST_SUITE_P(WithAndWithoutDevice, SoundTest, testing::Bool());

}  // namespace

TEST_P(SoundTest, PlaysWhileEnabledUntilTheClipEnds) {
  const std::string tap = "ButtonTabNormal";
  ASSERT_GT(clipLength(tap), 0.1f);
  SoundSource& once = Object::create("once").add<SoundSource>(tap);
  SoundSource& loop = Object::create("loop").add<SoundSource>(tap, 0.5f, true);
  EXPECT_TRUE(once.playing());
  once.pause();
  pass(clipLength(tap) + 0.1f);
  EXPECT_FALSE(once.playing());
  once.play();  // on from where it was
  EXPECT_TRUE(once.playing() && loop.playing());
  pass(clipLength(tap) + 0.1f);
  EXPECT_FALSE(once.playing());
  EXPECT_TRUE(loop.playing());

  loop.setEnabled(false);
  EXPECT_FALSE(loop.playing());
  loop.play();
  EXPECT_FALSE(loop.playing());
  loop.setEnabled(true);
  EXPECT_TRUE(loop.playing());
  for (int i = 0; i < 50; ++i) Object::create("many").add<SoundSource>(tap);
  pass(0.1f);
  stopAllSounds();
  EXPECT_FALSE(loop.playing());
}

TEST_P(SoundTest, AMissingClipIsSilentAndToldOnce) {
  int lines = 0;
  const std::string name = GetParam() ? "missing" : "absent";
  carrom::setLog([&](const std::string&) { ++lines; });
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(Object::create("none").add<SoundSource>(name).playing());
  pass(0.1f);
  carrom::setLog(nullptr);
  EXPECT_EQ(lines, 1);
}

TEST_P(SoundTest, IsHeardLessFarFromBoardAndWindow) {
  SoundSource& source = Object::create("moving").add<SoundSource>("ButtonTabNormal", 0.5f);
  const std::pair<vec3, float> cases[] = {
      {{-40, 0, 40}, 0.5f}, {{1280, 720, 0}, 0.5f}, {{0, -300, 0}, 0.25f}, {{0, 0, 9000}, 0.05f}};
  for (const auto& [place, heard] : cases) {
    source.object().setPosition(place);
    EXPECT_FLOAT_EQ(source.heard(), heard);
  }
}
