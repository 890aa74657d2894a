#include "server/economy/Tourneys.h"

#include <algorithm>
#include <set>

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
// the results of an event in the order of their coming.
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

std::string prizeText(const TourneyEvent& event) {
  std::vector<std::string> bands;
  for (const auto& [first, last, prize] : event.prizes())
    bands.push_back(join({std::to_string(first), std::to_string(last), std::to_string(prize)}, "^"));
  return join(bands, "|");
}

int rankIn(const auto& ranking, const Jid& player) {  // 0 for who has no result
  const auto found =
      std::ranges::find_if(ranking, [&](const auto& row) { return row.player.BareEquals(player); });
  return found == ranking.end() ? 0 : static_cast<int>(found - ranking.begin()) + 1;
}

}  // namespace

Tourneys::Tourneys(Services& all) : Subject(all) {
  database.migrate("tourneys", {kTables, kUnheard});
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
}

// --- Ranks and prizes

// Of equals the earlier is the better, and the computer has played as the event began.
std::vector<Tourneys::Standing> Tourneys::rankingOf(const TourneyEvent& event) {
  std::vector<Standing> rows;
  if (clock.seconds() >= event.start())
    for (const Account& computer : computerAccounts())
      rows.push_back({computer.address, computer.name, event.scoreOfComputer(rows.size()), true});
  for (const Row& play :
       database.rows("SELECT player, name, score FROM plays JOIN accounts ON address = player "
                     "WHERE event = ? AND score IS NOT NULL ORDER BY finish",
                     event.number))
    rows.push_back({Jid(play.text(0)), play.text(1), play.number(2), false});
  std::ranges::stable_sort(
      rows, [&](auto one, auto other) { return event.isBetter(one, other); }, &Standing::score);

  std::vector<Standing> ranking;
  std::set<std::string> ranked;
  for (Standing& row : rows)
    if (ranked.insert(row.player.Str()).second) ranking.push_back(std::move(row));
  return ranking;
}

int Tourneys::playsOf(const Jid& player, const TourneyEvent& event) {
  return static_cast<int>(database.number("SELECT count(*) FROM plays WHERE event = ? AND player = ?",
                                          event.number, keyOf(player)));
}

// It stays so when the clock is set back.
bool Tourneys::isPaid(const TourneyEvent& event) {
  return database.number("SELECT paid FROM events WHERE number = ?", event.number) != 0;
}

void Tourneys::payEndedEvents() {
  for (const Row& unpaid : database.rows("SELECT number FROM events WHERE NOT paid ORDER BY number")) {
    const TourneyEvent event{unpaid.number(0)};
    if (clock.seconds() < event.payday()) break;
    const auto ranking = rankingOf(event);
    for (int rank = 0; const Standing& row : ranking)
      if (++rank; !row.isComputer)
        database.run("INSERT INTO placings VALUES (?, ?, ?, ?, ?)", keyOf(row.player), event.number, rank,
                     ranking.size(), event.prizeOf(rank));
    database.run("UPDATE events SET paid = 1 WHERE number = ?", event.number);
  }
}

// --- What the screens show

void Tourneys::writeEvent(const Jid& player, const TourneyEvent& event, Writer row) {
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
  row.number("pc", played).number("cuser", std::ssize(rankingOf(event)));
  if (played > 0) row.empty("part");
}

void Tourneys::writePastPlays(const Jid& player, Writer list) {
  for (const Row& row : database.rows("SELECT event, rank, players, prize FROM placings WHERE player = ? "
                                      "ORDER BY event DESC LIMIT ?",
                                      keyOf(player), kLongestList)) {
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
    prize.number("money", row.number(3)).text("datetime", dateTimeOf(event.payday()));
    prize.text("mode", event.mode()).text("status", "Credited");
    prize.text("statusmessage",
               fill("Rank {0} of {1} in {2}. This is play money.",
                    {std::to_string(row.number(1)), std::to_string(row.number(2)), event.title()}));
  }
}

Result Tourneys::overview(const Request& request) {
  const Jid& player = request.player;
  giveBackLostEntry(player);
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
  const auto ranking = rankingOf(event);
  const int own = rankIn(ranking, request.player);
  return answerTo(request, [&](Writer& query) {
    query.text("eventid", event.id()).text("mode", event.mode());
    if (own > 0) query.number("myrank", own);
    for (int rank = 0; const Standing& row : ranking)
      if (++rank <= kLongestList || rank == own) {
        Writer leader = query.child("leader");
        leader.number("rank", rank).text("user", row.player.Str()).text("name", row.name);
        leader.number("money", event.prizeOf(rank)).text("score", event.writeScore(row.score));
        leader.text("imageurl", services.subject<Portraits>().urlOf(row.player));
      }
  });
}

