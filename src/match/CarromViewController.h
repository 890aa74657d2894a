#pragma once

#include <deque>

#include "match/MatchRecords.h"
#include "records/ServiceRecords.h"
#include "ui/Script.h"

namespace carrom {

class CarromBoardScript;
class CarromGame;
class CarromPlayer;
class handScript;
enum class SHOW_PAGE;

// Shows the match: takes the table's work items one by one and drives board, navigator and HUD with them.
// While the board replays something, the next item waits.
class CarromViewController : public Component {
 public:
  static inline Ref<CarromViewController> Instance;  // while it is enabled
  static Ref<CarromViewController> getInstance() { return Instance; }

  bool isFirstTimeTurn = true;
  std::string m_tableId;
  Ref<CarromBoardScript> strikerBehaviorScript;  // the board

  void OnOpponentFound();                      // both players are shown before the game begins
  void setCarromGame(const CarromGame& game);  // the table to show from now on
  void HandleBackToLobbyPressed();             // closes the table
  void updateUIOnNetworkEvent(const CarromAnimations& item) { m_animationArray.push_back(item); }
  void fastUpdateUIOnNetworkEvent(const CarromAnimations& item) { m_animationArray.push_front(item); }
  Ref<CarromBoardScript> getStrikerBehaviorScript();  // none while there is no board
  void Destroy();                                     // it hears of no table any more
  void showMessageNotification(const std::string& text);
  // Shows a chat line from a player at this table, or to the table. False when it is neither.
  bool handleReceivedMessage(const Jid& fromJid, const std::string& message);

  // What the items do. Without a board a replay is dropped.
  void strikerShotReceived(const SendShotData& shot);
  void moveStrikerReceived(const StrikerMoveData& move);
  void aimStrikerReceived(const StrikerAimData& aim);
  void rotateCarromemenReceived(const RotateCarromenData& turn);
  void setPlayerTurn(bool isPlayerOne, const CarromPlayerTurnStruct& turn);
  void setWinner(const WinnerReceivedStruct& winner);

  // No item is taken before so many seconds have passed, in the place of the wait that runs.
  void setNextTime(float duration) {
    m_nextItemProcessTime = TimeParser::getCurrentTime() + static_cast<std::int64_t>(duration * 1000);
  }
  std::int64_t getNextTime() const { return m_nextItemProcessTime; }
  // Some of what the table has told is still to be shown, or is just being replayed.
  static bool isBehind();

  // --- What is kept, though nothing is decided by it

  enum class CarromTableState {
    TS_TABLE_CREATED,
    TS_SEAT_SELECTED,
    TS_WAITING_GAME_START,
    TS_GAME_RESET,
    TS_GAME_STARTED,
    TS_MY_TURN,
    TS_OTHER_PLAYER_TURN,
    TS_RESULTS,
    TS_KILL_TABLE
  };
  using enum CarromTableState;

  // Taken when the table is set; they don't follow the match.
  bool m_isPrivateTable = false, m_standupNextRound = false;
  int m_maxPlayers = 0;
  std::int64_t m_moneyInPot = 0, m_resultTimeoutTime = 0;
  CarromTableState m_tableState = TS_TABLE_CREATED;
  CarromPlayerTurnStruct playerTurnInfo;

  SHOW_PAGE showPage_{};
  int m_myIndex = 0;
  std::vector<GameDealerInfo> dealerInfoQueue;

  void setTableState(const CarromGame& game);
  void setTurnInfo(const CarromPlayerTurnStruct& turn);               // its table and its times
  void initializePlayerTurnInfo(const CarromPlayerTurnStruct& turn);  // also its player and its chips
  void checkTableState();
  bool isMyTurn() const { return m_tableState == TS_MY_TURN; }
  bool isOtherPlayerTurnState() const { return m_tableState == TS_OTHER_PLAYER_TURN; }
  bool isTableJustCreated() const { return m_tableState == TS_TABLE_CREATED; }
  bool isWaitingGameStart() const { return m_tableState == TS_WAITING_GAME_START; }
  bool isSittingAndWaiting() const { return m_tableState == TS_SEAT_SELECTED; }
  void setSitting() { m_tableState = TS_SEAT_SELECTED; }
  void setMyTurn() { m_tableState = TS_MY_TURN; }
  void setOtherPlayerTurn() { m_tableState = TS_OTHER_PLAYER_TURN; }
  std::int64_t getTimeoutStartTime() const { return playerTurnInfo.m_timeoutStartTime; }
  std::int64_t getTimeoutEndTime() const { return playerTurnInfo.m_timeoutEndTime; }
  void OnLoggedout(SHOW_PAGE page);
  void addDealerInfoToQueue(const GameDealerInfo& dealer) { dealerInfoQueue.push_back(dealer); }

  // --- Not reached by any flow

  void onBackToLobbyPressed() { HandleBackToLobbyPressed(); }
  void playerInformation(const CarromPlayer& player);  // asks for the profile of a player at this table
  void syncGame(const CarromGame& game, const std::string& message);  // says it, if any, and sets the table

  // Of other games' tables; without effect here.
  bool IsDestroying() const { return false; }
  bool isAnyDialogViewOpened() const { return false; }
  void OnDestroying() {}
  void OnBlockChatSucccess(const std::string&) {}
  void ShowRechargeYesNoDialog() {}
  void setMyChaalValue() {}
  void showGameErrorDialog() {}
  void isShowingChatController() {}
  void updateChatTable() {}
  void showMoneyNotification() {}
  void showGetChipsAlert() {}
  void updateStandUpNextRoundButton() {}
  void seeCardsResultComes() {}
  void showFriendsList() {}
  void showTableStateInfo() {}
  void buyGiftItem() {}
  void updateMyMoney() {}

 protected:
  void onEnable() override;
  void onStart() override;
  void onFrame() override;
  void onDisable() override;

 private:
  struct Step;
  static const Step* step(CarromAnimationEvent kind);

  bool applyAnimatedMoves();  // the next item; false when none is taken
  Ref<handScript> hand();     // of the board, or none
  void takeTurn(const CarromPlayerTurnStruct& turn);
  void OnSyncCarromTable(const std::string& text);
  void OnBlockChatListened(bool isBlocked, const std::string& notice, const Jid& player);

  std::deque<CarromAnimations> m_animationArray;
  std::int64_t m_nextItemProcessTime = 0;  // no item is taken before
  bool isOpening_ = false;                 // the last item was the players' introduction
  Subscriptions table_;
};

}  // namespace carrom
