/*
 * Builds the requests that bring a player to a table or a seat and away again, and reads the
 * answer that describes a new private table. The methods hand ask a writer that fills the query,
 * and fields that do not apply are left out. Where an outcome event needs something from the
 * request, the method stores it in a member before calling ask, so a second call on the same task
 * overwrites what the first one stored.
 */
#include "requests/table/SeatTasks.h"

#include <algorithm>

#include "records/TimeParser.h"

namespace carrom {

using X = XmppConstants;

RequestKind JoinPublicTableTask::kind{"carrom:iq:jointable", X::STR_SET, "JoinPublicTableTask"};
RequestKind CreatePrivateCarromTableTask::kind{
    .ns = "carrom:iq:createtable",
    .type = X::STR_SET,
    .idPrefix = "CreatePrivateCarromTableTask",
    .errorText = "Error occured while creating private table. Please try again.",
    .timeoutText = ""};
RequestKind PlayerLeaveTableTask::kind{"carrom:iq:leavetable", X::STR_SET, "PlayerLeaveTableTask"};
RequestKind CancelMatchMakingTask::kind{"carrom:iq:cancelmatchmaking", X::STR_SET, "CancelMatchMakingTask"};
RequestKind PlayerStandUpTableTask::kind{"carrom:iq:standup", X::STR_SET, "PlayerStandUpTableTask"};
RequestKind SelectDesiredSeatTask::kind{.ns = "carrom:iq:chooseindex",
                                        .type = X::STR_SET,
                                        .idPrefix = "SelectDesiredSeatTask",
                                        .errorText = "Error occured while selecting seat. Please try again."};

XmppReturnStatus JoinPublicTableTask::JoinPublicTable(std::int64_t betAmt, const Jid& server, Text tableId,
                                                      Text platform, bool isNewGame, Text gametype) {
  return ask(server, [&](Writer& query) {
    if (!tableId.empty()) query.declared("tableid", tableId);
    query.text("platform", platform);
    // A stake of 0 or less is left out of the query, not sent as 0.
    if (betAmt > 0) query.number("bet_amt", betAmt);
    // Written only when true, unlike isfreestyle in the private table request, which is written
    // either way.
    if (isNewGame) query.capitalFlag("newgame", true);
    query.textIfAny("gametype", gametype);
  });
}

XmppReturnStatus CreatePrivateCarromTableTask::CreatePrivateCarromTable(
    const std::optional<TableData>& tableData, const Jid& server, Text platform, bool isFreeStyle,
    std::int64_t betAmt, Text gameMode) {
  return ask(server, [&](Writer& query) {
    // Of tableData only the friend's id is sent; without tableData there is no friend field at
    // all.
    if (tableData) query.text("friend", tableData->friendId_);
    query.text("platform", platform);
    if (betAmt > 0) query.number("bet_amt", betAmt);
    query.capitalFlag("isfreestyle", isFreeStyle).textIfAny("gametype", gameMode);
  });
}

void CreatePrivateCarromTableTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  TableData table;
  // The table that the answer belongs to stands in when the query has no tableid.
  table.tableId_ = query.text("tableid", answer.table());
  table.friendId_ = query.text("friend");
  table.bootValue_ = query.text("bootvalue");
  table.playerMoney_ = query.text("money");
  table.maxPlayers_ = query.text("maxplayers");
  table.index_ = query.strict<int>("index");
  // For nolimit and fast the presence of the element is the value; its text is not read.
  table.noLimitTable_ = query.has("nolimit");
  table.fast_ = query.has("fast");
  if (const Reader dealer = query.child("dealer_info")) {
    GameDealerInfo& known = table.m_gameDealerInfo;
    known.m_dealerName = dealer.text("name");
    known.m_imageUrl = dealer.text("image_url");
    known.m_buyVal = dealer.text("buy_val");
    known.m_tips = dealer.text("tips");
    known.m_minTip = dealer.strict<int>("mintip");
    // The field holds elapsed time, so the start is found by counting back from now: at 5000, a
    // value of 120 gives 4880. A negative value counts as 0, which keeps the start from lying in
    // the future.
    if (dealer.has("dealing_since"))
      known.m_dealingSince = TimeParser::getCurrentTime() -
                             std::max<std::int64_t>(dealer.strict<std::int64_t>("dealing_since"), 0);
  }
  onCreatePriveteTableSuccess(table);
}

XmppReturnStatus PlayerStandUpTableTask::StandUpFromTable(Text tableId, bool now, int set) {
  // Kept for succeeded, which reports whether the player stood up now or later.
  now_ = now;
  return ask(Jid(tableId), [&](Writer& query) {
    // Only a delayed stand-up carries next: now = false with set = 3 sends "3", while now = true
    // ignores set.
    if (!now) query.declared("next", std::to_string(set));
  });
}

XmppReturnStatus SelectDesiredSeatTask::SelectDesiredSeat(Text tableId, Text index) {
  // Kept as an own string, so that failed can name the seat that was asked for.
  index_ = index;
  return ask(Jid(tableId), [&](Writer& query) { query.text("index", index); });
}

}  // namespace carrom
