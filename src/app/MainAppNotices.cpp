/*
 * Hands a notice straight to the notification panel, keeping nothing itself.
 */
#include "app/MainApp.h"
#include "integrations/NotificationPanel.h"

namespace carrom {

void MainApp::keepNotice(const AdminMsgData& notice) { NotificationPanel::GotNotification(notice); }

}  // namespace carrom
