/*
 * Answers the game's questions about tourneys and carries each play through the tables. An entry
 * writes a row in `plays` and a note in `unheardPlays`; a shot, a leave or the result removes the
 * note, and while it is there the entry can be undone. A result fills in the play and, if better,
 * the player's row in `bestPlays`, from which ranks are counted together with computer scores
 * worked out on the spot. Payment copies the final ranks into `placings`, the source of past plays
 * and the wallet.
 */
#include "server/economy/Tourneys.h"

#include <algorithm>

#include "records/TourneyErrors.h"
#include "server/economy/Calendar.h"
#include "server/economy/InviteCodes.h"
#include "server/economy/PhoneNumbers.h"
#include "server/economy/Portraits.h"
#include "server/economy/Tokens.h"
#include "server/economy/Wheel.h"
#include "server/play/ComputerPlayers.h"

namespace carrom::server {
namespace {

// An event has a row from its first entry on. A play has no score until its result is there; `finish` counts
// the results of an event in the order of their coming, and is 0 where the entry was given back instead.
constexpr const char* kTables = R"(
  CREATE TABLE events (number INTEGER PRIMARY KEY, paid INTEGER DEFAULT 0);
  CREATE INDEX unpaidEvents ON events (number) WHERE NOT paid;
  CREATE TABLE plays (id INTEGER PRIMARY KEY, event INTEGER, player TEXT, score INTEGER, finish INTEGER);
  CREATE INDEX playsByEvent ON plays (event, player);
  CREATE TABLE placings (
    player TEXT, event INTEGER, rank INTEGER, players INTEGER, prize INTEGER, PRIMARY KEY (player, event));
)";
// The last entry of a player, until a shot, its result or its leave has come.
constexpr const char* kUnheard =
    "CREATE TABLE unheardPlays (player TEXT PRIMARY KEY, play INTEGER, eventId TEXT, loginSince INTEGER)";
// The best play of each player in an event, so that no list has to go through all plays.
constexpr const char* kBestPlays = R"(
  ALTER TABLE events ADD results INTEGER DEFAULT 0;
  CREATE TABLE bestPlays (
    event INTEGER, player TEXT, rating INTEGER, finish INTEGER, PRIMARY KEY (event, player)) WITHOUT ROWID;
  CREATE INDEX bestPlaysByRating ON bestPlays (event, rating, finish);
  INSERT INTO bestPlays
    SELECT event, player, rating, finish FROM (
      SELECT *, row_number() OVER (PARTITION BY event, player ORDER BY rating, finish) AS place FROM (
        SELECT *, iif(event % 4 IN (1, 2), score, -score) AS rating FROM plays WHERE score IS NOT NULL))
    WHERE place = 1;
  UPDATE events SET results = (SELECT count(score) FROM plays WHERE event = number);
)";
static_assert(std::string_view(kNotKept).ends_with(kTryAgainLater), "the game sends a result again after it");
constexpr int kLongestList = 100;
constexpr const char* kBanner =
    "All prizes are play money. Your rivals are the computer's players and whoever else is here.";

TourneyEvent eventIn(const Request& request, std::string_view field) {
  const auto event = TourneyEvent::withId(Reader(&request.query).text(field));
  if (!event) throw Refusal("There is no such event.");
  return *event;
}

std::string layoutText(const TourneyEvent& event) {
  std::vector<std::string> pieces;
  for (const auto& [colour, x, z] : event.layout())
    pieces.push_back(join({colour, writeDecimal(x), writeDecimal(z)}, "^"));
  return join(pieces, "|");
}

std::string scoreOf(const TourneyEvent& event, std::int64_t rating) {
  // Applying `rating` twice gives the score again, as the sign is turned twice or not at all: 510
  // points are kept as 51000, ranked as -51000 and shown as "510".
  return event.writeScore(event.rating(rating));
}

// A free event gives 1^1^100|2^2^50|3^3^20|4^5^10|6^10^2.
std::string prizeText(const TourneyEvent& event) {
  std::vector<std::string> bands;
  for (const auto& [first, last, prize] : event.prizes())
    bands.push_back(join({std::to_string(first), std::to_string(last), std::to_string(prize)}, "^"));
  return join(bands, "|");
}

}  // namespace

