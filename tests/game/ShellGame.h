#pragma once

#include "game/WholeGame.h"
#include "shell/dialogs/DialogManagerUI.h"

// The whole game, with what tests of the screens' frame keep asking for.
class ShellGame : public WholeGame {
 protected:
  using Screen = carrom::screenItendifier;
  using Dialog = carrom::DialogManagerUI::dialogType;
  using WholeGame::WholeGame;

  static carrom::MainApp& core() { return *carrom::MainApp::m_mainApp; }
  static carrom::MainApplication& shell() { return *carrom::MainApplication::mApp; }
  static carrom::CanvasScript& canvas() { return *carrom::CanvasScript::m_CanvasScript; }
  static carrom::DialogManagerUI& dialogs() { return *navigator().getDialogManagerScript; }
  static Screen screen() { return navigator().currentScreen; }
  static Dialog dialog() {
    return carrom::DialogManagerUI::isDialogShown ? dialogs().ReturnCurrentDialogType() : Dialog::NONE;
  }

  // The text that lies over the screens; empty when none does. What is seen must fit the navigator's state.
  static std::string overlay() {
    const bool seen = canvas().ReturnAlertScreen()->active();
    EXPECT_EQ(seen, navigator().GetAlertScreenState() != carrom::AlertScreenState::NONE);
    return seen ? canvas().ReturnAlertScreen()->getBelow<engine::Text>(false)->text : "";
  }

  void enter(const std::vector<Screen>& screens) {
    for (const Screen next : screens) {
      navigator().switchScreen(next);
      frames(5);
    }
  }
  void back() {
    pass(0.35f);
    input.pressBack();
    frames(8);
  }
  void beginLocalMatch() {
    core().StartLocalGame("Ann", "Ben", carrom::MultiPlayerScreenState::BLACK_AND_WHITE);
    waitUntil([] { return screen() == Screen::GAMEPLAY_SCREEN; });
    frames(5);
  }
  void startOver() {
    dialogs().HideAllDialogs();
    enter({Screen::MAIN_SCREEN});
  }
};
