#pragma once

#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"

// What the core and the match owner ask of the screens. Results may come before there are any.
namespace carrom {

template <class Call>
void withDialogs(const Call& call) {
  const auto navigator = MainApplication::screenSwitcher;
  if (navigator && navigator->getDialogManagerScript) call(*navigator->getDialogManagerScript);
}

inline void showDefaultDialog(const std::string& heading, const std::string& text) {
  withDialogs([&](DialogManagerUI& dialogs) { dialogs.showDefaultDialog(heading, text); });
}

inline void showGain(const std::string& heading, const std::string& text) {
  withDialogs([&](DialogManagerUI& dialogs) { dialogs.showGain(heading, text); });
}

// An error of the service as a player can read it: one that came without words is none to show.
inline std::string readable(const std::string& error) {
  return error.empty() || error == "null" ? "Unable to communicate with our server" : error;
}

// What the player has waited for has come.
inline void endWaiting() {
  if (MainApplication::screenSwitcher) hideLoading();
}

// For an answer of the service: one that comes late takes nobody out of a game, or of the search for one.
inline void showScreen(screenItendifier screen) {
  const auto navigator = MainApplication::screenSwitcher;
  if (navigator && rowOf(navigator->currentScreen).side == ScreenRow::kOut) navigator->switchScreen(screen);
}

// Takes away what lies over the screens, such as "Connecting".
inline void hideAlert() {
  const auto navigator = MainApplication::screenSwitcher;
  if (navigator && navigator->GetAlertScreenState() != AlertScreenState::NONE)
    MainApplication::mApp->hideMsgDialog(false);
}

// Unless the player is to `stay`, its answer leads from a screen that needs the network to the main screen.
inline void showConnectionError(const std::string& text, bool stay) {
  hideAlert();
  withDialogs([&](DialogManagerUI& dialogs) { dialogs.showConnectionErrorDialog(text, stay); });
}

}  // namespace carrom
