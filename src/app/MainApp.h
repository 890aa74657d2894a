#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>

#include "app/JabberEvent.h"
#include "app/LedgerUploads.h"
#include "app/ReconnectTimers.h"
#include "app/VCardManager.h"
#include "match/AppDelegate.h"
#include "match/LocalGameServer.h"
#include "records/FriendStore.h"
#include "records/ServiceRecords.h"
#include "records/StoreRecords.h"
#include "records/TableRecords.h"
#include "records/TourneyRecords.h"
#include "rules/RuleSet.h"
#include "ui/Script.h"

namespace engine {
struct Material;
class Texture;
class TweenAlpha;
}  // namespace engine

namespace carrom {

class CarromJabber;
class CarromPlayer;
struct FriendInfo;
struct FriendVCardEventArgs;
struct Inventory;
struct LoggedOutEventArgs;
struct MessageEventArgs;
struct VCardInfoStrt;
struct XmppClientSettings;
enum class XmppState;

enum class SHOW_PAGE { NONE, LOGIN_PAGE, MAIN_PAGE };  // what the player is to see after a logout

// The application core: the one object through which screens and match reach the service. It logs in when the
// shell asks for it, and again by itself after a lost connection. A request returns at once and is dropped
// without a login; what comes back waits in a queue, and is told by an event on the main thread.
class MainApp : public Component {
  using Text = const std::string&;

 public:
  static inline Ref<MainApp> m_mainApp;

  MainApp();
  ~MainApp() override;
  void OnStart();  // called once by who adds it

  AppDelegate& getAppDelegate() { return m_appDelegate; }

  // === Life cycle, and what has come for the main thread

  bool bIsApplicationRunningInBackground = false;
  float aspectRatio = 0;  // of the window at the first frame

  void ApplicationPause(bool paused);  // coming back handles all that has come meanwhile
  void QuitApp();
  void HandleExceptionOnThread();  // the thread of the connection has died; any thread may say so

  // Queues a result for the main thread; any thread may call it, and none waits. The arguments are stored
  // with the types that they have here.
  template <class... Args>
  void BeginInvoke(CallbackMessages kind, Args... args) {
    JabberEvent event{kind, {}};
    (event.parameters.push_back(std::any(std::move(args))), ...);
    queue(std::move(event));
  }
  // One step: the reconnect screen, the next picture request, and the next result. What fails is reported,
  // and a result that fails is lost.
  void PumpEvents();
  // Returns when the thread of the connection has done all that is due by now. For who moves the clock.
  void waitForConnection();

  // === Login

  Event<> OnLoggedInComplete, OnLoggedOutHit;  // the second also for each lost connection
  Event<XmppState> OnJabberStateChange;
  Event<std::string_view> PropertyChanged;  // "CurrentUser", when a login has replaced the record

  Handle<carrom::CurrentUser> CurrentUser;  // the player of this device, as the service knows them
  std::int64_t chips() const { return CurrentUser ? CurrentUser->Money() : 0; }
  // The record that the shell keeps; it stands in while the service hasn't told of the player.
  void CurrentUserData(const Handle<carrom::CurrentUser>& user);

  void doLoginAsGuest(Text name, Text avatarPath);
  void doLoginAsGuest();
  void DoLoginAsFacebook();       // with the account and the token that the preferences keep
  void SetLoggingInAsFacebook();  // the next login goes to the domain of social accounts
  void DoLogin();                 // once more as the same player; nothing while a login runs
  void DoLogout(bool logout);     // false drops the connection only, so that the reconnect path runs
  void doDisconnect() { DoLogout(false); }

  // From the moment when the login is known here until the logout is.
  bool IsLoggedIn() const { return loggedIn_; }
  bool isLoggedOut() const;  // no connection is open or on its way
  bool IsLoggingIn() const;  // one is on its way; a guest is always about to log in
  XmppState GetJabberState() const;
  bool isGuestLoggedIn() const;
  bool IsFacebookLoggedIn() const { return !isGuestLoggedIn(); }
  Jid MyId() const;  // the full address of the open connection, else an empty one
  // Only the bare addresses are compared.
  bool IsMyId(const Jid& jid) const;
  bool isCurrentUser(const Jid& jid) const;
  bool isCurrentUser(std::string_view jid) const { return isCurrentUser(Jid(jid)); }

