/*
 * Asks for the dealer store, tips and changes dealers, and tells what happens to the dealer at a
 * table. Store requests go to a server that the caller names; tips and changes go to the table,
 * whose id is its address. The requests keep in members what their events must repeat. The
 * listeners start from newsOf, which sets the table and the player, and add the fields of their
 * own push.
 */
#include "requests/economy/DealerTasks.h"

#include <algorithm>

#include "records/TimeParser.h"

namespace carrom {

using X = XmppConstants;

constexpr std::string_view kDealerLate = "Task timeout!!";

// With needsQuery off, a result without a query isn't passed over in silence: it reaches
// succeeded, which must cope with an empty Reader.
RequestKind GetDealerStoreItemsHashTask::kind{.ns = "game:iq:dealershash",
                                              .type = X::STR_GET,
                                              .idPrefix = "GetDealerStoreItemsHashTask",
                                              .errorText = "Error in retrieving dealer store hash!!",
                                              .timeoutText = kDealerLate,
                                              .needsQuery = false,
                                              .refused = Refused::WITH_FIXED_TEXT};
RequestKind GetDealerStoreItemsTask::kind{.ns = "game:iq:dealersitems",
                                          .type = X::STR_GET,
                                          .idPrefix = "GetDealerStoreItemsTask",
                                          .errorText = "Dealer store retrieve error!!",
                                          .timeoutText = kDealerLate,
                                          .needsQuery = false,
                                          .refused = Refused::WITH_FIXED_TEXT};
// The fixed text is left at its empty default, so a refusal arrives with an empty m_error and a
// timeout with kDealerLate.
RequestKind TipDealerTask::kind{.ns = "game:iq:tipdealer",
                                .type = X::STR_SET,
                                .idPrefix = "TipDealerTask",
                                .timeoutText = kDealerLate,
                                .refused = Refused::WITH_FIXED_TEXT};
// Refusals follow the default rule here, so unlike with a tip the table's own error text gets
// through.
RequestKind GameChangeDealerTask::kind{.ns = "game:iq:changedealer",
                                       .type = X::STR_GET,
                                       .idPrefix = "GameChangeDealerTask",
                                       .timeoutText = kDealerLate};

namespace {

GameDealerInfo newsOf(const Push& push, std::string_view player) {
  GameDealerInfo info;
  info.m_tableId = push.table();
  // The caller names the child because pushes differ: "player" when the dealer changes, "playerid"
  // for tips and messages.
  info.m_playerid = push.query.text(player);
  return info;
}

}  // namespace

XmppReturnStatus GetDealerStoreItemsTask::getDealerStoreItems(const Jid& server, Text dealerHash) {
  // The hash isn't sent: the query stays empty, and the hash is kept to label the store that comes
  // back.
  return ask(server, [&](Writer&) { dealerHash_ = dealerHash; });
}

void GetDealerStoreItemsTask::succeeded(const Answer& answer) {
  GameDealerStoreStruct store;
  store.m_hash = dealerHash_;
  // If this or a strict read below throws BadField, the half-filled store is dropped and failed
  // runs instead. One bad dealer among three thus costs the whole list.
  store.m_iconsPerRow = answer.query.strict<int>("rowcount");
  store.m_imageUrl = answer.query.text("url2");
  for (const Reader& known : answer.query.each("dealeritem")) {
    // The list holds pointers, so the reference stays good while the list grows.
    DealerStruct& dealer = *store.dealersList.emplace_back(make<DealerStruct>());
    dealer.DealerName = known.text("name");
    dealer.BuyValue = known.text("cost");
    dealer.Index = known.strict<int>("index");
    dealer.TotalTips = known.strict<std::int64_t>("tips");
  }
  OnDealerStoreItemsRetrieveSuccess(store);
}

XmppReturnStatus TipDealerTask::TipDealer(Text tableId, Text tipAmount) {
  return ask(Jid(tableId), [&](Writer& query) {
    tableID_ = tableId;
    tipAmount_ = tipAmount;
    query.declared("tip", tipAmount);
  });
}

GameDealerInfo TipDealerTask::tipOf(const Answer& answer) const {
  GameDealerInfo info;
  // A timeout has no iq and so no sender to take the table from; the id that was asked stands in.
  // The tip's value comes from the request in both cases.
  info.m_tableId = answer.iq ? answer.table() : tableID_;
  info.m_tipValue = tipAmount_;
  info.m_error = answer.error;
  return info;
}

XmppReturnStatus GameChangeDealerTask::ChangeDealer(Text tableId, Text buyValue, int index) {
  return ask(Jid(tableId), [&](Writer& query) {
    tableId_ = tableId;
    buyValue_ = buyValue;
    // An index of 0 or less is left out, and the table gets an empty query. The price isn't sent
    // at all, just kept.
    if (index > 0) query.declared("index", std::to_string(index));
  });
}

void TipDealerListenerTask::received(const Push& push) {
  GameDealerInfo info = newsOf(push, "playerid");
  info.m_playerName = push.query.text("name");
  info.m_tipValue = push.query.text("tip");
  OnTipDealerReceived(info);
}

void GameChangeDealerListenerTask::received(const Push& push) {
  GameDealerInfo info = newsOf(push, "player");
  info.m_playerName = push.query.text("name");
  const Reader dealer = push.query.child("dealer_info");
  info.m_dealerName = dealer.text("name");
  info.m_imageUrl = dealer.text("image_url");
  info.m_buyVal = dealer.text("buy_val");
  info.m_tips = dealer.text("tips");
  info.m_minTip = dealer.strict<int>("mintip");
  // Without this child m_dealingSince keeps its default, so no start time is made up.
  if (dealer.has("dealing_since")) {
    const std::int64_t now = TimeParser::getCurrentTime();
    // The push gives a time span, in the unit of getCurrentTime, and this makes it a point in
    // time: with now at 1000, 60 gives 940. The clamp keeps the subtraction from overflowing: 5000
    // counts as 1000 and gives 0, -5000 counts as -1000 and gives 2000. It needs a `now` that
    // isn't negative, or its bounds would be the wrong way round.
    info.m_dealingSince = now - std::clamp(dealer.strict<std::int64_t>("dealing_since"), -now, now);
  }
  OnChangeDealerReceived(info);
}

void DealerMessageListenerTask::received(const Push& push) {
  GameDealerInfo info = newsOf(push, "playerid");
  info.m_message = push.query.text("message");
  OnDealerMessageReceived(info);
}

}  // namespace carrom
