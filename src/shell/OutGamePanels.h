#pragma once

#include <string>

#include "shell/Screens.h"

namespace carrom {

// How the lobby shows a screen.
struct PanelRow {
  enum Show {
    kReplace,    // in the place of the panel before
    kOverlay,    // above it
    kOverLobby,  // above the multiplayer lobby
  };
  screenItendifier screen;
  const char* name;  // of the panel; two screens can share one
  Show show;
  void (*build)(Object& panel);
};

const PanelRow* panelOf(screenItendifier screen);  // none for screens that the lobby doesn't show
const PanelRow& panelNamed(const std::string& name);

// A panel with a title and a way back, for screens that have nothing else yet.
void buildPlainPanel(Object& panel);

}  // namespace carrom