  // === A lost connection

  static inline const std::string connectionLostText = "You have lost Internet connection.";
  bool isShowNoNetwork = false;                 // the player was told, and left alone since
  Ref<engine::TweenAlpha> ReconnecttweenAlpha;  // of the reconnect banner, where the scene has one

  bool IsRetryingLogin() const { return timers_.retrying(); }
  bool isCountingDown() const;  // the player of an online match is shown for how long it still waits
  bool isReconnectBannerShown() const;
  void fadeOutTryingToReconnect();
  void deactivateGameUITimer();  // nobody is told of a lost connection any more, until the next one is lost

  // === What the service says to all. Stakes and default bet are kept by the match owner.

  Handle<GameFeatureData> gameFeatureAllowed = make<GameFeatureData>();
  int adsAfterInterval = 0;
  bool isTourneyActive = false, tourneyEnable = false;
  std::string tourneyMsg, privacyPolicyUrl, termsAndConditionsUrl;
  Handles<PromotionalGame> promotionGamesList;
  Handles<PDMMessage> PdmList;  // lines of chat to choose from

  void GetPdmsList();
  void SetPushToken();  // sends the one that is kept; an empty one while pushes are switched off
  void SetPushToken(Text pushToken);  // keeps it for the next login
  void ChangePushNotificationSetting(bool on);

  // === Tables. What a match asks goes to the service, or to the rules server on this device.

  std::string m_tableId;        // of the current table; empty when none
  bool bIsLocalServer = false;  // a game of two people on this device runs

  Event<const Jid&> OnActiveTableRetrieveSuccess;  // where the player still sits; an empty address: nowhere
  // The reason, which is a text for the player or the word "buy_chips".
  Event<Text> OnActiveTableRetrieveError, OnJoinPublicTableError, OnCreateTableError, OnPlayAgainToFireError,
      OnAcceptInviteError;
  Event<const TableData&> OnCreateTableSuccess;

  void StartLocalGame(Text player1Name, Text player2Name, MultiPlayerScreenState gameMode);
  void joinTable(std::int64_t bet, Text gameType, Text tableId, bool isNewGame);
  void CreateCarromTable(const TableData& data, bool isFreeStyle, std::int64_t bet, Text gameMode);
  void CancelMatchMaking(Text tableId);
  void leaveTable(Text tableId);
  void GetActiveTables();
  void RejoinTable(const Jid& tableId, bool join);
  void getTableLevels();
  void StrikerShot(const Jid& tableId, const SendShotData& data);
  void sendMoveCarromPos(const Jid& toPlayer, const Jid& tableId, const StrikerMoveData& data);
  void sendAimStriker(const Jid& toPlayer, const Jid& tableId, const StrikerAimData& data);
  void sendRoateCarrommen(const Jid& toPlayer, const Jid& tableId, const RotateCarromenData& data);
  void PlayAgain(const Jid& tableId);
  void BuyOkClickedRematchScreen(const Jid& tableId);
  void selectMySeatIndex(Text tableId, Text index);
  void playerStandupFromTable(Text tableId, bool now, int set);
  void PlayerInfo(const Jid& tableId, Text player);
  void setGameChatAction(Text tableId, Text playerId, Text action);
  void TellServerToBlockChat(Text isBlocked);
  void SendMessage(const Jid& to, Text text);
  void changeDealer(Text tableId, Text dealerCost, int index);
  void tipDealer(Text tableId, Text tipAmount);
  // Uploads results of games on this device. Those that the service takes leave the preferences.
  void SetLedgerData(Text data, bool singlePlayer);

  // === Invitations to private tables

  Event<> OnInvitationListRetrieveSuccess, OnInvitationListRetrieveError;

  // Those that wait for an answer, the oldest first. The match owner tells of changes.
  const Handles<GameInvitationData>& getGamesList() const { return m_gameInvitationList; }
  bool GetGameInvitationsList();                              // false: they were asked for since the login
  void replyInviteToPrivateTable(Text tableId, bool accept);  // it leaves the list
  void answerInvitation(const Handle<GameInvitationData>& invitation, bool accept);
  void forgetInvitation(const Jid& tableId);  // it leaves the list; the answer is sent later
  void InviteFriendToPrivateTable(Text tableId, const std::vector<Jid>& friends);

