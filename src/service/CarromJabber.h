#pragma once

#include "base/Text.h"
#include "records/AppData.h"
#include "records/PlayerRecords.h"
#include "records/StoreRecords.h"
#include "records/TableRecords.h"
#include "records/TourneyRecords.h"
#include "requests/table/ZelvoGameLevelStruct.h"
#include "service/Jabber.h"

namespace carrom {

struct SkipLevelWorldStruct;
struct LevelStarRatingStruct;

// The game's side of the connection: one operation for everything that a player can ask of the service or of
// a table, and one event for everything that comes back. An operation returns at once; its result is an
// event, raised on the thread of the connection. Without a login an operation does nothing.
class CarromJabber : public Jabber {
  using Text = const std::string&;
  using Type = JabberMessageType;

 public:
  using Jabber::Jabber;
  ~CarromJabber() override;

  static const Jid& GAME_SERVER();  // the address of the game service
  Jid getGameServer() const override { return GAME_SERVER(); }

  // === Tables

  Event<Text> OnJoinSuccess, OnJoinError;  // the table; the text
  void JoinPublicTable(std::int64_t betAmt, Text tableId, Text platform, bool isNewGame, Text gameType) {
    post(Type::MSG_JOIN_PUBLIC_TABLE, betAmt, tableId, platform, isNewGame, gameType);
  }
  Event<const TableData&> OnCreatePriveteTableSuccess;
  Event<Text> OnCreatePriveteTableError;
  void CreateCarromTable(const std::optional<TableData>& data, Text platform, bool isFreeStyle,
                         std::int64_t betAMt, Text gameMode) {
    post(Type::MSG_CREATE_TABLE, data, platform, isFreeStyle, betAMt, gameMode);
  }
  Event<Text> OnPlayerLeaveTableSuccess, OnPlayerLeaveTableError;  // the table; also of a cancelled search
  void LeaveCarromTable(Text tableId) { post(Type::MSG_LEAVE_TABLE, tableId); }
  void CancelMatchMaking(Text tableId) { post(Type::MSG_CANCEL_MATCH, tableId); }
  Event<Text, bool> OnPlayerStandUpFromTableSuccess;  // the table, now or later
  Event<Text> OnPlayerStandUpFromTableError;
  void PlayerStandupFromTable(Text tableId, bool now, int set) {
    post(Type::MSG_STAND_UP, tableId, now, set);
  }
  Event<Text, Text> OnSelectDesiredSeatSuccess;      // the table, the seat that was given
  Event<Text, Text, Text> OnSelectDesiredSeatError;  // the table, the seat that was asked for, the text
  void SelectMySeat(Text tableId, Text index) { post(Type::MSG_SELECT_DESIRED_SEAT, tableId, index); }
  Event<const std::vector<CarromLevelStruct>&> OnLevelListSuccess;
  Event<Text> OnLevelListError;
  void getTableLevels() { post(Type::MSG_GET_CARROM_LEVELS); }

  Event<const CarromTableData&> OnTableInformationReceived;
  Event<Text, Text> OnTableLeaveReceived;  // the table, the player
  // The table, the seat, whether the table closes, and both reasons for that.
  Event<Text, const SeatInfoStruct&, bool, Text, Text> OnTableSeatUpdateReceived;
  Event<const CarromPlayerTurnStruct&> OnPlayerTurnReceived;
  Event<const ScoreUpdateStruct&> OnScoreUpdateReceived;
  Event<Text, Text> OnLeaderPlayerReceived;
  Event<const QueenState&> OnQueenStateChange;
  Event<Text, const WinnerReceivedStruct&> OnWinnerReceived;
  Event<const MoneyDistributionStruct&> OnMoneyDistributionReceived;
  // The table, the player, chips, diamonds.
  Event<Text, Text, Text, Text, const GameFeatureData&> OnTablePlayerMoneyUpdateReceived;

  // === Shots and live moves

