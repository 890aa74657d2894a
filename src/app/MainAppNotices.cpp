#include "app/MainApp.h"

namespace carrom {

void MainApp::keepNotice(const AdminMsgData&) {}

}  // namespace carrom
