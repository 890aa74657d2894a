#pragma once

#include "app/Script.h"
#include "engine/Camera.h"
#include "shell/MainApplication.h"

// Little helpers that a scene may put on its cameras and panels.
namespace carrom {

// Fits its camera's part of the window to a picture of 16:9.
class ScaleCamera_Rect : public Component {
 protected:
  void onStart() override {
    const vec2 screen = Engine::get().screen;
    const float high = screen.x / screen.y / (16.f / 9), wide = 1 / high;
    object().get<Camera>()->view = {(1 - wide) / 2, (1 - high) / 2, wide, high};
  }
};

class ActivateConnectingCamera : public Component {
 public:
  Ref<Object> m_camera;
  void Enable() { m_camera->setActive(true); }
  void Disable() { m_camera->setActive(false); }
};

class ShareGoverner : public Component {
 public:
  void OnShareBackPressed() {
    object().setActive(false);
    MainApplication::screenSwitcher->leaveTo(MainApplication::screenSwitcher->previousScreen);
  }
};

struct matchMakingScreen {
  static inline const std::string playingWithFriend = "false";  // as the analytics are told
};

}  // namespace carrom
