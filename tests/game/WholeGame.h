#pragma once

#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "app/MainApp.h"
#include "base/Clock.h"
#include "base/Settings.h"
#include "engine/physics/Physics.h"
#include "engine/system/Input.h"
#include "engine/system/Storage.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/Widgets.h"
#include "platform/Platform.h"
#include "program/MainSceneLayout.h"
#include "records/AppSettings.h"
#include "scene/CanvasScript.h"
#include "shell/MainApplication.h"

// The whole game without a window, and a player who presses what is shown.
class WholeGame : public testing::Test {
 protected:
  // The preferences write to the folder to the last.
  struct Data {
    TemporaryFolder folder;
    Data() {
      engine::setDataDirectory(folder.path);
      carrom::stepClockByHand();
    }
    ~Data() { engine::setDataDirectory(std::filesystem::temp_directory_path()); }
    static Data& get() {
      static Data data;
      return data;
    }
  };
  Data& data = Data::get();
  engine::Engine engine;
  engine::Input& input = engine.add<engine::Input>();
  carrom::Platform& platform = engine.add<carrom::Platform>();
  engine::Physics& physics = engine.add<engine::Physics>();
  engine::Widgets& widgets = engine.add<engine::Widgets>();

  // Without a port nothing is sent to a service; the game takes itself for logged in.
  explicit WholeGame(int servicePort = 0) {
    engine::setDataDirectory(data.folder.path);  // other tests of this run had their own
    carrom::setSetting("service_port", std::to_string(servicePort));
    carrom::AppSettings::Instance().GuestId = "";
    carrom::AppSettings::AddOrUpdateValue<int>("Norms", servicePort != 0);
    carrom::AppSettings::AddOrUpdateValue<int>("TutorialEnd", 1);
    carrom::addScenes();
    engine::loadScene("carrom");
    frames(3);
    if (servicePort != 0) return;
    carrom::CanvasScript::m_CanvasScript->MsgDialog->setActive(false);
    carrom::MainApp::m_mainApp->BeginInvoke(carrom::CallbackMessages::MSG_LOGGEDIN);
    frames(2);
  }

  void frames(int count) {
    for (int i = 0; i < count; ++i) engine.frame(1 / 60.f);
  }
  void startAnew() {  // nothing is left of the core and the screens but the profile
    carrom::MainApplication::mApp->object().destroy();
    engine::loadScene("carrom");
    frames(10);
  }
  void pass(float seconds) { frames(static_cast<int>(seconds * 60)); }
  template <class Condition>
  void waitUntil(const Condition& condition) {
    for (int left = 60 * 60; !condition(); --left) {
      if (left == 0) throw std::runtime_error("a minute has passed");
      frames(1);
    }
  }
  void press(const std::string& nameOrText) {
    const engine::vec2 place = widgets.whereToPress(nameOrText);
    input.press(0, place);
    frames(2);
    input.release(0, place);
    frames(2);
  }

  static carrom::ScreenSwitcherScript& navigator() { return *carrom::MainApplication::screenSwitcher; }
  static bool shown(const std::string& name) { return static_cast<bool>(engine::findObject(name)); }
  static std::string text(const std::string& path) {  // the first one below "a", or "a/b"
    const auto slash = path.find('/');
    auto object = engine::findObject(path.substr(0, slash));
    if (slash != path.npos) object = object->child(path.substr(slash + 1));
    return object->getBelow<engine::Text>()->text;
  }
};
