/*
 * Describes the requests for achievements and rewards, and turns their replies into records for
 * the events. A kind holds what is fixed about a request: its namespace, type, id prefix and error
 * texts. The base class gets it in the constructor, so the code below is left with reading
 * answers. The two lists are built whole before their event is raised, while the two reward claims
 * with results pass single values straight on. Claims go out with type get, just as the queries
 * do.
 */
#include "requests/economy/RewardTasks.h"

namespace carrom {

using X = XmppConstants;

// Serves as error and as timeout text of two kinds, so their handlers cannot tell the two cases
// apart by the text.
constexpr std::string_view kUnreachable = "Unable to communicate with our server";

RequestKind GetAchievementsTask::kind{.ns = "carrom:iq:achievement",
                                      .type = X::STR_GET,
                                      .idPrefix = "GetAchievementsTask",
                                      .refused = Refused::INSIDE_QUERY};
// The next kind has the same idPrefix, so the namespace is what tells these two requests apart.
RequestKind ClaimAchievementSendTask::kind{.ns = "carrom:iq:claimachievement",
                                           .type = X::STR_GET,
                                           .idPrefix = "CurrentUserSendTask",
                                           .errorText = "null"};
RequestKind AchievementPostedFbTask::kind{.ns = "carrom:iq:achievementpostedfb",
                                          .type = X::STR_GET,
                                          .idPrefix = "CurrentUserSendTask",
                                          .errorText = "null"};
RequestKind GetRewardsData::kind{.ns = "carrom:iq:rewarddata",
                                 .type = X::STR_GET,
                                 .idPrefix = "GetRewardData",
                                 .errorText = "Error occured while getting reward data"};
RequestKind ClaimRewardNotifierTask::kind{.ns = "carrom:iq:reward",
                                          .type = X::STR_GET,
                                          .idPrefix = "ClaimRewardTask",
                                          .errorText = kUnreachable,
                                          .timeoutText = kUnreachable,
                                          .needsQuery = false};
RequestKind ClaimRewardTask::kind{.ns = "carrom:iq:bonus",
                                  .type = X::STR_GET,
                                  .idPrefix = "GetBonus",
                                  .errorText = "Error occured while claim reward"};
RequestKind RedeemCodeNotifierTask::kind{.ns = "carrom:iq:redeemcode",
                                         .type = X::STR_GET,
                                         .idPrefix = "RedeemCodeTask",
                                         .errorText = kUnreachable,
                                         .timeoutText = kUnreachable,
                                         .needsQuery = false};

// Keeps the order of the reply. An empty reply still raises the event, with an empty list.
void GetAchievementsTask::succeeded(const Answer& answer) {
  std::vector<AchievementData> all;
  for (const Reader& known : answer.query.each("achievement")) {
    // The reference points into the vector and holds until the next emplace_back, so it must not
    // be kept beyond this turn of the loop.
    AchievementData& one = all.emplace_back();
    one.name = known.text("name");
    one.achievementImageUrl = known.text("url");
    one.index = known.number<int>("index");
    one.denomination = known.number<int>("denom");
    one.numeration = known.number<int>("numer");
    // The presence of the element decides here, whatever it contains. The lock is different: its
    // text must be exactly "true", and anything else leaves the achievement open.
    one.claimed = known.has("claimed");
    one.isLocked = known.text("lock") == "true";
  }
  OnAchievementsRetrieved(all);
}

void GetRewardsData::succeeded(const Answer& answer) {
  std::vector<RewardItemInfo> all;
  for (const Reader& known : answer.query.each("reward"))
    all.push_back({.date = known.text("date"),
                   .imageurl = known.text("imageurl"),
                   .name = known.text("name"),
                   .rewardAmt = known.text("amount"),
                   .claim = !known.has("claim"),  // the service marks those that were claimed
                   .id = known.text("id")});
  // Raised with an empty list too, so a handler can tell "no rewards" from an error.
  OnGetRewardDataSuccess(all);
}

void ClaimRewardNotifierTask::succeeded(const Answer& answer) {
  // The friend is read from the reply, not remembered from the request.
  OnClaimRewardSuccess(answer.query.text("rtype"), answer.query.text("userid"),
                       answer.query.strict<int>("reward"));
}

void RedeemCodeNotifierTask::succeeded(const Answer& answer) {
  OnRedeemCodeSuccess(answer.query.text("rtype"), answer.query.strict<int>("reward"));
}

}  // namespace carrom
