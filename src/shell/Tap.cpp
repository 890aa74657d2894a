/*
 * Decides whether a tap may act. The click sounds even when a gate then refuses, and the gates are
 * asked in order: dialog, tutorial, connection. So online() is asked only when the others let the
 * tap through, and a refused tap gets one answer, not several.
 */
#include "shell/Tap.h"

#include "engine/Theme.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/SoundManager.h"

namespace carrom {

bool tapped(int gates) {
  SoundManager::Play(SoundManager::ButtonTabNormal, {}, 1);
  if ((gates & kNoDialog) && DialogManagerUI::isDialogShown) return false;
  if ((gates & kTutorial) && !tutorialEnded()) {
    MainApplication::screenSwitcher->startTutorial();
    return false;
  }
  return !(gates & kOnline) || online();
}

namespace {

struct Back : Component {
  void press() { MainApplication::screenSwitcher->goBack(); }
};

}  // namespace

engine::Button& backButton(engine::Object& panel) {
  Button& button =
      roundButton(panel, "Back", at(kTopLeft, {kTouch, kTouch}, {3 * kGrid, -3 * kGrid}), "back");
  tap(button, panel.add<Back>(), &Back::press);
  return button;
}

}  // namespace carrom
