/*
 * Runs the tables in memory, from finding or opening one through the match of two players to the
 * rematch or the closing. Requests check the seat and the state, change the table, and leave much
 * of what follows to `later`, which looks the table up again by its address and drops the call if
 * it has closed. A match goes through introduction, turns and result, and each step raises the
 * table's `clock` so that timers of earlier steps find themselves out of date. Chips change hands
 * in `finish` alone, in one transaction with the listeners to the result.
 */
#include "server/Tables.h"

#include <algorithm>

#include "server/Shot.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppTask.h"

namespace carrom::server {

using X = XmppConstants;
using namespace std::chrono_literals;

namespace {

constexpr int kMostMissedTurns = 3;
constexpr int kRayLength = 17;                     // of the aim line
constexpr std::int64_t kYearOne = 62135596800000;  // ms from the year 1, where invitations count from
constexpr std::int64_t kWinnersXp = 20, kLosersXp = 5;
constexpr std::int64_t kOpponentsStakes = 10;  // that one of the service's opponents can always pay

// The word in "gametype" decides; without one the flag does, and without either it is freestyle.
// So "isfreestyle" false alone gives "blackandwhite", while an unknown word is refused.
const RuleSet& rulesFor(const Reader& query) {
  const std::string word =
      query.text("gametype", query.flag("isfreestyle", true) ? "freestyle" : "blackandwhite");
  const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(word));
  if (!rules) throw Refusal("There is no such game.");
  return *rules;
}

// A stake of zero or less becomes the first of `kStakes`, so no table is opened for nothing or for
// a negative amount by way of the request.
std::int64_t stakeOf(const Reader& query) {
  const auto stake = query.number<std::int64_t>("bet_amt");
  return stake > 0 ? stake : kStakes[0];
}

}  // namespace

Tables::Tables(GameService& service, Database& database, Accounts& accounts, Opponents& opponents,
               TableTimes times)
    : service_(service), database_(database), accounts_(accounts), opponents_(opponents), times_(times) {
  service.left.add([this](const Jid& player) {
    if (Table* table = tableOf(player)) closeIfDeserted(*table);
  });
}

std::vector<Jid> Tables::persons() const {
  std::vector<Jid> all = service_.players();
  std::erase_if(all, [this](const Jid& player) { return accounts_.of(player).isOpponent; });
  return all;
}

// Between matches the stake is settled, and counts again only for a player who has agreed to the
// rematch. At a table for 100 that is 100 while waiting or playing, 0 at the result, and 100 once
// `ready` is set.
std::int64_t Tables::atStake(const Jid& player) const {
  for (const auto& [address, table] : tables_)
    if (const int seat = table.seatOf(player))
      return table.state != "results" || table.seat(seat).ready ? table.stake : 0;
  return 0;
}

// Seats count from 1, and 0 means that the player doesn't sit here. Only the bare address is
// compared, so a player who returns with another resource still has the seat.
int Tables::Table::seatOf(const Jid& player) const {
  const auto mine = std::find_if(seats.begin(), seats.end(),
                                 [&](const Seat& seat) { return seat.player.BareEquals(player); });
  return mine == seats.end() ? 0 : static_cast<int>(mine - seats.begin()) + 1;
}

void Tables::Table::writeReturned(Writer& query) const {
  for (const int piece : returned) query.number("foulcarrommen", piece);
  for (const auto& place : places) query.text("foulposition", place);
}

// --- Finding a table

Tables::Table* Tables::find(const Jid& address) {
  const auto found = tables_.find(address.BareJid().Str());
  return found == tables_.end() ? nullptr : &found->second;
}

Tables::Table* Tables::tableOf(const Jid& player) {
  for (auto& [address, table] : tables_)
    if (table.seatOf(player) != 0) return &table;
  return nullptr;
}

Tables::Table& Tables::at(const Request& request) {
  Table* table = find(request.to);
  if (!table || table->seatOf(request.player) == 0) throw Refusal("You don't sit at this table.");
  return *table;
}