  Event<const SendShotData&> OnStrikerShotSuccess;
  Event<Text, bool> OnStrikerShotError;  // the text, whether the shot was one of a tourney
  Event<Text, const SendShotData&> OnStrikerShotReceived;
  void StrikerShot(const Jid& tableId, const SendShotData& data) {
    post(Type::MSG_STRIKER_SHOT, tableId, data);
  }
  Event<Text, const StrikerMoveData&> OnStrikerPosReceived;
  void moveStriker(const Jid& toPlayer, const Jid& tableId, const StrikerMoveData& x) {
    post(Type::MSG_MOVE_STRIKER, toPlayer, tableId, x);
  }
  Event<Text, const StrikerAimData&> OnAimDataReceived;
  void aimStriker(const Jid& toPlayer, const Jid& tableId, const StrikerAimData& data) {
    post(Type::MSG_AIM_STRIKER, toPlayer, tableId, data);
  }
  Event<Text, const RotateCarromenData&> OnRotateCarrommenDataReceived;
  void rotateCarrommen(const Jid& toPlayer, const Jid& tableId, const RotateCarromenData& data) {
    post(Type::MSG_ROTATE_CARROMMEN, toPlayer, tableId, data);
  }

  // === The rematch

  Event<const Jid&> OnPlayAgainSuccess;
  Event<const Jid&, Text> OnPlayAgainError;
  Event<const Jid&, Text> OnPlayAgain;  // the table, the player who asks
  void PlayAgain(const Jid& tableId) { post(Type::MSG_PLAY_AGAIN, tableId); }
  Event<const Jid&> OnPlayerChipsBuyingRematchScreenSuccess;
  Event<const Jid&, Text> OnPlayerChipsBuyingRematchScreenCancel;
  Event<const Jid&, Text, Text> BuyChipsWaiting;  // the table, the player, the message
  void BuyOkClickedRematchScreen(const Jid& tableId) { post(Type::BUY_OK_CLICKED_REMATCH_SCREEN, tableId); }

  // === Invitations

  // The table, who asks, the kind of table, the stake, whether it is withdrawn, free style, the game type.
  Event<Text, Text, Text, Text, bool, bool, Text> OnFriendInvitationReceived;
  Event<Text> OnReplyInviteToPrivateTableSuccess;
  Event<Text, Text> OnReplyInviteToPrivateTableError;
  void replyInviteToPrivateTable(Text tableId, bool accept) {
    post(Type::MSG_REPLY_GAME_REQUEST, tableId, accept);
  }
  Event<const Handles<GameInvitationData>&> OnGetInvitationListSuccess;
  Event<Text> OnGetInvitationListError;
  void getInvitationList() { post(Type::MSG_GET_INVITATIONLIST); }
  Event<Text, const std::vector<Jid>&> OnInviteFriendsToPrivateTableSuccess;
  Event<Text, Text> OnInviteFriendsToPrivateTableError;
  void InviteFriendToPrivateTable(Text tableId, const std::vector<Jid>& friends) {
    post(Type::MSG_INVITE_FRIENDS, tableId, friends);
  }
  Event<const AdminMsgData&> onInviteCancellReceived, onRematchCancelReceived;

  // === Other players

  Event<const GetPlayerInfoTaskData&> OnPlayerInfoSuccess, OnPlayerInfoError;
  void PlayerInfo(const Jid& tableId, Text player) { post(Type::MSG_GET_PLAYER_INFO, tableId, player); }
  // Friends, everybody, and the player's own rank.
  Event<const LeaderboardItemInfoList&, const LeaderboardItemInfoList&, Text> OnGetLeaderBoardSuccess;
  Event<Text> OnGetLeaderBoardError;
  void getLeaderBoard() { post(Type::MSG_GET_LEADER_BOARD); }
  // The rows, the player's own rank, the event, its mode.
  Event<const LeaderboardItemInfoList&, Text, Text, Text> OnGetEventLeaderBoardSuccess;
  Event<Text> OnGetEventLeaderBoardError;
  void getEventLeaderBoard(Text eventId) { post(Type::MSG_GET_EVENT_LEADER_BOARD, eventId); }
  Event<const PlayerTableInfo&> OnGetLeaderboardFriendInfoSuccess;
  Event<Text> OnGetLeaderboardFriendInfoError;
  void getLeaderboardFriendTableInfo(Text jabberId) { post(Type::MSG_FRIEND_TABLE_INFO, jabberId); }
  Event<const RevengeItemInfoList&> OnGetRevengeSuccess;
  Event<Text> OnGetRevengeError;
  void getRevengeList() { post(Type::MSG_GET_REVENGE_LIST); }
  Event<const GameChatActionStruct&> OnChatActionSuccess, OnChatActionError;
  Event<bool, Text, Text> OnChatBlocked;  // whether it is, the message, the player
  void setGameChatAction(Text tableId, Text playerId, Text action) {
    post(Type::MSG_GAME_CHAT_ACTION, tableId, playerId, action);
  }

