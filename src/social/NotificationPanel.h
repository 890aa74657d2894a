#pragma once

#include "ui/Script.h"

namespace carrom {

// The list of the messages from the service.
class NotificationPanel : public Component {
 public:
  static inline Ref<NotificationPanel> m_NotificationPanel;

  int ReturnNotificationListCount() const { return 0; }
};

}  // namespace carrom
