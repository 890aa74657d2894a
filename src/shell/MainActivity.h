#pragma once

#include <string>

#include "base/Jid.h"
#include "ui/Script.h"

namespace carrom {

enum class XmppState;

// Shows how the connection is doing in a message over all screens, takes the player back to a table that was
// left without a goodbye, and ends the wait for one that won't come. It also keeps the shell's record of the
// player up to date. It sleeps until the first login.
class MainActivity : public Component {
 public:
  void unsubscribeEvents();  // ends all that its enabling has begun

  // --- For buttons that no screen has

  Jid jidForRejoin;  // the table that the service named last
  bool IsOffline() const;
  void OnRejoinYesBtnClick();
  void OnRejoinNoBtnClick();
  void OnClickJoinPublicTable();  // only says that it does

 protected:
  void onEnable() override;
  void onLateFrame() override { saveUser(); }
  void onQuit() override { saveUser(); }

 private:
  void OnJabberStateChange(XmppState state);
  void OnActiveTableRetrieveSuccess(const Jid& tableId);
  Sequence askAgainForTable();
  void tableFailed(const std::string& reason);
  void invitationFailed(const std::string& reason);
  void followUser();
  void updateCurrentUser(std::string_view changed);
  void saveUser();

  bool askedAgain_ = false;  // the next answer about the player's table is the second
  Subscriptions userChanges_;
  bool chipsKnown_ = false;  // the service has told them since the login
  bool unsaved_ = false;
};

}  // namespace carrom