  // === Friends, players nearby, and pictures

  carrom::FriendStore FriendStore, nearByFriendStore;
  Handle<CarromPlayer> opponentPlayer;
  // Pictures of both players; none until they are known.
  Handle<engine::Texture> myPicTex2D, opponentPicTex2D;
  Handle<engine::Material> myPicMat, opponentPicMat;
  Handle<engine::Texture> defaultTexture, defatultTexture2D;  // of who has none; the lobby sets them
  int nNearbyFriendCount = 0;
  bool isNearBySubscribed = false, bIsNearbySuccess = false;

  Event<> OnFriendListRetrieved, OnOpponentImageDownloadedSuccess, OnPlayerOwnPicUpdated;
  Event<const Handle<Friend>&> OnNewFriendOnline, OnNearByFriendLost, OnNearByFriendImageChaged;
  Event<Text, const PictureBytes&> OnVCardRecievedWithFbIdAndImage;  // the player's id
  Event<> OnNearByFriendFound, OnNearByPublishSuccess, OnNearByPublishFailed;

  void UpdateCurrentUser();  // name or picture have changed
  // Looks for the picture of `opponentPlayer`. Where there is none, it is asked for and none is shown.
  void SetOppImage();
  void setOpponentImage() { SetOppImage(); }
  void requestVCardImage(const Friend& player);          // it comes into their records, and with an event
  Handle<Friend> knownPlayer(const Jid& address) const;  // a friend, else a player nearby, else none
  void checkIsGoogleServiceAvaiable();
  void StartNearBYPublishing();
  void disconnectGoogleNearByClient();

  // === Chat and promotions

  void showNotification(Text text);  // of what friends do, unless the player has switched that off
  void dowloadPromoImages(const Handles<PromotionalGame>& games);
  void downloadAndSavePromoImage(const PromotionalGame& game);  // unless its files hold it

  // No chat is kept beyond its match.
  std::vector<GameMessageStruct> getAllChatMessages(Text /*friendJid*/) const { return {}; }
  std::vector<GameMessageStruct> getUnreadMessage() const { return {}; }
  void updateChatInDataBase(Text /*jid*/, Text /*key*/ = {}) {}
  void addChatToDataBase(Text /*jid*/, Text /*playerName*/, int /*type*/, Text /*text*/, bool /*read*/) {}

  // === Leaderboards. The players of their rows are in `FriendStore`, the user too.

  std::optional<LeaderboardItemInfoList> LeaderBoard, GlobalLeaderBoard, EventLeaderBoard;
  std::optional<RevengeItemInfoList> RevengeList;
  std::string myRankLeaderBoard, myRankEventLeaderBoard;
  bool isInsideGetLeaderBoard = false;
  std::map<std::string, PictureBytes> EventLBImageCache;  // by the id of the row

  Event<const LeaderboardItemInfoList&, const LeaderboardItemInfoList&> OnLeaderBoardSuccess;  // friends, all
  // The rows, the player's own rank, the event, its mode.
  Event<const LeaderboardItemInfoList&, Text, Text, Text> OnEventLeaderBoardSuccess;
  Event<Text, const PictureBytes&> OnEventLBImage;
  Event<const PlayerTableInfo&> OnLeaderBoardPlayerInfoRetrieved;
  Event<const RevengeItemInfoList&> OnRevengeListSuccess;
  Event<Text> OnLeaderBoardError, OnRevengeListError, OnHandleLevelMultiplayerLevelError;

  void getLeaderBoard();  // lists of the last half hour are told again at once
  void getRevengeList();  // likewise
  void getEventLeaderBoard(Text eventId);
  // Where a friend plays. Of one who isn't online the answer is there at once, and names no table.
  void getLeaderboardFriendTableInfo(Text jid);

  // === Products for money. Their list comes after each login; pictures and banner are kept in files.

