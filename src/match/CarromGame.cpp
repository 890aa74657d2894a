/*
 * Runs one carrom table: it seats the players, keeps the board, turn and chat state, and orders
 * the traffic between service and table controller. What the service says comes in through post,
 * waits in the incoming queue, changes the game by the effect its kind has in one table of rows,
 * and then goes on to the controller as a work item. What the player does becomes a call in the
 * outgoing queue. The two queues share m_outgoingEvent, the request whose reply is awaited: while
 * it is set, nothing else is applied or sent. A reply clears it, the held events follow, and then
 * the next call goes out.
 */
#include "match/CarromGame.h"

#include <functional>
#include <map>
#include <optional>

#include "app/MainApp.h"
#include "base/Enumerators.h"
#include "base/Log.h"
#include "base/Text.h"
#include "records/AppData.h"
#include "shell/navigation/OutGameParent.h"

namespace carrom {
namespace {

using In = IncomingNetworkEventForGame;
using Out = OutgoingNetworkEventForGame;
using Item = CarromAnimationEvent;

constexpr const char* kIBlockChat = "You have blocked the chat. Unblock to enable the chat feature.";
constexpr const char* kOpponentBlocksChat = "Opponent has blocked your chat.";
constexpr std::int64_t kLongestWait = 20000;  // ms, of a request behind one that gets no reply

// False while there is no app object, so players then count as somebody else.
bool isMe(const Jid& jid) { return MainApp::m_mainApp && MainApp::m_mainApp->isCurrentUser(jid); }

// Throws std::bad_any_cast when the payload holds another type than the row's effect expects;
// applyIncomingNetworkEvent catches that and logs it. The reference lives as long as the payload.
template <class T>
const T& get(const Payload& item) {
  return std::any_cast<const T&>(item);
}

// The first player who passes the test, or none.
template <class Test>
Handle<CarromPlayer> firstSeated(const CarromGame& game, Test test) {
  for (const auto& [seat, player] : game.activePlayers)
    if (test(*player)) return player;
  return nullptr;
}
template <class Test>
Handle<CarromPlayer> firstWatching(const CarromGame& game, Test test) {
  for (const auto& player : game.watchingPlayers)
    if (test(*player)) return player;
  return nullptr;
}
// The test refers to the address and doesn't copy it, so it has to be used up while that address
// still exists.
auto hasAddress(const Jid& jid) {
  return [&jid](const CarromPlayer& player) { return CarromGame::checkPlayerWithJid(player, jid); };
}

// "fb_123" becomes "123", while "a_fb_1" stays as it is, because the mark has to stand in front.
// Once it does, later occurrences of it go as well.
std::string withoutMark(std::string node) {
  return node.starts_with("fb_") ? replaceAll(std::move(node), "fb_", "") : node;
}

// Makes a new player, with a contact of his own, from what the table information tells. It takes
// no seat for him; the constructor does that.
Handle<CarromPlayer> seated(const PlayerInformation& known) {
  const auto contact = make<Friend>(Gender::Unknown, known.playerName, withoutMark(known.playerJid.Node()),
                                    known.playerJid.Str());
  contact->Xp = toInt(known.xp_);
  const auto player = make<CarromPlayer>(contact);
  player->playerLevel = std::to_string(known.playerLevel);
  player->totalChips = known.playerMoney;
  player->queenpot = known.queenpot;
  player->gamewon = known.gamewon;
  player->gameloss = known.gameloss;
  player->winstreak = known.winstreak;
  player->xpPercent = known.xpPercent;
  player->Color = known.color_;
  player->strikerUrl = known.strikerUrl;
  player->handUrl = known.handUrl;
  player->strikerIndex = known.strikerIndex;
  player->handIndex = known.handIndex;
  player->isChatBlock = known.isChatBlocked;
  player->setPottecCarrommen(known.pottedCaromman);
  return player;
}

}  // namespace

// --- The table

CarromGame::CarromGame(const CarromTableData& tableInfo)
    : tableId(tableInfo.tableId),
      foulCaromman(tableInfo.foulCaromman),
      foulCarommanPosition(tableInfo.foulCarommanPosition),
      myCarrommenRayLenght(tableInfo.myCarrommenRayLenght),
      m_currentPlayerTurnInfo(tableInfo.turnInfo_),
      carromMensState_(tableInfo.state_),
      tableState_(tableInfo.tableState),
      gameType_(tableInfo.gameType_),
      chatErrorMsg(tableInfo.chatErrorMsg),
      isOpponentChatAvaialbe(tableInfo.isOpponentChatEnable),
      turnNumber(tableInfo.turnNumber) {
  m_Instance = this;
  // The turn was copied from the table information; its table id is set here to be this table's in
  // any case.
  m_currentPlayerTurnInfo.m_tableId = tableId;
  for (const PlayerInformation& known : tableInfo.playerInfo) {
    const auto player = seated(known);
    if (isMe(known.playerJid)) {
      betAmount = known.m_betAmount;
      // A negative length means none was given for me, and the table's own value stays.
      if (known.rayLength >= 0) myCarrommenRayLenght = known.rayLength;
      isOpponentChatBlocked = known.isChatBlocked;
      CameraAngle = known.angle_;
      addMe(player, 1);
    } else {
      if (const auto match = OutGameParent::m_OutGameParent) {
        match->OppLevel = player->playerLevel;
        match->OppName = known.playerName;
      }
      addPlayer(player, 2);
    }
  }
  // Comes after the loop, because the chat notice is worked out from the players who are seated by
  // then.
  setMyChatBlock(isOpponentChatBlocked);
  if (MainApp::m_mainApp) MainApp::m_mainApp->bIsLocalServer = tableInfo.isLocalGameTable;
}

// A newer table may have made itself the instance before this one goes, and then it must stay.
CarromGame::~CarromGame() {
  if (m_Instance == this) m_Instance = nullptr;
}

// Gives up the awaited reply first. Otherwise the way back to the lobby would be held behind a
// request that may get no answer. Events already queued are applied before it, as it joins at the
// end.
void CarromGame::close(const KillReasonStruct& reason) {
  m_outgoingEvent = Out::SEND_NONE;
  post(In::BACK_TO_LOBBY_RECEIVED, reason);
}

// Sends what is still queued, such as a leave request, without waiting for replies: clearing the
// mark before each pass lets the next call out, and each pass takes one from the queue.
void CarromGame::destroy() {
  betAmount = 0;
  while (!m_outgoingNetworkEventArray.empty()) {
    m_outgoingEvent = Out::SEND_NONE;
    applyOutgoingNetworkEvent();
  }
  if (m_Instance == this) m_Instance = nullptr;
}

void CarromGame::addMessageToTableChatVector(const GameMessageStruct& gms) {
  tableChatVector.push_back(gms);
  MainApp::m_mainApp->getAppDelegate().OnUpdateChatTable(gms);
}

void CarromGame::updateMyMoneyInGame(std::int64_t cost) {
  if (const auto me = myPlayer()) {
    me->totalChips -= cost;
  } else {
    auto& money = MainApp::m_mainApp->CurrentUser->Money;
    money = money - cost;
  }
}

// --- Players

Handle<CarromPlayer> CarromGame::getPlayerAtIndex(int key) const {
  for (const auto& [seat, player] : activePlayers)
    if (seat == key) return player;
  return nullptr;
}

// Looks among the seated first, then the watchers. The id may be the contact's id or the node of
// the address, which can differ by the "fb_" mark. An empty id finds nobody, even if a contact has
// an empty id too.
Handle<CarromPlayer> CarromGame::getPlayerForFbId(std::string_view id) const {
  const auto isIt = [id](const CarromPlayer& player) {
    return !id.empty() && (player.contact->FriendId() == id || player.contact->FriendJid->Node() == id);
  };
  const auto player = firstSeated(*this, isIt);
  return player ? player : firstWatching(*this, isIt);
}

Handle<CarromPlayer> CarromGame::getPlayerForJabberIdFromActive(const Jid& jid) const {
  return jid.IsEmpty() ? nullptr : firstSeated(*this, hasAddress(jid));
}

Handle<CarromPlayer> CarromGame::getPlayerForJabberIdFromAll(const Jid& jid) const {
  if (jid.IsEmpty()) return nullptr;
  const auto player = firstSeated(*this, hasAddress(jid));
  return player ? player : firstWatching(*this, hasAddress(jid));
}

void CarromGame::addMe(Handle<CarromPlayer> me, int key) {
  addPlayer(std::move(me), key);
  myIndex = key;
}

// Seat numbers stay unique: a player added to a taken seat replaces the one who sat there.
void CarromGame::addPlayer(Handle<CarromPlayer> player, int key) {
  for (auto& [seat, seatedOne] : activePlayers)
    if (seat == key) {
      seatedOne = std::move(player);
      return;
    }
  activePlayers.emplace_back(key, std::move(player));
}

// Moves the player from his seat to the watchers; false when the seat is empty. The local handle
// keeps him alive while the lists change.
bool CarromGame::playerStandUpAtIndex(int key) {
  const auto player = getPlayerAtIndex(key);
  if (!player) return false;
  const Jid& jid = player->contact->FriendJid;
  // A watcher with the same address is taken out first, so that the person isn't listed twice.
  if (!playerLeaveTableWithPlayer(firstWatching(*this, hasAddress(jid)))) player->IsLeader = false;
  watchingPlayers.push_back(player);
  std::erase_if(activePlayers, [key](const auto& one) { return one.first == key; });
  return true;
}

// Takes the player out of the watchers only; one who is seated keeps his seat. The result says
// whether a player was given, not whether he was found in the list.
bool CarromGame::playerLeaveTableWithPlayer(const Handle<CarromPlayer>& player) {
  if (player) std::erase(watchingPlayers, player);
  return static_cast<bool>(player);
}

bool CarromGame::playerLeaveTableAtIndex(int key) {
  playerLeaveTableWithPlayer(getPlayerAtIndex(key));
  return false;
}

// Sets the flag anew for all who are seated, so the former leader loses it. An address that nobody
// here has leaves the seats without a leader.
void CarromGame::setLeaderPlayer(const Jid& leader) {
  for (const auto& [seat, player] : activePlayers) player->IsLeader = checkPlayerWithJid(*player, leader);
}

// 0 stands for no dealer; the constructor's seats begin at 1.
int CarromGame::getDealerPlayerIndex() const {
  for (const auto& [seat, player] : activePlayers)
    if (player->dealer) return seat;
  return 0;
}

// Compares node and domain and ignores the resource, so a player is recognised from whichever of
// his sessions a message comes.
bool CarromGame::checkPlayerWithJid(const CarromPlayer& player, const Jid& jid) {
  return player.contact->FriendJid->BareEquals(jid);
}

bool CarromGame::isItMe(const Friend& contact) { return isMe(contact.FriendJid); }
// An address with a resource is refused, even if it is the user's own.
bool CarromGame::isItMe(std::string_view bareAddress) {
  const Jid jid(bareAddress);
  return jid.IsBare() && isMe(jid);
}

// On a local table the seat decides, 1 being mine; elsewhere the address of the player whose turn
// it is.
bool CarromGame::isMyTurn(const CarromPlayerTurnStruct& turn) {
  return MainApp::m_mainApp->bIsLocalServer ? turn.index == 1 : isMe(Jid(turn.m_player));
}

// A player's flag means that he did the blocking, so mine gives the first text and another's the
// second. If several have blocked, the last in seating order decides. If nobody has, the old text
// stays.
void CarromGame::updateChatBlockMsg() {
  for (const auto& [seat, player] : activePlayers)
    if (player->isChatBlock) chatBlockMsg = isItMe(*player->contact) ? kIBlockChat : kOpponentBlocksChat;
}

void CarromGame::setMyChatBlock(bool blocked) {
  isOpponentChatBlocked = blocked;
  if (const auto me = myPlayer()) me->isChatBlock = blocked;
  updateChatBlockMsg();
  // My own block wins over the opponent's: with both set, the call above may have left the other
  // text.
  if (blocked) chatBlockMsg = kIBlockChat;
}

// --- Events coming in

namespace {

// Tells whether the work item goes to the table controller.
using Effect = std::function<bool(CarromGame&, const Payload&)>;

// One row of the table below. A Reply goes to the front of the queue, a Push to the end, and a
// Newest to the end after older ones of its kind are dropped. Without an item the controller isn't
// told, whatever the effect returns; without an effect the item goes out as it is.
struct Incoming {
  enum Way { Reply, Push, Newest } way = Push;
  Out answers = Out::SEND_NONE;
  std::optional<Item> item = {};
  Effect effect = {};
};

// What went wrong is shown, and the board put right again.
Effect failed(const char* otherwise) {
  // The lambda keeps the bare pointer, so the fallback has to be a string literal or live as long
  // as the rows. An empty reason from the service brings up the fallback.
  return [otherwise](CarromGame&, const Payload& reason) {
    const auto& text = get<std::string>(reason);
    MainApp::m_mainApp->getAppDelegate().OnSyncCarromTable(text.empty() ? otherwise : text);
    return false;
  };
}

// Serves both sides: the confirmation of my shot and the shot of the opponent. Only the latter has
// an item, since my own board has already played mine.
bool keepBoard(CarromGame& game, const Payload& shot) {
  game.carromMensState_ = get<SendShotData>(shot).activeCarromenPositions;
  return true;
}

// Runs before the controller hears of the turn, so m_gameState and the turn info are up to date
// when it does.
bool keepTurn(CarromGame& game, const Payload& item) {
  const auto& turn = get<CarromPlayerTurnStruct>(item);
  copyTurn(turn, game.m_currentPlayerTurnInfo);
  game.m_gameState = CarromGame::isMyTurn(turn) ? CarromGameState::GAMESTATE_TURN
                                                : CarromGameState::GAMESTATE_OTHER_PLAYER_TURN;
  return true;
}

// "pack" ends the round for the player but leaves him his seat; "watch" moves him to the watchers.
// If that is me, myIndex becomes 0, a seat the constructor gives to nobody. An empty seat changes
// nothing, yet the controller still gets the update.
bool changeSeat(CarromGame& game, const Payload& item) {
  const auto& seat = get<SeatInfoStruct>(item);
  const auto player = game.getPlayerAtIndex(seat.m_index);
  if (player && seat.m_event == "pack") player->setNotPlaying();
  if (player && seat.m_event == "watch") {
    if (game.isItMe(*player->contact)) {
      game.myIndex = 0;
      game.standupNextRound = false;
    }
    game.playerStandUpAtIndex(seat.m_index);
  }
  return true;
}

bool leave(CarromGame& game, const Payload&) {
  game.standupNextRound = false;
  return game.iLeaveTheTable();
}

bool sayGoodbye(CarromGame& game, const Payload& player) {
  game.playerLeaveTableWithPlayer(game.getPlayerForJabberIdFromAll(Jid(get<std::string>(player))));
  return true;
}

bool setLeader(CarromGame& game, const Payload& player) {
  game.setLeaderPlayer(Jid(get<std::string>(player)));
  return true;
}

// Goes out by the fast event, ahead of the controller's other work. The false and the empty item
// in its row keep it from being sent a second time.
bool showProfileFirst(CarromGame&, const Payload& info) {
  CarromGame::insertCarromAnimationEvent(Item::ANIMATE_PLAYER_INFO_SUCCESS, info);
  return false;
}

// Pictures come in without a table id, so this may be of someone who isn't here; the controller
// then hears nothing.
bool setPicture(CarromGame& game, const Payload& item) {
  const auto& picture = get<PlayerAvatarData>(item);
  const auto player = game.getPlayerForFbId(picture.id);
  if (player) player->contact->AvatarImage = picture.image;
  return static_cast<bool>(player);
}

// Unlike a picture, a gift reaches seated players only; one for a watcher is dropped.
bool giveGift(CarromGame& game, const Payload& item) {
  const auto& gift = get<RecvGiftInfo>(item);
  const auto player = game.getPlayerForJabberIdFromActive(Jid(gift.toId_));
  if (player) player->giftIndex = gift.giftIndex_;
  return static_cast<bool>(player);
}

// The price is taken off when the service confirms the change, not when it is asked for, so a
// refused change costs nothing.
bool payDealer(CarromGame& game, const Payload& dealer) {
  if (const auto me = game.myPlayer()) me->totalChips -= toLong(get<GameDealerInfo>(dealer).m_dealerCost);
  return false;
}

// How an event of each kind comes in, which request it answers, and what it does. Kinds that don't stand here
// are pushes without an effect.
const Incoming& incoming(In kind) {
  constexpr auto Reply = Incoming::Reply;
  constexpr auto Push = Incoming::Push;
  constexpr auto Newest = Incoming::Newest;
  constexpr auto unasked = Out::SEND_NONE;
  constexpr std::nullopt_t none = std::nullopt;
  // Built once and kept, so the references handed out stay valid. A row's answers must name the
  // kind given to request for that call; with a wrong one the reply would never release the queue.
  // PLAY_AGAIN replies name none, as PlayAgain doesn't wait.
  static const std::map<In, Incoming> rows = {
      {In::MOVE_STRIKER_SUCCESS, {Reply, Out::SEND_STRIKER_POSITION}},
      {In::MOVE_STRIKER_ERROR,
       {Reply, Out::SEND_STRIKER_POSITION, none, failed("An Error occured while moving striker")}},
      {In::MOVE_STRIKER_RECEIVED, {Newest, unasked, Item::ANIMATE_MOVE_STRIKER}},
      {In::AIM_STRIKER_SUCCESS, {Reply, Out::SEND_STRIKER_AIM}},
      {In::AIM_STRIKER_ERROR,
       {Reply, Out::SEND_STRIKER_AIM, none, failed("An Error occured while aiming the striker")}},
      {In::AIM_STRIKER_RECEIVED, {Newest, unasked, Item::ANIMATE_AIM_STRIKER}},
      {In::ROT_CARROMMEN_RECEIVED, {Newest, unasked, Item::ANIMATE_ROT_CARROMMEN_RECEIVED}},
      {In::STRIKER_SHOT_SUCCESS, {Reply, Out::SEND_STRIKER_SHOT, none, keepBoard}},
      {In::STRIKER_SHOT_ERROR,
       {Reply, Out::SEND_STRIKER_SHOT, none, failed("An Error occured while sending the shot")}},
      {In::STRIKER_SHOT_RECEIVED, {Newest, unasked, Item::ANIMATE_STRIKER_SHOT_RECEIVED, keepBoard}},
      {In::PLAYER_TURN_RECEIVED, {Newest, unasked, Item::ANIMATE_PLAYER_TURN_RECEIVED, keepTurn}},
      {In::PLAYER_TURN_UPDATE_RECEIVED, {Newest}},
      {In::SCORE_UPDATE_RECEIVED, {Push, unasked, Item::ANIMATE_SCORE_UPDATE_RECEIVED}},
      {In::QUEEN_STATE_CHANGE, {Push, unasked, Item::ANIMATE_QUEEN_STATE_CHANGE}},
      {In::WINNER_RECEIVED, {Push, unasked, Item::ANIMATE_WINNER_RECEIVED}},
      {In::BACK_TO_LOBBY_RECEIVED, {Push, unasked, Item::BACK_TO_LOBBY_RECEIVED}},

      {In::PLAY_AGAIN_RECEIVED, {Push, unasked, Item::ANIMATE_PLAY_AGAIN_RECEIVED}},
      {In::PLAY_AGAIN_SUCCESS, {Reply}},
      {In::PLAY_AGAIN_ERROR, {Reply, unasked, Item::ANIMATE_PLAY_AGAIN_ERROR}},
      {In::BUY_CHIPS_WAITING_RECEIVED, {Push, unasked, Item::ANIMATE_BUY_CHIPS_RECEIVED}},

      {In::TABLE_LEAVE_RECEIVED, {Push, unasked, Item::ANIMATE_TABLE_LEAVE_RECEIVED, sayGoodbye}},
      {In::TABLE_LEAVE_SUCCESS, {Reply, Out::SEND_LEAVE, none, leave}},
      {In::TABLE_LEAVE_ERROR, {Reply, Out::SEND_LEAVE}},
      {In::TABLE_SEAT_UPDATE_RECEIVED, {Push, unasked, Item::ANIMATE_TABLE_UPDATE_RECEIVED, changeSeat}},
      {In::TABLE_STANDUP_SUCCESS, {Reply, Out::SEND_STANDUP}},
      {In::TABLE_STANDUP_ERROR, {Reply, Out::SEND_STANDUP}},
      {In::SEAT_SELECTION_SUCCESS, {Reply, Out::SEND_SEAT_INDEX}},
      {In::SEAT_SELECTION_ERROR, {Reply, Out::SEND_SEAT_INDEX}},
      {In::LEADER_RECEIVED, {Push, unasked, Item::ANIMATE_LEADER_RECEIVED, setLeader}},

      {In::PLAYER_INFO_SUCCESS, {Reply, Out::SEND_GET_PLAYER_INFO, none, showProfileFirst}},
      {In::PLAYER_INFO_ERROR, {Reply, Out::SEND_GET_PLAYER_INFO, Item::ANIMATE_PLAYER_INFO_ERROR}},
      {In::PLAYER_AVATAR_UPDATED, {Push, unasked, Item::ANIMATE_PLAYER_AVATAR_UPDATED, setPicture}},
      {In::GAME_CHAT_ACTION_SET_SUCCESS,
       {Reply, Out::SEND_GAME_CHAT_ACTION, Item::ANIMATE_GAME_CHAT_ACTION_SET_SUCCESS}},
      {In::GAME_CHAT_ACTION_SET_ERROR, {Reply, Out::SEND_GAME_CHAT_ACTION}},

      {In::PURCHASE_GIFT_SUCCESS, {Reply, Out::SEND_PURCHASE_GIFT}},
      {In::PURCHASE_GIFT_ERROR, {Reply, Out::SEND_PURCHASE_GIFT}},
      {In::GIFT_RECEIVED, {Push, unasked, Item::ANIMATE_GIFT_RECEIVED, giveGift}},
      {In::CHANGE_DEALER_SUCCESS, {Reply, Out::SEND_CHANGE_DEALER, none, payDealer}},
      {In::CHANGE_DEALER_ERROR, {Reply, Out::SEND_CHANGE_DEALER}},
      {In::TIP_DEALER_SUCCESS, {Reply, Out::SEND_TIP_DEALER}},
      {In::TIP_DEALER_ERROR, {Reply, Out::SEND_TIP_DEALER}},
  };
  static const Incoming withoutEffect;
  const auto found = rows.find(kind);
  return found == rows.end() ? withoutEffect : found->second;
}

}  // namespace

// Entry for what the service says. If a shot awaits its reply and a turn comes in, the turn is
// held; STRIKER_SHOT_SUCCESS then goes in front of it, matches the shot and is applied, and the
// turn follows in the same loop.
void CarromGame::post(In kind, Payload item) {
  const Incoming& row = incoming(kind);
  if (row.way == Incoming::Reply) return insertOnIncomingNetworkEvent({kind, std::move(item)});
  if (row.way == Incoming::Newest) {
    // An older one may be in either of two places: already with the controller as a work item, or
    // still held here. Both go. The effect of a held one never runs, so of two turns held behind a
    // shot only the second reaches keepTurn.
    if (row.item) MainApp::m_mainApp->getAppDelegate().OnRemoveNetworkEvent(*row.item);
    RemoveIncomingNetworkEvent(kind);
  }
  addOnIncomingNetworkEvent({kind, std::move(item)});
}

void CarromGame::addOnIncomingNetworkEvent(IncomingNetworkEvent event) {
  m_incomingNetworkEventArray.push_back(std::move(event));
  applyIncomingNetworkEvent();
}

void CarromGame::insertOnIncomingNetworkEvent(IncomingNetworkEvent event) {
  m_incomingNetworkEventArray.push_front(std::move(event));
  applyIncomingNetworkEvent();
}

void CarromGame::RemoveIncomingNetworkEvent(In kind) {
  std::erase_if(m_incomingNetworkEventArray, [kind](const auto& event) { return event.m_event == kind; });
}

// Looking at the front is enough, because replies are put there.
bool CarromGame::responseReceived() const {
  return !m_incomingNetworkEventArray.empty() && m_outgoingEvent != Out::SEND_NONE &&
         incoming(m_incomingNetworkEventArray.front().m_event).answers == m_outgoingEvent;
}

// Applies events until the queue is empty or a request is waiting, then lets one call out. Tells
// whether any event was applied.
bool CarromGame::applyIncomingNetworkEvent() {
  bool applied = false;
  while (!m_incomingNetworkEventArray.empty() && (m_outgoingEvent == Out::SEND_NONE || responseReceived())) {
    // Taken out of the queue before it is applied, since a handler may post again and change the
    // queue underneath.
    const IncomingNetworkEvent event = std::move(m_incomingNetworkEventArray.front());
    m_incomingNetworkEventArray.pop_front();
    // Cleared before the effect runs, so that a handler may send a request of its own. If it does,
    // the loop stops there until that reply comes.
    m_outgoingEvent = Out::SEND_NONE;
    applied = true;
    try {
      apply(event);
    } catch (const std::exception& error) {
      // A failing event is logged and given up, so that those behind it still get their turn.
      log("Match event " + nameOf(event.m_event) + " failed: " + error.what());
    }
  }
  applyOutgoingNetworkEvent();
  return applied;
}

// The effect comes first, so the controller finds the game already changed when the item arrives.
void CarromGame::apply(const IncomingNetworkEvent& event) {
  const Incoming& row = incoming(event.m_event);
  const bool wanted = !row.effect || row.effect(*this, event.item);
  if (row.item && wanted) addCarromAnimationEvent(*row.item, event.item);
}

void CarromGame::addCarromAnimationEvent(Item kind, const Payload& data) {
  MainApp::m_mainApp->getAppDelegate().OnUpdateUIOnNetworkEvent({kind, data});
}
void CarromGame::insertCarromAnimationEvent(Item kind, const Payload& data) {
  MainApp::m_mainApp->getAppDelegate().OnFastUpdateUIOnNetworkEvent({kind, data});
}

// --- Requests going out

void CarromGame::selectDesiredSeatAtIndex(int index) {
  // The call copies its arguments, as it may run long after this method has returned. It reaches
  // the table through this, which holds because the queue belongs to the game.
  request(Out::SEND_SEAT_INDEX,
          [=, this](MainApp& app) { app.selectMySeatIndex(tableId, std::to_string(index)); });
}
void CarromGame::standUpFromTable(bool now, int set) {
  request(Out::SEND_STANDUP, [=, this](MainApp& app) { app.playerStandupFromTable(tableId, now, set); });
}
void CarromGame::leaveTable() {
  request(Out::SEND_LEAVE, [this](MainApp& app) { app.leaveTable(tableId); });
}
void CarromGame::signalGetPlayerInfo(const std::string& playerId) {
  request(Out::SEND_GET_PLAYER_INFO, [=, this](MainApp& app) { app.PlayerInfo(Jid(tableId), playerId); });
}
void CarromGame::changeDealer(int buyValue, int index) {
  request(Out::SEND_CHANGE_DEALER,
          [=, this](MainApp& app) { app.changeDealer(tableId, std::to_string(buyValue), index); });
}
void CarromGame::tipDealer(int chips) {
  request(Out::SEND_TIP_DEALER, [=, this](MainApp& app) { app.tipDealer(tableId, std::to_string(chips)); });
}
// Makes no call to the service, but still holds the queues until PURCHASE_GIFT_SUCCESS or
// PURCHASE_GIFT_ERROR is posted.
void CarromGame::purchaseGiftAtIndex(int, std::int64_t, const std::string&, bool) {
  request(Out::SEND_PURCHASE_GIFT, [](MainApp&) {});
}
void CarromGame::setGameChatAction(const Jid& table, const std::string& player, const std::string& action) {
  // Uses the table it is given, unlike its neighbours, which use the game's own id.
  request(Out::SEND_GAME_CHAT_ACTION,
          [=](MainApp& app) { app.setGameChatAction(table.Str(), player, action); });
}
void CarromGame::setStrikerShot(const SendShotData& data) {
  request(Out::SEND_STRIKER_SHOT, [=, this](MainApp& app) { app.StrikerShot(Jid(tableId), data); });
}
void CarromGame::PlayAgain() {
  tell(Out::SEND_PLAY_AGAIN, [this](MainApp& app) { app.PlayAgain(Jid(tableId)); });
}
void CarromGame::buyChipsOkClicked() {
  tell(Out::SEND_BUY_OK_CLICKED_REMATCH_SCREEN,
       [this](MainApp& app) { app.BuyOkClickedRematchScreen(Jid(tableId)); });
}

// Live samples for the player at a seat. Without one there nobody wants them.
template <class Samples>
void CarromGame::relay(Out kind, int seat, const std::string& table, const Samples& samples,
                       void (MainApp::*call)(const Jid&, const Jid&, const Samples&)) {
  // The seat is looked up when the sample goes out, not when it is queued, so one that waited
  // behind a request goes to whoever sits there by then, or is dropped.
  tell(kind, [=, this](MainApp& app) {
    const auto player = getPlayerAtIndex(seat);
    if (!player) return;
    // Keeps the player's node and domain but names this app as the resource, so the sample is
    // addressed to his session in the game.
    const Jid& jid = player->contact->FriendJid;
    (app.*call)(Jid(jid.Node(), jid.Domain(), AppData::APP_NAME), Jid(table), samples);
  });
}
void CarromGame::sendMoveCarromPosition(const std::string& table, int index, const StrikerMoveData& data) {
  relay(Out::SEND_STRIKER_POSITION, index, table, data, &MainApp::sendMoveCarromPos);
}
void CarromGame::sendAIMSTRIKER(const std::string& table, int index, const StrikerAimData& data) {
  relay(Out::SEND_STRIKER_AIM, index, table, data, &MainApp::sendAimStriker);
}
void CarromGame::sendROTATECARROMMEN(const std::string& table, int index, const RotateCarromenData& data) {
  relay(Out::SEND_ROTATE_CARROMMEN, index, table, data, &MainApp::sendRoateCarrommen);
}

// Queues a call that blocks both queues from its sending until its reply. The kind has to be one
// that some row answers.
void CarromGame::request(Out kind, OutgoingNetworkEvent::Call send) {
  m_outgoingNetworkEventArray.push_back({kind, true, std::move(send)});
  applyOutgoingNetworkEvent();
}
// Queues a call that nobody waits for. It still keeps its place, so it is held while an earlier
// request is unanswered.
void CarromGame::tell(Out kind, OutgoingNetworkEvent::Call send) {
  m_outgoingNetworkEventArray.push_back({kind, false, std::move(send)});
  applyOutgoingNetworkEvent();
}

// Sends at most one call each time; the others go with later events or calls. False when nothing
// was sent.
bool CarromGame::applyOutgoingNetworkEvent() {
  if (m_outgoingNetworkEventArray.empty()) return false;
  if (m_outgoingEvent != Out::SEND_NONE) {
    const std::int64_t waiting =
        TimeParser::getCurrentTime() - m_outgoingNetworkEventArray.front().created_at;
    // No timer stands behind this: the wait is measured when something calls in here, and only if
    // a call is queued. With a shot unanswered and a leave queued at 5000 ms, a look at 24000
    // finds 19000 and goes on waiting; one at 26000 finds 21000 and disconnects.
    if (waiting > kLongestWait) MainApp::m_mainApp->doDisconnect();
    return false;
  }
  const OutgoingNetworkEvent event = std::move(m_outgoingNetworkEventArray.front());
  m_outgoingNetworkEventArray.pop_front();
  // Marked before the call is made: should the reply come while send is still running, it finds
  // its request. Marked afterwards, it would wait for a reply that had already passed.
  if (event.awaitsReply) m_outgoingEvent = event.m_event;
  event.send(*MainApp::m_mainApp);
  return true;
}

}  // namespace carrom
