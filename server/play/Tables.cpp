/*
 * Runs the tables for two, from finding or inviting an opponent through turns, result and rematch
 * to leaving. tables_ owns the tables by address, seated_ points into it for each seated player,
 * and kept_ holds copies of closed tables whose result may not have been seen. A match goes from
 * "wait_for_players" over "show_info", "notify_turn" and "waiting_player_turn" to "settling" and
 * "results"; a rematch begins again at "show_info". Work that is put off goes through later, which
 * looks the table up again, and the table's clock number tells such a call whether the match has
 * moved on.
 */
#include "server/play/Tables.h"

#include <algorithm>

#include "base/Log.h"
#include "base/Settings.h"
#include "server/play/ComputerPlayers.h"
#include "server/play/Shot.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppTask.h"

namespace carrom::server {

using X = XmppConstants;
using namespace std::chrono_literals;

namespace {

constexpr int kMostMissedTurns = 3;
constexpr std::int64_t kYearOne = 62135596800000;  // ms from the year 1, where invitations count from
constexpr std::int64_t kWinnersXp = 20, kLosersXp = 5;
constexpr std::int64_t kOpponentsStakes = 10;  // that one of the service's opponents can always pay

// A player who aims sends a message each second. One counts once more for each `kRelayBytes` of it.
constexpr double kRelaysAtOnce = 300, kRelaysPerSecond = 60, kRelayBytes = 8 << 10;
constexpr double kRequestsAtOnce = 40, kRequestsPerSecond = 1;
constexpr std::size_t kMostInvited = 250;  // to one table
constexpr std::size_t kLongestNameInText = 20;

bool has(const std::vector<Jid>& players, const Jid& player) {
  return std::ranges::any_of(players, [&](const Jid& one) { return one.BareEquals(player); });
}

const RuleSet& rulesFor(const Reader& query) {
  // gametype decides where it is given. Without it the flag isfreestyle does, and without both the
  // game is freestyle.
  const std::string word =
      query.text("gametype", query.flag("isfreestyle", true) ? "freestyle" : "blackandwhite");
  const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(word));
  if (!rules) throw Refusal("There is no such game.");
  return *rules;
}

std::int64_t stakeOf(const Reader& query) {
  const auto stake = query.number<std::int64_t>("bet_amt");
  // An amount that isn't above 0 becomes the first stake. With a negative one commit would take
  // chips from the winner.
  return stake > 0 ? stake : kStakes[0];
}

}  // namespace

Tables::Tables(GameService& service, Database& database, Accounts& accounts, Opponents& opponents,
               TableTimes times)
    : service_(service),
      database_(database),
      accounts_(accounts),
      opponents_(opponents),
      times_(times),
      relays_(service.clock, kRelaysAtOnce, kRelaysPerSecond),
      requests_(service.clock, kRequestsAtOnce, kRequestsPerSecond),
      patience_(service.clock) {
  service.arrived.add([this](const Jid& player) { arrive(player); });
  service.left.add([this](const Jid& player) { depart(player); });
  service.stopping.add([this] {
    service_.run([this] {
      // The loop runs over a copy, because settle may close a table and so erase it from tables_.
      // find then gives the live table, which is the one to change.
      for (const auto& [address, table] : std::map(tables_))
        if (table.unsettled) settle(*find(table.address), true);
    });
  });
}

void Tables::arrive(const Jid& player) {
  doubtTelling(player);  // a new connection may take the place of one whose end was never noticed
  // Until sendTable shows the board, the player is behind: sendWinner holds back, and shot refuses
  // a player who has also missed a turn.
  if (Table* table = tableOf(player)) table->seatFor(player).isBehind = true;
  if (!accounts_.of(player).isOpponent) persons_.insert(keyOf(player));
}

void Tables::depart(const Jid& player) {
  persons_.erase(keyOf(player));
  doubtTelling(player);
  Table* table = tableOf(player);
  if (!table) return;
  // Who is away doesn't count as ready for a rematch. The time in gone lets missWhileAbsent give a
  // lost connection its grace.
  table->seatFor(player).ready = false;
  table->seatFor(player).gone = service_.clock.steady();
  // A table that waits for its second player closes at once, and one with a result waits a while.
  // A running match goes on, and missed turns decide it.
  if (table->state == "wait_for_players") return remove(*table, player);
  if (table->state == "results") waitForWhoIsAway(*table);
}

std::vector<Jid> Tables::persons() const {
  std::vector<Jid> all;
  for (const std::string& address : persons_) all.emplace_back(address);
  return all;
}