  std::optional<InAppStruct> InAppMainAbj;  // none before the first list, and after one that failed
  Handles<InAppProductInfo> InAppProducts;
  std::map<std::string, std::string> SKU_id_value_map;
  std::string offerWall;
  std::string bannerUrl;             // of the picture in "banner.png"
  Ref<Object> inAppHandlerObj;       // carries the billing, from the first answer about products on
  Handle<Inventory> InAppInventory;  // set by the billing
  bool isIndependenceEnable = false;

  Event<> OnBannerDownloadComplete;  // also when it failed; not when the banner was there already

  void GetInAppProductList();
  // The purchase is consumed when the service has credited it, now or earlier.
  void SendPaymentReceiptToServer(Text productId, Text receipt, Text signature);
  std::string GetPriceStringForProduct(Text productId) const;  // empty when it isn't known
  void downloadInAppPrdPic(const InAppProductInfo& product);
  void SendPacketForVideo();  // the player has watched one for a reward
  void DrawIndependenceAssets() { isIndependenceEnable = true; }
  void UpdateGiftStoreUIWithMoneyForInAPPItems() {}
  void CheckOwnedProducts() {}

  // === Strikers, hands and toys. Nothing asks for their catalogue, and the answers about them are dropped:
  // the handlers work for who calls them.

  Handle<VirtualStore> VirtualItemsStore;
  Handles<VirtualStoreItem> MyinuseStoreItems, OpponentInuseStoreItem;  // one of each category at most
  bool isStoreLoaded = false, AutorechargeButtonClicked = false;
  std::string storeInfoUrl;  // of the picture in "info.png"

  Event<Text> OnStoreItemPurchaseError;
  Event<const StoreItemMyInfo&> OnOnRechargeOrNot;
  Event<> OnStrikerDownloadComplete, OnHandDownloadComplete;  // the texture is with the store manager

  void getStoreItemsHash();
  void PurchaseStoreItem(Text productId, bool inAppDone);
  void StoreItemUpdate(Text productId, Text inUse, Text autoRecharge);  // "True", "False", or empty: as it is
  bool IsVirtualGiftsAvailable() const;
  std::string IsProductPurchasedFromGiftStore(Text sku) const;  // the item's product id, or an empty text
  void addMyStoreItem(Handle<VirtualStoreItem> item);
  void addOpponentStoreItem(Handle<VirtualStoreItem> item);
  void addOpponentStoreItem(int productId, Text url);
  void updateStorePacket(bool isMine, Text inUse, Text autoRecharge, int productId, Text url);
  void downloadStrikerTexture(const Handle<VirtualStoreItem>& item, bool isMe);
  void downloadHandTexture(const Handle<VirtualStoreItem>& item, bool isMe);
  void downloadDefaultStrikerTextureForcefully(const Handle<VirtualStoreItem>& item);
  void downloadStoreInfo(Text url);

  void HandleStoreItemsHashSuccess(Text hash);
  void HandleStoreItemsSuccess(const VirtualStore& store, Text hash);
  void HandleBuyStoreItemSuccess(Text productId, Text url, Text cost, Text hash, Text shots);
  void HandleGiftsStoreHashError(Text error) { m_appDelegate.showMessageNotification(error); }
  void HandleStoreItemsError(Text error) { m_appDelegate.showMessageNotification(error); }
  void HandleStoreItemsUpdateError(Text error) { m_appDelegate.showMessageNotification(error); }
  void HandleStoreItemPurchaseError(Text error, bool /*buyChips*/) { OnStoreItemPurchaseError(error); }
  void FireOnRechargeOrNot(const StoreItemMyInfo& info) { OnOnRechargeOrNot(info); }

  // === Themes, gifts and dealers, which no screen offers

  Handle<VirtualThemeStore> ThemeStore;
  Handle<GameDealerStoreStruct> m_dealersStore = make<GameDealerStoreStruct>();

  void GetThemeStoreHash();  // its answer asks for the themes
  void GetThemeStoreItems(Text hash);
  void PurchaseTheme(Text tableId, int themeIndex);
  void buyGiftItem(const SendGiftInfo& gift);
  void getDealerStoreHash();  // its answer asks for the dealers
  void setDealerImageWidthHeight();
  bool createDealersBitmap() { return false; }
  void downloadDealersImage() {}
  void DestroyDealers() {}
  void CreateGifts() {}
  void DestroyGifts() {}
  void HandleBuyGiftSuccess(Text /*cost*/) {}

