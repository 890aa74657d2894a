/*
 * Handles the cash tourneys: the overview with its events, past plays, transactions and wheel,
 * then the shots, the result, leaving, and the leaderboard of an event. The overview is the
 * largest reply, and small helpers each read one part of it. The helper for transactions also
 * serves the two requests that fetch a history alone. Shots are written with shared functions for
 * fouls, outcome and score, and the reply returns the shots that were acknowledged. Times arrive
 * relative to now and are turned into fixed moments on reading.
 */
#include "requests/economy/TourneyTasks.h"

#include <algorithm>

#include "base/Settings.h"
#include "records/TimeParser.h"
#include "records/TourneyErrors.h"
#include "requests/ShotFields.h"

namespace carrom {

using X = XmppConstants;

// Used by the overview and by both transaction histories, whatever the text says.
constexpr std::string_view kNoOverview = "Error occured while creating private table";
constexpr std::string_view kTourneyLate = "Task timeout, try after some time.";

RequestKind GetCashTourneyTask::kind{.ns = "carrom:iq:cashtourney",
                                     .type = X::STR_GET,
                                     .idPrefix = "GetCashTourney",
                                     .errorText = kNoOverview,
                                     .timeoutText = kTourneyLate};
RequestKind StartCashTourneyEvent::kind{
    .ns = "carrom:iq:starttourney",
    .type = X::STR_GET,
    .idPrefix = "StartCashTourney",
    .errorText = "Error occured while Playing Tourney",
    .timeoutText = "Unable to connect to our server, try after some time."};
RequestKind SendCashShotTask::kind{
    .ns = "carrom:iq:cashshot", .type = X::STR_SET, .idPrefix = "SendCashShotTask", .errorText = "null"};
// An error and a timeout carry the same text, kResultUnanswered, so a handler cannot tell them
// apart by it.
RequestKind GetCashTourneyWinnerTask::kind{.ns = "carrom:iq:ctwinner",
                                           .type = X::STR_GET,
                                           .idPrefix = "GetCTWinnerTask",
                                           .errorText = kResultUnanswered,
                                           .timeoutText = kResultUnanswered,
                                           .needsQuery = false};
RequestKind TourneyLeaveTask::kind{"carrom:iq:leaveTourney", X::STR_SET, "TourneyLeaveTask"};
RequestKind GetMoneyTransactionTask::kind{.ns = "carrom:iq:moneytransaction",
                                          .type = X::STR_GET,
                                          .idPrefix = "GetMoneyTransaction",
                                          .errorText = kNoOverview};
RequestKind GetTokenTransactionTask::kind{.ns = "carrom:iq:tokentransaction",
                                          .type = X::STR_GET,
                                          .idPrefix = "GetTokenTransaction",
                                          .errorText = kNoOverview};
RequestKind GetCarromEventLeaderBoardTask::kind{.ns = "carrom:iq:eventleaderboard",
                                                .type = X::STR_GET,
                                                .idPrefix = "GetEventLeaderBoard",
                                                .timeoutText = kTourneyLate,
                                                .needsQuery = false,
                                                .refused = Refused::ONLY_WITH_TEXT};

namespace {

// The service counts in seconds from now.
std::int64_t momentOf(const Reader& known, std::string_view name) {
  // Ten years are 315'576'000 seconds. The clamp keeps the product with 1000 far inside 64 bits,
  // since converting a double that does not fit is undefined.
  constexpr double kTenYears = 10 * 365.25 * 24 * 3600;
  // 0 stands for "no time given", which differs from a time of zero seconds, as that yields the
  // present moment.
  if (!known.has(name)) return 0;
  const double seconds = std::clamp(known.strict<double>(name), -kTenYears, kTenYears);
  // The result is in milliseconds. A value of 90 gives now plus 90'000, a negative one a moment in
  // the past. The moment is fixed at parsing, so a reply that is read late shifts it by the delay.
  return TimeParser::getCurrentTime() + static_cast<std::int64_t>(seconds * 1000);
}

Handle<Tourney> tourneyOf(const Reader& known) {
  const auto event = make<Tourney>();
  event->TourneyName = known.text("mode");
  // Takes no argument and follows the assignment of the name; keep this order.
  event->setMode();
  // An event that names no cost takes one token, not zero.
  event->TokenCost = known.number("tokencost", 1);
  event->TourneyId = known.text("id");
  event->TotalPrize = known.text("tprize");
  event->startTime = momentOf(known, "stime");
  event->endTime = momentOf(known, "etime");
  event->currentUser = known.strict<int>("cuser");
  event->maxUser = known.strict<int>("muser");
  // Taking part is told by the presence of the element, not by its text.
  event->isParticipating = known.has("part");
  event->PrizeData = known.text("prize");
  event->freeChance = known.strict<int>("fc");
  event->totalChance = known.strict<int>("tc");
  event->playedChance = known.strict<int>("pc");
  event->carromen_Data = known.text("data");
  event->timeAllocated = known.strict<int>("ptime");
  return event;
}

Handle<Journey> journeyOf(const Reader& known) {
  const auto play = make<Journey>();
  play->JourneyID = known.text("jid");
  play->TotalPlayer = known.strict<int>("tplayer");
  play->PlayingPlayer = known.strict<int>("puser");
  play->PrizeMoney = known.strict<int>("tcash");
  play->MyPrize = known.strict<int>("mcash");
  play->MyRank = known.strict<int>("mrank");
  // Date and time slot stay texts as the service wrote them, unlike the start and end of a
  // tourney.
  play->date = known.text("mdate");
  play->TimeSlot = known.text("mtime");
  play->TourneyName = known.text("mode");
  // Comes after TourneyName here as well.
  play->setMode();
  return play;
}

// Chooses how much of a transaction is read.
enum class History { CASH, TOKENS };

Handles<TransactionHistory> transactionsOf(const Reader& query, History history) {
  Handles<TransactionHistory> rows;
  for (const Reader& known : query.child("transactions").each("transaction")) {
    TransactionHistory& row = *rows.emplace_back(make<TransactionHistory>());
    row.money = known.text("money");
    row.date = known.text("datetime");
    row.status = known.text("status");
    // A token row ends here, so its mode and statusMessage keep their initial values. Fields that
    // both histories need must be read above this line.
    if (history == History::TOKENS) continue;
    row.mode = known.text("mode");
    row.statusMessage = known.text("statusmessage");
  }
  return rows;
}

// The slices keep the order of the reply, as selectedIndex refers to a place among them.
SpinWheelData wheelOf(const Reader& spin) {
  SpinWheelData wheel;
  for (const Reader& slice : spin.child("spinlist").each("spinitem"))
    wheel._items.push_back({SpinWheelItem::setType(slice.text("spintype")), slice.strict<int>("spinval")});
  wheel.selectedIndex = spin.strict<int>("spinselecteditem");
  return wheel;
}

}  // namespace

void GetCashTourneyTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  CashTourneyStruct all;
  all.MyCash = query.number<int>("cash");
  all.token = query.number<int>("token");
  // The fallback is the field's own initial value, so a reply without a balance leaves it as the
  // struct set it.
  all.MyCashBalance = query.number("cashbalance", all.MyCashBalance);
  all.inviteMsg = query.text("invite_reward");
  all.inviteCode = query.text("invite_code");
  all.redeemed = query.has("already_redeemed");
  all.claimable = query.has("claimable");
  all.message = query.text("message");
  all.supportId = query.text("supportid");
  all.mobileNumber = query.text("mobilenumber");
  // Presence and text are kept apart, so an error element with no text still counts as an error.
  all.mobError = query.has("merror");
  all.mobileError = query.text("merror");
  for (const Reader& event : query.child("tourneys").each("tourney"))
    all.DailyTourneys.push_back(tourneyOf(event));
  for (const Reader& play : query.child("journeys").each("journey")) all.MyJourney.push_back(journeyOf(play));
  // Reads the same structure as GetMoneyTransactionTask, so a change in transactionsOf affects
  // both.
  all.MyTransaction = transactionsOf(query, History::CASH);
  all.SpinList = wheelOf(query.child("spin"));
  OnGetCashTourneySuccess(all);
}

