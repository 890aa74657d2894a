/*
 * Passes requests about tables and matches on to a server, and hands the answers back to the app
 * delegate. While bIsLocalServer is set, shots and leaving go to m_localServer on this device, and
 * live moves and chat blocks aren't sent at all. Requests to join or create a table, for seats,
 * rematches and dealers go to m_jabber whatever the flag says. Chat messages and chat blocks take
 * their table from the current CarromViewController, not from the caller. Some answers change
 * state here as well, such as m_tableId, the local game or the player's chat block.
 */
#include <stdexcept>

#include "app/MainApp.h"
#include "base/Text.h"
#include "match/CarromGame.h"
#include "match/CarromViewController.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppRater.h"
#include "scene/hud/MultiPLayerIngameUIGovernor.h"
#include "service/CarromJabber.h"

// Tables and matches: what is asked, and the answers that need more than the match owner.
namespace carrom {

// --- The way to a table

void MainApp::StartLocalGame(Text player1Name, Text player2Name, MultiPlayerScreenState gameMode) {
  adoptUser();
  // A mode without a rule set stops nothing: the event then carries an empty game mode, and the
  // game starts all the same.
  const RuleSet* rules = findRuleSet(&RuleSet::screenState, gameMode);
  Platform::get().analytics->event("Start_Local_Multiplayer_Game",
                                   {{"gamemode", rules ? std::string(rules->screenStateName) : ""}});
  m_localServer.StartLocalServerGame(player1Name, player2Name, gameMode);
  // From here on shots and leaving reach the local server, and moves, aims and chat blocks stay on
  // this device. Without the flag they would all go to the service.
  bIsLocalServer = true;
}

void MainApp::joinTable(std::int64_t bet, Text gameType, Text tableId, bool isNewGame) {
  // Counts the request, not the seat: the event is sent before the service has answered, so a join
  // that fails is counted too.
  Platform::get().analytics->event("Start_Multiplayer_Game", {{"gametype", gameType}});
  m_jabber->JoinPublicTable(bet, tableId, AppData::PLATFORM, isNewGame, gameType);
}
void MainApp::CreateCarromTable(const TableData& data, bool isFreeStyle, std::int64_t bet, Text gameMode) {
  m_jabber->CreateCarromTable(data, AppData::PLATFORM, isFreeStyle, bet, gameMode);
}
void MainApp::CancelMatchMaking(Text tableId) { m_jabber->CancelMatchMaking(tableId); }
void MainApp::leaveTable(Text tableId) {
  // The id matters only to the service. The local server ends its game whatever id is given.
  bIsLocalServer ? m_localServer.LeaveGame() : m_jabber->LeaveCarromTable(tableId);
}
void MainApp::GetActiveTables() { m_jabber->GetActiveTable(); }
void MainApp::RejoinTable(const Jid& tableId, bool join) {
  m_jabber->RejoinActiveTable(tableId, join, AppData::PLATFORM);
}
void MainApp::getTableLevels() { m_jabber->getTableLevels(); }
void MainApp::selectMySeatIndex(Text tableId, Text index) { m_jabber->SelectMySeat(tableId, index); }
void MainApp::playerStandupFromTable(Text tableId, bool now, int set) {
  m_jabber->PlayerStandupFromTable(tableId, now, set);
}

void MainApp::HandleCreateTableSuccess(const TableData& data) {
  // Stored before anyone is told, so that a listener to OnCreateTableSuccess already finds the new
  // table in m_tableId.
  m_tableId = data.tableId_;
  OnCreateTableSuccess(data);
  m_appDelegate.onCreateTableSuccess(data);
}

// The end of a table that was left before doesn't end a game on this device.
void MainApp::HandleTableSeatUpdate(Text tableId, const SeatInfoStruct& seat, bool destroy, Text killReason,
                                    Text killTableReason) {
  // Both conditions are needed: an update without destroy, or one for another table, leaves the
  // local game as it is. The delegate gets the update in either case, after the local game is
  // cleared.
  if (destroy && tableId == kLocalTableId) m_localServer.ClearGame();
  m_appDelegate.OnTableSeatUpdateReceived(tableId, seat, destroy, killReason, killTableReason);
}

// --- A match

void MainApp::StrikerShot(const Jid& tableId, const SendShotData& data) {
  bIsLocalServer ? m_localServer.sendLocalGameStrikerShot(data) : m_jabber->StrikerShot(tableId, data);
}
// Who sits beside me needs no live moves.
void MainApp::sendMoveCarromPos(const Jid& toPlayer, const Jid& tableId, const StrikerMoveData& data) {
  if (!bIsLocalServer) m_jabber->moveStriker(toPlayer, tableId, data);
}
void MainApp::sendAimStriker(const Jid& toPlayer, const Jid& tableId, const StrikerAimData& data) {
  if (!bIsLocalServer) m_jabber->aimStriker(toPlayer, tableId, data);
}
void MainApp::sendRoateCarrommen(const Jid& toPlayer, const Jid& tableId, const RotateCarromenData& data) {
  if (!bIsLocalServer) m_jabber->rotateCarrommen(toPlayer, tableId, data);
}
void MainApp::PlayAgain(const Jid& tableId) { m_jabber->PlayAgain(tableId); }
void MainApp::BuyOkClickedRematchScreen(const Jid& tableId) { m_jabber->BuyOkClickedRematchScreen(tableId); }
void MainApp::PlayerInfo(const Jid& tableId, Text player) { m_jabber->PlayerInfo(tableId, player); }

// Without a login the records wait in the preferences for the next one.
void MainApp::SetLedgerData(Text data, bool singlePlayer) {
  if (IsLoggedIn()) ledger_.upload(data, singlePlayer);
}

void MainApp::HandleWinnerReceived(Text tableId, const WinnerReceivedStruct& winner) {
  m_appDelegate.OnWinnerReceived(tableId, winner);
  AppRater::IncrementGameCount();
}

// A tourney sends its shots again, and the rules server on this device takes every shot.
void MainApp::HandleStrikerShotError(Text error, bool isCashTourney) {
  if (!isCashTourney && !bIsLocalServer) m_appDelegate.onStrikerShotError(error);
}

void MainApp::HandleMoveStrikerSuccess(const StrikerMoveData& move, Text tableId) {
  // One packet can hold several positions, and only the last is passed on: of 10, 14 and 19 the
  // delegate gets 19. The check must stay, because back() on an empty list is undefined.
  if (!move.moveX.empty()) m_appDelegate.onMoveStrikerSuccess(move.moveX.back(), tableId);
}

void MainApp::HandlePlayerInfoError(const GetPlayerInfoTaskData& info) {
  m_appDelegate.OnGetPlayerInfoError(info.tableId, info.player);
}

// --- Chat

std::string MainApp::controlledTable() const {
  // Without a controller the table is empty, and the chat calls below still go out with that.
  const auto controller = CarromViewController::Instance;
  return controller ? controller->m_tableId : "";
}

void MainApp::SendMessage(const Jid& to, Text text) {
  if (!text.empty()) m_jabber->SendMessage(to, text, controlledTable());
}
void MainApp::setGameChatAction(Text tableId, Text playerId, Text action) {
  m_jabber->setGameChatAction(tableId, playerId, action);
}
void MainApp::TellServerToBlockChat(Text isBlocked) {
  if (!bIsLocalServer) m_jabber->TellServerToBlockChat(isBlocked, controlledTable());
}

void MainApp::HandleMessageReceived(const MessageEventArgs& chat) {
  m_appDelegate.OnMessageReceived(chat.jid, chat.text, chat.type, chat.delayed);
}

// The player's own block or its end, once the service knows of it.
void MainApp::HandleBlockChatSuccess(Text isBlocked) {
  // Case and outer blanks don't matter, so " True " counts as true. An empty answer means that the
  // block has ended. Another word, such as "1", throws before the game, the delegate or the hud
  // hears of it.
  const std::string word = lower(trim(isBlocked));
  if (word != "true" && word != "false" && !word.empty())
    throw std::invalid_argument("neither true nor false: " + isBlocked);
  // Without a game there is no block to set, and the delegate isn't told. The hud, where there is
  // one, hears of the success all the same. The delegate gets the text as it came, not the trimmed
  // word.
  if (CarromGame* game = CarromGame::getInstance()) {
    game->setMyChatBlock(word == "true");
    m_appDelegate.SendEventOnBlockChatSuccess(isBlocked);
  }
  if (const auto hud = MultiPLayerIngameUIGovernor::m_MultiPLayerIngameUIGovernor) hud->OnChatBlockSuccess();
}

// --- Dealers

void MainApp::changeDealer(Text tableId, Text dealerCost, int index) {
  m_jabber->changeDealer(tableId, dealerCost, std::to_string(index));
}
void MainApp::tipDealer(Text tableId, Text tipAmount) { m_jabber->tipDealer(tableId, tipAmount); }

namespace {
// Success and error reach the delegate in the same shape; an empty error text marks the success.
GameDealerInfo dealerChange(const std::string& tableId, const std::string& cost, const std::string& error) {
  GameDealerInfo dealer;
  dealer.m_tableId = tableId;
  dealer.m_dealerCost = cost;
  dealer.m_error = error;
  return dealer;
}
}  // namespace

void MainApp::HandleChangeDealerSuccess(Text tableId, Text dealerCost) {
  m_appDelegate.OnChangeDealerSuccess(dealerChange(tableId, dealerCost, ""));
}
void MainApp::HandleChangeDealerError(Text tableId, Text dealerCost, Text error) {
  m_appDelegate.OnChangeDealerError(dealerChange(tableId, dealerCost, error));
}

}  // namespace carrom