  // === Achievements and rewards

  std::vector<AchievementData> AchievementList;
  std::vector<RewardItemInfo> rewardData;
  std::optional<SpinWheelData> spinData;  // until its prize is claimed; its `selectedIndex` is a slice
  Handle<engine::Texture> Coins, Diamonds;
  std::map<SpinWheelItem::Type, Handle<engine::Texture>> _spriteData;

  Event<const AchievementData&> OnAchievementUnlocked;
  Event<const std::vector<RewardItemInfo>&> OnRewardDataSuccess;
  Event<Text> OnRewardDataError, OnReferalRewardSuccess, OnClaimBonusSuccess;

  void GetAchievementList();  // after each login; their pictures are kept in files
  void ClaimAchievementData(const AchievementData& achievement);
  void GetDiamondsForAchievement();  // the player has posted one
  void getClaimReward(Text value);   // the prize of `spinData`
  void SendInviteCode(Text code);
  void getRewardData();  // its answer opens the reward screen
  void ClaimReferalReward(Text rowId);
  void updateToken(int count);  // adds them, and tells of it
  void askOtp(const Jid& server, Text number);
  void varifyOtp(const Jid& server, Text code, Text number);

  // === Cash tourneys

  Handle<CashTourneyStruct> tourneyStruct;
  Handles<Tourney> tourneyList, tourneyListSorted;
  Handles<Journey> journeyList;
  Handles<TransactionHistory> transactionList, tokenTransactionList;
  std::string MyCash, MyCashBalance, MyMobileNumber, OTPNumber;
  std::string EventMessage, supportId, mobileError, inviteCode, inviteMsg;
  int token = 0;
  bool MobError = false, redeemed = false, claimable = false;

  Event<Text> OnStartTourneySuccess, OnStartTourneyError, OnTourneyLeaveSuccess, OnTourneyLeaveError;
  Event<const std::vector<SendShotData>&> CashStrikeShoSuccesstHit;
  Event<const CTWinnerData&> OnCTWinnerSuccess;
  Event<Text, Text> OnCTWinnerError;  // the text, the event

  // The answers to these three open their screens; an error leads to the main screen.
  void getTourneyInfo();
  void getMoneyTransactionInfo();
  void getTokenTransactionInfo();
  void startCashTourney(Text tourneyId);  // its success counts the play and takes the tokens
  void SrikerCashShot(const Jid& server, const std::vector<SendShotData>& shots);
  void SendCTWinnerPacket(Text score, Text tourneyId);
  void leaveTourneyTable(Text tourneyId);

  // === The campaign

  std::vector<SkipLevelWorldStruct> listOfWorldStuctForSkipLevel;
  Event<> OnNewXmlDownloaded;

  void getSinglePLayerCampaignInfo();  // tells the stars that the service doesn't know, and asks for its own
  void SkipLevelData();                // of the current level
  void FireOnNewXmlDownloaded() { OnNewXmlDownloaded(); }

  // === Declared for who may want them; nothing in the game calls or raises these

  Event<> OnJoinPublicTableSuccess, OnInMaintainanceMode, OnDFPAdClosedReceived;
  Event<const GameStuffData&> OnGamestuffSuccess;
  Event<const Jid&, bool> OnRejoinTableSuccess;
  Event<Text> OnRejoinTableError;
  bool isStoreUpdated = true;

  MainApp& Dispatcher() { return *this; }
  void BeginInvoke(const std::function<void()>& act);  // at once, on the caller's thread
  bool bisApplicationRunningInBackground() const { return bIsApplicationRunningInBackground; }
  bool isApplicationRunningInBackground() const { return false; }
  void NeedToQuitApplication() { bNeedToQuitApplication = true; }  // when it comes back
  void OnMaintainanceModeChecked(const std::optional<std::string>& reply);
  void SetServer(Text host);
  void ShowServer();
  void StartSinglePing();
  void resetLoginTimerInterval(int milliseconds) { timers_.resetInterval(milliseconds); }
  Sequence disableDialogs(float time);  // invitations wait for ten seconds, whatever the time
  void getLocalContryCode();
  void HandleEventLeaderBoarderror(Text error);
  static PictureBytes GetPlayerVCard(Text userId);  // what the avatar directory holds
  static bool FileOrDirectoryExists(Text path);
  void HandleRejoinTableSuccess(const Jid& tableId, bool rejoin) { OnRejoinTableSuccess(tableId, rejoin); }
  void HandleRejoinTableError(const Jid& /*tableId*/, bool /*rejoin*/, Text error) {
    OnRejoinTableError(error);
  }