// The new table has no seats yet: the caller has to `sit` the player at once, as other methods
// take the front seat for the host's. `makeReady` comes before the table is stored, so a refusal
// for lack of chips leaves no empty table behind.
Tables::Table& Tables::open(const Request& request, bool isPrivate) {
  const Reader query(&request.query);
  Table table;
  table.address = Jid("table" + std::to_string(++lastTable_), request.to.Domain(), "");
  table.rules = &rulesFor(query);
  table.stake = stakeOf(query);
  makeReady(request.player, table);
  table.isPrivate = isPrivate;
  table.opened = service_.clock.now();
  // The table isn't in `tables_` yet, which does no harm: the timer keeps the address and looks it
  // up when it is due.
  if (!isPrivate) later(table, times_.alone, [this](Table& same) { keepCompany(same); });
  return tables_[table.address.Str()] = table;
}

// The service's own opponents are topped up instead of refused: at a stake of 500, one with 3000
// chips is set to 5000, and one with 5000 or more is left alone.
void Tables::checkChips(const Jid& player, std::int64_t stake) {
  const Account account = accounts_.of(player);
  if (account.isOpponent && account.money < kOpponentsStakes * stake)
    return accounts_.change(player, [&](Account& same) { same.money = kOpponentsStakes * stake; });
  if (account.money < stake) throw Refusal("buy_chips");
}

// Leaving the last table may cost a stake, which then is missing for this one.
void Tables::makeReady(const Jid& player, const Table& table) {
  // The table that is being joined is left out, or a player who sits down there again would close
  // it.
  if (Table* before = tableOf(player); before && before != &table) remove(*before, player);
  checkChips(player, table.stake);
}

void Tables::sit(Table& table, const Jid& player) {
  makeReady(player, table);
  // Sitting down twice gives no second seat.
  if (table.seatOf(player) == 0) table.seats.push_back({.player = player});
  if (!accounts_.of(player).isOpponent) table.opponent.reset();  // one that was on its way
  // Put off so that the table follows the answer to the request. Where two such calls are due at a
  // full table, the first starts the match, and the second finds another state and just sends the
  // table.
  later(table, 0ms, [this, player](Table& joined) {
    if (joined.seats.size() == 2 && joined.state == "wait_for_players")
      start(joined);
    else
      sendTable(joined, player);
  });
}

// Looks after a public table as long as it stands.
void Tables::keepCompany(Table& table) {
  // Comes round again each quarter of `times_.alone`. Setting the timer before anything else is
  // fine even if the table closes below, since `later` then finds no table.
  later(table, times_.alone / 4, [this](Table& same) { keepCompany(same); });
  if (table.opponent && table.opponent->process.exitCode()) {  // it will never come back
    table.opponent.reset();
    // Returns at once, because `remove` closes the table and the reference is no longer good.
    if (table.seats.size() == 2) return remove(table, table.seat(2).player);
  }
  const auto here = persons();
  // A person who sits nowhere might still join, so an opponent is brought only when there is
  // nobody of that kind.
  const bool mayCome =
      std::any_of(here.begin(), here.end(), [this](const Jid& one) { return !tableOf(one); });
  if (table.waits() && !table.opponent && !mayCome) table.opponent = opponents_.bring(*table.rules);
}

Result Tables::join(const Request& request) {
  const Reader query(&request.query);
  const std::string wanted = query.text("tableid");
  const RuleSet& rules = rulesFor(query);
  const std::int64_t stake = stakeOf(query);
  Table* table = wanted.empty() ? nullptr : find(Jid(wanted));
  // "tableid" may hold the ticket of an opponent that was brought for a table, instead of an
  // address. The account has to be marked before `sit`, which drops the table's opponent when
  // anyone else sits down.
  for (auto& [address, open] : tables_)
    if (open.opponent && open.opponent->ticket == wanted) {
      accounts_.change(request.player, [&name = open.opponent->name](Account& account) {
        account.isOpponent = true;
        account.name = name;
      });
      table = &open;
    }
  if (!wanted.empty() && (!table || table->seats.size() > 1)) throw Refusal("This table is no longer open.");
  // Takes the first public table that waits with the same rules and stake, and passes over the
  // player's own. Rules are compared by address, as `rulesFor` hands out references to shared
  // sets.
  for (auto& [address, open] : tables_)
    if (!table && !open.isPrivate && open.waits() && open.rules == &rules && open.stake == stake &&
        open.seatOf(request.player) == 0)
      table = &open;
  if (!table) table = &this->open(request, false);
  request.from = table->address;
  // Sitting down may close the player's former table. The pointer to this one stays good, since
  // erasing an entry of `tables_` doesn't move the others.
  sit(*table, request.player);
  return answerTo(request);
}

