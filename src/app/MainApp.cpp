#include "app/MainApp.h"

namespace carrom {

bool MainApp::isCurrentUser(std::string_view jid) const {
  return CurrentUser && CurrentUser->FriendJid->IsValid() &&
         CurrentUser->FriendJid->BareJid() == Jid(jid).BareJid();
}

void MainApp::StrikerShot(const Jid&, const Handle<SendShotData>&) {}
void MainApp::leaveTable(const std::string&) {}
void MainApp::sendMoveCarromPos(const Jid&, const Jid&, const Handle<StrikerMoveData>&) {}
void MainApp::sendAimStriker(const Jid&, const Jid&, const Handle<StrikerAimData>&) {}
void MainApp::sendRoateCarrommen(const Jid&, const Jid&, const Handle<RotateCarromenData>&) {}
void MainApp::PlayAgain(const Jid&) {}
void MainApp::CancelMatchMaking(const std::string&) {}
void MainApp::GetActiveTables() {}
void MainApp::doDisconnect() {}
void MainApp::setAnalyticsForCameraView(const std::string&, const std::string&) {}

}  // namespace carrom