std::int64_t Tables::atStake(const Jid& player) const {
  const auto seated = seated_.find(keyOf(player));
  if (seated == seated_.end()) return 0;
  Table& table = *seated->second;
  // The stake is bound from sitting down until the result is kept. After that it is free, until
  // the player agrees to a rematch.
  return table.state != "results" || table.seatFor(player).ready ? table.stake : 0;
}

bool Tables::carries(const XmlElement& message) {
  const Jid from(message.Attr(X::QN_FROM)), to(message.Attr(X::QN_TO));
  Table* table = tableOf(from);
  if (!table || table->seatOf(to) == 0) return false;
  // A block holds back messages with a body. Those without one still pass.
  if (table->seatFor(from).blocked && message.FirstNamed(X::QN_BODY)) return false;
  // A message of 4096 characters costs 1 + 4096 / 8192 = 1.5 of the allowance. Where the first
  // part is refused, the second isn't charged.
  return relays_.spend(from) && relays_.spend(from, static_cast<double>(message.Str().size()) / kRelayBytes);
}

void Tables::checkPace(const Jid& player) {
  if (!requests_.spend(player)) throw Refusal("Not so fast, please.");
}

// Seats count from 1, and 0 means that the player doesn't sit here. With two seats, 3 - seat is
// therefore the other one, as the code below uses it.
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
  const auto seated = seated_.find(keyOf(player));
  return seated == seated_.end() ? nullptr : seated->second;
}

Tables::Table& Tables::at(const Request& request) {
  Table* table = find(request.to);
  // Handlers get their table here, so that they can rely on a seat for the player who asks.
  if (!table || table->seatOf(request.player) == 0) throw Refusal("You don't sit at this table.");
  return *table;
}

Tables::Table& Tables::open(const Request& request, bool isPrivate) {
  const Reader query(&request.query);
  Table table;
  table.address = Jid("table" + std::to_string(++lastTable_), setting("game_domain"), "");
  table.rules = &rulesFor(query);
  table.stake = stakeOf(query);
  // This may throw, or close the player's former table, so it comes before the new one is stored.
  // A refusal then leaves no empty table behind.
  makeReady(request.player, table);
  table.isPrivate = isPrivate;
  table.opened = service_.clock.now();
  table.lonely = service_.clock.steady() + times_.alone;
  // One chain of keepCompany calls runs at a time. The first table starts it, and keepCompany
  // clears the flag when no table is left.
  if (!std::exchange(keepsCompany_, true)) service_.later(times_.alone, [this] { keepCompany(); });
  // The nodes of a std::map stay where they are, so this reference and the pointers in seated_
  // hold until close takes the table out.
  return tables_[table.address.Str()] = table;
}

void Tables::checkChips(const Jid& player, std::int64_t stake) {
  const Account account = accounts_.of(player);
  // An opponent of the service is topped up where a person would be refused: at a stake of 500,
  // one that has 3000 is raised to 5000.
  if (account.isOpponent && account.money < kOpponentsStakes * stake)
    return accounts_.change(player, [&](Account& same) { same.money = kOpponentsStakes * stake; });
  if (account.money < stake) throw Refusal("buy_chips");
}

// Leaving the last table may cost a stake, which then is missing for this one.
void Tables::makeReady(const Jid& player, const Table& table) {
  if (Table* before = tableOf(player); before && before != &table) remove(*before, player);
  // The old table still stands if its result couldn't be written to the database. The player stays
  // bound to it, and sits nowhere else until settle succeeds.
  if (const Table* still = tableOf(player); still && still != &table) throw Refusal(kNotKept);
  checkChips(player, table.stake);
}

void Tables::sit(Table& table, const Jid& player) {
  makeReady(player, table);
  // Who sits here already gets no second seat when joining again.
  if (table.seatOf(player) == 0) table.seats.push_back({.player = player});
  seated_[keyOf(player)] = &table;
  kept_.erase(keyOf(player));
  std::erase_if(table.invited, [&](const Jid& one) { return one.BareEquals(player); });
  // A person has sat down, so the opponent that was called for this table isn't needed. One that
  // sits down itself is marked as an opponent, and its process is kept.
  if (!accounts_.of(player).isOpponent) table.opponent.reset();  // one that was on its way
  // By the time this runs two may sit here, which starts the match. Otherwise the player just gets
  // the table as it waits.
  later(table, 0ms, [this, player](Table& joined) {
    if (joined.seats.size() == 2 && joined.state == "wait_for_players")
      start(joined);
    else
      sendTable(joined, player);
  });
}

