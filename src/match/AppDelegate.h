#pragma once

#include <map>
#include <string_view>
#include <tuple>

#include "match/MatchRecords.h"
#include "records/CampaignRecords.h"
#include "records/PlayerRecords.h"
#include "records/ServiceRecords.h"
#include "ui/Script.h"

namespace carrom {

class CarromGame;
class CarromPlayer;
struct PromotionalGame;

// The match owner: turns what the service says into the table and its events, and sends what the player does.
// Whatever isn't about the current table is dropped.
class AppDelegate {
 public:
  // For the table controller: work to do, at once or after the rest, and kinds of work to forget.
  Event<const CarromAnimations&> OnUpdateUIOnNetworkEvent, OnFastUpdateUIOnNetworkEvent;
  Event<CarromAnimationEvent> OnRemoveNetworkEvent;
  Event<const std::string&> OnSyncCarromTable;  // something went wrong, the board is to be put right
  Event<bool, const std::string&, const std::string&> OnBlockChatListened;  // blocked, notice, by whom
  // A handler that takes the message sets the last value.
  Event<const Jid&, const std::string&, MessageReceivedType, bool, bool&> OnChatMessageReceived;
  // For the screens.
  Event<> OnInvitationChanged, OnShowGameTable, OnUpdateMoneyReceived;
  Event<> OnLevelsChanged;  // by the answer to a question for them; they also come with the money
  Event<const GameMessageStruct&> OnUpdateChatTable;

  // The player's switches, as they stood when this was made.
  bool friendsActivityNotificationKey = false, playerActivityNotificationKey = false;
  bool isAllSoundsEnabled = false, timerOverNotificationSoundKey = false, playerTurnTickSoundKey = false;
  bool playerTurnVibrateKey = false, effectSoundKey = false;

  AppDelegate() { retrieveSettings(); }
  void retrieveSettings();

  // --- The life of a table

  bool matchTableId(std::string_view tableId) const;  // on the device's own table any id does
  bool matchTableId(const Jid& tableId) const { return matchTableId(tableId.Str()); }
  void OnTableInformationReceived(const CarromTableData& tableData);
  void leaveTable(const std::string& tableId);
  // Leads on from the screens of the table. The answer may come late: who is elsewhere by then stays there.
  void OnPlayerLeaveTableSuccess(const std::string& tableId);
  void enableRamatchScreen();  // unless it is shown
  void PlayAgain();            // asks for a rematch
  // A private table to join as soon as the current one has been left.
  void setToJoinTableId(const Jid& tableId) { toJoinTableId_ = tableId; }
  void onInvitationChanged(const Jid& removedTableId);
  void onCreateTableSuccess(const TableData&) {}  // its information follows

  // --- What the player does

  // My shot, once the board is at rest.
  void sendStrikerShot(const std::string& carromenPositions, const std::vector<int>& pottedCarromens,
                       CarromenState carromenState, float shotTimer, const std::map<int, vec2>& foulGoti,
                       int myScore, bool isFoul, const std::vector<std::string>& foulPositions,
                       bool isCashTourney);
  // Live samples for the opponent, who sits at seat `index`.
  void sendMoveCarromPosition(const std::string& tableId, int index, const std::vector<float>& moveXList,
                              bool isHeld);
  void sendAimStriker(const std::string& tableId, int index, const std::vector<float>& moveXList,
                      const std::vector<float>& moveYList, const std::vector<float>& angleList);
  void sendRotateCarrommen(const std::string& tableId, int index, const std::vector<float>& angleList,
                           float shotTime);
  void signalGetPlayerInfo(const std::string& tableId, const std::string& player);

  using Text = const std::string&;

  // --- What the service says about a match. Replies to requests and pushes become events of the table.