Result Tables::create(const Request& request) {
  Table& table = open(request, true);
  request.from = table.address;
  sit(table, request.player);
  const std::string friendId = Reader(&request.query).text("friend");
  // Comes after `sit`, because the invitation names the player in the front seat as the host.
  if (!friendId.empty()) ask(table, Jid(friendId));
  return answerTo(request, [&](Writer& query) {
    query.text("tableid", table.address.Str()).text("friend", friendId).number("bootvalue", table.stake);
    query.number("money", accounts_.of(request.player).money).number("maxplayers", 2).number("index", 1);
  });
}

Result Tables::activeTable(const Request& request) {
  const Table* table = tableOf(request.player);
  return answerTo(request, [&](Writer& query) {
    if (table) query.text("table", table->address.Str());
  });
}

Result Tables::comeBack(const Request& request) {
  Table& table = at(request);
  if (Reader(&request.query).text("choice") == "yes") {
    // The seat takes the new full address, so that pushes reach the connection the player came
    // back on.
    table.seat(table.seatOf(request.player)).player = request.player;
    later(table, 0ms, [this, player = request.player](Table& same) {
      sendTable(same, player);
      // `sendTable` doesn't show that the match is over, so the winner has to follow.
      if (same.state == "results") sendWinner(same, player);
    });
  } else {
    remove(table, request.player);
  }
  return answerTo(request);
}

Result Tables::whereIs(const Request& request) {
  const std::string name = Reader(&request.query).text("player");
  for (auto& [address, table] : tables_)
    for (const Seat& seat : table.seats)
      if (seat.player.Node() == name)
        return answerTo(request, [&, &open = table](Writer& query) {
          if (!open.isPrivate && open.seats.size() == 1) query.empty("join");
          query.text("tableid", open.address.Str()).text("tabletype", open.rules->word);
          query.number("bootvalue", open.stake);
        });
  return answerTo(request, [](Writer& query) { query.text("text", "Your friend plays at no table now."); });
}

// --- Invitations

void Tables::ask(Table& table, const Jid& friendJid) {
  // The entry is what lets the friend accept later, lists the table in `invitations`, and tells
  // `close` whom to send the withdrawal.
  table.invited.push_back(friendJid);
  const Jid host = table.seats.front().player;
  push(table, friendJid, "carrom:iq:invitation", [&](Writer& query) {
    query.text("sender", host.BareJid().Str()).text("tabletype", accounts_.of(host).name);
    query.number("ticketcost", table.stake).flag("isfreestyle", !table.rules->byColour);
    query.text("gametype", table.rules->word);
  });
}

Result Tables::invite(const Request& request) {
  Table& table = at(request);
  for (const auto& friendId : Reader(&request.query).texts("friend")) ask(table, Jid(friendId));
  return answerTo(request);
}

Result Tables::invitations(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    for (const auto& [address, table] : tables_) {
      const auto isAsked = [&](const Jid& one) { return one.BareEquals(request.player); };
      if (std::none_of(table.invited.begin(), table.invited.end(), isAsked)) continue;
      const Jid host = table.seats.front().player;
      // "time" moves the opening from the clock's milliseconds to a count from the year 1: a table
      // opened at 1000 is given as 62135596801000.
      query.child("invitation")
          .text("tableid", address)
          .text("sender", host.BareJid().Str())
          .text("name", accounts_.of(host).name)
          .number("time", table.opened + kYearOne)
          .number("ticketcost", table.stake)
          .flag("isfreestyle", !table.rules->byColour)
          .text("gametype", table.rules->word);
    }
  });
}