  // These queue a result, as if the service had sent it.
  void OnPlayerBetSetSuccess(Text tableId, Text bet);
  void OnPlayerBetSetError(Text tableId, Text bet, Text error);
  void OnGetLedgerUploadSuccess(Text reply);
  void OnGetLedgerUploadError(Text reply);

  // === Without effect

  void setAnalyticsForCameraView(Text /*gameType*/, Text /*state*/) {}
  void ShowLoginPage();
  void StartFacebookLoggingIn(Text /*accessToken*/, Text /*expirationTime*/) {}
  void OnFacebookLogginInError() {}
  void showConnectionErrorOnStore() {}

 protected:
  void onEnable() override { bNeedToQuitApplication = false; }
  void onStart() override;
  void onFrame() override { PumpEvents(); }

 private:
  struct Rows;  // what comes from the service, and who handles it

  // Start and queue.
  static XmppClientSettings InitNetworkConfiguration();
  void InitJabber();
  void InitLocalServer();
  void listenToPhone();
  void queue(JabberEvent event);
  std::optional<JabberEvent> takeEvent();
  std::size_t waitingEvents();
  void dispatch(const JabberEvent& event);
  void HandleException();
  Sequence quitSoon();

  // Login and logout.
  void setUser(const Handle<carrom::CurrentUser>& user);
  void setCredentials(Text user, Text password);
  void adoptUser();
  void sendOwnCard();
  void notifyUser();
  Sequence trackUserLocation();
  void HandleLoggedIn();
  void HandleStateChange();
  void HandleLoggedOut(const LoggedOutEventArgs& out);
  void forgetLogin();
  void ReSetOutGameUI();
  void endLogin(const LoggedOutEventArgs& out);

  // A lost connection.
  void postLoggedOut();
  void loseConnection();
  void HandleTryLogin();
  void stepReconnect();
  bool isPlayerWaiting() const;  // on a screen that needs the connection that was lost
  void showMainPageUI();
  void waitForService();

  // Tables.
  std::string controlledTable() const;
  void HandleJoinTableSuccess(Text tableId) { m_tableId = tableId; }
  void HandleCreateTableSuccess(const TableData& data);
  void HandleTableSeatUpdate(Text tableId, const SeatInfoStruct& seat, bool destroy, Text killReason,
                             Text killTableReason);
  void HandleWinnerReceived(Text tableId, const WinnerReceivedStruct& winner);
  void HandleStrikerShotError(Text error, bool isCashTourney);
  void HandleMoveStrikerSuccess(const StrikerMoveData& move, Text tableId);
  void HandlePlayerInfoError(const GetPlayerInfoTaskData& info);
  void HandleMessageReceived(const MessageEventArgs& chat);
  void HandleBlockChatSuccess(Text isBlocked);
  void HandleChangeDealerSuccess(Text tableId, Text dealerCost);
  void HandleChangeDealerError(Text tableId, Text dealerCost, Text error);
  void HandleledgerUploadSuccess(Text, bool) { ledger_.answered(true); }
  void HandleledgerUploadError(Text, bool) { ledger_.answered(false); }

  // Invitations.
  void HandleInvitationList(const Handles<GameInvitationData>& list);
  void HandleFriendInvitationReceived(Text tableId, Text sender, Text tableType, Text bootValue, bool destroy,
                                      bool isFreeStyle, Text gameType);
  void HandleInviteCancelled(const AdminMsgData& message);
  void HandleRematchCancelled(const AdminMsgData& message);
  void HandleAcceptInviteError(Text error);