Tourneys::Tourneys(Services& all) : Subject(all) {
  // The order matters: kBestPlays alters `events` and fills its table from `plays`, both made by
  // kTables.
  database.migrate("tourneys", {kTables, kUnheard, kBestPlays});
  // A login marks an entry that is still unheard, and only then does `overview` give it back.
  // Without the mark, a look at the events could undo a play that is just beginning.
  services.loggedIn.add([this](const Jid& player) {
    database.run("UPDATE unheardPlays SET loginSince = 1 WHERE player = ?", keyOf(player));
  });
  services.writingSetUp.add([](const Jid&, Writer& query) {
    query.flag("tourneyactive", true).text("tourneymsg", "Events are live now");
  });
  answer("carrom:iq:cashtourney", &Tourneys::overview);
  answer("carrom:iq:moneytransaction", &Tourneys::wallet);
  answer("carrom:iq:eventleaderboard", &Tourneys::leaderboard);
  answer("carrom:iq:starttourney", &Tourneys::enter);
  answer("carrom:iq:cashshot", &Tourneys::shots);
  answer("carrom:iq:ctwinner", &Tourneys::result);
  answer("carrom:iq:leaveTourney", &Tourneys::leave);
  // The refusal of a late result undoes all that its answer has done, so the tokens go back before.
  auto& result = services.service.answers["carrom:iq:ctwinner"];
  // `usual` holds a copy of the handler that `answer` has just entered, so this must stay behind
  // that call.
  result = [this, usual = result](const Request& request) {
    database.transaction([&] { giveBackLateEntry(request); });
    return usual(request);
  };
}

// --- Ranks and prizes

// They have played as the event began.
std::vector<Tourneys::Standing> Tourneys::computersIn(const TourneyEvent& event) {
  std::vector<Standing> rows;
  if (clock.seconds() < event.start()) return rows;
  // The size of `rows` serves as the computer's index, so the order of the accounts decides who
  // gets which score. Scores aren't stored, and another order would shift them between the
  // leaderboard and the payment.
  for (const Account& computer : computerAccounts())
    rows.push_back({computer.address, computer.name, event.rating(event.scoreOfComputer(rows.size())), true});
  return rows;
}

// Of equals the earlier is the better.
std::vector<Tourneys::Standing> Tourneys::ranking(const TourneyEvent& event, int first, int last) {
  // At most all eight computers can stand before `first`, so at least this many persons do. For
  // rank 150 alone that is 150 - 1 - 8 = 141, and the query reads 9 persons instead of 150.
  const int skipped = std::max(first - 1 - static_cast<int>(kComputerPlayers), 0);  // persons, all before it
  std::vector<Standing> rows = computersIn(event);
  for (const Row& play :
       database.rows("SELECT player, name, rating FROM bestPlays JOIN accounts ON address = player "
                     "WHERE event = ? ORDER BY rating, finish LIMIT ? OFFSET ?",
                     event.number, last - skipped, skipped))
    rows.push_back({Jid(play.text(0)), play.text(1), play.number(2), false});
  // Computers were put in first, so the stable sort leaves them ahead of persons with the same
  // rating. `rankOf` counts them with <= to agree with this.
  std::ranges::stable_sort(rows, {}, &Standing::rating);
  // A computer that is ahead of skipped persons gets too high a number here, but at most `skipped`
  // + 8, which is still before `first`, so it is erased next. The rows that stay have their true
  // ranks.
  for (int rank = skipped; Standing & row : rows) row.rank = ++rank;
  std::erase_if(rows, [=](const Standing& row) { return row.rank < first || row.rank > last; });
  return rows;
}

int Tourneys::rankOf(const Jid& player, const TourneyEvent& event) {
  const auto own = database.row("SELECT rating, finish FROM bestPlays WHERE event = ? AND player = ?",
                                event.number, keyOf(player));
  if (!own) return 0;
  // The pair compares the rating first and then the finish, so of two persons with 47.61 seconds
  // the one whose result came first is better.
  const auto better =
      database.number("SELECT count(*) FROM bestPlays WHERE event = ? AND (rating, finish) < (?, ?)",
                      event.number, own->number(0), own->number(1)) +
      std::ranges::count_if(computersIn(event),
                            [&](const Standing& computer) { return computer.rating <= own->number(0); });
  return static_cast<int>(better) + 1;
}

int Tourneys::countIn(const TourneyEvent& event) {
  return static_cast<int>(database.number("SELECT count(*) FROM bestPlays WHERE event = ?", event.number) +
                          std::ssize(computersIn(event)));
}

// Plays that were left or given back late still count, as their rows stay. One given back as
// unheard is deleted and frees its chance.
int Tourneys::playsOf(const Jid& player, const TourneyEvent& event) {
  return static_cast<int>(database.number("SELECT count(*) FROM plays WHERE event = ? AND player = ?",
                                          event.number, keyOf(player)));
}