  void OnScoreUpdateReceived(const ScoreUpdateStruct& score) {
    post(score.tableId, In::SCORE_UPDATE_RECEIVED, score);
  }
  void OnPlayerTurnReceived(const CarromPlayerTurnStruct& turn) {
    post(turn.m_tableId, In::PLAYER_TURN_RECEIVED, turn);
  }
  void OnPlayerTurnUpdateReceived(const CarromPlayerTurnStruct& turn) {
    post(turn.m_tableId, In::PLAYER_TURN_UPDATE_RECEIVED, turn);
  }
  void OnWinnerReceived(Text table, const WinnerReceivedStruct& winner) {
    post(table, In::WINNER_RECEIVED, winner);
  }
  void OnQueenStateChange(const QueenState& state) {
    post(state.TableId.Str(), In::QUEEN_STATE_CHANGE, state);
  }
  void onStrikerShotReceived(Text table, const SendShotData& shot) {
    post(table, In::STRIKER_SHOT_RECEIVED, shot);
  }
  void onStrikerShotSuccess(const SendShotData& shot) { postAnyway(In::STRIKER_SHOT_SUCCESS, shot); }
  void onStrikerShotError(Text text) { postAnyway(In::STRIKER_SHOT_ERROR, text); }
  // Live moves count only from the player who sits opposite, and not in my turn.
  void onMoveStrikerReceieved(const StrikerMoveData& move, Text table) {
    postRelay(table, In::MOVE_STRIKER_RECEIVED, move);
  }
  void onAimStrikerReceieved(const StrikerAimData& aim, Text table) {
    postRelay(table, In::AIM_STRIKER_RECEIVED, aim);
  }
  void onRotateCarrommenReceieved(const RotateCarromenData& turn, Text table) {
    postRelay(table, In::ROT_CARROMMEN_RECEIVED, turn);
  }
  void onMoveStrikerSuccess(float x, Text table) { post(table, In::MOVE_STRIKER_SUCCESS, x); }
  void onAimStrikerSuccess(const StrikerAimData& aim, Text table) {
    post(table, In::AIM_STRIKER_SUCCESS, aim);
  }
  void OnTableSeatUpdateReceived(Text table, const SeatInfoStruct& seat, bool killtable, Text killReason,
                                 Text killTableReason);
  void OnTableLeaveReceived(Text table, Text player) { post(table, In::TABLE_LEAVE_RECEIVED, player); }
  void OnPlayerLeaveTableError(Text table) { post(table, In::TABLE_LEAVE_ERROR, table); }
  void OnPlayerStandUpFromTableSuccess(Text table, bool now) { post(table, In::TABLE_STANDUP_SUCCESS, now); }
  void OnPlayerStandUpFromTableError(Text table) { post(table, In::TABLE_STANDUP_ERROR, table); }
  void OnSelectDesiredSeatSuccess(Text table, Text index) { post(table, In::SEAT_SELECTION_SUCCESS, index); }
  void OnSelectDesiredSeatError(Text table, Text index, Text) {
    post(table, In::SEAT_SELECTION_ERROR, index);
  }
  void OnLeaderPlayerReceived(Text table, Text player) { post(table, In::LEADER_RECEIVED, player); }
  void OnGetPlayerInfoSuccess(const GetPlayerInfoTaskData& info) {
    post(info.tableId.Str(), In::PLAYER_INFO_SUCCESS, info);
  }
  void OnGetPlayerInfoError(const Jid& table, Text player) {
    post(table.Str(), In::PLAYER_INFO_ERROR, player);
  }
  void onGameChatActionSetSuccess(const GameChatActionStruct& action) {
    post(action.m_tableId, In::GAME_CHAT_ACTION_SET_SUCCESS, action);
  }
  void onGameChatActionSetError(const GameChatActionStruct& action) {
    post(action.m_tableId, In::GAME_CHAT_ACTION_SET_ERROR, action);
  }
  void handleTablePlayerMoneyUpdateReceived(Text table, Text playerId, Text money, Text gems,
                                            const GameFeatureData& features) {
    post(table, In::TABLE_PLAYER_MONEY_UPDATE_RECEIVED, std::tuple(table, playerId, money, gems, features));
  }
  void onPlayerImage(Text friendId, const PictureBytes& image, Text fileName) {
    postAnyway(In::PLAYER_AVATAR_UPDATED, PlayerAvatarData{friendId, image, fileName});
  }
  void OnPlayAgainReceived(const Jid& table, Text playerId) {
    post(table.Str(), In::PLAY_AGAIN_RECEIVED, playerId);
  }
  void OnPlayAgainSuccess(const Jid& table) { post(table.Str(), In::PLAY_AGAIN_SUCCESS, {}); }
  std::string MSG_BUY_CHIPS_WAITING;  // the last such message, of whatever table
  void OnBuyChipsWaitingReceived(const Jid& table, Text playerId, Text msg) {
    MSG_BUY_CHIPS_WAITING = msg;
    post(table.Str(), In::BUY_CHIPS_WAITING_RECEIVED, PlayerInfoInside{playerId, msg});
  }

  // --- Chat

