/*
 * Declares requests about other players and about the levels a player can choose. Each task
 * follows one path: a public method sends the query, then either succeeded or failed turns the
 * answer into one of its two events. Handlers should therefore be attached before the request is
 * sent. The tasks that must report what was asked keep it in a member, which the next call on the
 * same task overwrites. One profile task extends the other and changes only the request kind.
 */
#pragma once

#include "records/PlayerRecords.h"
#include "records/ServiceRecords.h"
#include "requests/Tasks.h"
#include "requests/table/ZelvoGameLevelStruct.h"

// What screens show of other players, and the stakes on offer.
namespace carrom {

// A player's profile, from the table where they sit.
class GetPlayerInfoTask : public RequestTask {
 public:
  Event<const GetPlayerInfoTaskData&> OnPlayerInfoSuccess;
  Event<const GetPlayerInfoTaskData&> OnPlayerInfoError;  // holds what was asked
  // Hands this class's own kind to the protected constructor, the same route a derived task takes
  // with its kind.
  explicit GetPlayerInfoTask(Task& parent) : GetPlayerInfoTask(parent, kind) {}
  XmppReturnStatus GetPlayerInfo(const Jid& table, Text player);

 protected:
  // Lets a derived task send under another namespace while it reuses the query, the parsing and
  // the events of this class.
  GetPlayerInfoTask(Task& parent, RequestKind& own) : RequestTask(parent, own) {}

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  // Only the table and the player were filled in, so the other fields hold their defaults and
  // there is no error text.
  void failed(const Answer&) override { OnPlayerInfoError(asked_); }
  GetPlayerInfoTaskData asked_;
};

// The same from the game service.
class GetPlayerInfoLeaderBoardTask : public GetPlayerInfoTask {
 public:
  // Here kind means the member declared below, which hides the one in the base class. Without that
  // declaration the name would find the base's private member and fail to compile.
  explicit GetPlayerInfoLeaderBoardTask(Task& parent) : GetPlayerInfoTask(parent, kind) {}
  // Since the base method records its target as the table, the tableId in the events is the
  // address of the service here, not of a table.
  XmppReturnStatus GetPlayerInfo(const Jid& server, Text player) {
    return GetPlayerInfoTask::GetPlayerInfo(server, player);
  }

 private:
  static RequestKind kind;
};

// Where a friend plays, and whether one can join.
class LeaderboardFriendInfoTask : public RequestTask {
 public:
  Event<const PlayerTableInfo&> OnGetLeaderboardFriendInfoSuccess;
  Event<Text> OnGetLeaderboardFriendInfoError;  // the friend, or that no answer came
  explicit LeaderboardFriendInfoTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus getLeaderboardFriendInfo(Text player, const Jid& server);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override {
    // With an iq there was a reply, and the event names the friend; without one it carries the
    // error text. A handler gets a single text and must be ready for either meaning.
    OnGetLeaderboardFriendInfoError(answer.iq ? player_ : answer.error);
  }
  // The friend exactly as the caller gave it, though the query sends a shortened form.
  std::string player_;
};

// One request brings both rankings; the query carries no filter or page.
class GetCarromLeaderBoardTask : public RequestTask {
 public:
  // Friends, everybody, and the player's own rank.
  Event<const LeaderboardItemInfoList&, const LeaderboardItemInfoList&, Text> OnGetLeaderBoardSuccess;
  Event<Text> OnGetLeaderBoardError;
  explicit GetCarromLeaderBoardTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetLeaderBoard(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetLeaderBoardError(answer.error); }
};

// Lists players in the shared row form, without the statistics that leaderboard rows add.
class GetCarromRevengeTask : public RequestTask {
 public:
  Event<const RevengeItemInfoList&> OnGetRevengeSuccess;
  Event<Text> OnGetRevengeError;
  explicit GetCarromRevengeTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetRevenge(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetRevengeError(answer.error); }
};

// The parsing is left to stakesOf, so a change to the level format belongs there.
class GetCarromLevelsTask : public RequestTask {
 public:
  Event<const std::vector<CarromLevelStruct>&> OnLevelListSuccess;
  Event<Text> OnLevelListError;
  explicit GetCarromLevelsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetCarromLevels(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnLevelListError(answer.error); }
};

// Has the same event names as the task above, but its levels are another struct, so handlers are
// not interchangeable.
class GetZelvoGameLevelsTask : public RequestTask {
 public:
  Event<const std::vector<ZelvoGameLevelStruct>&> OnLevelListSuccess;
  Event<Text> OnLevelListError;
  explicit GetZelvoGameLevelsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetZelvoGameLevels(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnLevelListError(answer.error); }
};

}  // namespace carrom