  // === Store, themes, dealers, products

  Event<Text> OnGetStoreItemsHashSuccess, OnGetStoreItemsHashError;
  void getStoreItemsHash() { post(Type::MSG_GET_ITEMS_STORE_HASH); }
  Event<const VirtualStore&, Text> OnGetStoreItemsSuccess;  // with the hash that was asked for
  Event<Text> OnGetStoreItemsError;
  void getStoreItems(Text hash) { post(Type::MSG_GET_STORE_ITEMS, hash); }
  Event<Text, Text, Text, Text, Text> OnBuyStoreItemSuccess;  // item, picture, cost, hash, shots
  Event<Text, bool> OnBuyStoreItemError;
  void PurchaseStoreItem(Text tableid, Text index, bool inAppDone) {
    post(Type::MSG_PURCHASE_STORE_ITEM, tableOrService(tableid), index, inAppDone);
  }
  Event<const carrom::StoreItemUpdate&> OnStoreItemUpdateSuccess;
  Event<Text> OnStoreItemUpdateError;
  void StoreItemUpdate(Text tableid, Text productID, Text inuse, Text autorecharge) {
    post(Type::MSG_STORE_ITEM_UPDATE, tableOrService(tableid), productID, inuse, autorecharge);
  }
  void buyGiftItem(const SendGiftInfo& gift) { post(Type::MSG_BUY_GIFT, gift); }  // nothing comes back
  Event<Text> OnThemeStoreHashSuccess, OnThemeStoreHashError;
  void getThemeStoreHash() { post(Type::MSG_GET_THEME_STORE_HASH); }
  Event<Text, const VirtualThemeStore&> OnThemeStoreItemsSuccess;
  Event<Text> OnThemeStoreItemsError;
  void getThemeStoreItems(Text themeHash) { post(Type::MSG_GET_THEME_STORE_ITEMS, themeHash); }
  Event<int, Text, Text, Text> OnBuyThemeSuccess;  // theme, picture, cost, hash
  Event<Text> OnBuyThemeError;
  void purchaseTheme(Text tableId, int index) { post(Type::MSG_PURCHASE_THEME, tableId, index); }
  Event<Text> OnDealerStoreHashSuccess, OnDealerStoreHashError;
  void getDealerStoreHash() { post(Type::MSG_DEALER_STORE_HASH); }
  Event<const GameDealerStoreStruct&> OnDealerStoreItemsRetrieveSuccess;
  Event<Text> OnDealerStoreItemsRetrieveError;
  void getDealerStoreItems(Text storeHash) { post(Type::MSG_DEALER_STORE_ITEMS, storeHash); }
  Event<const GameDealerInfo&> OnTipDealerSuccess, OnTipDealerError;
  void tipDealer(Text tableId, Text tipAmount) { post(Type::MSG_TIP_DEALER, tableId, tipAmount); }
  Event<Text, Text> OnChangeDealerSuccess;      // the table, the cost
  Event<Text, Text, Text> OnChangeDealerError;  // the table, the cost, the text
  void changeDealer(Text tableId, Text dealerCost, Text index) {
    post(Type::MSG_CHANGE_DEALER, tableId, dealerCost, toInt(index));
  }
  // The products, the text of the offer wall, the address of the banner. No products: it went wrong.
  Event<const std::optional<InAppStruct>&, Text, Text> OnGetInAppProductList;
  void getInAppProductList(Text platform) { post(Type::MSG_GET_INAPP_PRODUCTS_LIST, platform); }