// Callers read the columns by position. The score is null until a result is accepted, the finish
// until then or until the tokens of a late play went back.
std::optional<Row> Tourneys::lastPlayOf(const Jid& player, const TourneyEvent& event) {
  return database.row(
      "SELECT id, score, finish FROM plays WHERE event = ? AND player = ? ORDER BY id DESC LIMIT 1",
      event.number, keyOf(player));
}

// Its prizes are paid, or due. It stays so when the clock is set back.
bool Tourneys::isOver(const TourneyEvent& event) {
  return clock.seconds() >= event.payday() ||
         database.number("SELECT paid FROM events WHERE number = ?", event.number) != 0;
}

void Tourneys::payEndedEvents() {
  // Paydays rise with the number, so the first event that isn't due ends the search. Event 10
  // starts at 2250, ends at 3150 and is paid from 3330 on.
  for (const Row& unpaid : database.rows("SELECT number FROM events WHERE NOT paid ORDER BY number")) {
    const TourneyEvent event{unpaid.number(0)};
    if (clock.seconds() < event.payday()) break;
    const int count = countIn(event);
    // Computers take up ranks and their prizes, but only persons get a placing. They get it even
    // without a prize, since their past plays are read from there.
    for (const Standing& row : ranking(event, 1, count))
      if (!row.isComputer)
        database.run("INSERT INTO placings VALUES (?, ?, ?, ?, ?)", keyOf(row.player), event.number, row.rank,
                     count, event.prizeOf(row.rank));
    // Belongs together with the placings: an event still marked unpaid would be ranked again, and
    // the key of `placings` refuses a second row for the same player and event.
    database.run("UPDATE events SET paid = 1 WHERE number = ?", event.number);
  }
}

// --- What the screens show

void Tourneys::writeEvent(const Jid& player, const TourneyEvent& event, Writer row) {
  // The subtraction is done in whole milliseconds, because a float can't hold seconds since 1970
  // exactly. Times that have passed come out negative.
  const auto fromNow = [&](std::int64_t time) {
    return static_cast<float>(time * 1000 - clock.now()) / 1000;
  };
  const bool isFree = event.tokenCost() == 0;
  const int played = playsOf(player, event);
  row.text("id", event.id()).text("mode", event.mode()).number("tokencost", event.tokenCost());
  row.decimal("stime", fromNow(event.start())).decimal("etime", fromNow(event.end()));
  row.number("tprize", event.prizePool()).text("prize", prizeText(event));
  row.text("data", layoutText(event)).number("ptime", event.playSeconds());
  row.number("fc", isFree ? event.kFreeChances : 0).number("tc", isFree ? event.kChances : 0);
  row.number("pc", played).number("cuser", countIn(event));
  if (played > 0) row.empty("part");
}

void Tourneys::writePastPlays(const Jid& player, Writer list) {
  for (const Row& row : database.rows("SELECT event, rank, players, prize FROM placings WHERE player = ? "
                                      "ORDER BY event DESC LIMIT ?",
                                      keyOf(player), kLongestList)) {
    // Rank, field size and prize are read as they were at payment; mode, pool and times are worked
    // out anew from the number.
    const TourneyEvent event{row.number(0)};
    Writer play = list.child("journey");
    play.text("jid", event.id()).text("mode", event.mode()).number("tcash", event.prizePool());
    play.number("mrank", row.number(1)).number("mcash", row.number(3));
    play.number("tplayer", row.number(2)).number("puser", row.number(2));
    play.text("mdate", dateTimeOf(event.start()))
        .text("mtime", timeOf(event.start()) + " - " + timeOf(event.end()));
  }
}

void Tourneys::writeWallet(const Jid& player, Writer list) {
  for (const Row& row : database.rows("SELECT event, rank, players, prize FROM placings "
                                      "WHERE player = ? AND prize > 0 ORDER BY event DESC LIMIT ?",
                                      keyOf(player), kLongestList)) {
    const TourneyEvent event{row.number(0)};
    Writer prize = list.child("transaction");
    // Dated by the payday, though the placing may have been written much later, when somebody
    // asked.
    prize.number("money", row.number(3)).text("datetime", dateTimeOf(event.payday()));
    prize.text("mode", event.mode()).text("status", "Credited");
    prize.text("statusmessage",
               fill("Rank {0} of {1} in {2}. This is play money.",
                    {std::to_string(row.number(1)), std::to_string(row.number(2)), event.title()}));
  }
}

