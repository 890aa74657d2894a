#include "server/Tables.h"

#include <algorithm>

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

const RuleSet& rulesFor(const Reader& query) {
  const std::string word =
      query.text("gametype", query.flag("isfreestyle", true) ? "freestyle" : "blackandwhite");
  const RuleSet* rules = findRuleSet(&RuleSet::word, std::string_view(word));
  if (!rules) throw Refusal("There is no such game.");
  return *rules;
}

}  // namespace

XmlElement answerTo(const Request& request, const std::function<void(Writer&)>& fill) {
  XmlElement query(QName(request.query.Name().Namespace(), "query"), true);
  Writer content(query);
  if (fill) fill(content);
  return query;
}

Tables::Tables(GameService& service, Accounts& accounts, TableTimes times)
    : service_(service), accounts_(accounts), times_(times) {
  // A match goes on without a player who may come back, but no table waits for nobody.
  service.left.add([this](const Jid& player) {
    Table* table = tableOf(player);
    if (!table || isHere(player)) return;
    const auto here = [this](const Seat& seat) { return isHere(seat.player); };
    if (!table->plays() || std::none_of(table->seats.begin(), table->seats.end(), here))
      remove(*table, player);
  });
}

bool Tables::isHere(const Jid& player) const {
  const auto players = service_.players();
  return std::any_of(players.begin(), players.end(), [&](const Jid& one) { return one.BareEquals(player); });
}

