#pragma once

#include "shell/MainApplication.h"
#include "shell/navigation/OutGameUIGoverner.h"

namespace carrom {

// The profile screen, which also has the leaderboard and the achievements.
class ProfileScreenUI : public Component {
 public:
  enum class Page { PROFILE, LEADERBOARD, ACHIEVEMENTS };
  Page toEnableScreen = Page::PROFILE;

  static void open(Page page) {
    const auto panel = OutGameUIGoverner::m_OutGameUIGoverner->ReturnProfileGameObj();
    panel->getOrAdd<ProfileScreenUI>().toEnableScreen = page;
    MainApplication::screenSwitcher->SwitchPLayerProfile();
  }
};

}  // namespace carrom
