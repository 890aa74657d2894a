#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "records/TableRecords.h"
#include "rules/Judge.h"
#include "server/Accounts.h"
#include "server/Allowance.h"
#include "server/GameService.h"
#include "server/play/Opponents.h"
#include "server/play/Patience.h"
#include "xmpp/Fields.h"

namespace carrom::server {

// The first one unless another is named.
inline constexpr int kStakes[] = {100, 500, 1000, 5000, 25000, 100000};

struct Shot;

struct TableTimes {
  std::chrono::milliseconds introduction{kIntroductionTime};
  std::chrono::milliseconds turn{kTurnTime};
  std::chrono::milliseconds absent{30000};   // of a turn, for a player without a connection
  std::chrono::milliseconds alone{4000};     // after which an opponent is brought
  std::chrono::milliseconds others{20000};   // and so much later, while another person could still come
  std::chrono::milliseconds grace{5000};     // for a shot that still runs behind its turn, or a connection
  std::chrono::milliseconds away{15000};     // behind a match, for a player who has lost the connection
  std::chrono::milliseconds result{300000};  // for which a closed table shows it to who hasn't seen it
  std::chrono::milliseconds retry{1000};     // of a result that couldn't be committed
};

// A match that has a winner.
struct MatchResult {
  Jid table;
  Jid players[2];    // by seat
  MatchScore score;  // with the rules, the winner's seat, and what each seat has potted
  std::int64_t stake = 0;
  int moves = 0;
  int queenSeat = 0;  // of who has covered her; seats count from 1
  bool isPrivate = false;
  bool isForfeit = false;  // the loser has left, or stayed away

  const Jid& winner() const { return players[score.winner - 1]; }
  const Jid& loser() const { return players[2 - score.winner]; }
};

// The tables of a service, each with a match of two: finds opponents, hands on shots, judges them, and
// settles the stakes. Chips change hands only when there is a winner, so a match that breaks off costs
// nothing. A player who is away keeps the seat; whoever misses three turns in a row has lost. Who waits at a
// public table gets one of the service's opponents, later while another person is here who could still come.
// Nobody hears of a result before it is committed; who is away then is shown it on coming back.
class Tables {
 public:
  Tables(GameService& service, Database& database, Accounts& accounts, Opponents& opponents,
         TableTimes times);

  // Within the transaction of the result, when both accounts have it. It is raised again if that one fails.
  Event<const MatchResult&> matchEnded;
  Event<const Jid&> paid;                         // each player of a result, behind its commit
  std::int64_t atStake(const Jid& player) const;  // the chips that the player may still lose
  Event<const Jid&> stoodUp;                      // each player of a table that has closed
  Event<const Jid&> inviting;                     // whom an invitation is about to reach
  bool isSeated(const Jid& player) const { return seated_.contains(keyOf(player)); }
  std::vector<Jid> persons() const;  // who are here, by their bare address
  // Whether a message may pass: within a table, not too fast, and no chat of a player who is blocked.
  bool carries(const XmlElement& message);
  // For each request that sends something to other players: refuses who makes them too fast.
  void checkPace(const Jid& player);

  // Answers for requests to the service itself, and for those to a table.
  Result join(const Request& request);
  Result create(const Request& request);
  Result invitations(const Request& request);
  Result activeTable(const Request& request);
  Result whereIs(const Request& request);
  Result leave(const Request& request);
  Result standUp(const Request& request);
  Result seat(const Request& request);
  Result comeBack(const Request& request);
  Result shot(const Request& request);
  Result playAgain(const Request& request);
  Result pleaseWait(const Request& request);
  Result invite(const Request& request);
  Result replyInvitation(const Request& request);
  Result chatAction(const Request& request);

