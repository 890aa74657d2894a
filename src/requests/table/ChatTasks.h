/*
 * Lets a player mute another's chat and hears of such changes. The two requests differ in form:
 * one goes to a table and names the action by an element, the other goes to a server and sends the
 * wanted state as text. The listener works apart from both and raises its event for each push it
 * receives.
 */
#pragma once

#include "records/TableRecords.h"
#include "requests/Tasks.h"

// Blocking another player's chat.
namespace carrom {

class GameChatActionsTask : public RequestTask {
 public:
  Event<const GameChatActionStruct&> OnChatActionSuccess, OnChatActionError;
  explicit GameChatActionsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus PerformAction(Text tableId, Text playerId, Text action);  // "block" or "unblock"

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  // Only the table is filled in, so a handler learns neither the player nor the error text from
  // this record.
  void failed(const Answer& answer) override { OnChatActionError({answer.table(), {}, {}, {}}); }
};

// The older form.
class BlockChatTask : public RequestTask {
 public:
  Event<Text> OnBlockChatSuccess, OnBlockChatError;
  explicit BlockChatTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus BlockChat(const Jid& server, Text blockOrNot) {
    return ask(server, [&](Writer& query) { query.text("block", blockOrNot); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override {
    // An answer whose state is empty raises neither event, so a caller must not count on hearing
    // back.
    if (const auto state = answer.query.text("block", "false"); !state.empty()) OnBlockChatSuccess(state);
  }
  void failed(const Answer& answer) override { OnBlockChatError(answer.error); }
};

class ChatIfoListner : public PushTask {
 public:
  Event<bool, Text, Text> OnBlocked;  // whether the chat is, the message, the player
  explicit ChatIfoListner(Task& parent) : PushTask(parent, "game:iq:broadcast:chataction") {}

 private:
  void received(const Push& push) override {
    // The mere presence of the element means blocked; its content is not read.
    OnBlocked(push.query.has("blocked"), push.query.text("msg"), push.query.text("playerid"));
  }
};

}  // namespace carrom
