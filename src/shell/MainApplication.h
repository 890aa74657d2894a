#pragma once

#include "shell/ScreenSwitcherScript.h"

namespace carrom {

class InvitationReceived;

// The app shell, there for the whole run.
class MainApplication : public Component {
 public:
  static inline Ref<MainApplication> mApp;
  static inline Ref<ScreenSwitcherScript> screenSwitcher;

  MainApplication() { mApp = this; }

  bool isGamePlaying = false;            // a match is being played on the board
  float valueOfDragsForAllGames = 0.7f;  // of pieces and striker
  Ref<InvitationReceived> popUpScript;

  static void showMsgDialog(const std::string& /*msg*/) {}
};

}  // namespace carrom