// --- One play

void Tourneys::hearOfPlay(const Jid& player, const std::string& eventId) {
  database.run("DELETE FROM unheardPlays WHERE player = ? AND eventId = ?", keyOf(player), eventId);
}

void Tourneys::giveBackLostEntry(const Jid& player) {
  const auto lost = database.row(
      "DELETE FROM unheardPlays WHERE player = ? AND loginSince RETURNING play, eventId", keyOf(player));
  if (!lost) return;
  database.run("DELETE FROM plays WHERE id = ?", lost->number(0));
  const TourneyEvent event = TourneyEvent::withId(lost->text(1)).value();
  if (event.tokenCost() > 0)
    services.subject<Tokens>().add(player, event.tokenCost(), event.title() + ", not played");
}

Result Tourneys::enter(const Request& request) {
  const TourneyEvent event = eventIn(request, "eventid");
  constexpr int kEarly = 1;  // the game shows an event as live in the last second before its start
  if (clock.seconds() + kEarly < event.start()) throw Refusal("This event hasn't started yet.");
  if (clock.seconds() >= event.end() || isPaid(event)) throw Refusal("This event has ended.");
  if (services.subject<PhoneNumbers>().of(request.player).empty())
    throw Refusal("Please verify your mobile number first.");
  giveBackLostEntry(request.player);
  if (event.tokenCost() > 0)
    services.subject<Tokens>().add(request.player, -event.tokenCost(), event.title());
  else if (playsOf(request.player, event) >= event.kChances)
    throw Refusal("You have used all your chances in this event.");
  database.run("INSERT OR IGNORE INTO events (number) VALUES (?)", event.number);
  database.run("INSERT INTO plays (event, player) VALUES (?, ?)", event.number, keyOf(request.player));
  database.run("REPLACE INTO unheardPlays VALUES (?, last_insert_rowid(), ?, 0)", keyOf(request.player),
               event.id());
  return answerTo(request, [&](Writer& query) { query.text("eventid", event.id()); });
}

Result Tourneys::shots(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    for (const Reader& shot : Reader(&request.query).each("shot")) {
      hearOfPlay(request.player, shot.text("tid"));
      query.child("shot").text("shottime", shot.text("shottime"));
    }
  });
}

Result Tourneys::result(const Request& request) {
  const TourneyEvent event = eventIn(request, "event");
  const auto play =
      database.row("SELECT id, score FROM plays WHERE event = ? AND player = ? ORDER BY id DESC LIMIT 1",
                   event.number, keyOf(request.player));
  if (!play) throw Refusal("You haven't entered this event.");
  if (play->isNull(1)) {
    const auto score = event.readScore(Reader(&request.query).text("score"));
    if (!score) throw Refusal("This result can't be read.");
    if (clock.seconds() >= event.payday() || isPaid(event))
      throw Refusal("This event has ended, and its prizes are paid.");
    database.run(
        "UPDATE plays SET score = ?, finish = (SELECT count(score) FROM plays WHERE event = ?) WHERE id = ?",
        *score, event.number, play->number(0));
    hearOfPlay(request.player, event.id());
  }

  const auto ranking = rankingOf(event);
  const int own = rankIn(ranking, request.player);
  const auto at = [&](int rank) -> const Standing& { return ranking.at(static_cast<std::size_t>(rank - 1)); };
  return answerTo(request, [&](Writer& query) {
    query.text("event", event.id()).number("rank", own).text("score", event.writeScore(at(own).score));
    for (const int rank : {own - 1, own + 1})
      if (rank >= 1 && rank <= std::ssize(ranking)) {
        Writer buddy = query.child("buddy");
        buddy.text("name", at(rank).name)
            .number("brank", rank)
            .text("bscore", event.writeScore(at(rank).score));
        buddy.text("imageurl", services.subject<Portraits>().urlOf(at(rank).player));
      }
  });
}

// The chance is spent, and the play stays without a result.
Result Tourneys::leave(const Request& request) {
  const std::string eventId = Reader(&request.query).text("eventid");
  hearOfPlay(request.player, eventId);
  return answerTo(request, [&](Writer& query) { query.text("eventid", eventId); });
}

}  // namespace carrom::server