  // What the service says to all.
  void HandlePlayerMoneyUpdate(Text money, Text gems, Text message, Text level, Text xp, Text xpNextLevel,
                               const GameFeatureData& features, const updateMoneyStruct& stats,
                               const std::vector<CarromLevelStruct>& levels, Text defaultBet);
  void HandleGameStuffUpdate(const GameStuffData& data);
  void HandleFeatureListRetrieved(const GameFeatureData& data);
  void HandleNotification(const Notification& notice);
  void HandleAdminMessage(const AdminMsgData& notice);
  void keepNotice(const AdminMsgData& notice);  // for the list of notices
  void HandlePdmsList(const std::vector<std::string>& phrases);
  void HandlePdmsListError(Text) { PdmList.clear(); }
  void HandlePromotionGamesSuccess(const Handles<PromotionalGame>& games);

  // Friends and pictures.
  void startNextVCard();
  void getNextVCard(const VCardGetData& request);
  Sequence DownloadFacebookPic(std::string userId, std::string path, std::string hash);
  void releaseVCard();  // the first request is out of the way
  void HandleFriendList(const std::vector<FriendInfo>& friends, bool ended);
  void takeOwnEntry(const FriendInfo& entry);
  void HandleFriendPresence(const FriendInfo& entry);
  void takeOwnPicture(const FriendVCardEventArgs& card);
  void takePicture(const FriendVCardEventArgs& card);
  void checkOpponentPlayerImage(Text userId, const PictureBytes& picture);
  static Sequence saveImage(std::string userId, std::string hash, PictureBytes picture);
  void HandleFriendVCard(const FriendVCardEventArgs& card);
  Sequence takeVCard(FriendVCardEventArgs card);
  Sequence findPicture(Handle<Friend> player, std::string hash, bool isKept);
  void HandleFriendVCardError(const FriendVCardEventArgs& card);
  void HandleSetVCard(const VCardInfoStrt& card);

  // What the phone calls back.
  void setGoogleServiceAvailable(Text answer);
  void NearByPublishedSuccess(Text);
  void NearByPublishedFailed(Text reason);
  void NearByDisconnectSuccess(Text) { isNearBySubscribed = false; }
  void NearByDisconnectFailed(Text) { isNearBySubscribed = true; }
  void onNearByFriendFound(Text profile);
  void onNearByFriendLost(Text profile);
  void addNearByFriendFound(Text name, Text hash, Text xp, Text money, Text level, Text id);
  void removeNearByFriend(Text id);
  void SetPushTokenFromDevice(Text pushToken) { SetPushToken(pushToken); }
  void setLocalContry(Text country);

  // Leaderboards.
  void HandleLeaderBoardSuccess(const LeaderboardItemInfoList& friends, const LeaderboardItemInfoList& global,
                                Text myRank);
  void HandleEventLeaderBoardSuccess(const LeaderboardItemInfoList& rows, Text myRank, Text eventId,
                                     Text mode);
  void HandlePlayerLeaderBoardInfo(const PlayerTableInfo& info);
  void HandleRevengeListSuccess(const RevengeItemInfoList& list);
  void HandleLeaderBoardError(Text error);
  void HandleRevengeError(Text error) { OnRevengeListError(error); }
  void HandleMultiPlayerLevelError(Text error) { OnHandleLevelMultiplayerLevelError(error); }
  enum class RowOf { kFriends, kEverybody, kRevenge };
  void bindRow(PlayerRow& row, RowOf list);
  void findRowPicture(const PlayerRow& row, const Handle<Friend>& player);
  void DownloadAndCacheImages(const LeaderboardItemInfoList& rows);
  void CheckAndDownload();
  Sequence downloadEventLBImage(std::string id);

  // Store and products.
  void HandleThemeStoreItemsSuccess(Text hash, const VirtualThemeStore& themes);
  void HandleBuyThemeSuccess(int index, Text url, Text cost, Text hash);
  void HandleBuyThemeError(Text error);
  void HandleDealerStoreHash(Text hash);
  void HandleInAppProducts(const std::optional<InAppStruct>& products, Text offers, Text banner);
  void DownloadInAppProductImages();
  void InitializeInAppPlugin();
  void downloadBannerOffer(Text url);
  void HandlePaymentSuccess(Text productId);
  void HandlePaymentError(Text productId, Text error, Text code);
  void HandCurrentUserDataError(Text error);
  void HandleVideoDataError(Text error);

