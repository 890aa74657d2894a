#include "app/MainApp.h"

namespace carrom {

void MainApp::HandleFriendList(const std::vector<FriendInfo>&, bool ended) {
  if (ended) OnFriendListRetrieved();
}
void MainApp::SetOppImage() {}

}  // namespace carrom