XmppReturnStatus SendCashShotTask::GetStrikerCashShot(const Jid& server,
                                                      const std::vector<SendShotData>& shots) {
  return ask(server, [&](Writer& query) {
    // The shots go into one query in the order given, since each one's fouls are tied to it by
    // standing before it.
    for (const SendShotData& data : shots) {
      writeFouls(query, data);  // before their shot, not inside it
      Writer shot = query.declaredChild("shot");
      shot.text("activecarromen", data.activeCarromenPositions).text("tid", data.TourneyId);
      writeOutcome(shot, data);
      writeScore(shot, data);
      // A count below 1 is not sent: with 0 the element is missing, with 3 it says 3.
      if (data.PlaydChance >= 1) shot.number("pc", data.PlaydChance);
    }
  });
}

void SendCashShotTask::succeeded(const Answer& answer) {
  std::vector<SendShotData> taken;
  for (const Reader& shot : answer.query.each("shot"))
    taken.emplace_back(acknowledgedShot(shot)).shotTime = shot.number<float>("shottime");
  OnSendCashShotSuccess(taken);
}

// The second text is not named and not sent. The event id is both kept in the task and written to
// the query.
XmppReturnStatus GetCashTourneyWinnerTask::GetCTWinner(const Jid& server, Text, Text score, Text eventId) {
  return ask(server, [&](Writer& query) {
    EventId = eventId;
    query.text("score", score).text("event", eventId);
  });
}

