#pragma once

#include "records/PlayerRecords.h"
#include "records/ServiceRecords.h"
#include "requests/Tasks.h"

// Invitations to private tables.
namespace carrom {

class InviteFriendsToPrivateTableTask : public RequestTask {
 public:
  Event<Text, const std::vector<Jid>&> OnInviteFriendsToPrivateTableSuccess;
  Event<Text, Text> OnInviteFriendsToPrivateTableError;  // the table, the text
  explicit InviteFriendsToPrivateTableTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus InviteFriend(Text tableId, const std::vector<Jid>& frndList);

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { OnInviteFriendsToPrivateTableSuccess(table_id_, frnd_list_); }
  void failed(const Answer& answer) override { OnInviteFriendsToPrivateTableError(table_id_, answer.error); }
  std::string table_id_;
  std::vector<Jid> frnd_list_;
};

class ReplyInviteToPrivateTableTask : public RequestTask {
 public:
  Event<Text> OnReplyInviteToPrivateTableSuccess;
  Event<Text, Text> OnReplyInviteToPrivateTableError;  // the table, the text
  explicit ReplyInviteToPrivateTableTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus ReplyInvite(Text tableId, bool accept);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnReplyInviteToPrivateTableSuccess(answer.from.Str()); }
  void failed(const Answer& answer) override {
    OnReplyInviteToPrivateTableError(answer.from.Str(), answer.error);
  }
};

class GetInvitationListTask : public RequestTask {
 public:
  Event<const Handles<GameInvitationData>&> OnGetInvitationListSuccess;
  Event<Text> OnGetInvitationListError;
  explicit GetInvitationListTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetInvitationList(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetInvitationListError(answer.error); }
};

class FriendInvitationListenerTask : public PushTask {
 public:
  // The table, who asks, the kind of table, the stake, whether it is withdrawn, free style, the game type.
  Event<Text, Text, Text, Text, bool, bool, Text> OnFriendInvitationReceived;
  explicit FriendInvitationListenerTask(Task& parent) : PushTask(parent, "carrom:iq:invitation") {}

 private:
  void received(const Push& push) override;
};

AdminMsgData noticeOf(const Push& push);  // with the push's message

// An invitation, or one to another match, was cancelled.
class InviteCancellReceivedListentask : public PushTask {
 public:
  Event<const AdminMsgData&> onInviteCancellReceived;
  explicit InviteCancellReceivedListentask(Task& parent)
      : PushTask(parent, "carrom:iq:broadcast:cancelinvite", NOTICE) {}

 private:
  void received(const Push& push) override { onInviteCancellReceived(noticeOf(push)); }
};
class RematchInviteCancellReceivedListentask : public PushTask {
 public:
  Event<const AdminMsgData&> onRematchCancellReceived;
  explicit RematchInviteCancellReceivedListentask(Task& parent)
      : PushTask(parent, "carrom:iq:cancelrematch", NOTICE) {}

 private:
  void received(const Push& push) override { onRematchCancellReceived(noticeOf(push)); }
};

// A friend's answer. The table's own news say the same, so nobody listens for it.
class ReplyOfInvitationListenerTask : public PushTask {
 public:
  Event<Text, Text, bool> OnReplyOfInvitationReceived;  // the table, the friend, accepted or not
  explicit ReplyOfInvitationListenerTask(Task& parent) : PushTask(parent, "carrom:iq:invitationreply") {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
