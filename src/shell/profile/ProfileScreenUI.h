#pragma once

#include "shell/MainApplication.h"
#include "shell/navigation/OutGameUIGoverner.h"

namespace carrom {

// The profile screen. While it is shown, one of its three panels is: the one that was wanted when it opened.
class ProfileScreenUI : public Component {
 public:
  enum class screenType { PROFILE, LEADERBOARD, ACHIEVEMENTS };

  // Seconds for which the screen was shown since a row of the leaderboard took a tap and set it to 0.
  static inline float timer = 0;

  screenType toEnableScreen = screenType::PROFILE;
  screenType prevScreen = screenType::PROFILE;                   // nothing reads it
  Ref<Object> profilePanel, leaderboardPanel, achievementPanel;  // each fills the screen
  Ref<OutGameUIGoverner> OutGameUIGovernerStaticInstance = OutGameUIGoverner::m_OutGameUIGoverner;

  static void open(screenType page);
  void SetScreen();

 protected:
  void onEnable() override { SetScreen(); }
  void onFrame() override;
  void onDisable() override;
};

void buildProfileScreen(Object& panel);

}  // namespace carrom
