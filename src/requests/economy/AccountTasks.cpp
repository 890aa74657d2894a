#include "requests/economy/AccountTasks.h"

namespace carrom {

using X = XmppConstants;

RequestKind LedgerTask::kind{"carrom:iq:ledgerdata", X::STR_SET, "ledgerTask"};
RequestKind GetFeatureListTask::kind{"carrom:iq:loginstuff", X::STR_GET, "GetInvitationListTask", "", ""};

XmppReturnStatus LedgerTask::setLedgerData(Text data, bool singlePlayer, const Jid& server, Text platform) {
  SinglePlayer_ = singlePlayer;
  return ask(server, [&](Writer& query) {
    query.text("platform", platform);
    if (singlePlayer) query.empty("sp");
    Writer list = query.child("ledgerlist");
    for (const std::string& record : split(data, '|')) list.text("data", record);
  });
}

}  // namespace carrom
