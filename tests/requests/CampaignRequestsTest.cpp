/*
 * Runs the campaign requests as conversations with the service. A row gives a request, the stanza
 * expected from the client, the answer sent back and the line the listener should tell. The stanza
 * is null where an earlier row already gives it for the same request, and a null answer ends in
 * the refusal 'No'.
 */
#include "requests/economy/CampaignTasks.h"
#include "support/Conversation.h"

namespace carrom {

std::string show(const SkipLevelWorldStruct& world) {
  std::string told = std::to_string(world.worldNumber);
  for (const auto& [first, last, gems] : world.skipLevelStructList)
    told += fill(" {0}-{1}:{2}", {std::to_string(first), std::to_string(last), std::to_string(gems)});
  return told;
}

}  // namespace carrom

using namespace carrom;
using namespace carrom::testing;

namespace {

using Sync = GetSinglePLayerCampaignInfoTask;
using Skip = SkipSinglePlayerLevelTask;

const Jid kService("game.test");

// The empty second argument still sends one empty world inside the update.
const auto kSync = asking<Sync>([](auto& task) { return task.getSinglePLayerCampaignInfo(kService, {}); },
                                as("done", &Sync::OnSinglePlayerCampaignInfoSuccess),
                                as("failed", &Sync::OnSinglePLayerCampaignInfoError));
// Level 5 comes before world 1 in the call, but the told line gives the world first: '1' '5' '0'.
const auto kSkip =
    asking<Skip>([](auto& task) { return task.SkipLevelData(kService, 5, 1); },
                 as("done", &Skip::OnSkipLevelDataSucess), as("failed", &Skip::OnSkipLevelDataError));

// In the first row the order of max and min does not matter, so the levels read 1-10, and levels
// without gems read 0. A world without a level keeps its place as an empty text between '3210' and
// '1'.
const Conversation kConversations[] = {
    {"nothing to tell", kSync,
     "game.test get <query xmlns=\"carrom:iq:singleplayerinfo\"><update xmlns=\"carrom:iq:singleplayerinfo\">"
     "<worlds xmlns=\"carrom:iq:singleplayerinfo\"><world xmlns=\"carrom:iq:singleplayerinfo\"/></worlds>"
     "</update></query>",
     "<query xmlns='carrom:iq:singleplayerinfo'><skip><world><worldnumber>1</worldnumber>"
     "<levels><max>10</max><min>1</min><gems>40</gems></levels><levels><min>11</min><max>20</max></levels>"
     "</world></skip><worlds><world><level>3210</level></world><world/><world><level>1</level></world></"
     "worlds>"
     "<xml><xmlhash>7</xmlhash><xmlurl>http://game.test/l</xmlurl></xml></query>",
     "done ['3210','','1'] '7' 'http://game.test/l' [1 1-10:40 11-20:0]"},
    {"an empty answer", kSync, nullptr, "<query xmlns='carrom:iq:singleplayerinfo'/>", "done [] '' '' []"},
    {"a skip", kSkip,
     "game.test get <query xmlns=\"carrom:iq:skipLevel\"><currentlevel>5</currentlevel>"
     "<currentworld>1</currentworld></query>",
     "<query xmlns='carrom:iq:skipLevel'><currentworld>1</currentworld><currentlevel>5</currentlevel>"
     "<rating>0</rating></query>",
     "done '1' '5' '0' []"},
    {"a skip refused", kSkip, nullptr, nullptr, "failed 'No'"},
};

}  // namespace

TEST(CampaignRequests, AskAndTellWhatWasAnswered) { expectConversations(kConversations); }