 private:
  struct Seat {
    Jid player;
    bool blocked = false;   // the opponent has switched this player's chat off
    bool ready = false;     // wants another match
    bool hasLeft = false;   // the table closes as soon as its result is committed
    bool isBehind = false;  // has a new connection, and hasn't been shown the table since
    std::optional<Clock::Steady::time_point> told = {};  // of the result; none: it is still to be shown
    int missed = 0;                                      // turns in a row
    Clock::Steady::time_point gone = {};                 // when the last connection ended
  };
  struct Table {
    Jid address;
    const RuleSet* rules = &ruleSets[1];
    std::int64_t stake = 0;
    std::string state = "wait_for_players";
    bool isPrivate = false;
    std::vector<Seat> seats = {};
    std::vector<Jid> invited = {};
    std::vector<Jid> spared = {};  // those of them who never hear of it, and are about to be turned down
    MatchScore score = {};
    int moves = 0;
    std::int64_t opened = 0;                // ms since 1970
    Clock::Steady::time_point lonely = {};  // from then on an opponent may be brought
    int clock = 0;                          // grows with every turn, so that an old deadline is known
    std::chrono::steady_clock::time_point deadline = {};  // of the running turn
    std::string board;                                    // the pieces after the last shot
    std::vector<int> returned = {};                       // by its foul, to these places
    std::vector<std::string> places = {};
    bool judging = false;                       // a shot is answered, and its verdict is still to come
    int queenSeat = 0;                          // of who has covered her
    std::optional<MatchResult> unsettled = {};  // that is still to be committed
    std::shared_ptr<Opponent> opponent = {};    // that was brought for it

    int seatOf(const Jid& player) const;  // from 1; 0: the player doesn't sit here
    bool plays() const { return state == "notify_turn" || state == "waiting_player_turn"; }
    void writeReturned(Writer& query) const;
    bool waits() const { return state == "wait_for_players" && seats.size() == 1; }
    Seat& seat(int number) { return seats.at(static_cast<std::size_t>(number - 1)); }
    Seat& seatFor(const Jid& player) { return seat(seatOf(player)); }
    // Part of a match is worse than none of it: the whole board follows.
    bool follows(const Seat& seat) const { return !plays() || !seat.isBehind; }
    const Seat& seat(int number) const { return seats.at(static_cast<std::size_t>(number - 1)); }
  };

  void arrive(const Jid& player);
  void depart(const Jid& player);
  void doubtTelling(const Jid& player);
  Table& open(const Request& request, bool isPrivate);
  Table* find(const Jid& address);
  Table* tableOf(const Jid& player);
  Table& at(const Request& request);  // the table that is asked; throws when the player doesn't sit there
  void checkChips(const Jid& player, std::int64_t stake);  // throws when there are too few
  void makeReady(const Jid& player, const Table& table);
  void sit(Table& table, const Jid& player);
  void keepCompany();
  void start(Table& table);
  void nextTurn(Table& table);
  void missWhileAbsent(Table& table, int turn);
  void missTurn(Table& table);
  void judge(Table& table, const Shot& shot);
  void finish(Table& table, int winner);
  bool commit(const MatchResult& result, bool tellsFailure);
  void settle(Table& table, bool tellsFailure);
  void waitForWhoIsAway(Table& table);
  void keep(const Table& table, const Jid& player);
  Table* keptFor(const Jid& player);
  bool keptAt(const Request& request);
  bool mayHaveMissed(const Seat& seat) const;
  void showKept(const Jid& player);
  void remove(Table& table, const Jid& player);
  void close(Table& table, const Jid& leaver = {});  // tells all but that one
  void showAsItIs(Table& table, const Jid& player);
  void ask(Table& table, const Jid& friendJid);
  void turnDown(Table& table, const Jid& guest);

  void push(const Table& table, const Jid& player, std::string_view ns, const Fill& fill);
  void pushToAll(const Table& table, std::string_view ns, const Fill& fill);
  void pushToOthers(const Table& table, const Jid& player, std::string_view ns, const Fill& fill);
  void sendClosing(const Table& table, const Jid& player, const Jid& leaver);
  void sendTable(Table& table, const Jid& player);
  void sendWinner(Table& table, const Jid& player);
  void sendScore(const Table& table, int shooter, const Verdict& verdict);

  // Has a call made for a table after the current answer has left, if the table is still there.
  void later(const Table& table, std::chrono::milliseconds delay, std::function<void(Table&)> call);

  GameService& service_;
  Database& database_;
  Accounts& accounts_;
  Opponents& opponents_;
  const TableTimes times_;
  std::map<std::string, Table> tables_;  // by address
  // These go by a player's bare address.
  std::map<std::string, Table*> seated_;
  std::map<std::string, Table> kept_;  // closed ones, whose result the player may not have seen
  std::set<std::string> persons_;
  Allowance relays_, requests_;  // the second: of those that send something to another player
  Patience patience_;
  bool keepsCompany_ = false;
  int lastTable_ = 0, lastPush_ = 0;
};

}  // namespace carrom::server
