/*
 * Listens to the sound sources of the running shell and checks which clips are heard over screens,
 * settings and pauses. playing() gives the clips that can be heard at one moment. The tests move
 * through screens, call the canvas for music or SoundManager for effects, let time pass, and
 * compare that set or the volume of the music.
 */
#include <set>

#include "game/ShellGame.h"
#include "shell/SoundManager.h"
#include "shell/SplashScreen.h"

using namespace carrom;
using enum screenItendifier;

namespace {

class SoundsTest : public ShellGame {
 protected:
  SoundsTest() { engine.add<Sound>(false); }
  // The setting belongs to a shared instance that outlives the test, so a test that switched the
  // sound off would silence the next.
  ~SoundsTest() override { AppSettings::Instance().IsGameSoundEnabled = true; }

  static std::set<std::string> playing() {
    std::set<std::string> clips;
    // A source that runs at volume zero counts as silent, as after a fade or with the sound off.
    for (const SoundSource* source : findAll<SoundSource>())
      if (source->playing() && source->volume > 0) clips.insert(source->clip);
    return clips;
  }
  static void switchSound(bool on) {
    AppSettings::Instance().IsGameSoundEnabled = on;
    canvas().OnSoundChange();
  }
  // All that is heard from the splash to the first shot of a match on this device.
  std::set<std::string> heardOnTheWayToAMatch() {
    std::set<std::string> heard;
    // Collects at every poll, since a short clip could begin and end between two looks. What is
    // already in the set is simply not added again.
    const auto listen = [&](const std::function<bool()>& done) {
      waitUntil([&] {
        heard.merge(playing());
        return done();
      });
    };
    const auto listenFor = [&](float seconds) {
      // Goes by real time, so the span does not depend on the time scale of the game.
      const double end = realNow() + seconds;
      listen([end] { return realNow() > end; });
    };
    shell().object().destroy();
    loadScene(kSplashScene);
    frames(1);
    listen([] { return currentScene() == kMainSceneName; });
    listenFor(1);
    press("AGREE");
    dialogs().showDefaultDialog("Message", "Hello");
    listenFor(0.1f);
    dialogs().HideAllDialogs();
    core().StartLocalGame("Ann", "Ben", MultiPlayerScreenState::BLACK_AND_WHITE);
    listen([] { return screen() == GAMEPLAY_SCREEN; });
    listenFor(3);
    return heard;
  }
};

}  // namespace

TEST_F(SoundsTest, EveryClipThatCanBeDrawnExists) {
  std::set<std::string> drawn;
  // The clips are drawn at random, so many rounds are needed before each of the ten can be
  // expected to have turned up.
  for (int i = 0; i < 200; ++i)
    drawn.insert({SoundManager::getRandomBounce(), SoundManager::getRandomCarrommenColl(),
                  SoundManager::getRandomSingleCarrommenPot(), SoundManager::getRandomMultiCarrommenPot()});
  EXPECT_EQ(drawn.size(), 10);
  for (const std::string& clip : drawn) EXPECT_GT(clipLength(clip), 0) << clip;
}

TEST_F(SoundsTest, TheGameIsHeardFromTheSplashOn) {
  const auto heard = heardOnTheWayToAMatch();
  for (const char* clip : {"LogoSound", "OutGameMusic", "ButtonTabNormal", "DialogOpenSound",
                           "PlayerFoundSound", "startAnimSound"})
    EXPECT_TRUE(heard.contains(clip)) << clip;
  EXPECT_FALSE(playing().contains("OutGameMusic")) << "no music over a match";
}

TEST_F(SoundsTest, WithTheSoundOffNothingIsHeard) {
  // Switched off before the walk begins, so the shell that comes up after the splash has to find
  // the setting and obey it from the start.
  switchSound(false);
  EXPECT_EQ(heardOnTheWayToAMatch(), std::set<std::string>());
}

TEST_F(SoundsTest, TheMusicFollowsScreenAndSettingAlsoWhileTheGameIsPaused) {
  const SoundSource& music = *canvas().music;
  pass(1.5f);
  EXPECT_EQ(music.volume, 1);
  // Game time stands still from here on, so the fade has to run on real time.
  setTimeScale(0);
  canvas().StartInGameMusic();
  pass(0.5f);
  // The old clip fades out before the new one starts: after half a second it is still alone, at
  // about half its volume, and two seconds later the new one plays alone at full volume.
  EXPECT_EQ(playing(), std::set<std::string>{"OutGameMusic"});
  EXPECT_NEAR(music.volume, 0.55f, 0.11f);
  pass(2);
  EXPECT_EQ(playing(), std::set<std::string>{"InGameMusic"});
  EXPECT_EQ(music.volume, 1);

  canvas().StartOutGameMusic();
  // The sound goes off in the middle of a fade. The fade must not raise the volume again, yet its
  // target, OutGameMusic, must be what is heard once the sound is back on.
  pass(0.5f);
  switchSound(false);
  pass(3);
  EXPECT_TRUE(playing().empty()) << "the fade that ran must not bring it back";
  switchSound(true);
  EXPECT_EQ(playing(), std::set<std::string>{"OutGameMusic"});
}

TEST_F(SoundsTest, TheMusicRestsForAMatchAndComesBackOnWhateverScreenFollows) {
  for (const auto next : {PROMOTION_SCREEN, LOCAL_MULTIPLAYER, STORE_SCREEN_V2, MAIN_SCREEN})
    for (const auto quiet : {MATCH_MAKING_SCREEN, REMATCH_SCREEN}) {
      SCOPED_TRACE(testing::PrintToString(std::pair(quiet, next)));
      enter({quiet});
      EXPECT_FALSE(canvas().music->playing());
      enter({next});
      pass(1.5f);
      EXPECT_TRUE(playing().contains("OutGameMusic"));
      enter({SETTING_SCREEN});
      // No time passes between the change of screen and this check, so music that started over
      // with a fade would be caught at a lower volume.
      EXPECT_EQ(canvas().music->volume, 1) << "from one screen to the next it plays on";
    }
}

TEST_F(SoundsTest, AnEffectGoesWithItsClipOrWhenAllAreStoppedAndTheMusicStays) {
  const auto tap = SoundManager::Play(SoundManager::ButtonTabNormal, vec3(0), 1);
  const auto win = SoundManager::Play(SoundManager::OnWin, vec3(0), 1);
  const auto music = SoundManager::PlayMusic(SoundManager::InGameMusic, 1);
  pass(0.5f);
  // The short tap has ended by now and its reference is empty, while the longer win sound still
  // plays and is left for stopAllSound to end.
  EXPECT_TRUE(!tap && win);
  SoundManager::stopAllSound();
  EXPECT_FALSE(win);
  EXPECT_TRUE(music->playing() && canvas().music->playing());
}
