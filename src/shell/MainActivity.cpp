/*
 * Turns the core's events into what the player sees and where they are taken. An opened connection
 * leads to a question for active tables; the answer brings the player back to a table or away from
 * the match screens. A timer and secondQuestion_ let that question be put once more, and several
 * handlers share them to tell a current answer from an outdated one. Changes to the player's
 * record are passed on at once but marked for one later save.
 */
#include "shell/MainActivity.h"

#include "app/MainApp.h"
#include "campaign/levels/XMLHelper.h"
#include "match/CarromGame.h"
#include "records/DeviceHelper.h"
#include "service/CarromJabber.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "social/InvitationReceived.h"
#include "store/items/StoreManager.h"

namespace carrom {
namespace {

constexpr const char* kTableWait = "table";

DialogManagerUI& dialogs() { return *navigator().getDialogManagerScript; }

}  // namespace

void MainActivity::subscribeEvents() {
  if (!MainApp::m_mainApp) return;
  MainApp& core = *MainApp::m_mainApp;
  // Ending the old subscriptions first lets this be called again without an event being handled
  // twice.
  subscriptions.end();
  if (const auto screens = MainApplication::screenSwitcher; screens && screens->XmlHelper)
    screens->XmlHelper->get<XMLHelper>()->SubscribeEvent();
  subscriptions += core.OnJabberStateChange.listen([this](XmppState state) { OnJabberStateChange(state); });
  subscriptions += core.OnLoggedInComplete.listen([this] { followUser(); });
  subscriptions += core.OnActiveTableRetrieveSuccess.listen(
      [this](const Jid& tableId) { OnActiveTableRetrieveSuccess(tableId); });
  subscriptions += core.OnActiveTableRetrieveError.listen([this](const std::string&) {
    HideDialog();
    endTableWait();
  });
  // The table is on screen, so the second question has lost its point. If the timer still ran,
  // stopping it is enough. If the question was already sent, its answer is still to come and is
  // marked to be dropped.
  subscriptions += core.getAppDelegate().OnShowGameTable.listen([this] {
    HideDialog();
    if (endTableWait() != SecondQuestion::kNone) secondQuestion_ = SecondQuestion::kOutdated;
  });
  subscriptions += core.OnLoggedOutHit.listen([this] { endTableWait(); });
  subscriptions += core.OnInvitationListRetrieveSuccess.listen([] {
    if (const auto bars = MainApplication::mApp->popUpScript) bars->OnInvitationChanged();
  });
  subscriptions += core.OnAcceptInviteError.listen([this](const std::string& why) { invitationFailed(why); });
  for (auto* error : {&core.OnCreateTableError, &core.OnPlayAgainToFireError, &core.OnJoinPublicTableError})
    subscriptions += error->listen([this](const std::string& reason) { tableFailed(reason); });
  if (StoreManager::Instance) StoreManager::Instance->subscribeEvents();
}

void MainActivity::unsubscribeEvents() {
  subscriptions.end();
  // Kept apart from the other subscriptions because followUser renews these at each login.
  userChanges_.end();
  if (StoreManager::Instance) StoreManager::Instance->UnSubscribeEvents();
  if (const auto screens = MainApplication::screenSwitcher; screens && screens->XmlHelper)
    screens->XmlHelper->get<XMLHelper>()->UnSubscribeEvent();
}

void MainActivity::OnJabberStateChange(XmppState state) {
  if (!MainApplication::screenSwitcher) return;
  MainApp& core = *MainApp::m_mainApp;
  if (core.isCountingDown()) return;  // it says all there is to say
  switch (state) {
    case XmppState::STATE_CLOSED:  // a try that is refused at once has ended before its start is heard of
      if (!DeviceNetworkInformation::isNetworkAvailableBool) return;
      [[fallthrough]];
    case XmppState::STATE_START:
      if (!core.isReconnectBannerShown()) ShowDialog("Connecting");
      return;
    case XmppState::STATE_OPENING:
      core.isShowNoNetwork = false;
      core.fadeOutTryingToReconnect();
      return ShowDialog("Connecting to the server");
    case XmppState::STATE_OPEN:
      // The connecting message stays up until the answer, or its error, hides it.
      return GetActiveTables();
    default:
      return;
  }
}

// With a table, the player is sent back to it; a first answer also starts the timer, a second one
// does not, so the asking comes to an end. With no table, the stored match is forgotten and the
// match screens are left.
void MainActivity::OnActiveTableRetrieveSuccess(const Jid& tableId) {
  using enum screenItendifier;
  HideDialog();
  // Read and cleared before the early returns, so that no mark is left over for a later answer.
  const SecondQuestion question = endTableWait();
  if (question == SecondQuestion::kOutdated) return;
  MainApp& core = *MainApp::m_mainApp;
  if (core.bIsLocalServer) return;  // the game on this device goes on
  if (const auto menu = mainMenuScriptNew::m_mainMenuScript; menu && menu->running())
    menu->OnLoadingComplete();
  if (!tableId.IsEmpty()) {
    jidForRejoin = tableId;
    if (question == SecondQuestion::kNone) start(askAgainForTable(), kTableWait);
    return ShowRejoinTableDialog(tableId);
  }
  MainApplication& shell = *MainApplication::mApp;
  shell.forgetMatch();
  const auto navigator = MainApplication::screenSwitcher;
  if (!navigator || !shell.isNetworkRequired()) return;
  // Just the player who was in the game is told; the other three screens below are left without a
  // word.
  if (navigator->currentScreen == GAMEPLAY_SCREEN)
    navigator->getDialogManagerScript->showDefaultDialog(
        "Match Over", "The match has ended while the connection was lost.");
  for (const auto screen :
       {REMATCH_SCREEN, MATCH_MAKING_SCREEN, GAMEPLAY_SCREEN, SEARCH_OPPONENT_MODE_SCREEN})
    if (navigator->currentScreen == screen) return navigator->SwitchMainScreen();
}

// A table may close between the answer that names it and the way back to it, and the core tells of no such
// refusal. A second answer says how things stand.
Sequence MainActivity::askAgainForTable() {
  co_await realSeconds(5);
  // Set before the request, so that the answer is known as the second and starts no new timer.
  secondQuestion_ = SecondQuestion::kOpen;
  MainApp::m_mainApp->GetActiveTables();
}

// Stops the timer and hands back the mark while clearing it. The result is kNone both when nothing
// was asked and when the timer was still running, as the mark is set after the five seconds.
MainActivity::SecondQuestion MainActivity::endTableWait() {
  stopSequences(kTableWait);
  return std::exchange(secondQuestion_, SecondQuestion::kNone);
}

// With an empty reason the dialogs and the screen stay as they are and no error is shown, but
// invitations are still queued.
void MainActivity::tableFailed(const std::string& reason) {
  if (!reason.empty()) {
    // The sweep must come before the new dialog is shown, or it would take that one away too.
    HideDialogsFromDialogManager();
    MainApplication::activateMainScreen();
  }
  if (reason == "buy_chips")
    ShowBuyChipsDlg();
  else
    ShowErrorPacketInfo(reason);
  EnqueInviteDialogsInDialogManager();
}

// The player still sits where they sat. A game that runs goes on; any other seat is given up.
void MainActivity::invitationFailed(const std::string& reason) {
  ScreenSwitcherScript& navigator = *MainApplication::screenSwitcher;
  if (rowOf(navigator.currentScreen).side != ScreenRow::kIn) {
    const CarromGame* table = CarromGame::getInstance();
    // The seat is given up before tableFailed brings up the main screen. Without a reason, or
    // without a seat of one's own at a table, there is nothing to leave.
    if (!reason.empty() && table && table->myPlayer()) navigator.LeaveTable();
    tableFailed(reason);
  } else {
    // Here "buy_chips" becomes a sentence in a notice, while tableFailed answers the same reason
    // with the chips dialog.
    showNotice(reason == "buy_chips" ? "You have too few chips for that table." : reason);
  }
}

// --- What the player is shown

void MainActivity::ShowDialog(const std::string& message) {
  if (MainApplication::screenSwitcher) MainApplication::mApp->showMsgDialog(message);
}
void MainActivity::HideDialog() {
  if (MainApplication::screenSwitcher) MainApplication::mApp->hideMsgDialog(false);
}
void MainActivity::ShowRejoinTableDialog(const Jid& tableId) {
  MainApp::m_mainApp->RejoinTable(tableId, true);
}
void MainActivity::HideDialogsFromDialogManager() { dialogs().sweepDialogs(); }
void MainActivity::ShowErrorPacketInfo(const std::string& msg) {
  if (!msg.empty()) dialogs().showDefaultDialog("Message", msg);
}
void MainActivity::ShowBuyChipsDlg() { dialogs().showRunOutOfChips(); }
void MainActivity::EnqueInviteDialogsInDialogManager() { dialogs().enqueInviteDialogInQueue(); }

// --- The player's record

// Each login may bring a new record.
void MainActivity::followUser() {
  // Otherwise changes to the record of the login before would still come in. The new record has to
  // show its own "Money" before it counts.
  userChanges_.end();
  chipsKnown_ = false;
  if (const auto& user = MainApp::m_mainApp->CurrentUser)
    userChanges_ += user->PropertyChanged.listen(
        [this](const Notifying&, std::string_view changed) { updateCurrentUser(changed); });
}

// A login's record begins empty, and must not take the place of what was kept before the service has filled
// it.
void MainActivity::updateCurrentUser(std::string_view changed) {
  const MainApp& core = *MainApp::m_mainApp;
  if (!core.IsLoggedIn()) return;
  // Once set, this stays set until the next login. If a name changes first and "Money" second, the
  // first change is passed over, but the second hands on the whole record, name included.
  chipsKnown_ |= changed == "Money";
  if (!chipsKnown_) return;
  MainApplication::mApp->updateCurrentUser(core.CurrentUser);
  unsaved_ = true;
}

// Once for all that a frame has changed.
void MainActivity::saveUser() {
  // The mark is cleared as it is read: ten changes before this call cost one save, and a call
  // without changes costs none.
  if (std::exchange(unsaved_, false)) MainApplication::mApp->saveSerializedCurrentUser();
}

// --- For buttons that no screen has

bool MainActivity::IsOffline() const { return !MainApp::m_mainApp->IsLoggedIn(); }

// Uses the table id kept from the last answer that named one; the No button turns down the same
// id.
void MainActivity::OnRejoinYesBtnClick() {
  ShowDialog("Rejoining Game");
  MainApp::m_mainApp->RejoinTable(jidForRejoin, true);
}
void MainActivity::OnRejoinNoBtnClick() { MainApp::m_mainApp->RejoinTable(jidForRejoin, false); }

void MainActivity::OnClickJoinPublicTable() {
  if (!IsOffline()) joinPublicTable();
}

}  // namespace carrom
