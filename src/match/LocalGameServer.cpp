#include "match/LocalGameServer.h"

#include <algorithm>

#include "app/MainApp.h"
#include "base/Settings.h"
#include "base/Text.h"
#include "records/AppSettings.h"
#include "records/DeviceHelper.h"

namespace carrom {
namespace {

constexpr float kShowSeconds = 6;            // both players are shown before the game starts
constexpr std::int64_t kTurnTime = 40000;    // ms
constexpr float kRayLength = 17;             // of the aim line
constexpr std::ptrdiff_t kLedgerMarks = 20;  // between the finished games that wait for their upload
const std::string kTable(kLocalTableId);

std::string picture(const char* name) { return setting("content_address") + "/carrom/HandTexture/" + name; }
std::string defaultStriker() { return picture("Coin_Striker_Store_Q.png"); }

}  // namespace

LocalGameServer::LocalGameServer(MainApp& app)
    : app_(app), _gameStartTimeInMS(TimeParser::getCurrentTime()) {}

void LocalGameServer::ClearGame() {
  tableInfoSequence.stop();
  match_ = {.rules = match_.rules};
  app_.bIsLocalServer = false;
  _gameStartTimeInMS = TimeParser::getCurrentTime();
}

void LocalGameServer::StartLocalServerGame(const std::string& player1Name, const std::string& player2Name,
                                           MultiPlayerScreenState gameMode) {
  if (app_.bIsLocalServer) ClearGame();  // the last one was never left
  tableInfoSequence.stop();
  const RuleSet* rules = findRuleSet(&RuleSet::screenState, gameMode);
  match_ = {.rules = rules ? rules : match_.rules};
  players_ = {Player{app_.CurrentUser->FriendJid->BareJid().Str(), player1Name},
              Player{"PlayerAtSeat2", player2Name}};
  const CarromTableData table = CreateTableData();
  OnLocalGameTableInformationReceived(table);
  tableInfoSequence = app_.start(resendTableInfo(table));
}

Sequence LocalGameServer::resendTableInfo(CarromTableData tableData) {
  co_await seconds(kShowSeconds);
  if (!app_.bIsLocalServer) co_return;  // the player sits at a table of the game service by now
  tableData.SetCarromState("notify_turn");
  OnLocalGameTableInformationReceived(tableData);
  SendPlayerTurn();
}

CarromTableData LocalGameServer::CreateTableData() const {
  CarromTableData table;
  table.tableId = kTable;
  table.turnInfo_.m_timeoutStartTime = table.turnInfo_.m_timeoutEndTime = TimeParser::getCurrentTime();
  table.turnInfo_.m_player = player(1).id;
  table.SetCarromState("show_info");
  table.myCarrommenRayLenght = kRayLength;
  table.isOpponentChatEnable = true;
  table.gameType_ = match_.rules->word;
  table.playerInfo = {GetPlayerInformationForSeat(1), GetPlayerInformationForSeat(2)};
  table.isLocalGameTable = true;
  return table;
}

PlayerInformation LocalGameServer::GetPlayerInformationForSeat(int seat) const {
  PlayerInformation information;
  information.playerJid = Jid(player(seat).id);
  information.playerName = player(seat).name;
  information.playerLevel = 1;
  information.angle_ = seat == 1 ? 0 : 180;
  information.color_ = seat == 1 ? "white" : "black";
  information.isChatBlocked = true;
  information.m_betAmount = 100;
  information.rayLength = kRayLength;
  information.xp_ = "0";
  information.handUrl = picture("Hand_StandardTexture.png");
  information.strikerUrl = defaultStriker();
  information.playerScore = match_.seat(seat).myScore;
  information.pottedCaromman = match_.seat(seat)._PottedGoti;
  return information;
}

void LocalGameServer::SendPlayerTurn() {
  CarromPlayerTurnStruct turn;
  turn.m_tableId = kTable;
  turn.m_player = player(match_.turn).id;
  turn.m_timeoutStartTime = TimeParser::getCurrentTime();
  turn.m_timeoutEndTime = turn.m_timeoutStartTime + kTurnTime;
  turn.index = match_.turn;
  turn.urlSriker = defaultStriker();
  OnLocalGamePlayerTurnReceived(turn);
}

void LocalGameServer::sendLocalGameStrikerShot(const SendShotData& shotData) {
  OnLocalServerStrikerShotSuccess(shotData);
  if (match_.winner != 0) return;
  const Verdict verdict = judgeShot(match_, shotData.pottedCarromen, shotData.isFoul);
  BroadCastGameScorePacket(verdict, shotData.foulPositionsList);
  match_.winner != 0 ? SendWinner() : SendPlayerTurn();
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
  winner.winnerJid = player(match_.winner).id;
  winner.isLocalGame = true;
  winner.resultScreenAdds.emplace();
  OnLocalGameWinnerReceived(kTable, winner);
  keepInLedger();
}

// A line is kept until its upload has succeeded.
void LocalGameServer::keepInLedger() {
  const std::int64_t seconds = (TimeParser::getCurrentTime() - _gameStartTimeInMS) / 1000;
  const std::string key = fill("r-{0}-{1}", {std::string(match_.rules->ledgerCode), kTable});
  const std::string line = fill("0,0,0,0,{0},1,{1}", {key, std::to_string(seconds)});
  auto& ledger = AppSettings::Instance().LedgerDataToUpload;
  const std::string stored = ledger;
  if (std::count(stored.begin(), stored.end(), '|') < kLedgerMarks)
    ledger = stored.empty() ? line : stored + "|" + line;
  if (DeviceNetworkInformation::isNetworkAvailableBool && app_.IsLoggedIn()) app_.SetLedgerData(line, false);
}

void LocalGameServer::LeaveGame() {
  tableInfoSequence.stop();
  OnLocalServerPlayerLeaveTableSuccess(kTable);
  OnLocalServerTableSeatUpdateReceived(kTable, {}, true, "", "");
}

}  // namespace carrom