// Who can't pay for the new table keeps the seat at the old one, and the host hears a no.
Result Tables::replyInvitation(const Request& request) {
  const bool accepts = Reader(&request.query).has("accept");
  Table* table = find(request.to);
  const auto isAsked = [&](const Jid& one) { return one.BareEquals(request.player); };
  // The invitation is struck off within the condition, so one reply uses it up, even where the
  // table turns out to be full. A no to a table that is gone gets a plain answer; only a yes is
  // refused.
  if (!table || std::erase_if(table->invited, isAsked) == 0 || table->seats.size() != 1) {
    if (accepts) throw Refusal("This table is no longer open.");
    return answerTo(request);
  }
  const Account guest = accounts_.of(request.player);
  const Table* before = tableOf(request.player);
  // Sitting down here would give up a running match and lose its stake, so that is taken off
  // first. With 500 chips, 300 at stake there and 250 wanted here, only 200 are left: the guest is
  // refused before anything is lost.
  const std::int64_t forfeit = before && before->plays() ? before->stake : 0;
  if (accepts && guest.money - forfeit >= table->stake) {
    sit(*table, request.player);
    return answerTo(request);
  }
  push(*table, table->seats.front().player, "carrom:iq:broadcast:cancelinvite",
       [&](Writer& query) { query.text("msg", guest.name + " can't play now."); });
  if (accepts) throw Refusal("buy_chips");
  return answerTo(request);
}

// --- The match

void Tables::start(Table& table) {
  table.score = {.rules = table.rules};
  table.moves = 0;
  table.board.clear();
  table.returned.clear();
  table.places.clear();
  table.queenSeat = 0;
  table.state = "show_info";
  for (Seat& seat : table.seats) {
    seat.ready = false;
    seat.missed = 0;
    sendTable(table, seat.player);
  }
  // The number taken here stands for this introduction; if `clock` has moved on when the timer is
  // due, the match isn't begun a second time.
  const int begun = ++table.clock;
  later(table, times_.introduction, [this, begun](Table& same) {
    if (same.clock != begun || same.seats.size() != 2) return;
    same.state = "notify_turn";
    for (const Seat& seat : same.seats) sendTable(same, seat.player);
    nextTurn(same);
  });
}

void Tables::nextTurn(Table& table) {
  ++table.moves;
  // Makes the timer of the turn before void, and names this one for the check below.
  const int turn = ++table.clock;
  table.state = "waiting_player_turn";  // who comes back from now on finds the board as it is
  table.deadline = service_.clock.steady() + times_.turn;
  const auto& player = table.seat(table.score.turn).player;
  pushToAll(table, "carrom:iq:broadcast:turn", [&](Writer& query) {
    query.text("player", player.Str())
        .number("timeout", times_.turn.count())
        .number("movecount", table.moves);
  });
  // The players are told `times_.turn` alone; the grace on top lets a shot arrive that was made at
  // the last moment.
  later(table, times_.turn + times_.grace, [this, turn](Table& same) {
    if (same.clock == turn && same.plays()) missTurn(same);
  });
}

// Passes the turn on as 3 - late, which makes 2 of 1 and 1 of 2. The first two misses in a row
// only cost the turn; the third loses the match to the other player. `shot` sets the count back to
// 0.
void Tables::missTurn(Table& table) {
  const int late = table.score.turn;
  table.score.turn = 3 - late;
  if (++table.seat(late).missed < kMostMissedTurns) return nextTurn(table);
  if (!service_.isHere(table.seat(table.score.turn).player)) return close(table);  // nobody has won
  finish(table, table.score.turn);
}

Result Tables::shot(const Request& request) {
  Table& table = at(request);
  const int shooter = table.seatOf(request.player);
  if (!table.plays() || shooter != table.score.turn || table.judging) throw Refusal("It is not your turn.");
  const Shot shot{Reader(&request.query)};
  const auto tell = [&](Writer& query) { shot.write(query); };
  table.seat(shooter).missed = 0;
  // From here until the shot is judged, a second one is refused, although the turn is still the
  // shooter's.
  table.judging = true;
  pushToOthers(table, request.player, "carrom:iq:broadcast:sendshot", tell);
  // `clock` is raised as the call is made up, not when it runs, so the turn can't be counted as
  // missed in between. Judging waits until the answer is on its way, and is left out if the table
  // has moved on.
  later(table, 0ms, [this, shot, turn = ++table.clock](Table& same) {
    same.judging = false;
    if (same.clock == turn) judge(same, shot);
  });
  return answerTo(request, tell);
}

