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
  void subscribeEvents();  // as its enabling does; nothing without a core
  void unsubscribeEvents();

  static void ShowDialog(const std::string& message);  // over all screens
  static void HideDialog();
  static void GetActiveTables() { ShowDialog("Searching for previous table"); }
  static void ShowRejoinTableDialog(const Jid& tableId);  // rejoins without asking
  static void HideDialogsFromDialogManager();
  static void ShowErrorPacketInfo(const std::string& msg);  // unless it is empty
  static void ShowBuyChipsDlg();
  static void EnqueInviteDialogsInDialogManager();

  // --- For buttons that no screen has

  Jid jidForRejoin;  // the table that the service named last
  bool IsOffline() const;
  void OnRejoinYesBtnClick();
  void OnRejoinNoBtnClick();
  void OnClickJoinPublicTable();
  void joinPublicTable() { ShowDialog("Joining Game"); }  // only says so

  // --- Without effect

  void Rate() {}
  void GetChips() {}
  void LeaderBoard() {}
  void onClickSettingsBtn() {}
  void showErrorCreationTableOnGuest() {}
  void showOfflineError() {}
  void OnCreateTableSuccess() {}
  void OnLeaderBoardSuccess() {}
  void OnLeaderBoardError() {}
  void OnHandleLevelMultiplayerLevelError() {}
  void OnInvitationListRetrieveError() {}
  void OnInMaintainanceMode() {}
  void OnRejoinTableSuccess() {}
  void OnRejoinTableError() {}
  void OnItemPurchaseError() {}
  void OnJoinPublicTableSuccess() {}
  void OnFeatureListRetrieveSuccess() {}
  void OnFeatureListRetrieveError() {}

 protected:
  void onEnable() override { subscribeEvents(); }
  void onLateFrame() override { saveUser(); }
  void onQuit() override { saveUser(); }

 private:
  // About the player's table. It is outdated when a table has come before its answer.
  enum class SecondQuestion { kNone, kOpen, kOutdated };

  void OnJabberStateChange(XmppState state);
  void OnActiveTableRetrieveSuccess(const Jid& tableId);
  Sequence askAgainForTable();
  SecondQuestion endTableWait();  // gives how things stood
  void tableFailed(const std::string& reason);
  void invitationFailed(const std::string& reason);
  void followUser();
  void updateCurrentUser(std::string_view changed);
  void saveUser();

  SecondQuestion secondQuestion_ = SecondQuestion::kNone;
  Subscriptions userChanges_;
  bool chipsKnown_ = false;  // the service has told them since the login
  bool unsaved_ = false;
};

}  // namespace carrom
