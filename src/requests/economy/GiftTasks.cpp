/*
 * Sends one gift to a list of players, and passes on the gifts that the service announces.
 */
#include "requests/economy/GiftTasks.h"

namespace carrom {

using X = XmppConstants;

RequestKind BuyGiftItemTask::kind{"game:iq:giftbuy", X::STR_SET, "BuyGiftItemTask"};

XmppReturnStatus BuyGiftItemTask::BuyGiftItem(const Jid& server, const SendGiftInfo& gift) {
  if (server.IsEmpty()) return XMPP_RETURN_BADSTATE;
  return ask(server, [&](Writer& query) {
    query.text("table_id", gift.tableId_);
    // The name friend_id repeats, once for each receiver in the order of the list.
    for (const std::string& id : gift.toIds_) query.text("friend_id", id);
    query.text("index", gift.giftIndex_).text("cost", gift.giftCost_);
  });
}

void ReceiveGiftItemListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  // A push without an index names no gift and raises nothing.
  if (query.has("index"))
    OnRecvGiftItemSuccess(query.text("from_id"), query.text("to_id"), query.strict<int>("index"));
}

}  // namespace carrom
