#pragma once

#include "records/TableRecords.h"
#include "requests/Tasks.h"

// Gifts for other players at the table.
namespace carrom {

// Tells nothing of its answer.
class BuyGiftItemTask : public RequestTask {
 public:
  explicit BuyGiftItemTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus BuyGiftItem(const Jid& server, const SendGiftInfo& gift);

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override {}
  void failed(const Answer&) override {}
};

class BuyGiftItemResponseListenerTask : public PushTask {
 public:
  Event<Text> OnBuyGiftSuccess;  // the cost
  Event<> OnBuyGiftError;        // nothing raises it
  explicit BuyGiftItemResponseListenerTask(Task& parent) : PushTask(parent, "game:iq:buygiftRes", SET_ONLY) {}

 private:
  void received(const Push& push) override { OnBuyGiftSuccess(push.query.text("cost")); }
};

class ReceiveGiftItemListenerTask : public PushTask {
 public:
  Event<Text, Text, int> OnRecvGiftItemSuccess;  // from whom, to whom, the gift
  explicit ReceiveGiftItemListenerTask(Task& parent) : PushTask(parent, "game:iq:recvgift", SET_ONLY) {}

 private:
  void received(const Push& push) override;
};

}  // namespace carrom
