/*
 * Carries private table invitations both ways. Requests invite friends, answer an invitation or
 * fetch the open ones, while the push listeners report what arrives unasked. Requests about one
 * table are addressed to the table itself, whose id is parsed as a Jid. Several yes or no values
 * are expressed by the presence of an element rather than by its text.
 */
#include "requests/table/InvitationTasks.h"

namespace carrom {

using X = XmppConstants;

RequestKind InviteFriendsToPrivateTableTask::kind{.ns = "carrom:iq:invitefriend",
                                                  .type = X::STR_SET,
                                                  .idPrefix = "InviteFriendsToPrivateTableTask",
                                                  .errorText = "Error occured while syncing game",
                                                  .timeoutText = ""};
RequestKind ReplyInviteToPrivateTableTask::kind{.ns = "carrom:iq:invitereply",
                                                .type = X::STR_SET,
                                                .idPrefix = "ReplyInviteToPrivateTableTask",
                                                .errorText = "Error occured while syncing game"};
RequestKind GetInvitationListTask::kind{.ns = "carrom:iq:invitations",
                                        .type = X::STR_GET,
                                        .idPrefix = "GetInvitationListTask",
                                        .errorText = "Error occured while retrieving invitation list",
                                        .timeoutText = "",
                                        .needsQuery = false};

XmppReturnStatus InviteFriendsToPrivateTableTask::InviteFriend(Text tableId,
                                                               const std::vector<Jid>& frndList) {
  // Both arguments are kept because the success and error events report them from here, not from
  // the answer. A second call on the same task replaces them, so an earlier answer would be
  // reported with the later values.
  table_id_ = tableId;
  frnd_list_ = frndList;
  return ask(Jid(tableId), [&](Writer& query) {
    // Each friend becomes one element with the bare address, so an invitation is not tied to one
    // device. An empty list still sends the request, with no friend in it.
    for (const Jid& one : frndList) query.text("friend", one.BareJid().Str());
  });
}

XmppReturnStatus ReplyInviteToPrivateTableTask::ReplyInvite(Text tableId, bool accept) {
  // The choice is the element's name: true sends an empty "accept", false an empty "deny".
  return ask(Jid(tableId), [&](Writer& query) { query.empty(accept ? "accept" : "deny"); });
}

void GetInvitationListTask::succeeded(const Answer& answer) {
  Handles<GameInvitationData> all;
  for (const Reader& known : answer.query.each("invitation")) {
    auto& invitation = *all.emplace_back(make<GameInvitationData>(answer.from));
    // The table is optional here: without it TableId keeps its default instead of being parsed
    // from an empty text. The sender below is read without such a check.
    if (known.has("tableid")) invitation.TableId = Jid(known.text("tableid"));
    invitation.Sender = Jid(known.text("sender"));
    invitation.SenderName = known.text("name");
    invitation.Time = known.strict<std::int64_t>("time");
    invitation.BootValue = known.strict<std::int64_t>("ticketcost");
    invitation.isFreeStyleMode = known.flag("isfreestyle");
    invitation.GameType = known.text("gametype");
  }
  OnGetInvitationListSuccess(all);
}

void FriendInvitationListenerTask::received(const Push& push) {
  // Pushes of another type are dropped without an event.
  if (push.stanza.Attr(X::QN_TYPE) != X::STR_SET) return;
  const Reader& query = push.query;
  // The stake is passed on as text here, whereas the invitation list turns it into a number. A
  // withdrawal comes through this same event, marked by the "destroy" element, so handlers must
  // check that flag before they show an invitation.
  OnFriendInvitationReceived(push.table(), query.text("sender"), query.text("tabletype"),
                             query.text("ticketcost"), query.has("destroy"), query.flag("isfreestyle"),
                             query.text("gametype"));
}

// Shared by both cancel listeners; the fields other than the message keep their defaults.
AdminMsgData noticeOf(const Push& push) {
  AdminMsgData notice;
  notice.message = push.query.text("msg");
  return notice;
}

void ReplyOfInvitationListenerTask::received(const Push& push) {
  // Without an "accepted" element the friend counts as having refused.
  if (push.stanza.Attr(X::QN_TYPE) == X::STR_SET)
    OnReplyOfInvitationReceived(push.table(), push.query.text("friend"), push.query.has("accepted"));
}

}  // namespace carrom
