/*
 * Carries the dealer traffic of a table: catalogue, tips and changes of dealer. A request goes out
 * through a task's public method, and the reply comes back in succeeded or failed, which raise the
 * events a screen has subscribed to. The listener tasks ask for nothing; each waits for one
 * broadcast, named in its constructor, and hands a GameDealerInfo to its event. What an error has
 * to tell but the reply may lack is kept in the task's own fields between sending and answer.
 */
#pragma once

#include "records/StoreRecords.h"
#include "requests/Tasks.h"

// The dealer of a table, whom a player chooses and pays for, and whom all can tip.
namespace carrom {

// The version of the catalogue.
class GetDealerStoreItemsHashTask : public RequestTask {
 public:
  Event<Text> OnDealerStoreHashSuccess, OnDealerStoreHashError;
  explicit GetDealerStoreItemsHashTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getDealerStoreItemsHash(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnDealerStoreHashSuccess(answer.query.text("hash")); }
  void failed(const Answer& answer) override { OnDealerStoreHashError(answer.error); }
};

class GetDealerStoreItemsTask : public RequestTask {
 public:
  Event<const GameDealerStoreStruct&> OnDealerStoreItemsRetrieveSuccess;
  Event<Text> OnDealerStoreItemsRetrieveError;
  explicit GetDealerStoreItemsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getDealerStoreItems(const Jid& server, Text dealerHash);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnDealerStoreItemsRetrieveError(answer.error); }

  std::string dealerHash_;
};

class TipDealerTask : public RequestTask {
 public:
  // Both outcomes go through tipOf, so a handler of the error gets a whole record as well, not a
  // bare text.
  Event<const GameDealerInfo&> OnTipDealerSuccess, OnTipDealerError;
  explicit TipDealerTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus TipDealer(Text tableId, Text tipAmount);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnTipDealerSuccess(tipOf(answer)); }
  void failed(const Answer& answer) override { OnTipDealerError(tipOf(answer)); }

  // Being const, it leaves the fields of the request as they were, whichever outcome calls it.
  GameDealerInfo tipOf(const Answer& answer) const;

  std::string tipAmount_, tableID_;
};

// The cost is not sent; it comes back with an error.
class GameChangeDealerTask : public RequestTask {
 public:
  Event<Text, Text> OnChangeDealerSuccess;      // the table, the cost
  Event<Text, Text, Text> OnChangeDealerError;  // the table, the cost, the text
  explicit GameChangeDealerTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus ChangeDealer(Text tableId, Text buyValue, int index);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override {
    // Table and cost are taken from the reply here, not from the kept fields; "0" is the fallback
    // for the cost.
    OnChangeDealerSuccess(answer.table(), answer.query.text("cost", "0"));
  }
  void failed(const Answer& answer) override {
    // A failure can arrive without a stanza, so answer.iq is tested before the table is read from
    // it; without one the kept tableId_ is told. The cost is the kept buyValue_ in both cases.
    OnChangeDealerError(answer.iq ? answer.table() : tableId_, buyValue_, answer.error);
  }

  // Must outlive the call that sends the request, since failed reads them when the answer comes.
  std::string buyValue_, tableId_;
};

class TipDealerListenerTask : public PushTask {
 public:
  Event<const GameDealerInfo&> OnTipDealerReceived;
  explicit TipDealerListenerTask(Task& parent) : PushTask(parent, "game:iq:broadcast:tip") {}

 private:
  void received(const Push& push) override;
};

class GameChangeDealerListenerTask : public PushTask {
 public:
  Event<const GameDealerInfo&> OnChangeDealerReceived;
  explicit GameChangeDealerListenerTask(Task& parent)
      : PushTask(parent, "game:iq:broadcast:dealer", ANSWERS_SET) {}

 private:
  void received(const Push& push) override;
};

class DealerMessageListenerTask : public PushTask {
 public:
  Event<const GameDealerInfo&> OnDealerMessageReceived;
  explicit DealerMessageListenerTask(Task& parent)
      : PushTask(parent, "game:iq:broadcast:dealermessage", ANSWERS_SET) {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
