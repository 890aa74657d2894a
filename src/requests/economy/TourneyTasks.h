#pragma once

#include "records/ServiceRecords.h"
#include "records/TableRecords.h"
#include "records/TourneyRecords.h"
#include "requests/Tasks.h"

// Cash tourneys: what is on offer, one play from entry to result, and the histories.
namespace carrom {

// All that the tourney lobby shows. The times of the events count from the arrival of the answer.
class GetCashTourneyTask : public RequestTask {
 public:
  Event<const CashTourneyStruct&> OnGetCashTourneySuccess;
  Event<Text> OnGetCashTourneyError;
  explicit GetCashTourneyTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetCashTourney(const Jid& server, Text version) {
    return ask(server, [&](Writer& query) { query.declared("version", version); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetCashTourneyError(answer.error); }
};

// Enters one play of an event.
class StartCashTourneyEvent : public RequestTask {
 public:
  Event<Text> OnStartCashTourneySuccess, OnStartCashTourneyError;  // the event; the text
  explicit StartCashTourneyEvent(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus StartCashTourney(const Jid& server, Text eventId) {
    return ask(server, [&](Writer& query) { query.text("eventid", eventId); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnStartCashTourneySuccess(answer.query.text("eventid")); }
  void failed(const Answer& answer) override { OnStartCashTourneyError(answer.error); }
};

// The shots that the service has not acknowledged yet, the oldest first.
class SendCashShotTask : public RequestTask {
 public:
  Event<const std::vector<SendShotData>&> OnSendCashShotSuccess;  // those that it took, known by their time
  Event<Text, bool> OnSendCashShotError;                          // the text, and always true
  explicit SendCashShotTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetStrikerCashShot(const Jid& server, const std::vector<SendShotData>& shots);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnSendCashShotError(answer.error, true); }
};

// Hands in the score of a play, and learns its rank.
class GetCashTourneyWinnerTask : public RequestTask {
 public:
  Event<const CTWinnerData&> OnGetCTWinnerSuccess;
  Event<Text, Text> OnGetCTWinnerError;  // the text, the event
  explicit GetCashTourneyWinnerTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetCTWinner(const Jid& server, Text platform, Text score, Text eventId);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetCTWinnerError(answer.error, EventId); }

  std::string EventId;
};

// Gives up the running play.
class TourneyLeaveTask : public RequestTask {
 public:
  Event<Text> OnPlayerLeaveTourneySuccess, OnPlayerLeaveTourneyError;  // the event; an empty text
  explicit TourneyLeaveTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus LeaveTourney(Text eventId);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnPlayerLeaveTourneySuccess(answer.query.text("eventid")); }
  void failed(const Answer&) override { OnPlayerLeaveTourneyError(""); }
};

class GetMoneyTransactionTask : public RequestTask {
 public:
  Event<const MoneyTransactionStruct&> OnGetMoneyTransactionSuccess;
  Event<Text> OnGetMoneyTransactionError;
  explicit GetMoneyTransactionTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetMoneyTransaction(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetMoneyTransactionError(answer.error); }
};

// Its rows have neither `mode` nor `statusMessage`.
class GetTokenTransactionTask : public RequestTask {
 public:
  Event<const MoneyTransactionStruct&> OnGetTokenTransactionSuccess;
  Event<Text> OnGetTokenTransactionError;
  explicit GetTokenTransactionTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetMoneyTransaction(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetTokenTransactionError(answer.error); }
};

class GetCarromEventLeaderBoardTask : public RequestTask {
 public:
  // The rows, the player's own rank, the event, its mode.
  Event<const LeaderboardItemInfoList&, Text, Text, Text> OnGetEventLeaderBoardSuccess;
  Event<Text> OnGetEventLeaderBoardError;
  explicit GetCarromEventLeaderBoardTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetEventLeaderBoard(const Jid& server, Text eventId) {
    return ask(server, [&](Writer& query) { query.text("eventid", eventId); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnGetEventLeaderBoardError(answer.error); }
};

}  // namespace carrom
