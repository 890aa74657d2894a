/*
 * Brings up the main scene behind a bar or a logo. In SplashScreen, load() starts the loading and
 * onFrame() slides the bar after its progress; load() then waits for the bar, not for the loading.
 * As onFrame() uses loadSync untested, load() must have set it before the first frame.
 */
#include "shell/SplashScreen.h"

#include "engine/system/Sound.h"

namespace carrom {

Sequence SplashScreen::load() {
  constexpr float kFade = 0.2f;  // seconds
  constexpr float kFull = 0.99f;
  initialX = liveFill->localPosition().x;
  imageSize = liveMask->rect()->size().x;
  loadSync = loadScene(kMainSceneName);
  // Holds the scene back until the curtain has covered the splash.
  loadSync->mayFinish = false;
  // With a bar 200 wide this waits for 198, since the damped fill only creeps up to its target.
  co_await until([this] { return liveFill->localPosition().x - initialX >= kFull * imageSize; });
  curtain->setActive(true);
  co_await finished(fadeTo(*curtain, 1, kFade));
  loadSync->mayFinish = true;
}

void SplashScreen::onFrame() {
  vec3 target = liveFill->localPosition();
  target.x = initialX + imageSize * loadSync->progress;
  liveFill->setLocalPosition(
      smoothDamp(liveFill->localPosition(), target, refVelocity, smoothFrameTime(), unscaledFrameTime()));
}

void LoadingScript::onEnable() {
  x = 0;
  object().get<Text>()->text = ".";
}

void LoadingScript::onPhysicsStep() {
  constexpr float kDot = 0.2f;  // seconds
  constexpr std::size_t kMost = 4;
  x += kPhysicsStep;
  const auto dots = static_cast<std::size_t>(x / kDot);
  // At 0 dots the old text stays, which keeps the four dots up for 0.2 s after x went back to 0.
  if (dots > 0) object().get<Text>()->text = std::string(dots, '.');
  if (dots >= kMost) x = 0;
}

Sequence ConnectedToScript::hideLater() {
  co_await seconds(4);
  object().setActive(false);
}

Sequence LogoAnimManager::fadeIn() {
  constexpr float kFadeSpeed = 0.5f;  // a second
  LoadingImage->setAlpha(alpha);
  anim->setActive(true);
  anim->get<SoundSource>()->play();
  anim->get<Tween>()->restart();
  co_await seconds(anim->get<Tween>()->duration + 0.25f);
  anim->get<Picture>()->setEnabled(false);
  for (bool asyncStarted = false; alpha < 1; co_await nextFrame()) {
    LoadingImage->setAlpha(alpha);
    CarromBoard->setAlpha(alpha);
    alpha += frameTime() * kFadeSpeed;
    // Reached after about one second of fading; the exchange lets it start only once.
    if (alpha > 0.5f && !std::exchange(asyncStarted, true)) start(load());
  }
}

Sequence LogoAnimManager::load() {
  ProgressImage->setActive(true);
  Queen->setActive(true);
  co_await seconds(3);
  loadScene(kMainSceneName);
}

}  // namespace carrom
