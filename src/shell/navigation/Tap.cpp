/*
 * Checks a tapped button's gates in a fixed order, dialog, network, login and then tutorial, and
 * stops at the first that fails, so one tap brings up one answer at most. The sound is played
 * ahead of the gates, so a refused tap is heard too.
 */
#include "shell/navigation/Tap.h"

#include "shell/MainApplication.h"
#include "shell/SoundManager.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "ui/Theme.h"

namespace carrom {

bool passes(int gates) {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  if ((gates & kNoDialog) && DialogManagerUI::isDialogShown) return false;
  if ((gates & kOnline) && !online()) return false;
  if ((gates & kService) && !connected()) {
    navigator.getDialogManagerScript->showNoNetworkAvaialbeDialog();
    return false;
  }
  // Last, so that the tutorial begins only once the other gates asked for have passed. The tap
  // that begins it is used up.
  if ((gates & kTutorial) && !tutorialEnded()) {
    navigator.startTutorial();
    return false;
  }
  return true;
}

bool tapped(int gates) {
  SoundManager::Play(SoundManager::ButtonTabNormal, {}, 1);
  return gates == kAlways || passes(gates);
}

namespace {

// tap() keeps its listener in a script's subscriptions, so the way back needs a component on the
// panel.
struct Back : Component {
  void press() { MainApplication::screenSwitcher->goBack(); }
};

}  // namespace

engine::Button& backArrow(engine::Object& panel) {
  Button& button = roundButton(panel, "Back", at(kTopLeft, vec2(kTouch), {3 * kGrid, -3 * kGrid}), "back");
  button.object().setLocalScale(1.1f);
  return button;
}

engine::Button& backButton(engine::Object& panel) {
  Button& button = backArrow(panel);
  tap(button, panel.add<Back>(), &Back::press);
  return button;
}

}  // namespace carrom