// Looks after the public tables, as long as any table stands.
void Tables::keepCompany() {
  keepsCompany_ = !tables_.empty();
  // It looks four times within the span after which a table counts as lonely. The bound of 1 ms
  // keeps a span that --speed has made tiny from turning this into a loop without a pause.
  if (keepsCompany_) service_.later(std::max(times_.alone / 4, 1ms), [this] { keepCompany(); });
  const bool allSit =
      std::ranges::all_of(persons_, [this](const auto& one) { return seated_.contains(one); });
  // While all persons sit, nobody is left who could join, so a table is due as soon as its own
  // time is up. With somebody free it waits longer by times_.others.
  const auto due = service_.clock.steady() - (allSit ? 0ms : times_.others);
  bool mayBring = true;
  // The iterator moves on before the table is used, since remove may erase that table.
  for (auto next = tables_.begin(); next != tables_.end();) {
    Table& table = (next++)->second;
    if (table.opponent && table.opponent->process.exitCode()) {  // it will never come back
      table.opponent.reset();
      // The person was there first, so the opponent has seat 2. Removing it ends the match or the
      // table, and the person doesn't wait for a program that has ended.
      if (table.seats.size() == 2) remove(table, table.seat(2).player);
    } else if (mayBring && !table.isPrivate && table.waits() && !table.opponent && table.lonely <= due) {
      table.opponent = opponents_.bring(*table.rules, accounts_.of(table.seat(1).player));
      // Where no opponent can be had for one table, the remaining ones aren't tried in this round.
      mayBring = table.opponent != nullptr;
    }
  }
}

Result Tables::join(const Request& request) {
  const Reader query(&request.query);
  const std::string wanted = query.text("tableid");
  const RuleSet& rules = rulesFor(query);
  const std::int64_t stake = stakeOf(query);
  Table* table = wanted.empty() ? nullptr : find(Jid(wanted));
  // An opponent asks with its ticket in place of an address. It is marked before it sits down, so
  // that checkChips tops it up and sit doesn't let go of its process.
  for (auto& [address, open] : tables_)
    if (open.opponent && open.opponent->ticket == wanted) {
      accounts_.change(request.player, [&name = open.opponent->name](Account& account) {
        account.isOpponent = true;
        account.name = name;
      });
      // arrive may have counted it as a person, since its account wasn't marked yet at the first
      // login.
      persons_.erase(keyOf(request.player));
      table = &open;
    }
  // Exactly one player must be waiting. A private table also wants an invitation, except from the
  // one who already sits there.
  const bool isOpen =
      table && table->seats.size() == 1 &&
      (!table->isPrivate || has(table->invited, request.player) || table->seatOf(request.player));
  if (!wanted.empty() && !isOpen) throw Refusal("This table is no longer open.");
  // Without a table of the player's wish, the first public one with the same game and stake is
  // taken. If none fits, a new one is opened.
  for (auto& [address, open] : tables_)
    if (!table && !open.isPrivate && open.waits() && open.rules == &rules && open.stake == stake &&
        open.seatOf(request.player) == 0)
      table = &open;
  if (!table) table = &this->open(request, false);
  request.from = table->address;
  sit(*table, request.player);
  return answerTo(request);
}

Result Tables::create(const Request& request) {
  checkPace(request.player);
  Table& table = open(request, true);
  request.from = table.address;
  // The host has to sit down first, because ask takes the host from the front seat.
  sit(table, request.player);
  const std::string friendId = Reader(&request.query).text("friend");
  if (!friendId.empty()) ask(table, Jid(friendId));
  return answerTo(request, [&](Writer& query) {
    query.text("tableid", table.address.Str()).text("friend", friendId).number("bootvalue", table.stake);
    query.number("money", accounts_.of(request.player).money).number("maxplayers", 2).number("index", 1);
  });
}

Result Tables::activeTable(const Request& request) {
  Table* table = tableOf(request.player);
  if (table && table->seatFor(request.player).hasLeft) table = nullptr;
  // A finished match whose result may not have been seen goes before a table that still stands, so
  // that comeBack can show it.
  if (Table* kept = keptFor(request.player); kept && !kept->seatFor(request.player).told) table = kept;
  return answerTo(request, [&](Writer& query) {
    if (table) query.text("table", table->address.Str());
  });
}

Result Tables::comeBack(const Request& request) {
  if (Reader(&request.query).text("choice") != "yes") return leave(request);
  if (keptAt(request)) {
    service_.later(0ms, [this, player = request.player] { showKept(player); });
    return answerTo(request);
  }
  Table& table = at(request);
  // The seat takes the address of the present login, since pushes go to the address that is stored
  // there.
  table.seatFor(request.player).player = request.player;
  showAsItIs(table, request.player);
  return answerTo(request);
}