void Tables::judge(Table& table, const Shot& shot) {
  // Read before `judgeShot`, which updates the score and with it whose turn is next.
  const int shooter = table.score.turn;
  const Verdict verdict = judgeShot(table.score, shot.potted, shot.isFoul);
  // A shot that brings no board keeps the last one known, for players who come back.
  if (!shot.board.empty()) table.board = shot.board;
  table.returned = verdict.returned;
  table.places = shot.places;
  sendScore(table, verdict.foulText);
  // `queenSeat` is still 0 only until the first time, so the covered queen is announced once in a
  // match. The seat is kept for the result and for `sendTable`.
  if (table.score.queenCovered && table.queenSeat == 0) {
    table.queenSeat = shooter;
    pushToAll(table, "carrom:iq:broadcast:queenstate", [&](Writer& query) {
      query.text("playerid", table.seat(shooter).player.Str());
      query.text("queenstate", "queen_success").number("cover", 1);
    });
  }
  table.score.winner != 0 ? finish(table, table.score.winner) : nextTurn(table);
}

// Nobody hears of the result before it is kept.
void Tables::finish(Table& table, int winner) {
  // The last value tells that the score names no winner, as when a player leaves or misses too
  // many turns. It has to be read before the winner is entered, here and in the table.
  MatchResult result{table.address,   {table.seat(1).player, table.seat(2).player},
                     table.score,     table.stake,
                     table.moves,     table.queenSeat,
                     table.isPrivate, table.score.winner == 0};
  result.score.winner = winner;
  // Both accounts and the listeners to `matchEnded` stand or fall together. If one throws, the
  // lines below aren't reached and the table still has the match running. At a stake of 100 the
  // winner gains 100 chips and 20 xp, the loser pays 100 and gains 5 xp.
  database_.transaction([&] {
    for (const int seat : {1, 2})
      accounts_.change(table.seat(seat).player, [&](Account& account) {
        const bool won = seat == winner;
        account.money += won ? table.stake : -table.stake;
        account.xp += won ? kWinnersXp : kLosersXp;
        account.winStreak = won ? account.winStreak + 1 : 0;
        ++(won ? account.wins : account.losses);
        account.potted += static_cast<int>(table.score.seat(seat)._PottedGoti.size());
      });
    matchEnded(result);
  });
  ++table.clock;
  table.score.winner = winner;
  table.state = "results";
  for (const Seat& seat : table.seats) {
    paid(seat.player);
    sendWinner(table, seat.player);
  }
  // Has to wait, because `remove` goes on using the table after `finish`; closing it here would
  // take it away beneath the caller.
  later(table, 0ms, [this](Table& same) { closeIfDeserted(same); });
}

// --- The rematch

Result Tables::playAgain(const Request& request) {
  Table& table = at(request);
  if (table.state != "results" || table.seats.size() != 2) throw Refusal("Your opponent has left.");
  try {
    checkChips(request.player, table.stake);
  } catch (const Refusal&) {  // it sends the player back to the main screen
    // The seat is given up only after the refusal has been dealt with, by a call of its own.
    later(table, 0ms, [this, player = request.player](Table& same) { remove(same, player); });
    throw;
  }
  // Agreeing twice changes nothing. The first to agree is announced to the other; the second
  // starts the match, which clears both marks.
  if (std::exchange(table.seat(table.seatOf(request.player)).ready, true)) return answerTo(request);
  if (std::all_of(table.seats.begin(), table.seats.end(), [](const Seat& seat) { return seat.ready; }))
    later(table, 0ms, [this](Table& same) { start(same); });
  else
    pushToOthers(table, request.player, "carrom:iq:broadcast:playagain",
                 [&](Writer& query) { query.text("playerid", request.player.Str()); });
  return answerTo(request);
}