  // === Cash tourneys

  Event<const CashTourneyStruct&> OnGetCashTourneySuccess;
  Event<Text> OnGetCashTourneyError;
  void getTourneyInfo() { post(Type::MSG_GET_TOURNEY_INFO, AppData::VERSION()); }
  Event<const MoneyTransactionStruct&> OnGetMoneyTransactionSuccess, OnGetTokenTransactionSuccess;
  Event<Text> OnGetMoneyTransactionError, OnGetTokenTransactionError;
  void getMoneyTransactionInfo() { post(Type::MSG_GET_TOURNEY_MONEY_TRANSACTION); }
  void getTokenTransactionInfo() { post(Type::MSG_GET_TOURNEY_TOKEN_TRANSACTION); }
  Event<Text> OnStartCashTourneySuccess, OnStartCashTourneyError;  // the event; the text
  void startTourney(Text eventId) { post(Type::MSG_START_TOURNEY, eventId); }
  Event<const std::vector<SendShotData>&> OnCashStrikerShotSuccess;
  Event<Text, bool> OnCashStrikerShotError;
  void StrikerCashShot(const Jid& server, const std::vector<SendShotData>& data) {
    post(Type::MSG_STRIKER_CASH_SHOT, server, data);
  }
  Event<const CTWinnerData&> OnCTWinnerSuccess;
  Event<Text, Text> OnCTWinnerError;  // the text, the event
  void SentCTWinnerPacket(Text score, Text eventId) {
    post(Type::MSG_CT_WINNER_PACKET, std::string(AppData::PLATFORM), score, eventId);
  }
  Event<Text> OnPlayerLeaveTourneySuccess, OnPlayerLeaveTourneyError;
  void LeaveTourneyTable(Text tableId) { post(Type::MSG_LEAVE_TOURNEY, tableId); }

  // === Rewards and achievements

  Event<const std::vector<RewardItemInfo>&> OnGetRewardDataSuccess;
  Event<Text> OnGetRewardDataError;
  void getRewardData() { post(Type::MSG_GET_REWARD_DATA); }
  Event<Text> OnGetClaimBonusSuccess, OnGetClaimBonusError;
  void getClaimReward(Text) { post(Type::MSG_GET_CLAIM_REWARD, AppData::VERSION()); }
  Event<const std::vector<AchievementData>&> OnAchievementsRetrieved;
  Event<Text> OnAchievementsRetrieveError;
  Event<const AchievementData&> OnNewAchievement;
  void GetCarromAchievements() { post(Type::MSG_GET_CARROM_ACHIEVEMENTS); }
  Event<Text, Text> OnClaimAchievementSuccess;  // a text, the achievement's number
  Event<Text> OnClaimAchievementError;
  void ClaimAchievementData(const AchievementData& data) { post(Type::MSG_CLAIM_ACHIEVEMENT_DATA, data); }
  Event<Text> OneAchievemntSendDataSuccess, OnAchievemntSendDataError;
  void SendFbAchievementPost() { post(Type::ACHIEVEMENT_POST_FB); }
  Event<Text, int> OneRedeemCodeSuccess;  // the kind of the reward, its amount
  Event<Text> OnRedeemCodeError;
  void RedeemCode(Text code) { post(Type::MSG_REDEEM_CODE, code); }
  Event<Text, Text, int> OnClaimRewardSuccess;  // the kind of the reward, the friend, the amount
  Event<Text> OnClaimRewardError;
  void ClaimReferalReward(Text userId) { post(Type::MSG_CLAIM_REFERAL_BONUS, userId); }

  // === The campaign

