/*
 * Runs a two-seat match by judging each shot and raising the outcome as events. A start fills
 * match_ and players_, announces the table and, after a wait, announces it again and gives the
 * first turn. Each later shot is confirmed, judged and followed by the new score, then by either
 * the winner or the next turn. The judge changes match_ and the score, winner and turn records are
 * read from it, so judging must come before them. Both seats must be filled before a record is
 * built, because value() throws for an empty one.
 */
#include "match/LocalGameServer.h"

#include <algorithm>

#include "app/MainApp.h"
#include "base/Log.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"

namespace carrom {
namespace {

constexpr std::ptrdiff_t kLedgerMarks = 20;  // between the finished games that wait for their upload
const std::string kTable(LocalGameServer::LOCAL_TABLE_ID);

std::string picture(const char* name) { return setting("content_address") + "/carrom/HandTexture/" + name; }
std::string defaultStriker() { return picture("Coin_Striker_Store_Q.png"); }

}  // namespace

LocalGameServer::LocalGameServer(MainApp& app)
    : app_(app), _gameStartTimeInMS(TimeParser::getCurrentTime()) {}

// Only the rules outlast this. With players_ empty, GetPlayerState finds nobody until the next
// start, and the time that goes into the ledger counts from here.
void LocalGameServer::Reset() {
  tableInfoSequence.stop();
  players_.clear();
  match_ = {.rules = match_.rules};
  app_.bIsLocalServer = false;
  _gameStartTimeInMS = TimeParser::getCurrentTime();
}

void LocalGameServer::StartLocalServerGame(const std::string& player1Name, const std::string& player2Name,
                                           MultiPlayerScreenState gameMode) {
  if (app_.bIsLocalServer) ClearGame();  // the last one was never left
  // ClearGame stops the sequence only when the flag was set. An earlier start may still be waiting
  // without it and would announce its old table.
  tableInfoSequence.stop();
  // A mode without a rule set keeps the rules of the last match.
  const RuleSet* rules = findRuleSet(&RuleSet::screenState, gameMode);
  match_ = {.rules = rules ? rules : match_.rules};
  // The order decides the seats: the logged-in user is seat 1, at index 0. CreateTableData reads
  // both seats, so they are filled first.
  players_ = {{GetLoginPlayerID(), player1Name}, {std::string(PLAYER_2_ID), player2Name}};
  const CarromTableData table = CreateTableData();
  OnLocalGameTableInformationReceived(table);
  tableInfoSequence = app_.start(resendTableInfo(table));
}

std::string LocalGameServer::GetLoginPlayerID() const { return app_.CurrentUser->FriendJid->BareJid().Str(); }

// Seats count from 1, so seat 2 is index 1. The score is copied out of match_, and changing the
// result doesn't change the match.
std::optional<LocalPlayer> LocalGameServer::GetPlayerState(int seatIndex) const {
  if (seatIndex < 1 || seatIndex > std::ssize(players_)) return {};
  const auto& [id, name] = players_[static_cast<std::size_t>(seatIndex - 1)];
  return LocalPlayer{match_.seat(seatIndex), id, name,
                     seatIndex == 1 ? BlackOrWhite::WHITE : BlackOrWhite::BLACK};
}

// The table comes by value because the caller's own is gone when the wait ends.
Sequence LocalGameServer::resendTableInfo(CarromTableData tableData) {
  co_await seconds(kIntroductionTime / 1000.f);
  if (!app_.bIsLocalServer) co_return;  // the player sits at a table of the game service by now
  tableData.SetCarromState("notify_turn");
  OnLocalGameTableInformationReceived(tableData);
  SendPlayerTurn();
}

CarromTableData LocalGameServer::CreateTableData() const {
  CarromTableData table;
  table.tableId = kTable;
  // Both times are the same moment, so the introduction has no turn time; SendPlayerTurn sends a
  // real span later.
  table.turnInfo_.m_timeoutStartTime = table.turnInfo_.m_timeoutEndTime = TimeParser::getCurrentTime();
  table.turnInfo_.m_player = GetLoginPlayerID();
  table.SetCarromState("show_info");
  table.myCarrommenRayLenght = kAimLine;
  table.isOpponentChatEnable = true;
  table.gameType_ = match_.rules->word;
  table.playerInfo = {GetPlayerInformationForSeat(1), GetPlayerInformationForSeat(2)};
  table.isLocalGameTable = true;
  return table;
}

PlayerInformation LocalGameServer::GetPlayerInformationForSeat(int seat) const {
  const LocalPlayer player = GetPlayerState(seat).value();
  PlayerInformation information;
  information.playerJid = Jid(player._playerID);
  information.playerName = player._Name;
  information.playerLevel = 1;
  information.angle_ = seat == 1 ? 0 : 180;
  information.color_ = player.m_blackOrWhite == BlackOrWhite::WHITE ? "white" : "black";
  information.isChatBlocked = true;
  information.m_betAmount = 100;
  information.rayLength = kAimLine;
  information.xp_ = "0";
  information.handUrl = picture("Hand_StandardTexture.png");
  information.strikerUrl = defaultStriker();
  information.playerScore = player.myScore;
  information.pottedCaromman = player._PottedGoti;
  return information;
}

void LocalGameServer::SendPlayerTurn() {
  CarromPlayerTurnStruct turn;
  turn.m_tableId = kTable;
  turn.m_player = GetPlayerState(match_.turn).value()._playerID;
  turn.m_timeoutStartTime = TimeParser::getCurrentTime();
  // The end is only told to the listeners; nothing in this class ends the turn when it passes.
  turn.m_timeoutEndTime = turn.m_timeoutStartTime + kTurnTime;
  turn.index = match_.turn;
  turn.urlSriker = defaultStriker();
  OnLocalGamePlayerTurnReceived(turn);
}

// The confirmation goes out even after a win, but then the shot is no longer judged and changes no
// score.
void LocalGameServer::sendLocalGameStrikerShot(const SendShotData& shotData) {
  HandleStrikerShotSuccess(shotData);
  if (match_.winner == 0) processLocalGameStrikerShot(shotData);
}

void LocalGameServer::processLocalGameStrikerShot(const SendShotData& shotData) {
  // Taken before judging, which may pass the turn to the other seat.
  const std::string shooter = GetPlayerState(match_.turn).value()._Name;
  Verdict verdict = judgeShot(match_, shotData.pottedCarromen, shotData.isFoul);
  verdict.foulText = fill(verdict.foulToldToOther, {shooter});  // both read it, when the turn has changed
  BroadCastGameScorePacket(verdict, shotData.foulPositionsList);
  // The score has gone out by now, so listeners have the final points before they hear of the
  // winner.
  if (!CheckResultAndSendWinnerIfRequired()) SendPlayerTurn();
  PrintScore();
}

bool LocalGameServer::CheckResultAndSendWinnerIfRequired() {
  if (match_.winner != 0) SendWinner();
  return match_.winner != 0;
}

void LocalGameServer::PrintScore() const {
  std::string line = "Score:";
  // Stops at the first seat without a player, which is seat 3 in a match and seat 1 after a reset.
  for (int seat = 1; const auto player = GetPlayerState(seat); ++seat) {
    line += fill(" [{0} has {1}, potted", {player->_playerID, std::to_string(player->myScore)});
    for (const int piece : player->_PottedGoti) line += " " + std::to_string(piece);
    line += player->IsExpectingCover ? ", must cover]" : "]";
  }
  logDetail(line);
}

void LocalGameServer::BroadCastGameScorePacket(const Verdict& verdict,
                                               const std::vector<std::string>& positions) {
  ScoreUpdateStruct score;
  score.tableId = kTable;
  score.foulText = verdict.foulText;
  score.foulCarrommen = verdict.returned;
  score.foulCarrommenPosition = positions;
  score.playerInfo = {GetPlayerInformationForSeat(1), GetPlayerInformationForSeat(2)};
  OnLocalGameScoreUpdateReceived(score);
}

void LocalGameServer::SendWinner() {
  WinnerReceivedStruct winner;
  winner.winnerJid = GetPlayerState(match_.winner).value()._playerID;
  winner.isLocalGame = true;
  winner.resultScreenAdds.emplace();
  OnLocalGameWinnerReceived(kTable, winner);
  keepInLedger();
}

// A line is kept until its upload has succeeded.
void LocalGameServer::keepInLedger() {
  // Whole seconds, with the rest cut off: 90500 ms give 90.
  const std::int64_t seconds = (TimeParser::getCurrentTime() - _gameStartTimeInMS) / 1000;
  const std::string key = fill("r-{0}-{1}", {std::string(match_.rules->ledgerCode), kTable});
  const std::string line = fill("0,0,0,0,{0},1,{1}", {key, std::to_string(seconds)});
  auto& ledger = AppSettings::Instance().LedgerDataToUpload;
  const std::string stored = ledger;
  // Marks stand between lines, so 19 marks mean 20 lines and one more still fits. At 20 marks the
  // new line isn't stored, though its upload below is still tried.
  if (std::count(stored.begin(), stored.end(), '|') < kLedgerMarks)
    ledger = stored.empty() ? line : stored + "|" + line;
  if (DeviceNetworkInformation::isNetworkAvailableBool && app_.IsLoggedIn()) app_.SetLedgerData(line, false);
}

void LocalGameServer::LeaveGame() {
  // Otherwise a player who leaves during the introduction could still be sent the table and a
  // first turn. Players and scores stay until Reset.
  tableInfoSequence.stop();
  SendLeaveTableSuccess();
  ProcessLeaveTable();
}

void LocalGameServer::SendLeaveTableSuccess() { OnLocalServerPlayerLeaveTableSuccess(kTable); }
void LocalGameServer::ProcessLeaveTable() { OnLocalServerTableSeatUpdateReceived(kTable, {}, true, "", ""); }

}  // namespace carrom
