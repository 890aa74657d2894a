#pragma once

#include "ui/Script.h"

namespace carrom {

// The screen on which tourneys are chosen; none while it isn't built.
class EventScreen : public Component {
 public:
  static inline Ref<EventScreen> m_EventScreen;

  EventScreen() { m_EventScreen = this; }

  Ref<Object> spinPanel;
};

}  // namespace carrom