  // The stars of each world, the tag and the address of the level file, the costs of skipping.
  Event<const std::vector<std::string>&, Text, Text, const std::vector<SkipLevelWorldStruct>&>
      OnSinglePlayerCampaignInfoSuccess;
  Event<Text> OnSinglePLayerCampaignInfoError;
  void getSinglePLayerCampaignInfo(const std::vector<std::vector<LevelStarRatingStruct>>& unsent);
  // The current world and level, the stars, the costs of skipping.
  Event<Text, Text, Text, const std::vector<SkipLevelWorldStruct>&> OnSkipLevelDataSuccess;
  Event<Text> OnSkipLevelDataError;
  void SkipLevelData(int level, int world) { post(Type::MSG_SKIP_SINGLE_PLAYER_LEVEL, level, world); }
  Event<Text, bool> OnGetLedgerUploadSuccess, OnGetLedgerUploadError;  // a text, single player or not
  void setLedgerData(Text data, bool singlePlayer, Text platform) {
    post(Type::MSG_LEDGER_DATA, data, singlePlayer, platform);
  }

  // === The player, and notices

  // Chips, diamonds, a message, level, experience, percentage to the next level; then the switches, the
  // player's record, the stakes on offer and the one to begin with.
  Event<Text, Text, Text, Text, Text, Text, const GameFeatureData&, const updateMoneyStruct&,
        const std::vector<CarromLevelStruct>&, Text>
      OnPlayerUpdateMoneyReceived;
  Event<const GameStuffData&> OnGameStuffDataRecieved;
  Event<const Notification&> IncomingNewNotification;
  Event<const AdminMsgData&> IncomingServerNotification;
  Event<const SendNumber&> OnAskOtpSuccess;
  Event<Text> OnAskOtpError;
  void askOtp(const Jid& server, const SendNumber& data) { post(Type::MSG_ASK_OTP, server, data); }
  Event<const VarifyOtp&> OnVarifyOtpSuccess;
  Event<Text> OnVarifyOtpError;
  void varifyOtp(const Jid& server, const VarifyOtp& data) { post(Type::MSG_VARIFY_OTP, server, data); }
  Event<Text> OnCurrentUserDataSuccess, OnCurrenUserDataError;
  void CurrentUserData(const CurrentUser& data) {  // name, address, diamonds and level
    post(Type::MSG_CURRENT_USER_DATA, data.FriendName(), data.FriendJid(), data.gems(), data.Level());
  }
  Event<Text> OnVideoDataSendSuccess, OnVideoDataSendError;
  void VideoSendData() { post(Type::MSG_VIDEO_AD_PLAYED); }

  // === Declared for who may want them; nothing in the game asks for these or raises them

  Event<const GetPlayerInfoTaskData&> OnPlayerLeaderBoardInfoSuccess, OnPlayerLeaderBoardInfoError;
  Event<const std::vector<ZelvoGameLevelStruct>&> OnGetLevelListSuccess;
  Event<Text> OnGetMutiplayerLevelError;
  Event<Text> OnBlockChatSuccess, OnBlockChatError;
  void TellServerToBlockChat(Text, Text) {}
  Event<const GameFeatureData&> OnGetFeatureListSuccess;
  Event<Text> OnGetFeatureListError;
  void getFeatureList() { post(Type::MSG_GET_FEATURELIST); }
  Event<const CarromPlayerTurnStruct&> OnPlayerTurnUpdateReceived;
  Event<Text, Text> OnDistributeCardsReceived;
  Event<const StrikerMoveData&, Text> OnMoveStrikerSuccess;
  Event<const StrikerAimData&, Text> OnAimStrikerSuccess;
  Event<Text> OnMoveStrikerError, OnAimStrikerError, OnCancelMatchMakingSuccess, OnCancelMatchMakingError;
  Event<Text, Text, int> OnRecvGiftItemSuccess;
  Event<const GameDealerInfo&> OnTipDealerReceived, OnChangeDealerReceived, OnDealerMessageReceived;
  Event<const carrom::StoreItemUpdate&> OnStoreItemEquipListenerReceived;
  Event<const StoreItemMyInfo&> OnStoreItemInfoListenerReceived;

 private:
  // Who is asked about the store and the chat: the table where the player sits, if any.
  Jid tableOrService(Text tableId) const { return tableId.empty() ? getGameServer() : Jid(tableId); }
  void handle(JabberMessageType id, Message& message) override;
  void handleEconomy(JabberMessageType id, Message& message);
  void InitListeners() override;
};

}  // namespace carrom