void GetCashTourneyWinnerTask::succeeded(const Answer& answer) {
  CTWinnerData result;
  result.MyScore = answer.query.strict<double>("score");
  // The result tells the event that the reply names, not the kept EventId.
  result.eventId = answer.query.text("event");
  result.MyRank = answer.query.strict<int>("rank");
  // Scores are read as double and ranks as int, for the player and for the buddies alike.
  for (const Reader& known : answer.query.each("buddy")) {
    BuddyData& buddy = result.buddies.emplace_back();
    buddy.Name = known.text("name");
    buddy.Rank = known.strict<int>("brank");
    buddy.Score = known.strict<double>("bscore");
    buddy.imageUrl = known.text("imageurl");
  }
  OnGetCTWinnerSuccess(result);
}

XmppReturnStatus TourneyLeaveTask::LeaveTourney(Text eventId) {
  // An empty event is refused only while the task is in its initial state. In a later state the
  // call goes on to ask, and the caller gets the status that ask returns.
  if (GetState() == STATE_INIT && eventId.empty()) return XMPP_RETURN_BADARGUMENT;
  // The caller passes no server, so the address comes from the settings.
  return ask(Jid(setting("game_domain")), [&](Writer& query) { query.text("eventid", eventId); });
}

void GetMoneyTransactionTask::succeeded(const Answer& answer) {
  OnGetMoneyTransactionSuccess({transactionsOf(answer.query, History::CASH)});
}

void GetTokenTransactionTask::succeeded(const Answer& answer) {
  // TOKENS makes the rows shorter: money, date and status, without mode or message.
  OnGetTokenTransactionSuccess({transactionsOf(answer.query, History::TOKENS)});
}

void GetCarromEventLeaderBoardTask::succeeded(const Answer& answer) {
  const Reader& query = answer.query;
  LeaderboardItemInfoList rows;
  // Ranks, money and scores stay texts. Two fields hold something other than their names suggest:
  // Hash gets the image address and totalWins gets the score.
  for (const Reader& known : query.each("leader")) {
    LeaderboardItemInfo& row = *rows.emplace_back(make<LeaderboardItemInfo>());
    row.Rank = known.text("rank");
    row.JidStr = known.text("user");
    row.Name = known.text("name");
    row.Money = known.text("money");
    row.Hash = known.text("imageurl");
    row.totalWins = known.text("score");
  }
  // The player's own rank stands beside the rows, so it is told even if the player is not among
  // the leaders.
  OnGetEventLeaderBoardSuccess(rows, query.text("myrank"), query.text("eventid"), query.text("mode"));
}

}  // namespace carrom
