/*
 * Turns the messages a table sends into records and raises one event for each message that is read
 * through. Each received method fills a local record from the query and hands it over at the end,
 * so nothing is kept between messages. Two helpers carry the shared or longer work: startTurn sets
 * the clock of a turn for both the full table and a turn broadcast, and seatedPlayer reads one
 * player of the full table.
 */
#include "requests/table/TableTasks.h"

#include <limits>

#include "records/TimeParser.h"
#include "requests/AccountFields.h"

namespace carrom {
namespace {

// Turns a duration into a start and an end on the local clock; timeout must be in the unit of
// getCurrentTime. With now at 1000 and a timeout of 30 the turn ends at 1030.
void startTurn(PlayerTurn& turn, std::int64_t timeout) {
  const std::int64_t now = TimeParser::getCurrentTime();
  constexpr std::int64_t kMost = std::numeric_limits<std::int64_t>::max();
  turn.m_timeoutStartTime = now;
  // Compares before adding, since a signed sum past the maximum would be undefined. A timeout too
  // large to fit ends the turn at the greatest value instead.
  turn.m_timeoutEndTime = timeout > kMost - now ? kMost : now + timeout;
}

PlayerInformation seatedPlayer(const Reader& known) {
  PlayerInformation player;
  player.playerName = known.text("name");
  player.queenpot = known.text("queenpot");
  player.gamewon = known.text("gamewon");
  player.gameloss = known.text("gameloss");
  player.winstreak = known.text("winstreak");
  // One element serves two fields: its presence blocks the chat, and its text is the message to
  // show.
  player.isChatBlocked = known.has("chatblock");
  player.chatBlockMsg = known.text("chatblock");
  player.color_ = known.text("color");
  player.handUrl = known.text("handurl");
  player.handIndex = known.text("handid");
  player.strikerUrl = known.text("strikerurl");
  player.strikerIndex = known.text("strikerid");
  // Falls back to -1, which tells a player without a ray length from one whose length is 0.
  player.rayLength = known.strict<float>("playerray", -1);
  player.playerLevel = known.strict<int>("level");
  player.playerMoney = known.strict<std::int64_t>("money");
  player.gems = known.strict<int>("gems");
  player.playerJid = Jid(known.text("playerid"));
  player.m_betAmount = known.number<std::int64_t>("bet");
  // xp and xppercent stay texts here, so their fallback is the text "0" and not an empty one.
  player.xp_ = known.text("xp", "0");
  player.xpPercent = known.text("xppercent", "0");
  player.roundsWon_ = known.number<int>("roundswon");
  player.angle_ = known.number<float>("angle");
  player.pottedCaromman = known.ids("carromman");
  return player;
}

}  // namespace

void TableInformationListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  CarromTableData table;
  table.tableId = push.table();
  startTurn(table.turnInfo_, query.strict<std::int64_t>("timeout"));
  table.roundNumber_ = query.number<int>("roundnumber");
  table.turnNumber = query.number<int>("movcount");
  table.SetCarromState(query.text("tablestate"));
  // A table that names no ray length gets kAimLine.
  table.myCarrommenRayLenght = query.number<float>("carrommenraylenght", kAimLine);
  // The element means the opposite of the field: when chat_disable is there, chat is off and its
  // text says why.
  table.isOpponentChatEnable = !query.has("chat_disable");
  table.chatErrorMsg = query.text("chat_disable");
  table.turnInfo_.m_player = query.text("currentplayer");
  table.gameType_ = query.text("game_type");
  table.state_ = query.text("state");
  // Foul pieces and foul positions arrive as two separate lists. They are not paired or checked
  // for equal length here.
  table.foulCaromman = query.ids("foulcarrommen");
  table.foulCarommanPosition = query.texts("foulposition");
  for (const Reader& known : query.each("player")) table.playerInfo.push_back(seatedPlayer(known));
  OnTableInformationReceived(table);
}

void TableUpdateListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  // A leave message ends here: seat and kill elements in the same message are not read, and no
  // seat event is raised.
  if (query.has("leave")) return OnTableLeaveReceived(push.table(), query.text("leave"));
  SeatInfoStruct seat;
  // Without a seat element the record keeps its defaults, but the event still goes out, because
  // the message may only tell of a timeout or a closing table.
  if (const Reader known = query.child("seat")) {
    // Checked first, so that a missing index leaves m_index as it was built.
    if (known.hasAttribute("index")) seat.m_index = Reader::exactly<int>("index", known.attribute("index"));
    seat.m_event = known.attribute("event");
    seat.m_playerJid = known.text("player");
    seat.m_playerName = known.text("name");
    seat.m_money = known.text("money");
    seat.m_level = known.text("level");
    seat.m_rank = known.text("rank");
  }
  seat.m_isTimedout = query.has("timedout");
  const bool closes = query.has("kill");
  std::string reason;
  // type and reason are read only when the table closes, whereas killtablereason is passed on in
  // either case.
  if (closes) {
    seat.m_killMessage = query.text("kill");
    seat.m_killType = query.text("type");
    reason = query.text("reason");
  }
  OnTableSeatUpdateReceived(push.table(), seat, closes, reason, query.text("killtablereason"));
}

void PlayerTurnListenerTask::received(const Push& push) {
  CarromPlayerTurnStruct turn;
  turn.m_tableId = push.table();
  turn.m_player = push.query.text("player");
  // Without a timeout the start and end times stay as the record was built, so a turn can be
  // announced with no clock.
  if (const std::string timeout = push.query.text("timeout"); !timeout.empty())
    startTurn(turn, Reader::exactly<std::int64_t>("timeout", timeout));
  turn.turnNumber = push.query.number<int>("movecount");
  turn.shotsLeft = push.query.number<float>("strikershots");
  turn.index = push.query.number<int>("strikerid");
  OnPlayerTurnReceived(turn);
}

void ScoreUpdateListnerTask::received(const Push& push) {
  ScoreUpdateStruct score;
  score.tableId = push.table();
  score.foulText = push.query.text("foultext");
  score.foulCarrommen = push.query.ids("foulcarrommen");
  score.foulCarrommenPosition = push.query.texts("foulposition");
  for (const Reader& known : push.query.each("player")) {
    // The reference points into the vector and holds only until the next emplace_back, so each
    // player is filled before the next is added.
    PlayerInformation& player = score.playerInfo.emplace_back();
    player.playerJid = Jid(known.text("playerid"));
    player.playerScore = known.number<int>("score");
    player.pottedCaromman = known.ids("pottedcarrommen");
  }
  OnScoreUpdateReceived(score);
}

void QueenStateListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  // cover is -1 when the message does not give it.
  OnQueenStateChange(
      {push.from, query.text("playerid"), query.text("queenstate"), query.number<int>("cover", -1)});
}

void WinnerReceivedListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  WinnerReceivedStruct winner;
  winner.winnerJid = query.text("win_jid");
  winner.xp = query.number<std::int64_t>("xp");
  winner.money = query.number<std::int64_t>("moneyleft");
  winner.level = query.number<int>("level");
  // The message gives a percentage and the record holds a fraction: 45 becomes 0.45.
  winner.levelPercent = query.number<float>("percentage") / 100;
  const Reader shown = query.child("dfp_ad_show");
  // The emplaced values take nothing from the message; that they exist is the signal.
  if (shown.has("loc_winner")) winner.resultScreenAdds.emplace();
  if (shown.has("loc_after_result")) winner.menuFromResultScreenAdd.emplace();
  OnWinnerReceived(push.table(), winner);
}

void MoneyDistributionListenerTask::received(const Push& push) {
  MoneyDistributionStruct money{push.table(), {}};
  for (const Reader& seat : push.query.each("seat")) {
    const Reader info = seat.child("info");
    // The values are matched to members by position, so this order must follow the struct. card is
    // read twice: once from the seat itself and once from its info element.
    money.m_seats.push_back({seat.text("amount"),
                             seat.texts("card"),
                             {info.texts("kicker"), info.texts("card"), info.attribute("hand")}});
  }
  OnMoneyDistributionReceived(money);
}

void TablePlayerMoneyUpdateListenerTask::received(const Push& push) {
  const Reader& query = push.query;
  OnTablePlayerMoneyUpdateReceived(push.table(), query.text("player"), query.text("money"),
                                   query.text("gems"), featuresOf(query));
}

}  // namespace carrom