Result Tables::pleaseWait(const Request& request) {
  pushToOthers(at(request), request.player, "carrom:iq:broadcast:pleasewait", [&](Writer& query) {
    query.text("playerid", request.player.Str());
    query.text("msg", "Please wait, your opponent is buying chips.");
  });
  return answerTo(request);
}

// --- Leaving

Result Tables::leave(const Request& request) {
  remove(at(request), request.player);
  return answerTo(request);
}

Result Tables::standUp(const Request& request) {
  Table& table = at(request);
  // With "next" the player keeps the seat for now: joining another table gives it up, through
  // `makeReady`.
  if (!Reader(&request.query).has("next")) remove(table, request.player);
  return answerTo(request);
}

Result Tables::seat(const Request& request) {
  const int given = at(request).seatOf(request.player);  // there are no others to choose
  return answerTo(request, [&](Writer& query) { query.number("index", given); });
}

// A match goes on without a player who may come back. Before and behind it nobody is waited for.
void Tables::closeIfDeserted(Table& table) {
  if (table.plays() || table.state == "show_info") return;
  for (const Seat& seat : table.seats)
    if (!service_.isHere(seat.player)) return remove(table, seat.player);
}

// Who leaves a running match loses it. Nobody plays alone, so the table closes for the other one too.
void Tables::remove(Table& table, const Jid& player) {
  // The player must sit here: the winner is worked out as 3 - seat. After `finish` the table no
  // longer plays, so the same match can't be settled twice.
  const int seat = table.seatOf(player);
  if (table.seats.size() == 2 && table.plays()) finish(table, 3 - seat);
  pushToOthers(table, player, "carrom:iq:tableupdate",
               [&](Writer& query) { query.text("leave", player.Str()); });
  close(table, player);
}

void Tables::close(Table& table, const Jid& leaver) {
  pushToOthers(table, leaver, "carrom:iq:tableupdate",
               [&](Writer& query) { query.text("kill", "Your opponent has left the table."); });
  for (const Jid& asked : table.invited)
    push(table, asked, "carrom:iq:invitation", [](Writer& query) { query.empty("destroy"); });
  // Taken out before `stoodUp` is raised, so its listeners no longer find the players at this
  // table. The extracted entry keeps the seats alive for the loop, and also `leaver`, which may
  // refer to one of them.
  const auto closed = tables_.extract(table.address.Str());
  for (const Seat& seat : closed.mapped().seats) stoodUp(seat.player);
}

Result Tables::chatAction(const Request& request) {
  Table& table = at(request);
  const Reader query(&request.query);
  const Jid player(query.text("playerid"));
  const int seat = table.seatOf(player);
  if (seat == 0) throw Refusal("This player doesn't sit here.");
  const bool blocks = query.has("block");
  // The mark belongs to the player whose chat is blocked, not to the one who blocks, so
  // `sendTable` can repeat it to players who come back. A request without "block" lifts it.
  table.seat(seat).blocked = blocks;
  push(table, player, "game:iq:broadcast:chataction", [&](Writer& news) {
    if (blocks) news.empty("blocked");
    news.text("msg", blocks ? "Opponent has blocked your chat." : "Opponent has unblocked your chat.");
    news.text("playerid", player.Str());
  });
  return answerTo(request, [&](Writer& done) {
    done.text("playerid", player.Str()).empty(blocks ? "block" : "unblock");
  });
}

// --- What tables say

void Tables::push(const Table& table, const Jid& player, std::string_view ns, const Fill& fill) {
  XmlElement iq = XmppTask::MakeIq(X::STR_SET, player, "push" + std::to_string(++lastPush_));
  iq.AddAttr(X::QN_FROM, table.address.Str());
  Writer query(iq.AddElement(XmlElement(QName(ns, "query"), true)));
  fill(query);
  service_.push(player, iq);
}

// `fill` runs once for each receiver, so it should only write and not change the table.
void Tables::pushToAll(const Table& table, std::string_view ns, const Fill& fill) {
  for (const Seat& seat : table.seats) push(table, seat.player, ns, fill);
}