int Tables::Table::seatOf(const Jid& player) const {
  const auto mine = std::find_if(seats.begin(), seats.end(),
                                 [&](const Seat& seat) { return seat.player.BareEquals(player); });
  return mine == seats.end() ? 0 : static_cast<int>(mine - seats.begin()) + 1;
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

Tables::Table& Tables::open(const Request& request, bool isPrivate) {
  const Reader query(&request.query);
  Table table;
  table.address = Jid("table" + std::to_string(++lastTable_), request.to.Domain(), "");
  table.rules = &rulesFor(query);
  table.stake = std::max<std::int64_t>(query.number<std::int64_t>("bet_amt"), 0);
  checkChips(request.player, table.stake);
  table.isPrivate = isPrivate;
  table.opened = std::chrono::duration_cast<std::chrono::milliseconds>(
                     std::chrono::system_clock::now().time_since_epoch())
                     .count();
  return tables_[table.address.Str()] = table;
}

void Tables::checkChips(const Jid& player, std::int64_t stake) {
  if (accounts_.of(player).money < stake) throw Refusal("You don't have enough chips for this table.");
}

void Tables::sit(Table& table, const Jid& player) {
  checkChips(player, table.stake);
  if (Table* before = tableOf(player); before && before != &table) remove(*before, player);
  if (table.seatOf(player) == 0) table.seats.push_back({.player = player});
  later(table, 0ms, [this, player](Table& joined) {
    if (joined.seats.size() == 2 && joined.state == "wait_for_players")
      start(joined);
    else
      sendTable(joined, player);
  });
}

std::optional<XmlElement> Tables::join(const Request& request) {
  const Reader query(&request.query);
  const std::string wanted = query.text("tableid");
  const RuleSet& rules = rulesFor(query);
  const std::int64_t stake = query.number<std::int64_t>("bet_amt");
  Table* table = wanted.empty() ? nullptr : find(Jid(wanted));
  if (!wanted.empty() && (!table || table->seats.size() > 1)) throw Refusal("This table is no longer open.");
  for (auto& [address, open] : tables_)
    if (!table && !open.isPrivate && open.seats.size() == 1 && open.state == "wait_for_players" &&
        open.rules == &rules && open.stake == stake && open.seatOf(request.player) == 0)
      table = &open;
  if (!table) table = &this->open(request, false);
  request.from = table->address;
  sit(*table, request.player);
  return answerTo(request);
}

std::optional<XmlElement> Tables::create(const Request& request) {
  Table& table = open(request, true);
  request.from = table.address;
  sit(table, request.player);
  const std::string friendId = Reader(&request.query).text("friend");
  if (!friendId.empty()) ask(table, Jid(friendId));
  return answerTo(request, [&](Writer& query) {
    query.text("tableid", table.address.Str()).text("friend", friendId).number("bootvalue", table.stake);
    query.number("money", accounts_.of(request.player).money).number("maxplayers", 2).number("index", 1);
  });
}

std::optional<XmlElement> Tables::activeTable(const Request& request) {
  const Table* table = tableOf(request.player);
  return answerTo(request, [&](Writer& query) {
    if (table) query.text("table", table->address.Str());
  });
}

std::optional<XmlElement> Tables::comeBack(const Request& request) {
  Table& table = at(request);
  if (Reader(&request.query).text("choice") == "yes") {
    table.seats.at(static_cast<std::size_t>(table.seatOf(request.player) - 1)).player = request.player;
    later(table, 0ms, [this, player = request.player](Table& same) { sendTable(same, player); });
  } else {
    remove(table, request.player);
  }
  return answerTo(request);
}

std::optional<XmlElement> Tables::whereIs(const Request& request) {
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
  table.invited.push_back(friendJid);
  const Jid host = table.seats.front().player;
  push(table, friendJid, "carrom:iq:invitation", [&](Writer& query) {
    query.text("sender", host.BareJid().Str()).text("tabletype", accounts_.of(host).name);
    query.number("ticketcost", table.stake).flag("isfreestyle", !table.rules->byColour);
    query.text("gametype", table.rules->word);
  });
}

std::optional<XmlElement> Tables::invite(const Request& request) {
  Table& table = at(request);
  for (const auto& friendId : Reader(&request.query).texts("friend")) ask(table, Jid(friendId));
  return answerTo(request);
}

std::optional<XmlElement> Tables::invitations(const Request& request) {
  return answerTo(request, [&](Writer& query) {
    for (const auto& [address, table] : tables_) {
      const auto isAsked = [&](const Jid& one) { return one.BareEquals(request.player); };
      if (std::none_of(table.invited.begin(), table.invited.end(), isAsked)) continue;
      const Jid host = table.seats.front().player;
      query.child("invitation")
          .text("tableid", address)
          .text("sender", host.BareJid().Str())
          .text("name", accounts_.of(host).name)
          .number("time", (table.opened + kYearOne) * 10000)
          .number("ticketcost", table.stake)
          .flag("isfreestyle", !table.rules->byColour)
          .text("gametype", table.rules->word);
    }
  });
}

std::optional<XmlElement> Tables::replyInvitation(const Request& request) {
  Table* table = find(request.to);
  const auto isAsked = [&](const Jid& one) { return one.BareEquals(request.player); };
  if (!table || std::erase_if(table->invited, isAsked) == 0 || table->seats.size() != 1)
    throw Refusal("This table is no longer open.");
  if (Reader(&request.query).has("accept")) {
    sit(*table, request.player);
  } else {
    push(*table, table->seats.front().player, "carrom:iq:broadcast:cancelinvite",
         [&](Writer& query) { query.text("msg", accounts_.of(request.player).name + " can't play now."); });
  }
  return answerTo(request);
}

// --- The match

void Tables::start(Table& table) {
  table.score = {.rules = table.rules};
  table.moves = 0;
  table.board.clear();
  table.state = "show_info";
  for (Seat& seat : table.seats) {
    seat.ready = false;
    seat.missed = 0;
    sendTable(table, seat.player);
  }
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
  const auto& player = table.seats.at(static_cast<std::size_t>(table.score.turn - 1)).player;
  pushToAll(table, "carrom:iq:broadcast:turn", [&](Writer& query) {
    query.text("player", player.Str())
        .number("timeout", times_.turn.count())
        .number("movecount", table.moves);
  });
  later(table, times_.turn + 5s, [this, turn](Table& same) {
    if (same.clock != turn || !same.plays()) return;
    const int late = same.score.turn;
    same.score.turn = 3 - late;
    if (++same.seats.at(static_cast<std::size_t>(late - 1)).missed >= kMostMissedTurns)
      finish(same, same.score.turn);
    else
      nextTurn(same);
  });
}

std::optional<XmlElement> Tables::shot(const Request& request) {
  Table& table = at(request);
  const int shooter = table.seatOf(request.player);
  if (!table.plays() || shooter != table.score.turn) throw Refusal("It is not your turn.");
  const Reader report(&request.query);
  const std::vector<int> potted = report.ids("pottedcarromen");
  table.state = "waiting_player_turn";
  table.board = report.text("activecarromen");
  table.seats.at(static_cast<std::size_t>(shooter - 1)).missed = 0;

  pushToOthers(table, request.player, "carrom:iq:broadcast:sendshot", [&](Writer& query) {
    query.text("activecarromen", table.board);
    for (const int piece : potted) query.number("pottedcarromen", piece);
    query.text("carromenstate", report.text("carromenstate"));
    for (const Reader& foul : report.each("carromenfoul")) {
      Writer copy = query.child("carromenfoul");
      for (const char* name : {"carromenfoulname", "carromenfoulpositionx", "carromenfoulpositiony"})
        copy.text(name, foul.text(name));
    }
    query.text("shottime", report.text("shottime")).text("myscore", report.text("myscore"));
  });

  const bool queenBefore = table.score.queenCovered;
  const Verdict verdict = judgeShot(table.score, potted, report.flag("isfoul"));
  later(table, 0ms, [=, this, places = report.texts("foulposition")](Table& same) {
    sendScore(same, verdict, places);
    if (same.score.queenCovered && !queenBefore)
      pushToAll(same, "carrom:iq:broadcast:queenstate", [&](Writer& query) {
        query.text("playerid", same.seats.at(static_cast<std::size_t>(shooter - 1)).player.Str());
        query.text("queenstate", "queen_success").number("cover", 1);
      });
    same.score.winner != 0 ? finish(same, same.score.winner) : nextTurn(same);
  });
  return answerTo(request, [&](Writer& query) {
    query.text("activecarromen", table.board);
    for (const int piece : potted) query.number("pottedcarromen", piece);
    query.text("carromenstate", report.text("carromenstate"));
  });
}

void Tables::finish(Table& table, int winner) {
  ++table.clock;
  table.score.winner = winner;
  table.state = "results";
  const Jid won = table.seats.at(static_cast<std::size_t>(winner - 1)).player;
  for (std::size_t i = 0; i < table.seats.size(); ++i) {
    const Jid& player = table.seats[i].player;
    Account& account = accounts_.of(player);
    const bool isWinner = static_cast<int>(i) + 1 == winner;
    account.money = std::max<std::int64_t>(account.money + (isWinner ? table.stake : -table.stake), 0);
    account.xp += isWinner ? kWinnersXp : kLosersXp;
    account.winStreak = isWinner ? account.winStreak + 1 : 0;
    ++(isWinner ? account.wins : account.losses);
    account.potted += static_cast<int>(table.score.seats.at(i)._PottedGoti.size());
    push(table, player, "game:iq:broadcast:winner", [&](Writer& query) {
      query.text("win_jid", won.Str()).number("xp", account.xp).number("moneyleft", account.money);
      query.number("level", account.level()).number("percentage", account.levelPercent());
    });
    accounts_.changed(player);
  }
}

// --- The rematch

std::optional<XmlElement> Tables::playAgain(const Request& request) {
  Table& table = at(request);
  if (table.state != "results" || table.seats.size() != 2) throw Refusal("Your opponent has left.");
  checkChips(request.player, table.stake);
  table.seats.at(static_cast<std::size_t>(table.seatOf(request.player) - 1)).ready = true;
  if (std::all_of(table.seats.begin(), table.seats.end(), [](const Seat& seat) { return seat.ready; }))
    later(table, 0ms, [this](Table& same) { start(same); });
  else
    pushToOthers(table, request.player, "carrom:iq:broadcast:playagain",
                 [&](Writer& query) { query.text("playerid", request.player.Str()); });
  return answerTo(request);
}

std::optional<XmlElement> Tables::pleaseWait(const Request& request) {
  pushToOthers(at(request), request.player, "carrom:iq:broadcast:pleasewait", [&](Writer& query) {
    query.text("playerid", request.player.Str());
    query.text("msg", "Please wait, your opponent is buying chips.");
  });
  return answerTo(request);
}

// --- Leaving

std::optional<XmlElement> Tables::leave(const Request& request) {
  remove(at(request), request.player);
  return answerTo(request);
}

std::optional<XmlElement> Tables::standUp(const Request& request) {
  Table& table = at(request);
  if (!Reader(&request.query).has("next")) remove(table, request.player);
  return answerTo(request);
}

std::optional<XmlElement> Tables::seat(const Request& request) {
  const int given = at(request).seatOf(request.player);  // there are no others to choose
  return answerTo(request, [&](Writer& query) { query.number("index", given); });
}

// Who leaves a running match loses it. Nobody plays alone, so the table closes for the other one too.
void Tables::remove(Table& table, const Jid& player) {
  const int seat = table.seatOf(player);
  if (table.seats.size() == 2 && table.plays()) finish(table, 3 - seat);
  pushToOthers(table, player, "carrom:iq:tableupdate",
               [&](Writer& query) { query.text("leave", player.Str()); });
  pushToOthers(table, player, "carrom:iq:tableupdate",
               [&](Writer& query) { query.text("kill", "Your opponent has left the table."); });
  for (const Jid& asked : table.invited)
    push(table, asked, "carrom:iq:invitation", [](Writer& query) { query.empty("destroy"); });
  tables_.erase(table.address.Str());
}

std::optional<XmlElement> Tables::chatAction(const Request& request) {
  Table& table = at(request);
  const Reader query(&request.query);
  const Jid player(query.text("playerid"));
  const int seat = table.seatOf(player);
  if (seat == 0) throw Refusal("This player doesn't sit here.");
  const bool blocks = query.has("block");
  table.seats.at(static_cast<std::size_t>(seat - 1)).blocked = blocks;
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
  for (const Seat& seat : table.seats) push(table, seat.player, ns, fill);
}

void Tables::pushToOthers(const Table& table, const Jid& player, std::string_view ns, const Fill& fill) {
  for (const Seat& seat : table.seats)
    if (!seat.player.BareEquals(player)) push(table, seat.player, ns, fill);
}

void Tables::sendTable(const Table& table, const Jid& player) {
  push(table, player, "carrom:iq:tableinfo", [&](Writer& query) {
    query.number("timeout", times_.turn.count()).number("movcount", table.moves);
    query.text("tablestate", table.state).number("carrommenraylenght", kRayLength);
    if (table.plays())
      query.text("currentplayer",
                 table.seats.at(static_cast<std::size_t>(table.score.turn - 1)).player.Str());
    query.text("game_type", table.rules->word).textIfAny("state", table.board);
    for (std::size_t i = 0; i < table.seats.size(); ++i) {
      const Seat& seat = table.seats[i];
      const Account& account = accounts_.of(seat.player);
      Writer known = query.child("player");
      known.text("name", account.name).number("gamewon", account.wins).number("gameloss", account.losses);
      known.number("winstreak", account.winStreak).text("color", i == 0 ? "white" : "black");
      if (seat.blocked) known.text("chatblock", "Opponent has blocked your chat.");
      known.number("level", account.level()).number("money", account.money).number("gems", account.gems);
      known.text("playerid", seat.player.Str()).number("bet", table.stake).number("xp", account.xp);
      known.number("xppercent", account.levelPercent()).number("angle", i == 0 ? 0 : 180);
      for (const int piece : table.score.seats.at(i)._PottedGoti) known.number("carromman", piece);
    }
  });
}

void Tables::sendScore(const Table& table, const Verdict& verdict, const std::vector<std::string>& places) {
  pushToAll(table, "carrom:iq:broadcast:score", [&](Writer& query) {
    query.text("foultext", verdict.foulText);
    for (std::size_t i = 0; i < table.seats.size(); ++i) {
      const SeatScore& score = table.score.seats.at(i);
      Writer known = query.child("player");
      known.text("playerid", table.seats[i].player.Str()).number("score", score.myScore);
      for (const int piece : score._PottedGoti) known.number("pottedcarrommen", piece);
    }
    for (const int piece : verdict.returned) query.number("foulcarrommen", piece);
    for (const auto& place : places) query.text("foulposition", place);
  });
}

void Tables::later(const Table& table, std::chrono::milliseconds delay, std::function<void(Table&)> call) {
  service_.later(delay, [this, address = table.address, call = std::move(call)] {
    if (Table* same = find(address)) call(*same);
  });
}

}  // namespace carrom::server