  // Achievements and rewards.
  void HandleAchievementList(const std::vector<AchievementData>& list);
  void DownloadAchievementImages();
  void downloadAchievementPic(const AchievementData& achievement);
  void HandleNewAchievementUnlocked(const AchievementData& achievement);
  void HandleCurrentAchievementSuccess(Text message, Text index);
  void HandleClaimAchievementError(Text error);
  void HandleRewardDataSuccess(const std::vector<RewardItemInfo>& list);
  void HandleRewardDataError(Text error);
  void HandleClaimRewardSuccess(Text text);
  void HandleClaimRewardError(Text error);
  void HandleRedeemCodeSuccess(Text rewardType, int count);
  void HandleRedeemCodeError(Text error);
  void HandleClaimReferalRewardSuccess(Text rewardType, Text userId, int count);
  void HandleClaimReferalRewardError(Text error);
  void HandleAskOtpSuccess(const SendNumber& number);
  void HandleAskOtpError(Text error);
  void HandleVarifyOtpSuccess(const VarifyOtp& code);
  void HandleVarifyOtpError(Text error);

  // Cash tourneys.
  void HandleCashTourneySuccess(const CashTourneyStruct& overview);
  void HandleCashTourneyError(Text error);  // also of the two histories
  void HandleMoneyTransactionSuccess(const MoneyTransactionStruct& history);
  void HandleTokenTransactionSuccess(const MoneyTransactionStruct& history);
  void HandleStartTourneySuccess(Text tourneyId);
  void addTokens(std::int64_t count);  // the sum stays within what an int holds

  // The campaign.
  void logicForUpdatingSinglePlayerCampaignData(const std::vector<std::string>& stars, Text fileTag,
                                                Text fileUrl, const std::vector<SkipLevelWorldStruct>& costs);
  Sequence StartDownload(std::string url, std::string hashKey);  // of a new level file
  SequenceHandle levelDownload_;
  void HandleSkipLevelDataSuccess(Text world, Text level, Text rating,
                                  const std::vector<SkipLevelWorldStruct>& costs);

  // Results that change nothing.
  void HandleFeatureListRetrieveError() {}
  void HandleMoveStrikerError(Text) {}
  void HandleAimStrikerError(Text) {}
  void HandleReceivedGift(Text /*from*/, Text /*to*/, int /*gift*/) {}
  void HandleThemeStoreHashError(Text) {}
  void HandleThemeStoreItemsError(Text) {}
  void HandleDealerStoreItemSuccess(const GameDealerStoreStruct&) {}
  void HandleAchievementListError(Text) {}

  AppDelegate m_appDelegate;
  LocalGameServer m_localServer{*this};
  std::mutex queueMutex_;
  std::deque<JabberEvent> m_jabberMessagesQueue;
  bool bNeedToQuitApplication = false;

  GuestAvatarData guestAvatarData_;
  bool loggedIn_ = false;
  bool m_bIsLogginIn = false;  // a login was begun, and no logout has come since
  bool addressDue_ = false;    // the login's own address isn't the user's yet

  ReconnectTimers timers_;
  SHOW_PAGE page = SHOW_PAGE::NONE;
  bool startRetryLoginUI = false;             // the reconnect screen is wanted
  bool isConnectionErrorInitialized = false;  // the player was told once that the connection is lost
  std::shared_ptr<SceneLoad> mainSceneLoad_;  // that the reconnect screen has asked for

  Handles<GameInvitationData> m_gameInvitationList;
  bool gotinvitationList_ = false;
  std::deque<VCardGetData> vCardQueue;
  bool isVcardEngaged = false;  // the first of them is being fetched
  struct downloadableData {
    std::string id, TempUrl;
  };
  Handle<std::deque<downloadableData>> downloadData;  // pictures of the event's rows that are still to come
  LedgerUploads ledger_;

  std::unique_ptr<CarromJabber> m_jabber;  // the last, as its thread fills the queue
};

// Throws before the shell has started it.
inline MainApp& core() { return *MainApp::m_mainApp; }

}  // namespace carrom