void Tables::pushToOthers(const Table& table, const Jid& player, std::string_view ns, const Fill& fill) {
  for (const Seat& seat : table.seats)
    if (!seat.player.BareEquals(player)) push(table, seat.player, ns, fill);
}

void Tables::sendTable(const Table& table, const Jid& player) {
  push(table, player, "carrom:iq:tableinfo", [&](Writer& query) {
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(table.deadline - service_.clock.steady());
    const bool turnRuns = table.plays() && table.moves > 0;
    // In a running turn this is what is left, rounded up to whole milliseconds and at least 1000:
    // with 250 ms to go, or in the grace after the deadline, the game is told 1000.
    query.number("timeout", (turnRuns ? std::max<std::chrono::milliseconds>(left, 1s) : times_.turn).count())
        .number("movcount", table.moves);
    // Told of "results", a game shows the last winner that it knows: it gets the board, and the winner behind
    // it.
    query.text("tablestate", table.state == "results" ? "waiting_player_turn" : table.state);
    query.number("carrommenraylenght", kRayLength);
    if (table.plays()) query.text("currentplayer", table.seat(table.score.turn).player.Str());
    query.text("game_type", table.rules->word).textIfAny("state", table.board);
    table.writeReturned(query);
    for (std::size_t i = 0; i < table.seats.size(); ++i) {
      const Seat& seat = table.seats[i];
      const Account account = accounts_.of(seat.player);
      Writer known = query.child("player");
      known.text("name", account.name).number("gamewon", account.wins).number("gameloss", account.losses);
      known.number("queenpot", account.potted);  // as on the player's own card
      // The order of the seats settles colour and side: the host's seat is white at angle 0, the
      // second black at 180.
      known.number("winstreak", account.winStreak).text("color", i == 0 ? "white" : "black");
      if (seat.blocked) known.text("chatblock", "Opponent has blocked your chat.");
      known.number("level", account.level()).number("money", account.money).number("gems", account.gems);
      known.text("playerid", seat.player.Str()).number("bet", table.stake).number("xp", account.xp);
      known.number("xppercent", account.levelPercent()).number("angle", i == 0 ? 0 : 180);
      for (const int piece : table.score.seats.at(i)._PottedGoti) known.number("carromman", piece);
      // The queen is kept apart from the potted pieces, so it is added for the seat that covered
      // it.
      if (table.queenSeat == static_cast<int>(i) + 1) known.number("carromman", kQueen);
    }
  });
}

// Needs a winner in the score, so it is for tables at their result. Both players get the same
// "win_jid", but the figures are the receiver's own, read after the match was booked.
void Tables::sendWinner(const Table& table, const Jid& player) {
  const Account account = accounts_.of(player);
  push(table, player, "game:iq:broadcast:winner", [&](Writer& query) {
    query.text("win_jid", table.seat(table.score.winner).player.BareJid().Str());
    query.number("xp", account.xp).number("moneyleft", account.money);
    query.number("level", account.level()).number("percentage", account.levelPercent());
  });
}

void Tables::sendScore(const Table& table, const std::string& foulText) {
  pushToAll(table, "carrom:iq:broadcast:score", [&](Writer& query) {
    query.text("foultext", foulText);
    for (std::size_t i = 0; i < table.seats.size(); ++i) {
      const SeatScore& score = table.score.seats.at(i);
      Writer known = query.child("player");
      known.text("playerid", table.seats[i].player.Str()).number("score", score.myScore);
      for (const int piece : score._PottedGoti) known.number("pottedcarrommen", piece);
    }
    table.writeReturned(query);
  });
}

// Keeps the address and not the reference, which would dangle once the table closes. Addresses
// count upwards and aren't given out twice, so an old timer can't reach a newer table. It doesn't
// notice a new match at the same table; callers compare `clock` for that.
void Tables::later(const Table& table, std::chrono::milliseconds delay, std::function<void(Table&)> call) {
  service_.later(delay, [this, address = table.address, call = std::move(call)] {
    if (Table* same = find(address)) call(*same);
  });
}

}  // namespace carrom::server
