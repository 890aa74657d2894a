/*
 * Asks a table to block or unblock one player's chat, and reports the answer as a single record.
 * The action is the name of an empty element on the way out and is recognised by that name on the
 * way back.
 */
#include "requests/table/ChatTasks.h"

#include "records/AppData.h"

namespace carrom {

using X = XmppConstants;

RequestKind GameChatActionsTask::kind{"game:iq:chatactions", X::STR_SET, "GameChatActionsTask"};
RequestKind BlockChatTask::kind{.ns = "game:iq:chataction",
                                .type = X::STR_GET,
                                .idPrefix = "BlockChatTask",
                                .timeoutText = "Time Out",
                                .refused = Refused::ONLY_WITH_TEXT_AND_QUERY};

XmppReturnStatus GameChatActionsTask::PerformAction(Text tableId, Text playerId, Text action) {
  return ask(Jid(tableId), [&](Writer& query) {
    query.text("playerid", playerId);
    // A word other than these two adds nothing, so the request then goes out with the player
    // alone.
    if (action == AppData::BLOCK || action == AppData::UNBLOCK) query.empty(action);
  });
}

void GameChatActionsTask::succeeded(const Answer& answer) {
  GameChatActionStruct done{answer.table(), answer.query.text("playerid"), {}, {}};
  // The last match wins: an answer with both elements counts as an unblock, and one with neither
  // leaves the action as it was set up above.
  for (const char* action : {AppData::BLOCK, AppData::UNBLOCK})
    if (answer.query.has(action)) done.m_action = action;
  OnChatActionSuccess(done);
}

}  // namespace carrom
