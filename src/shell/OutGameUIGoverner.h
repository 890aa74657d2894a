#pragma once

#include <map>

#include "shell/ScreenSwitcherScript.h"

namespace carrom {

// The lobby with one panel for each of its screens. It shows the panel of the screen that the navigator
// entered; a panel is built when it is first needed.
class OutGameUIGoverner : public Component {
 public:
  static inline Ref<OutGameUIGoverner> m_OutGameUIGoverner;

  OutGameUIGoverner() { m_OutGameUIGoverner = this; }

  Ref<Object> CurrentActiveObject;  // the panel of the current screen

  void Init();  // shows the panel of the canvas's screen
  void HideAllScreens();

  // By the name that the table of screens gives it.
  Object& panel(const std::string& name);
  Ref<Object> ReturnMatchMakingObj() { return panel("MatchMaking"); }
  Ref<Object> ReturnMultiPlayerGameObj() { return panel("MultiPlayer"); }
  Ref<Object> ReturnProfileGameObj() { return panel("Profile"); }
  Ref<Object> ReturnSettinScreen() { return panel("Settings"); }
  Ref<Object> ReturnSinglePlayerObject() { return panel("Campaign"); }
  Ref<Object> previousPanel() const { return previous_; }

 protected:
  void onEnable() override;
  void onDisable() override { HideAllScreens(); }

 private:
  void SwitchToScreen();
  Object& panelBelow(screenItendifier screen);

  Ref<Object> previous_;
  std::map<std::string, Ref<Object>> panels_;
};

}  // namespace carrom
