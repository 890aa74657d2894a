/*
 * Declares the requests for achievements, the daily prize and invite rewards. Each takes the
 * server to ask, sends at most a single field and returns the status of the sending; the outcome
 * follows later through a success or an error event. Subscribe before calling, as the outcome is
 * reported through the events alone. None of these tasks keeps data between request and reply, so
 * whatever a success event tells is either read from the answer or a fixed text.
 */
#pragma once

#include "records/ServiceRecords.h"
#include "requests/Tasks.h"

// What a player earns beside the matches: achievements, the daily prize, and rewards for invite codes.
namespace carrom {

class GetAchievementsTask : public RequestTask {
 public:
  // The list is a local of succeeded, so a handler that needs it later must copy it.
  Event<const std::vector<AchievementData>&> OnAchievementsRetrieved;
  Event<Text> OnAchievementsRetrieveError;
  explicit GetAchievementsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetCarromAchievements(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnAchievementsRetrieveError(answer.error); }
};

class ClaimAchievementSendTask : public RequestTask {
 public:
  Event<Text, Text> OnClaimAchievementSuccess;  // a text, the number of the achievement
  Event<Text> OnClaimAchievementError;
  explicit ClaimAchievementSendTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus ClaimAchievementData(const AchievementData& achievement, const Jid& server) {
    // Of the whole record just the index is sent. The lambda borrows the parameter by reference,
    // so it may run only while this call lasts.
    return ask(server, [&](Writer& query) { query.number("index", achievement.index); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override {
    // The first text is fixed and its spelling is part of what handlers receive. The number is the
    // one in the reply, passed on as text without parsing.
    OnClaimAchievementSuccess("Sucess", answer.query.text("index"));
  }
  void failed(const Answer& answer) override { OnClaimAchievementError(answer.error); }
};

// The player has posted an achievement to the social network.
class AchievementPostedFbTask : public RequestTask {
 public:
  Event<Text> OnAchievemntSendDataSuccess, OnAchievemntSendDataError;
  explicit AchievementPostedFbTask(Task& parent) : RequestTask(parent, kind) {}
  // Names no achievement: the query is sent without fields of its own.
  XmppReturnStatus GetAchievementPostedFbTask(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { OnAchievemntSendDataSuccess("Sucess"); }
  void failed(const Answer& answer) override { OnAchievemntSendDataError(answer.error); }
};

// The rewards for those who have redeemed the player's code.
class GetRewardsData : public RequestTask {
 public:
  // As with the achievements, the list lives no longer than the call of succeeded.
  Event<const std::vector<RewardItemInfo>&> OnGetRewardDataSuccess;
  Event<Text> OnGetRewardDataError;
  explicit GetRewardsData(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetRewardData(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetRewardDataError(answer.error); }
};

// Claims one of them.
class ClaimRewardNotifierTask : public RequestTask {
 public:
  Event<Text, Text, int> OnClaimRewardSuccess;  // the kind of the reward, the friend, the amount
  Event<Text> OnClaimRewardError;
  explicit ClaimRewardNotifierTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetClaimBonusTask(const Jid& server, Text userId) {
    // The user id picks the reward to claim; it is the friend's, and the reply brings it back
    // under the same name.
    return ask(server, [&](Writer& query) { query.text("userid", userId); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnClaimRewardError(answer.error); }
};

// Claims the prize of the daily wheel.
class ClaimRewardTask : public RequestTask {
 public:
  Event<Text> OnGetClaimRewardSuccess, OnGetClaimRewardError;
  explicit ClaimRewardTask(Task& parent) : RequestTask(parent, kind) {}
  // The version is accepted from callers but not sent.
  XmppReturnStatus GetClaimReward(const Jid& server, Text /*version*/) { return ask(server); }

 private:
  static RequestKind kind;
  // Nothing is read from the reply, so the event says that the claim went through but not what was
  // won.
  void succeeded(const Answer&) override { OnGetClaimRewardSuccess("claim success"); }
  void failed(const Answer& answer) override { OnGetClaimRewardError(answer.error); }
};

// Trades a code for a reward. The reply tells its kind and amount, but not the code, so a handler
// that wants to show the code must remember it.
class RedeemCodeNotifierTask : public RequestTask {
 public:
  Event<Text, int> OnRedeemCodeSuccess;  // the kind of the reward, its amount
  Event<Text> OnRedeemCodeError;
  explicit RedeemCodeNotifierTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetRedeemCodeTask(const Jid& server, Text code) {
    return ask(server, [&](Writer& query) { query.text("code", code); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnRedeemCodeError(answer.error); }
};

}  // namespace carrom