  void OnMessageReceived(const Jid& fromJid, const std::string& message, MessageReceivedType type,
                         bool delay);
  void SendEventOnBlockChatListened(bool isBlocked, const std::string& msg,
                                    const std::string& blockPlayerId) {
    OnBlockChatListened(isBlocked, msg, blockPlayerId);
  }
  void showMessageNotification(const std::string& text);
  static Handle<CarromPlayer> getPlayerForJabberIdFromAll(const Jid& jid);  // of the seated ones; or none

  // --- Money, stakes, and what else concerns the user and no table

  // A number that is missing, or none, leaves the old one.
  void OnPlayerUpdateMoneyReceived(const std::string& money, const std::string& gems,
                                   const std::string& message, const std::string& level,
                                   const std::string& xp, const std::string& diffNextLevel,
                                   const GameFeatureData& featureData, const updateMoneyStruct& stats,
                                   const std::vector<CarromLevelStruct>& levels,
                                   const std::string& defaultBet);
  void showMoneyNotification(Text text, bool autoHide);  // it stays until it is answered
  void onPurchaseThemeSuccess(std::int64_t themeCost);
  void OnGetCarromLevelsListSuccess(const std::vector<CarromLevelStruct>& levels) {
    levels_ = levels;
    OnLevelsChanged();
  }
  void OnGetCarromLevelsListError(const std::string&) { OnGetCarromLevelsListSuccess({}); }
  const std::vector<CarromLevelStruct>& getLevels() const { return levels_; }
  const std::string& ReturnDefaultBet() const { return DefaultBet_; }
  void onPromotionalGamesList(const Handles<PromotionalGame>& games) { games_ = games; }
  // A level was skipped; world and level count from 1. Throws when there is no such level.
  void OnHandleSkipCurrentDataSuccess(const std::string& currentWorld, const std::string& currentLevel,
                                      const std::string& rating, const std::vector<SkipLevelWorldStruct>&);
  void HandleSkipLevelDataError(const std::string& text);
  void HandCurrentUserDataError(const std::string& text) { showMessageNotification(text); }
  void HandleVideoDataError(const std::string& text) { showMessageNotification(text); }
  void HandleClaimAchievementError(const std::string& text) { showMessageNotification(text); }

  // --- Tables with a dealer and gifts

  void OnChangeDealerSuccess(const GameDealerInfo& dealer) {
    post(dealer.m_tableId, In::CHANGE_DEALER_SUCCESS, dealer);
  }
  void OnChangeDealerError(const GameDealerInfo& dealer) {
    post(dealer.m_tableId, In::CHANGE_DEALER_ERROR, dealer);
  }
  void OnChangeDealerReceived(const GameDealerInfo& dealer) {
    post(dealer.m_tableId, In::CHANGE_DEALER_RECEIVED, dealer);
  }
  void OnTipDealerSuccess(const GameDealerInfo& dealer) {
    post(dealer.m_tableId, In::TIP_DEALER_SUCCESS, dealer);
  }
  void OnTipDealerError(const GameDealerInfo& dealer) {
    post(dealer.m_tableId, In::TIP_DEALER_ERROR, dealer);
  }
  void OnTipDealerReceived(const GameDealerInfo& dealer) {
    post(dealer.m_tableId, In::TIP_DEALER_RECEIVED, dealer);
  }
  void OnDealerMessageReceived(const GameDealerInfo& dealer) {
    post(dealer.m_tableId, In::DEALER_MESSAGE_RECEIVED, dealer);
  }

  // --- For screens that may want it

  Event<const std::string&, bool> OnShowNotification;
  Event<const std::string&> OnShowGetChipsAlertWithMessage, OnBlockChatSucccessForViewController;
  Event<> OnShowOtherGamePromotionsDialog;
  void showNotification(Text text, bool autoHide) { OnShowNotification(text, autoHide); }
  void showGetChipsAlertWithMessage(Text text) { OnShowGetChipsAlertWithMessage(text); }
  void SendEventOnBlockChatSuccess(Text isBlock) { OnBlockChatSucccessForViewController(isBlock); }
  const Handles<PromotionalGame>& getGames() const { return games_; }
  void showOtherGamePromotionsDialog() {
    if (!games_.empty()) OnShowOtherGamePromotionsDialog();
  }

  // --- Not reached by any flow

