#pragma once

#include "engine/widgets/Picture.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Tween.h"
#include "ui/Script.h"

// What is seen before the main scene is there.
namespace carrom {

constexpr const char* kSplashScene = "splash";
constexpr const char* kMainSceneName = "carrom";

// Loads the main scene, and shows how far that is by a bar whose fill slides into its frame.
class SplashScreen : public Component {
 public:
  Ref<Object> liveFill, liveMask;
  Ref<Object> curtain;  // fades in over all else before the main scene comes

 protected:
  void onStart() override { start(load()); }
  void onFrame() override;

 private:
  Sequence load();

  std::shared_ptr<SceneLoad> loadSync;
  float initialX = 0, imageSize = 0;
  vec3 refVelocity{0};
};

// A label of one to four dots, which go round in 0.8 s.
class LoadingScript : public Component {
 protected:
  void onEnable() override;
  void onPhysicsStep() override;

 private:
  float x = 0;  // seconds
};

// Hides its object 4 s after it was shown.
class ConnectedToScript : public Component {
 protected:
  void onEnable() override { start(hideLater()); }

 private:
  Sequence hideLater();
};

// A slower way to the main scene: a logo that plays its tween and its sound, then pictures that fade in.
class LogoAnimManager : public Component {
 public:
  Ref<Object> anim, ProgressImage, Queen;
  Ref<Picture> LoadingImage, CarromBoard;
  float alpha = 0;

 protected:
  void onStart() override { start(fadeIn()); }

 private:
  Sequence fadeIn();
  Sequence load();
};

void buildSplash();

}  // namespace carrom
