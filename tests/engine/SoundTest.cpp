/*
 * Checks sound sources on SDL's dummy driver, which needs no sound card. The tests of SoundTest
 * run twice, with the Sound module and without it, since sources have to start, end and report
 * alike in both cases. The streaming test asks SDL_mixer itself which piece plays as music and
 * which in a channel.
 */
#include "engine/system/Sound.h"

#include <SDL2/SDL_mixer.h>
#include <gtest/gtest.h>
#include <stdlib.h>

#include "base/Log.h"

using namespace engine;

namespace {

class SoundTest : public testing::TestWithParam<bool> {
 protected:
  SoundTest() {
    // SDL reads this when audio is opened, so it has to be set before Sound is added.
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
  // Playing a disabled source starts nothing; it is heard once it is enabled again.
  loop.play();
  EXPECT_FALSE(loop.playing());
  loop.setEnabled(true);
  EXPECT_TRUE(loop.playing());
  // More sources than the 8 channels that SDL_mixer has by default.
  for (int i = 0; i < 50; ++i) Object::create("many").add<SoundSource>(tap);
  pass(0.1f);
  stopAllSounds();
  EXPECT_FALSE(loop.playing());
}

TEST_P(SoundTest, AMissingClipIsSilentAndToldOnce) {
  int lines = 0;
  // Each of the two runs has its own name, so the count doesn't depend on whether the other run
  // has had the clip reported already.
  const std::string name = GetParam() ? "missing" : "absent";
  carrom::setLog([&](const std::string&) { ++lines; });
  for (int i = 0; i < 3; ++i) EXPECT_FALSE(Object::create("none").add<SoundSource>(name).playing());
  pass(0.1f);
  carrom::setLog(nullptr);
  EXPECT_EQ(lines, 1);
}

TEST_P(SoundTest, IsHeardLessFarFromBoardAndWindow) {
  SoundSource& source = Object::create("moving").add<SoundSource>("ButtonTabNormal", 0.5f);
  // With a volume of 0.5, the first two places give all of it, 300 units off gives half, and 9000
  // units off still gives a tenth.
  const std::pair<vec3, float> cases[] = {
      {{-40, 0, 40}, 0.5f}, {{1280, 720, 0}, 0.5f}, {{0, -300, 0}, 0.25f}, {{0, 0, 9000}, 0.05f}};
  for (const auto& [place, heard] : cases) {
    source.object().setPosition(place);
    EXPECT_FLOAT_EQ(source.heard(), heard);
  }
}

TEST(SoundStreamTest, MusicIsDecodedWhileItPlaysAndASecondPieceIsHeardToo) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  Engine engine;
  engine.add<Sound>();
  const auto begin = [&](const char* clip, float volume) -> SoundSource& {
    SoundSource& source = Object::create(clip).add<SoundSource>(clip, volume, true);
    engine.frame(0.02f);
    return source;
  };
  // Mix_PlayingMusic() stays true while the music is paused, so the pause has to be asked for as
  // well.
  const auto streams = [] { return Mix_PlayingMusic() && !Mix_PausedMusic(); };
  // With -1 this is the number of channels in use, which doesn't include the music.
  const auto decoded = [] { return Mix_Playing(-1); };
  SoundSource& lobby = begin("OutGameMusic", 0.5f);
  EXPECT_TRUE(streams() && decoded() == 0);
  // Here -1 only asks for the volume and leaves it as it is; half of 128 is 64.
  EXPECT_EQ(Mix_VolumeMusic(-1), MIX_MAX_VOLUME / 2);
  lobby.pause();
  engine.frame(0.02f);
  EXPECT_FALSE(streams());

  // SDL_mixer plays one piece of music at a time. The lobby's piece holds that place even while
  // paused, so this one goes to a channel.
  SoundSource& level = begin("InGameMusic", 1);
  EXPECT_EQ(decoded(), 1) << "the paused piece keeps its place";
  lobby.play();
  engine.frame(0.02f);
  EXPECT_TRUE(streams() && decoded() == 1);
  lobby.stop();
  engine.frame(0.02f);
  EXPECT_FALSE(streams());
  // The free stream isn't taken by a piece that already plays in a channel; it has to be started
  // anew to move there.
  level.stop();
  level.play();
  engine.frame(0.02f);
  EXPECT_TRUE(streams() && decoded() == 0);
}