  Event<> OnRetrievingTable;  // a private table is being joined, after another was left
  Event<> OnSetSitting;
  Event<int> OnPlaySoundEffect;
  Event<const GetPlayerInfoTaskData&> OnUpdatePlayerInfoDialog;
  Event<const std::string&> OnHideGameTable;  // never raised, like the next: the table's queue tells of both
  Event<const ScoreUpdateStruct&> OnScoreUpdateListner;

  void tipDealer(int chips);
  void changeDealer(int buyValue, int index);
  void selectDesiredSeat(Text table, int index);
  void standUpFromTable(Text table, bool now, int set);
  void setGameChatAction(const Jid& table, Text player, Text action);
  void buyChipsOkClicked();
  void OnBuyGiftItemError(int index) { postAnyway(In::PURCHASE_GIFT_ERROR, index); }
  void OnBuyGiftItemSuccess(int index) { postAnyway(In::PURCHASE_GIFT_SUCCESS, index); }
  void buyGiftItemSuccess(std::int64_t giftCost) { onPurchaseThemeSuccess(giftCost); }
  void onDistributeReceivedGift(const RecvGiftInfo& gift) { postAnyway(In::GIFT_RECEIVED, gift); }
  void OnPlayAgainError(const Jid& table, Text error) { post(table.Str(), In::PLAY_AGAIN_ERROR, error); }
  const CarromLevelStruct* getCarromLevelInfoFromBootAmount(int bootValue) const;  // none: no such stake
  static std::string getChipsInFormat(std::int64_t chips);                         // without a sign
  void playSoundEffect(int tag) {
    if (isAllSoundsEnabled) OnPlaySoundEffect(tag);
  }
  void updatePlayerInfoDialog(const GetPlayerInfoTaskData& info) { OnUpdatePlayerInfoDialog(info); }
  void updateUIOnNetworkEvent(const CarromAnimations& item) { OnUpdateUIOnNetworkEvent(item); }
  void fastUpdateUIOnNetworkEvent(const CarromAnimations& item) { OnFastUpdateUIOnNetworkEvent(item); }
  void RemoveNetworkEvent(CarromAnimationEvent kind) { OnRemoveNetworkEvent(kind); }
  void syncCarromTable(Text text) { OnSyncCarromTable(text); }
  void updateTableChat(const GameMessageStruct& line) { OnUpdateChatTable(line); }

  // Of the current user; they throw when there is none.
  void setMoney(std::int64_t chips);
  std::int64_t getMoney() const;
  void setGems(int diamonds);
  std::string getMyLevel() const;

  std::string m_level = "0";  // only kept: the user's level is another
  void setMyLevel(Text level);

  static constexpr const char* LAST_PURCHASE_MESSAGE = "Your last purchase was successful.";
  static constexpr const char* LAST_PURCHASE_MESSAGE_DIAMOND = LAST_PURCHASE_MESSAGE;

  // --- What means nothing to a match

  void onHandleCurrentAchievementSuccess(Text message, Text index);  // a line for the log
  void onHandleCurrentUserDataSucess(Text) {}
  void onHandleMsgVideoDataSuccess(Text) {}
  void onPromotionalGamesListError(Text) {}
  void OnInviteFriendsToPrivateTableSuccess(Text /*table*/, const std::vector<Jid>&) {}
  void OnInviteFriendsToPrivateTableError(Text /*table*/, Text) {}
  void OnGetInvitationListError(Text) {}
  void OnGetLeaderBoardError(Text) {}
  void OnGetGiftStoreHashSuccess(Text) {}
  void OnGetGiftStoreHashError(Text) {}
  void OnGetGiftStoreItemsError(Text) {}
  void seeCards() {}
  void startGame(const Jid& /*table*/) {}
  void startGame(Text /*table*/) {}
  void signalDeclaring(Text /*table*/) {}
  void sendDeclareCards(Text /*table*/) {}

 private:
  using In = IncomingNetworkEventForGame;
  void post(std::string_view tableId, In kind, Payload item);
  void postAnyway(In kind, Payload item);
  template <class Samples>
  void postRelay(std::string_view tableId, In kind, const Samples& samples);

  bool isOfAnotherTable(std::string_view tableId) const;
  bool relays(const std::string& tableId) const;
  void showCarromTable();
  void launchGame();
  void hideCarromTable(const std::string& msg, const std::string& reason, const std::string& killTableReason);

  Handle<CarromGame> game_;  // the current one, or the last
  Jid toJoinTableId_;
  std::vector<CarromLevelStruct> levels_;  // the stakes on offer
  std::string DefaultBet_;
  Handles<PromotionalGame> games_;
};

}  // namespace carrom
