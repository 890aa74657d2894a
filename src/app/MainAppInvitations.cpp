/*
 * Keeps the list of open invitations to private tables and passes answers to the service.
 * Invitations enter as a whole list or one by one, with times converted to ticks, and leave when
 * they are answered, withdrawn or replaced by a newer one for the same table. The table's address
 * is what identifies an invitation throughout.
 */
#include <algorithm>
#include <limits>
#include <stdexcept>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Log.h"
#include "base/Text.h"
#include "records/TimeParser.h"
#include "service/CarromJabber.h"
#include "social/InvitationReceived.h"

// Invitations to private tables.
namespace carrom {
namespace {

// Turns milliseconds into ticks of which 10000 make a millisecond: 1500 becomes 15000000. Negative
// times become 0, and the upper limit is the largest value that can still be multiplied without
// overflow.
std::int64_t ticksOf(std::int64_t milliseconds) {
  constexpr std::int64_t kTicks = 10000, kLatest = std::numeric_limits<std::int64_t>::max() / kTicks;
  return std::clamp<std::int64_t>(milliseconds, 0, kLatest) * kTicks;
}

// Nobody is asked to play for a stake that can't be shown.
std::int64_t stakeOf(const std::string& text) {
  // An empty text counts as a stake of 0. A text that gives no number, or a negative one such as
  // "-5", throws.
  const auto stake = text.empty() ? 0 : readInteger(text);
  if (!stake || *stake < 0) throw std::invalid_argument("no stake: " + text);
  return *stake;
}

void leaveMatchMaking(const std::string& heading, const std::string& why) {
  // There may be no screen switcher; the dialog is shown all the same.
  if (const auto navigator = MainApplication::screenSwitcher) navigator->showPreviousScreenFromMatchMaking();
  showDefaultDialog(heading, why);
}

}  // namespace

bool MainApp::GetGameInvitationsList() {
  // The flag is set by the first call, so the list is asked for once per login; forgetLogin clears
  // it. The result tells whether a request went out.
  if (std::exchange(gotinvitationList_, true)) return false;
  m_jabber->getInvitationList();
  return true;
}

void MainApp::InviteFriendToPrivateTable(Text tableId, const std::vector<Jid>& friends) {
  m_jabber->InviteFriendToPrivateTable(tableId, friends);
}

void MainApp::forgetInvitation(const Jid& tableId) {
  // A stand-alone invitation with only the table's address serves as the pattern, and Equals
  // decides which of the listed ones match it.
  const GameInvitationData gone(tableId);
  std::erase_if(m_gameInvitationList, [&](const auto& listed) { return gone.Equals(listed.get()); });
}

void MainApp::replyInviteToPrivateTable(Text tableId, bool accept) {
  forgetInvitation(Jid(tableId));
  m_jabber->replyInviteToPrivateTable(tableId, accept);
}

void MainApp::answerInvitation(const Handle<GameInvitationData>& invitation, bool accept) {
  // The reference may point into the list that is about to change, so the id is copied before the
  // erase, and the erase compares with a copy of the handle.
  const std::string tableId = invitation->TableId().Str();
  std::erase(m_gameInvitationList, Handle<GameInvitationData>(invitation));  // also one that names no table
  replyInviteToPrivateTable(tableId, accept);
}

void MainApp::HandleInvitationList(const Handles<GameInvitationData>& list) {
  for (const auto& invitation : list) {
    // The service gives milliseconds; the list holds ticks, as HandleFriendInvitationReceived also
    // stores them.
    invitation->Time = ticksOf(invitation->Time());
    m_gameInvitationList.push_back(invitation);
  }
  OnInvitationListRetrieveSuccess();
}

void MainApp::HandleFriendInvitationReceived(Text tableId, Text sender, Text, Text bootValue, bool destroy,
                                             bool isFreeStyle, Text gameType) {
  const Jid table(tableId);
  if (destroy) {
    // The size before and after tells whether the invitation was listed. If it wasn't, the dialog
    // stays open and the delegate isn't told.
    const std::size_t before = m_gameInvitationList.size();
    forgetInvitation(table);
    if (m_gameInvitationList.size() == before) return;
    withDialogs([](DialogManagerUI& dialogs) { dialogs.hideInviteDialog(); });
  } else {
    const auto contact = knownPlayer(Jid(sender));
    const auto invitation = make<GameInvitationData>(table);
    invitation->Sender = Jid(sender);
    invitation->SenderName = contact ? contact->FriendName() : "Someone ";
    // This can throw. It runs before the list is touched, so a bad stake leaves an earlier
    // invitation to the same table in place.
    invitation->BootValue = stakeOf(bootValue);
    invitation->Time = ticksOf(TimeParser::getCurrentTime());
    invitation->isFreeStyleMode = isFreeStyle;
    invitation->GameType = gameType;
    // A repeated invitation replaces the earlier one, so this path leaves one entry per table.
    forgetInvitation(table);
    m_gameInvitationList.push_back(invitation);
  }
  m_appDelegate.onInvitationChanged(table);
}

void MainApp::HandleInviteCancelled(const AdminMsgData& message) {
  logDetail("HandleInviteCancelled ");
  if (const auto shell = MainApplication::mApp; shell && shell->popUpScript)
    shell->popUpScript->disableInGameInvite();
  leaveMatchMaking("Invitation Cancelled", message.message);
}

void MainApp::HandleRematchCancelled(const AdminMsgData&) {
  leaveMatchMaking("Opponent Left", "Sorry your opponent has left");
}

void MainApp::HandleAcceptInviteError(Text error) {
  m_appDelegate.setToJoinTableId({});  // else its end would count as that of the table to come
  OnAcceptInviteError(error);
}

}  // namespace carrom