Result Tourneys::overview(const Request& request) {
  const Jid& player = request.player;
  // Both steps come before anything is read, so that the tokens, the plays counted and the
  // winnings written below already include them.
  giveBackUnheardEntry(player, true);
  payEndedEvents();
  const auto winnings = database.number("SELECT sum(prize) FROM placings WHERE player = ?", keyOf(player));
  return answerTo(request, [&](Writer& query) {
    query.text("message", kBanner).number("cash", winnings).number("cashbalance", winnings);
    query.number("token", services.subject<Tokens>().of(player));
    services.subject<InviteCodes>().write(player, query);
    services.subject<PhoneNumbers>().write(player, query);
    services.subject<Wheel>().write(player, query);
    Writer events = query.child("tourneys");
    for (const TourneyEvent& event : TourneyEvent::offeredAt(clock.seconds()))
      writeEvent(player, event, events.child("tourney"));
    writePastPlays(player, query.child("journeys"));
    writeWallet(player, query.child("transactions"));
  });
}

Result Tourneys::wallet(const Request& request) {
  payEndedEvents();
  return answerTo(request, [&](Writer& query) { writeWallet(request.player, query.child("transactions")); });
}

Result Tourneys::leaderboard(const Request& request) {
  const TourneyEvent event = eventIn(request, "eventid");
  const int own = rankOf(request.player, event);
  std::vector<Standing> shown = ranking(event, 1, kLongestList);
  // A player ranked 150 gets ranks 1 to 100 and then the own row. Up to rank 100 that row is in
  // the list already.
  if (own > kLongestList) std::ranges::move(ranking(event, own, own), std::back_inserter(shown));
  return answerTo(request, [&](Writer& query) {
    query.text("eventid", event.id()).text("mode", event.mode());
    if (own > 0) query.number("myrank", own);
    for (const Standing& row : shown) {
      Writer leader = query.child("leader");
      leader.number("rank", row.rank).text("user", row.player.Str()).text("name", row.name);
      leader.number("money", event.prizeOf(row.rank)).text("score", scoreOf(event, row.rating));
      leader.text("imageurl", services.subject<Portraits>().urlOf(row.player));
    }
  });
}

// --- One play

void Tourneys::hearOfPlay(const Jid& player, const std::string& eventId) {
  // The event must match too, so a late message about an earlier event leaves the note of the
  // newest entry alone.
  database.run("DELETE FROM unheardPlays WHERE player = ? AND eventId = ?", keyOf(player), eventId);
}

void Tourneys::giveBackUnheardEntry(const Jid& player, bool onlyAfterLogin) {
  // The flag is compared as a number: false is 0 and takes any note, true is 1 and takes only one
  // marked by a login. Deleting and reading in one statement lets a note give its entry back only
  // once.
  const auto unheard =
      database.row("DELETE FROM unheardPlays WHERE player = ? AND loginSince >= ? RETURNING play, eventId",
                   keyOf(player), onlyAfterLogin);
  if (!unheard) return;
  // With the row gone `playsOf` counts one less, which is all that a free event has to return.
  database.run("DELETE FROM plays WHERE id = ?", unheard->number(0));
  // `value()` throws if the stored id is no longer valid, as after a change to the modes or their
  // order.
  const TourneyEvent event = TourneyEvent::withId(unheard->text(1)).value();
  if (event.tokenCost() > 0)
    services.subject<Tokens>().add(player, event.tokenCost(), event.title() + ", not played");
}

void Tourneys::giveBackLateEntry(const Request& result) {
  const TourneyEvent event = eventIn(result, "event");
  const auto play = lastPlayOf(result.player, event);
  // A null finish means that neither a result nor a return has happened. The 0 written below keeps
  // the same result, sent again, from returning the tokens twice, and makes `result` refuse with
  // kTokensAreBack.
  if (event.tokenCost() > 0 && play && play->isNull(2) && isOver(event)) {
    database.run("UPDATE plays SET finish = 0 WHERE id = ?", play->number(0));
    // A note left behind would let `giveBackUnheardEntry` return the same tokens once more.
    hearOfPlay(result.player, event.id());
    services.subject<Tokens>().add(result.player, event.tokenCost(), event.title() + ", ended too late");
  }
}

