#pragma once

#include "records/TableRecords.h"
#include "requests/Tasks.h"

// Getting to a table, to a seat, and away again.
namespace carrom {

// Asks for a seat at a named table, or at any that fits the stake and the game type.
class JoinPublicTableTask : public RequestTask {
 public:
  Event<Text> OnJoinSuccess, OnJoinError;  // the table; the text
  explicit JoinPublicTableTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus JoinPublicTable(std::int64_t betAmt, const Jid& server, Text tableId, Text platform,
                                   bool isNewGame, Text gametype);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnJoinSuccess(answer.table()); }
  void failed(const Answer& answer) override { OnJoinError(answer.error); }
};

// Opens a private table, for a friend where one is named.
class CreatePrivateCarromTableTask : public RequestTask {
 public:
  Event<const TableData&> onCreatePriveteTableSuccess;
  Event<Text> onCreatePriveteTableError;
  explicit CreatePrivateCarromTableTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus CreatePrivateCarromTable(const std::optional<TableData>& tableData, const Jid& server,
                                            Text platform, bool isFreeStyle, std::int64_t betAmt,
                                            Text gameMode);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { onCreatePriveteTableError(answer.error); }
};

class PlayerLeaveTableTask : public RequestTask {
 public:
  Event<Text> OnPlayerLeaveTableSuccess, OnPlayerLeaveTableError;  // the table
  explicit PlayerLeaveTableTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus LeaveTable(Text tableId) { return ask(Jid(tableId)); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnPlayerLeaveTableSuccess(answer.table()); }
  void failed(const Answer& answer) override { OnPlayerLeaveTableError(answer.table()); }
};

// Leaves a table that still looks for an opponent.
class CancelMatchMakingTask : public RequestTask {
 public:
  Event<Text> OnCancelMatchMakingSuccess, OnCancelMatchMakingError;  // the table
  explicit CancelMatchMakingTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus LeaveTable(Text tableId) { return ask(Jid(tableId)); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnCancelMatchMakingSuccess(answer.table()); }
  void failed(const Answer& answer) override { OnCancelMatchMakingError(answer.table()); }
};

// Gives up the seat, now or after `set` more games.
class PlayerStandUpTableTask : public RequestTask {
 public:
  Event<Text, bool> OnPlayerStandUpFromTableSuccess;  // the table, now or later
  Event<Text> OnPlayerStandUpFromTableError;
  explicit PlayerStandUpTableTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus StandUpFromTable(Text tableId, bool now, int set);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnPlayerStandUpFromTableSuccess(answer.table(), now_); }
  void failed(const Answer& answer) override { OnPlayerStandUpFromTableError(answer.table()); }
  bool now_ = false;
};

class SelectDesiredSeatTask : public RequestTask {
 public:
  Event<Text, Text> OnSelectDesiredSeatSuccess;      // the table, the seat that was given
  Event<Text, Text, Text> OnSelectDesiredSeatError;  // the table, the seat that was asked for, the text
  explicit SelectDesiredSeatTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus SelectDesiredSeat(Text tableId, Text index);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override {
    OnSelectDesiredSeatSuccess(answer.table(), answer.query.text("index"));
  }
  void failed(const Answer& answer) override {
    OnSelectDesiredSeatError(answer.table(), index_, answer.error);
  }
  std::string index_;
};

}  // namespace carrom
