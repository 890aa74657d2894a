/*
 * Opens the profile screen on one of its three pages and switches their panels. The wanted page is
 * stored before the screen is switched to, because SetScreen reads it as soon as the screen is
 * enabled.
 */
#include "shell/profile/ProfileScreenUI.h"

#include "engine/scene/Time.h"

namespace carrom {

void ProfileScreenUI::open(screenType page) {
  OutGameUIGoverner::m_OutGameUIGoverner->ReturnProfileGameObj()->get<ProfileScreenUI>()->toEnableScreen =
      page;
  MainApplication::screenSwitcher->SwitchPLayerProfile();
}

void ProfileScreenUI::SetScreen() {
  if (toEnableScreen != screenType::PROFILE && OutGameUIGovernerStaticInstance) {
    // The two other pages hide the panel before them, but never this screen's own object.
    const auto below = OutGameUIGovernerStaticInstance->previousPanel();
    if (below && below != &object()) below->setActive(false);
  }
  profilePanel->setActive(toEnableScreen == screenType::PROFILE);
  leaderboardPanel->setActive(toEnableScreen == screenType::LEADERBOARD);
  achievementPanel->setActive(toEnableScreen == screenType::ACHIEVEMENTS);
}

void ProfileScreenUI::onFrame() { timer += unscaledFrameTime(); }

void ProfileScreenUI::onDisable() {
  for (const auto& panel : {profilePanel, leaderboardPanel, achievementPanel})
    if (panel) panel->setActive(false);
}

}  // namespace carrom