Result Tourneys::enter(const Request& request) {
  const TourneyEvent event = eventIn(request, "eventid");
  constexpr int kEarly = 1;  // the game shows an event as live in the last second before its start
  if (clock.seconds() + kEarly < event.start()) throw Refusal("This event hasn't started yet.");
  // New entries stop at the end itself; the grace is for results only.
  if (clock.seconds() >= event.end() || isOver(event)) throw Refusal("This event has ended.");
  if (services.subject<PhoneNumbers>().of(request.player).empty())
    throw Refusal("Please verify your mobile number first.");
  // Comes before the charge and the count, so that what is returned can be used at once: with 3
  // tokens left and a lost entry of 5, the player has 8 and can enter for 5.
  giveBackUnheardEntry(request.player, false);
  if (event.tokenCost() > 0)
    services.subject<Tokens>().add(request.player, -event.tokenCost(), event.title());
  else if (playsOf(request.player, event) >= event.kChances)
    throw Refusal("You have used all your chances in this event.");
  // Only the first entry makes the row. `result` needs it to number the results, and
  // `payEndedEvents` to find the event.
  database.run("INSERT OR IGNORE INTO events (number) VALUES (?)", event.number);
  database.run("INSERT INTO plays (event, player) VALUES (?, ?)", event.number, keyOf(request.player));
  // Must directly follow the insert into `plays`, as last_insert_rowid() gives the row of the
  // latest insert, whatever its table.
  database.run("REPLACE INTO unheardPlays VALUES (?, last_insert_rowid(), ?, 0)", keyOf(request.player),
               event.id());
  return answerTo(request, [&](Writer& query) { query.text("eventid", event.id()); });
}

Result Tourneys::shots(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    for (const Reader& shot : Reader(&request.query).each("shot")) {
      // The first shot that names the noted event settles that its play has begun; for the shots
      // after it there is nothing left to remove.
      hearOfPlay(request.player, shot.text("tid"));
      query.child("shot").text("shottime", shot.text("shottime"));
    }
  });
}

Result Tourneys::result(const Request& request) {
  const TourneyEvent event = eventIn(request, "event");
  const auto play = lastPlayOf(request.player, event);
  if (!play) throw Refusal("You haven't entered this event.");
  // A result sent again skips this block: the stored score stays, whatever the new message says,
  // and the player gets the current standing.
  if (play->isNull(1)) {
    if (!play->isNull(2)) throw Refusal(std::string(kTokensAreBack));
    const auto score = event.readScore(Reader(&request.query).text("score"));
    if (!score) throw Refusal("This result can't be read.");
    if (isOver(event)) throw Refusal("This event has ended, and its prizes are paid.");
    // Counting up and reading in one statement gives each result of the event its own number, 1
    // for the first.
    const std::int64_t finish = database.number(
        "UPDATE events SET results = results + 1 WHERE number = ? RETURNING results", event.number);
    database.run("UPDATE plays SET score = ?, finish = ? WHERE id = ?", *score, finish, play->number(0));
    // Only a lower rating replaces the row: 45 seconds after 47.61 does, as 4500 is below 4761. An
    // equal one doesn't, so the player keeps the earlier finish and with it the better place among
    // equals.
    database.run(
        "INSERT INTO bestPlays VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE "
        "SET rating = excluded.rating, finish = excluded.finish WHERE excluded.rating < rating",
        event.number, keyOf(request.player), event.rating(*score), finish);
    hearOfPlay(request.player, event.id());
  }

  // Rank and score are those of the best play, which need not be the one just sent.
  const int own = rankOf(request.player, event);
  // For rank 1 the range begins at 0, which no row has, so only the neighbour behind is found.
  const std::vector<Standing> around = ranking(event, own - 1, own + 1);
  return answerTo(request, [&](Writer& query) {
    query.text("event", event.id()).number("rank", own);
    // Relies on `rankOf` and `ranking` giving the same rank, ties included; otherwise this would
    // be another player's score.
    query.text("score", scoreOf(event, std::ranges::find(around, own, &Standing::rank)->rating));
    for (const Standing& row : around)
      if (row.rank != own) {
        Writer buddy = query.child("buddy");
        buddy.text("name", row.name).number("brank", row.rank).text("bscore", scoreOf(event, row.rating));
        buddy.text("imageurl", services.subject<Portraits>().urlOf(row.player));
      }
  });
}

// The chance is spent, and the play stays without a result.
Result Tourneys::leave(const Request& request) {
  // The id is used as it was sent: one that matches no note removes nothing and is still echoed.
  const std::string eventId = Reader(&request.query).text("eventid");
  hearOfPlay(request.player, eventId);
  return answerTo(request, [&](Writer& query) { query.text("eventid", eventId); });
}

}  // namespace carrom::server
