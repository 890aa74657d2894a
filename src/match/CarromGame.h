#pragma once

#include <deque>
#include <utility>

#include "match/CarromPlayer.h"

namespace carrom {

// The table at which the user plays, from its first information until it is left or closed. Seat 1 is mine,
// seat 2 the opponent's.
//
// What the service says comes in as events, applied in their order. What the table asks of the service goes
// out one request at a time: while a request waits for its reply, only that reply is applied, and the events
// behind it wait.
class CarromGame {
 public:
  static inline CarromGame* m_Instance = nullptr;
  static CarromGame* getInstance() { return m_Instance; }  // none at no table

  explicit CarromGame(const CarromTableData& tableInfo);
  CarromGame(const CarromGame&) = delete;
  ~CarromGame();
  // The service has closed the table: no reply comes any more, and what waited for one goes on to the end.
  void close(const KillReasonStruct& reason);
  void destroy();  // sends all requests that still wait; then the user is at no table

  std::vector<std::pair<int, Handle<CarromPlayer>>> activePlayers;  // by seat, in the order of sitting down
  std::vector<Handle<CarromPlayer>> watchingPlayers;
  std::vector<GameMessageStruct> tableChatVector;
  std::string tableId;
  int myIndex = 0;
  CarromGameState m_gameState = CarromGameState::GAMESTATE_TABLECREATED;
  std::vector<int> foulCaromman;  // pieces that a foul returned, and the place of each
  std::vector<std::string> foulCarommanPosition;
  float myCarrommenRayLenght = 0;  // of my aim line
  CarromPlayerTurnStruct m_currentPlayerTurnInfo;
  std::string carromMensState_;  // the last known board, as trajectories
  ETableState tableState_ = ETableState::eTBLStateWaitForPlayer;
  std::string gameType_;
  std::int64_t betAmount = 0;
  std::string chatErrorMsg, chatBlockMsg;
  bool isOpponentChatAvaialbe = false;
  bool isOpponentChatBlocked = false;
  float CameraAngle = 0;  // my side of the board: 0 is the near one
  int turnNumber = 0;

  const std::string& getTableId() const { return tableId; }
  const std::string& getLastState() const { return carromMensState_; }
  void ResetLastState() { carromMensState_.clear(); }
  std::vector<GameMessageStruct>& getTableChatVector() { return tableChatVector; }
  void addMessageToTableChatVector(const GameMessageStruct& gms);
  void updateMyMoneyInGame(std::int64_t cost);  // something was bought during the match

  // Look-ups give none when nobody matches.
  Handle<CarromPlayer> myPlayer() const { return getPlayerAtIndex(myIndex); }
  Handle<CarromPlayer> opponent() const { return getPlayerAtIndex(2); }
  Handle<CarromPlayer> getPlayerAtIndex(int key) const;
  Handle<CarromPlayer> getPlayerForFbId(std::string_view id) const;  // seated or watching
  Handle<CarromPlayer> getPlayerForJabberIdFromActive(const Jid& jid) const;
  Handle<CarromPlayer> getPlayerForJabberIdFromAll(const Jid& jid) const;
  void addMe(Handle<CarromPlayer> me, int key);
  void addPlayer(Handle<CarromPlayer> player, int key);
  bool playerStandUpAtIndex(int key);                                   // the player watches from now on
  bool playerLeaveTableWithPlayer(const Handle<CarromPlayer>& player);  // one who watched is gone
  bool playerLeaveTableAtIndex(int key);                                // the same by the seat; always false
  static bool checkPlayerWithJid(const CarromPlayer& player, const Jid& jid);  // whatever the resources
  static bool isItMe(const Friend& contact);
  static bool isItMe(std::string_view bareAddress);          // letter for letter
  static bool isMyTurn(const CarromPlayerTurnStruct& turn);  // of who shares this device, the first player's
  // Sets `chatBlockMsg` to who of the seated players has blocked the chat. The last one decides.
  void updateChatBlockMsg();
  void setMyChatBlock(bool blocked);

  // Events coming in. `post` puts one where its kind belongs: a reply before all others; of live moves and
  // turns only the newest one stays.
  void post(IncomingNetworkEventForGame kind, Payload item = {});
  void addOnIncomingNetworkEvent(IncomingNetworkEvent event);     // behind the others
  void insertOnIncomingNetworkEvent(IncomingNetworkEvent event);  // before them
  void RemoveIncomingNetworkEvent(IncomingNetworkEventForGame kind);
  bool responseReceived() const;  // the next event answers the request in flight
  bool applyIncomingNetworkEvent();
  // Work for the table controller: behind what it has, or before it.
  static void addCarromAnimationEvent(CarromAnimationEvent kind, const Payload& data);
  static void insertCarromAnimationEvent(CarromAnimationEvent kind, const Payload& data);

  // Requests going out.
  void selectDesiredSeatAtIndex(int index);
  void standUpFromTable(bool now, int set);
  void leaveTable();
  void signalGetPlayerInfo(const std::string& playerId);
  void changeDealer(int buyValue, int index);
  void tipDealer(int chips);
  // The service knows no such request: the queue waits until the match owner is told of a gift's result.
  void purchaseGiftAtIndex(int giftIndex, std::int64_t giftCost, const std::string& playerId, bool toAll);
  void setGameChatAction(const Jid& table, const std::string& player, const std::string& action);
  void setStrikerShot(const SendShotData& data);
  void sendMoveCarromPosition(const std::string& table, int index, const StrikerMoveData& data);
  void sendAIMSTRIKER(const std::string& table, int index, const StrikerAimData& data);
  void sendROTATECARROMMEN(const std::string& table, int index, const RotateCarromenData& data);
  void PlayAgain();
  void buyChipsOkClicked();
  bool applyOutgoingNetworkEvent();  // sends the next request, unless one is in flight
  OutgoingNetworkEventForGame requestInFlight() const { return m_outgoingEvent; }

  // Of tables with a pot, a leader and a dealer.
  bool isPrivateTable = false;
  bool standupNextRound = false;
  int maxPlayers = 0;
  std::int64_t resultTimeoutTime = 0;
  std::int64_t m_moneyInPot = 0;
  void addChipsToPot(std::int64_t chips) { m_moneyInPot += chips; }
  void subtractChipsFromPot(std::int64_t chips) { m_moneyInPot -= chips; }
  void setLeaderPlayer(const Jid& leader);
  int getDealerPlayerIndex() const;  // 0 when there is none
  int getPlayerCount() const { return static_cast<int>(activePlayers.size()); }
  bool iStandUpFromTable() { return playerStandUpAtIndex(std::exchange(myIndex, 0)); }
  bool iLeaveTheTable() { return playerLeaveTableAtIndex(std::exchange(myIndex, 0)); }

 private:
  void apply(const IncomingNetworkEvent& event);

  void request(OutgoingNetworkEventForGame kind, OutgoingNetworkEvent::Call send);  // awaits a reply
  void tell(OutgoingNetworkEventForGame kind, OutgoingNetworkEvent::Call send);     // doesn't
  template <class Samples>
  void relay(OutgoingNetworkEventForGame kind, int seat, const std::string& table, const Samples& samples,
             void (MainApp::*call)(const Jid&, const Jid&, const Samples&));

  OutgoingNetworkEventForGame m_outgoingEvent = OutgoingNetworkEventForGame::SEND_NONE;  // in flight
  std::deque<IncomingNetworkEvent> m_incomingNetworkEventArray;
  std::deque<OutgoingNetworkEvent> m_outgoingNetworkEventArray;
};

}  // namespace carrom