// While a shot is judged there is only the board of before. It would come behind the shot, and seem newer.
void Tables::showAsItIs(Table& table, const Jid& player) {
  later(table, 0ms, [this, player](Table& same) {
    if (same.judging) return showAsItIs(same, player);
    // The table has to go out first, as sendTable clears isBehind, and while that is set
    // sendWinner sends nothing.
    sendTable(same, player);
    if (same.state == "results") sendWinner(same, player);
  });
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
  if (table.invited.size() == kMostInvited || has(table.invited, friendJid) || !isPlayerAddress(friendJid))
    return;
  table.invited.push_back(friendJid);
  const Jid host = table.seats.front().player;
  // A guest who has been asked too often hears nothing, yet the host gets the same no as from a
  // real refusal. spared holds such guests until then, so that close doesn't withdraw an
  // invitation that wasn't sent.
  if (!patience_.bears(host, friendJid)) {
    table.spared.push_back(friendJid);
    return later(table, 0ms, [this, friendJid](Table& same) { turnDown(same, friendJid); });
  }
  inviting(friendJid);
  push(table, friendJid, "carrom:iq:invitation", [&](Writer& query) {
    query.text("sender", host.BareJid().Str()).text("tabletype", accounts_.of(host).name);
    query.number("ticketcost", table.stake).flag("isfreestyle", !table.rules->byColour);
    query.text("gametype", table.rules->word);
  });
}

// The host hears a no, and nothing more of a table that closes because nobody else is asked.
void Tables::turnDown(Table& table, const Jid& guest) {
  const auto isGuest = [&](const Jid& one) { return one.BareEquals(guest); };
  std::erase_if(table.spared, isGuest);
  // Who has sat down or was turned down meanwhile is no longer on the list, and the host hears no
  // second no.
  if (std::erase_if(table.invited, isGuest) == 0) return;
  const Jid host = table.seats.front().player;
  const auto known = accounts_.find(guest);
  push(table, host, "carrom:iq:broadcast:cancelinvite",
       [&](Writer& query) { query.text("msg", (known ? known->name : guest.Node()) + " can't play now."); });
  if (table.isPrivate && table.waits() && table.invited.empty()) close(table, host);
}

Result Tables::invite(const Request& request) {
  Table& table = at(request);
  checkPace(request.player);
  for (const auto& friendId : Reader(&request.query).texts("friend")) ask(table, Jid(friendId));
  return answerTo(request);
}

