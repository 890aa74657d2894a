#pragma once

#include "ui/Script.h"

namespace carrom {

// The list of the player's achievements; none while it isn't built.
class AchievementScreenUI : public Component {
 public:
  static inline Ref<AchievementScreenUI> m_AchievementScreenUI;

  AchievementScreenUI() { m_AchievementScreenUI = this; }

  void OnUpdate() {}  // the core has marked one as claimed
};

}  // namespace carrom
