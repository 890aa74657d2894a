#pragma once

#include "ui/Script.h"

namespace carrom {

// The tutorial of the first run; none while it isn't shown.
class OnBoardingNew : public Component {
 public:
  static inline Ref<OnBoardingNew> m_OnBoarding;

  OnBoardingNew() { m_OnBoarding = this; }

  bool isAnalyticsSent = false;

  // The ways out of it.
  void activateGame() {}
  void activatePracticeGame() {}
  void switchToPreviousScreen() {}
};

}  // namespace carrom