Result Tables::invitations(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    for (const auto& [address, table] : tables_) {
      if (!has(table.invited, request.player)) continue;
      const Jid host = table.seats.front().player;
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

// Who can't pay for the new table keeps the seat at the old one, and the host hears a no. It is the same for who
// has just met a friend: where players challenge each other and accept at once, the first yes seats two.
Result Tables::replyInvitation(const Request& request) {
  const bool accepts = Reader(&request.query).has("accept");
  Table* table = find(request.to);
  const Table* before = tableOf(request.player);
  const bool hasMet = before && before->seats.size() == 2 &&
                      (before->state == "wait_for_players" || before->state == "show_info");
  if (!table || !has(table->invited, request.player) || table->seats.size() != 1) {
    if (accepts && !hasMet) throw Refusal("This table is no longer open.");
    return answerTo(request);
  }
  // Leaving a running match costs its stake. With 1200 chips, 500 of them at stake, 700 remain,
  // which isn't enough for a new table at 1000.
  const std::int64_t forfeit = before && before->plays() ? before->stake : 0;
  const bool canPay = accounts_.of(request.player).money - forfeit >= table->stake;
  const bool stays = accepts && hasMet && before->isPrivate;
  if (accepts && canPay && !stays) {
    sit(*table, request.player);
    return answerTo(request);
  }
  later(*table, 0ms, [this, guest = request.player](Table& same) { turnDown(same, guest); });
  if (accepts && !stays) throw Refusal("buy_chips");
  // Patience counts a real no, but neither a lack of chips nor a guest who stays with a friend.
  if (!accepts) patience_.refused(table->seats.front().player, request.player);
  return answerTo(request);
}

// --- The match

void Tables::start(Table& table) {
  // A rematch comes here with the same table, so what the last match has left is reset first.
  table.score = {.rules = table.rules};
  table.moves = 0;
  table.board.clear();
  table.returned.clear();
  table.places.clear();
  table.queenSeat = 0;
  table.state = "show_info";
  for (Seat& seat : table.seats) {
    // If ready stayed set, playAgain would take the first yes after the next match for a repeated
    // one, and no rematch would start.
    seat.ready = false;
    seat.missed = 0;
    seat.told.reset();
    sendTable(table, seat.player);
  }
  // A delayed call remembers the clock number of its time. A start, a turn, a shot and a finish
  // each raise the clock, so an older call finds another number and does nothing.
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
  const int turn = ++table.clock;
  table.state = "waiting_player_turn";  // who comes back from now on finds the board as it is
  table.deadline = service_.clock.steady() + times_.turn;
  const auto& player = table.seat(table.score.turn).player;
  pushToAll(table, "carrom:iq:broadcast:turn", [&](Writer& query) {
    query.text("player", player.Str())
        .number("timeout", times_.turn.count())
        .number("movecount", table.moves);
  });
  // Two calls watch the turn: an early one for a player who has lost the connection, and a later
  // one that ends the turn for a player who is there but doesn't shoot.
  later(table, times_.absent, [this, turn](Table& same) { missWhileAbsent(same, turn); });
  later(table, times_.turn + times_.grace, [this, turn](Table& same) {
    if (same.clock == turn && same.plays()) missTurn(same);
  });
}

// Who has lost the connection just now may be back in a moment.
void Tables::missWhileAbsent(Table& table, int turn) {
  if (table.clock != turn || !table.plays()) return;
  const Seat &late = table.seat(table.score.turn), &other = table.seat(3 - table.score.turn);
  // The early way is meant for one player who is away while the other waits. If the player is
  // back, or both are away, the later call of nextTurn decides.
  if (service_.isHere(late.player) || !service_.isHere(other.player)) return;
  // With a grace of 10 s and a connection that ended 4 s ago, 6 s are left, and the check is
  // repeated after them. Rounding up keeps it from coming a fraction too early.
  const auto left =
      std::chrono::ceil<std::chrono::milliseconds>(late.gone + times_.grace - service_.clock.steady());
  if (left <= 0ms) return missTurn(table);
  later(table, left, [this, turn](Table& same) { missWhileAbsent(same, turn); });
}

void Tables::missTurn(Table& table) {
  const int late = table.score.turn;
  // The turn passes on before the count is tested, so that score.turn names the other player in
  // the lines below.
  table.score.turn = 3 - late;
  // A shot sets missed back to 0, so a match is lost by three missed turns without a shot in
  // between.
  if (++table.seat(late).missed < kMostMissedTurns) return nextTurn(table);
  if (!service_.isHere(table.seat(table.score.turn).player)) return close(table);  // nobody has won
  finish(table, table.score.turn);
}

Result Tables::shot(const Request& request) {
  Table& table = at(request);
  const int shooter = table.seatOf(request.player);
  // judging bars a second shot between the report and its verdict, while score.turn still names
  // the shooter.
  if (!table.plays() || shooter != table.score.turn || table.judging) throw Refusal("It is not your turn.");
  // Such a player has come back and hasn't been sent the table since. The opponent may have shot
  // in the missed turn, and a shot from the older board would overwrite that one.
  const bool hasOlderBoard = table.seat(shooter).isBehind && table.seat(shooter).missed > 0;
  if (hasOlderBoard) throw Refusal("You have missed a turn.");
  // The report is read before the table is changed, so a BadField leaves the turn as it was.
  const Shot shot{Reader(&request.query)};
  const auto tell = [&](Writer& query) { shot.write(query); };
  table.seat(shooter).missed = 0;
  table.judging = true;
  pushToOthers(table, request.player, "carrom:iq:broadcast:sendshot", tell);
  // The new clock number silences the calls that watch this turn. If a player leaves before the
  // verdict, finish raises it again, and the shot isn't judged.
  later(table, 0ms, [this, shot, turn = ++table.clock](Table& same) {
    same.judging = false;
    if (same.clock == turn) judge(same, shot);
  });
  return answerTo(request, tell);
}

void Tables::judge(Table& table, const Shot& shot) {
  // Taken before judgeShot, which may pass the turn on; nextTurn just uses the turn that it finds.
  const int shooter = table.score.turn;
  const Verdict verdict = judgeShot(table.score, shot.potted, shot.isFoul);
  // An empty board means that the pieces lie as before, so the last one is kept for whoever comes
  // back.
  if (!shot.board.empty()) table.board = shot.board;
  table.returned = verdict.returned;
  table.places = shot.places;
  sendScore(table, shooter, verdict);
  // queenSeat stays set until the next start, so the news of the covered queen goes out once a
  // match.
  if (table.score.queenCovered && table.queenSeat == 0) {
    table.queenSeat = shooter;
    pushToAll(table, "carrom:iq:broadcast:queenstate", [&](Writer& query) {
      query.text("playerid", table.seat(shooter).player.Str());
      query.text("queenstate", "queen_success").number("cover", 1);
    });
  }
  table.score.winner != 0 ? finish(table, table.score.winner) : nextTurn(table);
}

// --- The result

void Tables::finish(Table& table, int winner) {
  // After a verdict the winner already stands in the score. After missed turns or a player's
  // leaving it is still 0, which marks the forfeit, and the exchange fills it in.
  const bool isForfeit = std::exchange(table.score.winner, winner) == 0;
  ++table.clock;
  table.state = "settling";
  // The result is copied out of the table, so that each retry of settle commits the same one.
  table.unsettled = {table.address,   {table.seat(1).player, table.seat(2).player},
                     table.score,     table.stake,
                     table.moves,     table.queenSeat,
                     table.isPrivate, isForfeit};
  settle(table, true);
}

bool Tables::commit(const MatchResult& result, bool tellsFailure) try {
  // Both accounts and the call of matchEnded share one transaction, so an exception in one part
  // ends the whole. At a stake of 500 the winner's 500 and the loser's -500 are kept together or
  // not at all.
  database_.transaction([&] {
    for (const int seat : {1, 2})
      accounts_.change(result.players[seat - 1], [&](Account& account) {
        const bool won = seat == result.score.winner;
        account.money += won ? result.stake : -result.stake;
        account.xp += won ? kWinnersXp : kLosersXp;
        account.winStreak = won ? account.winStreak + 1 : 0;
        ++(won ? account.wins : account.losses);
        account.potted += static_cast<int>(result.score.seats.at(seat - 1)._PottedGoti.size());
      });
    matchEnded(result);
  });
  return true;
} catch (const std::exception& failure) {
  if (tellsFailure) log("The result of " + result.table.Str() + " can't be kept now: " + failure.what());
  return false;
}

// Until the commit succeeds the table stands still, and holds both stakes. It may close behind it.
void Tables::settle(Table& table, bool tellsFailure) {
  // The retries pass false, so a failure that lasts is logged once and not every times_.retry.
  if (!commit(*table.unsettled, tellsFailure))
    return later(table, times_.retry, [this](Table& same) {
      // The service may have settled the table at its stop before this call comes.
      if (same.unsettled) settle(same, false);
    });
  table.unsettled.reset();
  table.state = "results";
  for (const Seat& seat : table.seats) {
    paid(seat.player);
    sendWinner(table, seat.player);
  }
  // Who left during the match has kept the seat until now, because the stake had to be settled
  // first. close may destroy the table here, so finish and its callers don't touch it afterwards.
  const auto leaver = std::ranges::find(table.seats, true, &Seat::hasLeft);
  leaver == table.seats.end() ? waitForWhoIsAway(table) : close(table, leaver->player);
}

void Tables::waitForWhoIsAway(Table& table) {
  for (const Seat& seat : table.seats)
    if (!service_.isHere(seat.player))
      later(table, times_.away, [this, player = seat.player, turn = table.clock](Table& same) {
        // Once a rematch has begun the clock differs, and the watch over the turns looks after an
        // absent player.
        if (same.clock == turn && !service_.isHere(player)) close(same, player);
      });
}

// What was sent just before a connection ended may never have been shown.
bool Tables::mayHaveMissed(const Seat& seat) const {
  return !seat.told || service_.clock.steady() - *seat.told < times_.away;
}

void Tables::doubtTelling(const Jid& player) {
  // With told cleared, activeTable offers a kept result again, and close makes a copy of a table
  // that ends with one.
  for (Table* table : {tableOf(player), keptFor(player)})
    if (table && mayHaveMissed(table->seatFor(player))) table->seatFor(player).told.reset();
}

// The copy lets go of the opponent, so that its process isn't held for as long as the result is
// kept. The delayed call compares addresses, because the player may have got the result of another
// table since.
void Tables::keep(const Table& table, const Jid& player) {
  (kept_[keyOf(player)] = table).opponent.reset();
  service_.later(times_.result, [this, player, address = table.address] {
    if (const Table* same = keptFor(player); same && same->address == address) kept_.erase(keyOf(player));
  });
}

Tables::Table* Tables::keptFor(const Jid& player) {
  const auto kept = kept_.find(keyOf(player));
  return kept == kept_.end() ? nullptr : &kept->second;
}

bool Tables::keptAt(const Request& request) {
  const Table* kept = keptFor(request.player);
  return kept && kept->address.BareEquals(request.to);
}

void Tables::showKept(const Jid& player) {
  Table* table = keptFor(player);
  if (!table) return;
  // The copy plays the end of the match once more: the board, the winner, and then the news that
  // the opponent is gone.
  sendTable(*table, player);
  sendWinner(*table, player);
  sendClosing(*table, player, table->seat(3 - table->seatOf(player)).player);
}

// --- The rematch

Result Tables::playAgain(const Request& request) {
  Table& table = at(request);
  if (table.state != "results" || table.seats.size() != 2) throw Refusal("Your opponent has left.");
  try {
    checkChips(request.player, table.stake);
  } catch (const Refusal&) {  // it sends the player back to the main screen
    // Put off, so that the refusal is thrown first and the table closes after it.
    later(table, 0ms, [this, player = request.player](Table& same) { remove(same, player); });
    throw;
  }
  // A second yes of the same player changes nothing, so the start below is asked for once.
  if (std::exchange(table.seatFor(request.player).ready, true)) return answerTo(request);
  if (std::all_of(table.seats.begin(), table.seats.end(), [](const Seat& seat) { return seat.ready; }))
    later(table, 0ms, [this](Table& same) { start(same); });
  else
    pushToOthers(table, request.player, "carrom:iq:broadcast:playagain",
                 [&](Writer& query) { query.text("playerid", request.player.Str()); });
  return answerTo(request);
}

Result Tables::pleaseWait(const Request& request) {
  checkPace(request.player);
  pushToOthers(at(request), request.player, "carrom:iq:broadcast:pleasewait", [&](Writer& query) {
    query.text("playerid", request.player.Str());
    query.text("msg", "Please wait, your opponent is buying chips.");
  });
  return answerTo(request);
}

// --- Leaving

Result Tables::leave(const Request& request) {
  // A kept table has no seat to give up. Forgetting the copy is enough, and the delayed call of
  // keep then finds nothing to erase.
  if (keptAt(request))
    kept_.erase(keyOf(request.player));
  else
    remove(at(request), request.player);
  return answerTo(request);
}

Result Tables::standUp(const Request& request) {
  Table& table = at(request);
  // With next the player stays seated for now, and makeReady removes them when they sit down at
  // another table.
  if (!Reader(&request.query).has("next")) remove(table, request.player);
  return answerTo(request);
}

Result Tables::seat(const Request& request) {
  const int given = at(request).seatOf(request.player);  // there are no others to choose
  return answerTo(request, [&](Writer& query) { query.number("index", given); });
}

// Who leaves a running match loses it. Nobody plays alone, so the table closes for the other one too.
void Tables::remove(Table& table, const Jid& player) {
  const int seat = table.seatOf(player);
  // Set before finish, which may settle at once and then looks for the seat that has left.
  table.seat(seat).hasLeft = true;
  if (table.plays()) return finish(table, 3 - seat);
  // An unsettled table has to stand until commit succeeds. settle closes it then, because hasLeft
  // is set.
  if (!table.unsettled) close(table, player);
}

void Tables::close(Table& table, const Jid& leaver) {
  for (const Jid& asked : table.invited)
    if (!has(table.spared, asked))
      push(table, asked, "carrom:iq:invitation", [](Writer& query) { query.empty("destroy"); });
  for (const Seat& seat : table.seats) {
    if (!seat.player.BareEquals(leaver)) sendClosing(table, seat.player, leaver);
    // A copy is kept for a player who may not have seen the result, unless they have left by their
    // own choice.
    if (table.state == "results" && !seat.hasLeft && mayHaveMissed(seat)) keep(table, seat.player);
    seated_.erase(keyOf(seat.player));
  }
  // extract takes the table out of tables_ without destroying it. Its seats can still be read
  // while stoodUp runs, and find no longer gives the table.
  const auto closed = tables_.extract(table.address.Str());
  for (const Seat& seat : closed.mapped().seats) stoodUp(seat.player);
}

Result Tables::chatAction(const Request& request) {
  Table& table = at(request);
  const Reader query(&request.query);
  const Jid player(query.text("playerid"));
  const int seat = table.seatOf(player);
  if (seat == 0) throw Refusal("This player doesn't sit here.");
  if (player.BareEquals(request.player)) throw Refusal("Only your opponent can do that.");
  checkPace(request.player);
  const bool blocks = query.has("block");
  // The mark is on the seat of the blocked player, because carries looks there when that player
  // sends a message.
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

void Tables::pushToAll(const Table& table, std::string_view ns, const Fill& fill) {
  for (const Seat& seat : table.seats)
    if (table.follows(seat)) push(table, seat.player, ns, fill);
}

void Tables::pushToOthers(const Table& table, const Jid& player, std::string_view ns, const Fill& fill) {
  for (const Seat& seat : table.seats)
    if (!seat.player.BareEquals(player) && table.follows(seat)) push(table, seat.player, ns, fill);
}

void Tables::sendClosing(const Table& table, const Jid& player, const Jid& leaver) {
  constexpr std::string_view kUpdate = "carrom:iq:tableupdate";
  // Without a leaver, as when neither player is there to win, the first message is left out and
  // just the closing is told.
  if (!leaver.IsEmpty())
    push(table, player, kUpdate, [&](Writer& query) { query.text("leave", leaver.Str()); });
  push(table, player, kUpdate,
       [](Writer& query) { query.text("kill", "Your opponent has left the table."); });
}

void Tables::sendTable(Table& table, const Jid& player) {
  table.seatFor(player).isBehind = false;
  push(table, player, "carrom:iq:tableinfo", [&](Writer& query) {
    const auto left = std::chrono::ceil<std::chrono::milliseconds>(table.deadline - service_.clock.steady());
    const bool turnRuns = table.plays() && table.moves > 0, isOver = table.score.winner != 0;
    // A running turn is shown with at least 1 s, even where its time is up and the grace runs.
    // Without one the full time of a turn is given.
    query.number("timeout", (turnRuns ? std::max<std::chrono::milliseconds>(left, 1s) : times_.turn).count())
        .number("movcount", table.moves + isOver);  // at move 1 a game would deal out the colours anew
    // Told of "results", a game shows the last winner that it knows: it gets the board, and the winner behind
    // it.
    query.text("tablestate", isOver ? "waiting_player_turn" : table.state);
    query.number("carrommenraylenght", kAimLine);
    if (table.plays()) query.text("currentplayer", table.seat(table.score.turn).player.Str());
    query.text("game_type", table.rules->word).textIfAny("state", table.board);
    table.writeReturned(query);
    for (std::size_t i = 0; i < table.seats.size(); ++i) {
      const Seat& seat = table.seats[i];
      const Account own = accounts_.of(seat.player);
      // Players see their own account as it is. Only for the other seat may the fixed figures of a
      // computer player take its place.
      const Account account = seat.player.BareEquals(player) ? own : asOthersSee(own);
      Writer known = query.child("player");
      known.text("name", account.name).number("gamewon", account.wins).number("gameloss", account.losses);
      known.number("queenpot", account.potted);  // as on the player's own card
      known.number("winstreak", account.winStreak).text("color", i == 0 ? "white" : "black");
      if (seat.blocked) known.text("chatblock", "Opponent has blocked your chat.");
      known.number("level", account.level()).number("money", account.money).number("gems", account.gems);
      known.text("playerid", seat.player.Str()).number("bet", table.stake).number("xp", account.xp);
      known.number("xppercent", account.levelPercent()).number("angle", i == 0 ? 0 : 180);
      for (const int piece : table.score.seats.at(i)._PottedGoti) known.number("carromman", piece);
      // The covered queen is listed with the pieces of the seat that got her. queenSeat counts
      // from 1 and i from 0.
      if (table.queenSeat == static_cast<int>(i) + 1) known.number("carromman", kQueen);
    }
  });
}

void Tables::sendWinner(Table& table, const Jid& player) {
  // Nothing is sent to a player who is away or hasn't got the board yet. told isn't set then
  // either, so the result still counts as unseen.
  if (!service_.isHere(player) || table.seatFor(player).isBehind) return;
  table.seatFor(player).told = service_.clock.steady();
  const Account account = accounts_.of(player);
  push(table, player, "game:iq:broadcast:winner", [&](Writer& query) {
    query.text("win_jid", table.seat(table.score.winner).player.BareJid().Str());
    query.number("xp", account.xp).number("moneyleft", account.money);
    query.number("level", account.level()).number("percentage", account.levelPercent());
  });
}

// Who has to cover the queen is told so, in a match of two colours by the game's own words for "%d".
void Tables::sendScore(const Table& table, int shooter, const Verdict& verdict) {
  const Jid& player = table.seat(shooter).player;
  const std::string name = shorten(accounts_.of(player).name, kLongestNameInText, "...");
  const std::string reminder = table.rules->byColour ? "%d" : kCoverQueen;
  const std::string own = table.score.seat(shooter).IsExpectingCover ? reminder : verdict.foulText;
  for (const Seat& seat : table.seats)
    if (table.follows(seat))
      push(table, seat.player, "carrom:iq:broadcast:score", [&](Writer& query) {
        query.text("foultext", seat.player.BareEquals(player) ? own : fill(verdict.foulToldToOther, {name}));
        for (std::size_t i = 0; i < table.seats.size(); ++i) {
          const SeatScore& score = table.score.seats.at(i);
          Writer known = query.child("player");
          known.text("playerid", table.seats[i].player.Str()).number("score", score.myScore);
          for (const int piece : score._PottedGoti) known.number("pottedcarrommen", piece);
        }
        table.writeReturned(query);
      });
}

void Tables::later(const Table& table, std::chrono::milliseconds delay, std::function<void(Table&)> call) {
  // The address is captured and not the reference, because the table may close before the delay is
  // over; the call is then dropped. Tables are numbered upwards, so a new one isn't mistaken for
  // it.
  service_.later(delay, [this, address = table.address, call = std::move(call)] {
    if (Table* same = find(address)) call(*same);
  });
}

}  // namespace carrom::server
