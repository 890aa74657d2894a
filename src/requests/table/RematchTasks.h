/*
 * Sends two kinds of request to a table and listens for two broadcasts on the same subjects. A
 * request goes out through ask, and its outcome comes back through succeeded or failed, which
 * raise the matching event. The listeners take the table from the sender's address and the player
 * from the query.
 */
#pragma once

#include "requests/Tasks.h"

// After a match: another one at the same table, and the wait while a player buys chips for it.
namespace carrom {

class PlayAgainTask : public RequestTask {
 public:
  Event<const Jid&> OnPlayAgainSuccess;
  Event<const Jid&, Text> OnPlayAgainError;
  explicit PlayAgainTask(Task& parent) : RequestTask(parent, kind) {}
  // Passes ask no writer, since the request carries nothing beyond its kind and the table it goes
  // to.
  XmppReturnStatus PlayAgain(const Jid& table) { return ask(table); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnPlayAgainSuccess(answer.from); }
  void failed(const Answer& answer) override { OnPlayAgainError(answer.from, answer.error); }
};

class PlayerChipsBuyingRematchScreenTask : public RequestTask {
 public:
  Event<const Jid&> OnPlayerChipsBuyingRematchScreenSuccess;
  Event<const Jid&, Text> OnPlayerChipsBuyingRematchScreenCancel;
  explicit PlayerChipsBuyingRematchScreenTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus PlayerChipsBuyingRematchScreen(const Jid& table) { return ask(table); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnPlayerChipsBuyingRematchScreenSuccess(answer.from); }
  void failed(const Answer& answer) override {
    // A failure is reported as a cancel together with the error text; this task has no separate
    // error event.
    OnPlayerChipsBuyingRematchScreenCancel(answer.from, answer.error);
  }
};

class PlayAgainListenerTask : public PushTask {
 public:
  Event<const Jid&, Text> OnPlayAgain;  // the table, the player who asks
  explicit PlayAgainListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:playagain") {}

 private:
  void received(const Push& push) override { OnPlayAgain(push.from, push.query.text("playerid")); }
};

class BuyChipsWaitingListenerTask : public PushTask {
 public:
  Event<const Jid&, Text, Text> BuyChipsWaiting;  // the table, the player, the message
  explicit BuyChipsWaitingListenerTask(Task& parent) : PushTask(parent, "carrom:iq:broadcast:pleasewait") {}

 private:
  void received(const Push& push) override {
    BuyChipsWaiting(push.from, push.query.text("playerid"), push.query.text("msg"));
  }
};

}  // namespace carrom
