/*
 * Ties events of the service to message kinds, and each kind to the member function that handles
 * it. InitJabber walks the table and gives the events a relay, which passes their arguments to
 * BeginInvoke on whatever thread raises them; dispatch later looks up the kind of the message and
 * calls the handler with the stored arguments. The templates before the table turn members into
 * plain function pointers and compare argument types at compile time, so a wrong pairing does not
 * build. The local rules server uses the same kinds, and so reaches the same handlers.
 */
#include <algorithm>
#include <tuple>

#include "app/MainApp.h"
#include "service/CarromJabber.h"

// The way of a result from the thread of the connection to its handler on the main thread.
namespace carrom {
namespace {

using enum CallbackMessages;
using J = CarromJabber;

// Whose member an event or an operation is, and the values that it takes.
template <class Member>
struct Signature;
// Matches a member function that returns void and is not const; others find only the undefined
// primary template, so naming them in a row does not compile. Decay strips references and const:
// f(const std::string&, int) gives the tuple <std::string, int>, so an event and a handler that
// pass one value in different ways still compare as equal.
template <class Class, class... Args>
struct Signature<void (Class::*)(Args...)> {
  using Owner = Class;
  using Values = std::tuple<std::decay_t<Args>...>;
};
// An event is a data member, so its pointer has another form than a function's. Inheriting from
// the function case gives both the same Owner and Values, and the templates below need not tell
// them apart.
template <class Class, class... Args>
struct Signature<Event<Args...> Class::*> : Signature<void (Class::*)(Args...)> {};

// This is the class that declares the member. For one inherited from a base it is the base, even
// when written as &Derived::member, and call compares it exactly.
template <auto member>
using Owner = typename Signature<decltype(member)>::Owner;
// Counts from 0, so Value<member, 1> is the type of the second argument. A place past the last
// argument is a compile error.
template <auto member, std::size_t place>
using Value = std::tuple_element_t<place, typename Signature<decltype(member)>::Values>;
template <auto member>
using Places = std::make_index_sequence<std::tuple_size_v<typename Signature<decltype(member)>::Values>>;

// Queues each raising of an event. Rows of the same arguments share one copy of it.
template <class... Args>
[[gnu::noinline]] void relay(Event<Args...>& event, MainApp& app, CallbackMessages kind) {
  // Runs on the thread that raises the event. Each argument is copied to its decayed type, the
  // type that Value gives for the event, because call later asks the message for these types by
  // place. app is held by reference and must outlive the subscription; kind is held by value,
  // since the parameter is gone when relay returns.
  event.add([&app, kind](Args... args) { app.BeginInvoke(kind, std::decay_t<Args>(args)...); });
}

// With the event as a template argument, each instance is an ordinary function that Row::subscribe
// can point to. Only this thin layer differs per event; relay depends on nothing but the argument
// types.
template <auto event>
void subscribe(CarromJabber& service, MainApp& app, CallbackMessages kind) {
  relay(service.*event, app, kind);
}

// Calls an operation of the core or the match owner, or raises an event of the core. Its n-th argument is
// taken from the n-th of the places, by its own type.
template <auto handler, std::size_t... n, std::size_t... place>
void call(MainApp& app, [[maybe_unused]] const JabberEvent& message, std::index_sequence<n...>,
          std::index_sequence<place...>) {
  // The branch must be chosen at compile time, because a pointer to a member of AppDelegate cannot
  // be applied to a MainApp. The two packs are unrolled together: two arguments with the places 1,
  // 0 give handler(get<first type>(1), get<second type>(0)). A handler without arguments never
  // reads the message, hence the maybe_unused.
  if constexpr (std::is_same_v<Owner<handler>, AppDelegate>)
    (app.getAppDelegate().*handler)(message.get<Value<handler, n>>(place)...);
  else
    (app.*handler)(message.get<Value<handler, n>>(place)...);
}

template <auto handler, class From>
void act(MainApp& app, const JabberEvent& message) {
  // Both sequences are empty objects, passed only so that their numbers can be deduced. They must
  // be of equal length, one place for each argument of the handler, or the packs in call cannot be
  // expanded.
  call<handler>(app, message, Places<handler>(), From());
}

template <auto event>
void check(MainApp&, const JabberEvent& message) {
  // The value is fetched and thrown away; the fetch itself is the check. An event used here must
  // have at least one argument, otherwise Value<event, 0> does not compile.
  message.get<Value<event, 0>>(0);
}

// Compares in pairs: the n-th type that the handler wants with the type at the n-th chosen place.
// With the places 1, 0 the handler's first type must equal the event's second, and its second the
// event's first.
template <auto event, auto handler, std::size_t... n, std::size_t... place>
constexpr bool fits(std::index_sequence<n...>, std::index_sequence<place...>) {
  // The types must be identical after decay; an int is not accepted for a long, though a call
  // would convert it. Without arguments the fold over && is true, so a handler without parameters
  // fits every event.
  return (std::is_same_v<Value<handler, n>, Value<event, place>> && ...);
}

// Plain function pointers give rows of quite different events and handlers one type, so that they
// fit in one array. A null pointer means that this half of the way does not exist; InitJabber and
// dispatch test for it before they call.
struct Row {
  // The key by which dispatch finds the row, and the kind that the relay puts on the message. It
  // must be unique in the table, for the search stops at the first match.
  CallbackMessages kind;
  void (*subscribe)(CarromJabber&, MainApp&, CallbackMessages);
  void (*act)(MainApp&, const JabberEvent&);
};

// The handler takes the event's arguments in their order, as many as it wants, or those at the given places.
template <auto event, auto handler, std::size_t... place>
constexpr Row row(CallbackMessages kind) {
  using From = std::conditional_t<sizeof...(place) == 0, Places<handler>, std::index_sequence<place...>>;
  // Evaluated by the compiler, so a mistake in a row stops the build. Without places From counts
  // 0, 1 and so on up to the handler's own number of arguments: a handler that wants two of an
  // event's three gets the first two. If places are given, there must be as many as the handler
  // has arguments.
  static_assert(fits<event, handler>(Places<handler>(), From()), "the handler takes other arguments");
  return {kind, subscribe<event>, act<handler, From>};
}
// The core posts it to itself.
template <auto handler>
constexpr Row own(CallbackMessages kind) {
  // There is no event to compare the handler with, so the compiler checks nothing here. Whoever
  // posts this kind must pass BeginInvoke the handler's arguments in its order and with its
  // decayed types.
  return {kind, nullptr, act<handler, Places<handler>>};
}
// It must carry its argument, and has no effect.
template <auto event>
constexpr Row checked(CallbackMessages kind) {
  return {kind, subscribe<event>, check<event>};
}
// It is queued, and nobody looks at it.
template <auto event>
constexpr Row dropped(CallbackMessages kind) {
  // The null ends the way in dispatch after the search. To give such a message an effect, use a
  // row that names a handler; the event and the kind can stay as they are.
  return {kind, subscribe<event>, nullptr};
}

}  // namespace

// A nested struct has the access rights of MainApp, so the table can name handlers that are not
// public. The templates outside receive them as finished pointers and need no such access.
struct MainApp::Rows {
  // The order of the rows decides only the order of subscribing. Several kinds may share a
  // handler: the errors of the cash tourney, the money transaction and the token transaction go to
  // HandleCashTourneyError, and a cancelled matchmaking is handled like leaving the table. Numbers
  // after the handler pick arguments: OnStrikerPosReceived with 1, 0 hands two values over in
  // reverse, and OnPlayAgainError with 1 passes on only its second. A new service event needs a
  // row here, since without one InitJabber does not subscribe it.
  static constexpr Row all[] = {
      // The connection
      own<&MainApp::HandleTryLogin>(MSG_TRY_LOGIN),
      own<&MainApp::HandleException>(MSG_EXCEPTION),
      row<&J::LoggedIn, &MainApp::HandleLoggedIn>(MSG_LOGGEDIN),
      row<&J::StateChange, &MainApp::HandleStateChange>(MSG_STATE_CHANGE),
      row<&J::LoggedOut, &MainApp::HandleLoggedOut>(MSG_LOGGEDOUT),

      // What the service says to all
      row<&J::OnPlayerUpdateMoneyReceived, &MainApp::HandlePlayerMoneyUpdate>(
          MSG_PLAYER_MONEY_UPDATE_RECEIVED),
      row<&J::OnGameStuffDataRecieved, &MainApp::HandleGameStuffUpdate>(MSG_GAME_STUFF_DATA_RECIEVED),
      row<&J::OnGetFeatureListSuccess, &MainApp::HandleFeatureListRetrieved>(MSG_FEATURE_LIST_SUCCESS),
      dropped<&J::OnGetFeatureListError>(MSG_FEATURE_LIST_ERROR),
      row<&J::IncomingServerNotification, &MainApp::HandleAdminMessage>(MSG_ADMIN_MESSAGE),
      row<&J::IncomingNewNotification, &MainApp::HandleNotification>(MSG_NOTIFICATION_MESSAGE),
      row<&J::OnPromotionalGamesSuccess, &MainApp::HandlePromotionGamesSuccess>(
          MSG_PROMOTIONAL_GAMES_SUCCESS),
      row<&J::OnPromotionalGamesError, &AppDelegate::onPromotionalGamesListError>(
          MSG_PROMOTIONAL_GAMES_ERROR),
      row<&J::OnGetPdmsListSuccess, &MainApp::HandlePdmsList>(MSG_GET_PDMS_LIST_SUCCESS),
      row<&J::OnGetPdmsListError, &MainApp::HandlePdmsListError>(MSG_GET_PDMS_LIST_ERROR),
      row<&J::OnLevelListSuccess, &AppDelegate::OnGetCarromLevelsListSuccess>(MSG_LEVEL_LIST_SUCCESS),
      row<&J::OnLevelListError, &AppDelegate::OnGetCarromLevelsListError>(MSG_LEVEL_LIST_ERROR),

      // The way to a table
      row<&J::OnActiveTableRetrieved, &MainApp::OnActiveTableRetrieveSuccess>(MSG_ACTIVE_TABLES),
      row<&J::OnActiveTableRetrieveError, &MainApp::OnActiveTableRetrieveError>(MSG_ACTIVE_TABLES_ERROR),
      row<&J::OnJoinSuccess, &MainApp::HandleJoinTableSuccess>(MSG_JOIN_TABLE_SUCCESS),
      row<&J::OnJoinError, &MainApp::OnJoinPublicTableError>(MSG_JOIN_TABLE_ERROR),
      row<&J::OnCreatePriveteTableSuccess, &MainApp::HandleCreateTableSuccess>(MSG_CREATE_TABLE_SUCCESS),
      row<&J::OnCreatePriveteTableError, &MainApp::OnCreateTableError>(MSG_CREATE_TABLE_ERROR),
      row<&J::OnCancelMatchMakingSuccess, &AppDelegate::OnPlayerLeaveTableSuccess>(
          MSG_CANCEL_MATCHMAKING_SUCCESS),
      dropped<&J::OnCancelMatchMakingError>(MSG_CANCEL_MATCHMAKING_ERROR),
      row<&J::OnPlayerLeaveTableSuccess, &AppDelegate::OnPlayerLeaveTableSuccess>(MSG_LEAVE_SUCCESS),
      row<&J::OnPlayerLeaveTableError, &AppDelegate::OnPlayerLeaveTableError>(MSG_LEAVE_ERROR),
      row<&J::OnPlayerStandUpFromTableSuccess, &AppDelegate::OnPlayerStandUpFromTableSuccess>(
          MSG_STAND_UP_SUCCESS),
      row<&J::OnPlayerStandUpFromTableError, &AppDelegate::OnPlayerStandUpFromTableError>(MSG_STAND_UP_ERROR),
      row<&J::OnSelectDesiredSeatSuccess, &AppDelegate::OnSelectDesiredSeatSuccess>(MSG_CHOOSE_INDEX_SUCCESS),
      row<&J::OnSelectDesiredSeatError, &AppDelegate::OnSelectDesiredSeatError>(MSG_CHOOSE_INDEX_ERROR),

      // A match
      row<&J::OnTableInformationReceived, &AppDelegate::OnTableInformationReceived>(
          MSG_TABLE_INFORMATION_RECEIVED),
      row<&J::OnTableSeatUpdateReceived, &MainApp::HandleTableSeatUpdate>(MSG_TABLE_SEAT_UPDATE_RECEIVED),
      row<&J::OnTableLeaveReceived, &AppDelegate::OnTableLeaveReceived>(MSG_TABLE_LEAVE_RECEIVED),
      row<&J::OnLeaderPlayerReceived, &AppDelegate::OnLeaderPlayerReceived>(MSG_LEADER_PLAYER_RECEIVED),
      row<&J::OnPlayerTurnReceived, &AppDelegate::OnPlayerTurnReceived>(MSG_PLAYER_TURN_RECEIVED),
      row<&J::OnPlayerTurnUpdateReceived, &AppDelegate::OnPlayerTurnUpdateReceived>(
          MSG_PLAYER_TURN_UPDATE_RECEIVED),
      row<&J::OnScoreUpdateReceived, &AppDelegate::OnScoreUpdateReceived>(MSG_SCORE_UPDATE_RECEIVED),
      row<&J::OnQueenStateChange, &AppDelegate::OnQueenStateChange>(MSG_QUEEN_STATE_CHANGE),
      row<&J::OnWinnerReceived, &MainApp::HandleWinnerReceived>(MSG_WINNER_RECEIVED),
      row<&J::OnTablePlayerMoneyUpdateReceived, &AppDelegate::handleTablePlayerMoneyUpdateReceived>(
          MSG_TABLE_PLAYER_MONEY_UPDATE_RECEIVED),
      dropped<&J::OnMoneyDistributionReceived>(MSG_MONEY_DISTRIBUTION_RECEIVED),
      row<&J::OnStrikerShotSuccess, &AppDelegate::onStrikerShotSuccess>(MSG_STRIKER_SHOT_SUCCESS),
      row<&J::OnStrikerShotError, &MainApp::HandleStrikerShotError>(MSG_STRIKER_SHOT_ERROR),
      row<&J::OnStrikerShotReceived, &AppDelegate::onStrikerShotReceived>(MSG_STRIKER_SHOT_RECEIVED),
      row<&J::OnStrikerPosReceived, &AppDelegate::onMoveStrikerReceieved, 1, 0>(MSG_MOVE_STRIKER_RECIEVED),
      row<&J::OnAimDataReceived, &AppDelegate::onAimStrikerReceieved, 1, 0>(MSG_AIM_STRIKER_RECIEVED),
      row<&J::OnRotateCarrommenDataReceived, &AppDelegate::onRotateCarrommenReceieved, 1, 0>(
          MASG_ROT_CARROMMEN_RECEIVED),
      row<&J::OnMoveStrikerSuccess, &MainApp::HandleMoveStrikerSuccess>(MSG_MOVE_STRIKER_SUCCESS),
      row<&J::OnMoveStrikerError, &MainApp::HandleMoveStrikerError>(MSG_MOVE_STRIKER_ERROR),
      row<&J::OnAimStrikerSuccess, &AppDelegate::onAimStrikerSuccess>(MSG_AIM_STRIKER_SUCCESS),
      row<&J::OnAimStrikerError, &MainApp::HandleAimStrikerError>(MSG_AIM_STRIKER_ERROR),
      row<&J::OnPlayAgainSuccess, &AppDelegate::OnPlayAgainSuccess>(MSG_PLAY_AGAIN_SUCCESS),
      row<&J::OnPlayAgainError, &MainApp::OnPlayAgainToFireError, 1>(MSG_PLAY_AGAIN_ERROR),
      row<&J::OnPlayAgain, &AppDelegate::OnPlayAgainReceived>(MSG_PLAY_AGAIN),
      row<&J::BuyChipsWaiting, &AppDelegate::OnBuyChipsWaitingReceived>(MSG_BUY_CHIPS_WAITING),
      row<&J::OnPlayerInfoSuccess, &AppDelegate::OnGetPlayerInfoSuccess>(MSG_PLAYER_INFO_SUCCESS),
      row<&J::OnPlayerInfoError, &MainApp::HandlePlayerInfoError>(MSG_PLAYER_INFO_ERROR),
      row<&J::OnGetLedgerUploadSuccess, &MainApp::HandleledgerUploadSuccess>(MSG_LEDGER_UPLOAD_SUCCESS),
      row<&J::OnGetLedgerUploadError, &MainApp::HandleledgerUploadError>(MSG_LEDGER_UPLOAD_ERROR),

      // Chat
      row<&J::MessageRecieved, &MainApp::HandleMessageReceived>(MSG_MESSAGE_RECEIVED),
      row<&J::OnChatBlocked, &AppDelegate::SendEventOnBlockChatListened>(MSG_CHAT_BLOCKED_INFO),
      row<&J::OnBlockChatSuccess, &MainApp::HandleBlockChatSuccess>(MSG_BLOCK_CHAT_SUCCESS),
      dropped<&J::OnBlockChatError>(MSG_BLOCK_CHAT_ERROR),
      row<&J::OnChatActionSuccess, &AppDelegate::onGameChatActionSetSuccess>(MSG_CHAT_ACTION_SUCCESS),
      row<&J::OnChatActionError, &AppDelegate::onGameChatActionSetError>(MSG_CHAT_ACTION_ERROR),

      // Invitations
      row<&J::OnGetInvitationListSuccess, &MainApp::HandleInvitationList>(MSG_INVITATION_LIST_SUCCESS),
      row<&J::OnGetInvitationListError, &MainApp::OnInvitationListRetrieveError>(MSG_INVITATION_LIST_ERROR),
      row<&J::OnFriendInvitationReceived, &MainApp::HandleFriendInvitationReceived>(
          MSG_FRIEND_INVITATION_RECEIVED),
      row<&J::onInviteCancellReceived, &MainApp::HandleInviteCancelled>(INVITE_CANCELLED),
      row<&J::onRematchCancelReceived, &MainApp::HandleRematchCancelled>(REMATCH_CANCELLED),
      dropped<&J::OnReplyInviteToPrivateTableSuccess>(MSG_REPLY_INVITE_TO_PRIVATE_TABLE_SUCCESS),
      row<&J::OnReplyInviteToPrivateTableError, &MainApp::HandleAcceptInviteError, 1>(
          MSG_REPLY_INVITE_TO_PRIVATE_TABLE_ERROR),
      dropped<&J::OnInviteFriendsToPrivateTableSuccess>(MSG_INVITE_TO_PRIVATE_TABLE_SUCCESS),
      dropped<&J::OnInviteFriendsToPrivateTableError>(MSG_INVITE_TO_PRIVATE_TABLE_ERROR),

      // Friends and pictures
      row<&J::FriendsList, &MainApp::HandleFriendList>(MSG_FRIEND_LIST),
      row<&J::VCardUpdated, &MainApp::HandleFriendVCard>(MSG_FRIEND_VCARD),
      row<&J::VCardError, &MainApp::HandleFriendVCardError>(MSG_FRIEND_VCARD_ERROR),
      row<&J::VCardSet, &MainApp::HandleSetVCard>(MSG_SET_VCARD),

      // Leaderboards
      row<&J::OnGetLeaderBoardSuccess, &MainApp::HandleLeaderBoardSuccess>(MSG_LEADER_BOARD_SUCCESS),
      row<&J::OnGetLeaderBoardError, &MainApp::HandleLeaderBoardError>(MSG_LEADER_BOARD_ERROR),
      row<&J::OnGetEventLeaderBoardSuccess, &MainApp::HandleEventLeaderBoardSuccess>(
          MSG_EVENT_LEADER_BOARD_SUCCESS),
      row<&J::OnGetEventLeaderBoardError, &MainApp::HandleLeaderBoardError>(MSG_EVENT_LEADER_BOARD_ERROR),
      row<&J::OnGetLeaderboardFriendInfoSuccess, &MainApp::HandlePlayerLeaderBoardInfo>(
          MSG_LEADER_BOARD_FRIEND_INFO_SUCCESS),
      dropped<&J::OnGetLeaderboardFriendInfoError>(MSG_LEADER_BOARD_FRIEND_INFO_ERROR),
      checked<&J::OnPlayerLeaderBoardInfoSuccess>(MSG_PLAYER_INFO_LEADERBOARD_SUCCESS),
      checked<&J::OnPlayerLeaderBoardInfoError>(MSG_LEADERBOARD_PLAYER_INFO_ERROR),
      row<&J::OnGetRevengeSuccess, &MainApp::HandleRevengeListSuccess>(MSG_REVENGE_SUCCESS),
      row<&J::OnGetRevengeError, &MainApp::HandleRevengeError>(MSG_REVENGE_ERROR),
      checked<&J::OnGetLevelListSuccess>(MSG_MULTIPLAYER_LEVEL_SUCCESS),
      row<&J::OnGetMutiplayerLevelError, &MainApp::HandleMultiPlayerLevelError>(MSG_MULTIPLAYER_LEVEL_ERROR),

      // The store
      dropped<&J::OnGetStoreItemsHashSuccess>(MSG_STORE_ITEMS_HASH_SUCCESS),
      dropped<&J::OnGetStoreItemsHashError>(MSG_STORE_ITEMS_HASH_ERROR),
      dropped<&J::OnGetStoreItemsSuccess>(MSG_STORE_ITEMS_SUCCESS),
      dropped<&J::OnGetStoreItemsError>(MSG_GIFT_ITEMS_ERROR),
      dropped<&J::OnBuyStoreItemSuccess>(MSG_BUY_STORE_ITEM_SUCCESS),
      dropped<&J::OnBuyStoreItemError>(MSG_BUY_STORE_ITEM_ERROR),
      dropped<&J::OnStoreItemUpdateSuccess>(MSG_STORE_ITEM_UPDATE_SUCCESS),
      dropped<&J::OnStoreItemUpdateError>(MSG_STORE_ITEM_UPDATE_ERROR),
      dropped<&J::OnStoreItemEquipListenerReceived>(MSG_STORE_ITEM_EQUIP),
      dropped<&J::OnStoreItemInfoListenerReceived>(MSG_STORE_ITEM_INFO),
      row<&J::OnRecvGiftItemSuccess, &MainApp::HandleReceivedGift>(MSG_RECEIVED_GIFT_ITEM_SUCCESS),

      // Themes and dealers
      row<&J::OnThemeStoreHashSuccess, &MainApp::GetThemeStoreItems>(MSG_THEME_STORE_HASH_SUCCESS),
      row<&J::OnThemeStoreHashError, &MainApp::HandleThemeStoreHashError>(MSG_THEME_STORE_HASH_ERROR),
      row<&J::OnThemeStoreItemsSuccess, &MainApp::HandleThemeStoreItemsSuccess>(
          MSG_THEME_STORE_ITEMS_SUCCESS),
      row<&J::OnThemeStoreItemsError, &MainApp::HandleThemeStoreItemsError>(MSG_THEME_STORE_ITEMS_ERROR),
      row<&J::OnBuyThemeSuccess, &MainApp::HandleBuyThemeSuccess>(MSG_BUY_THEME_SUCCESS),
      row<&J::OnBuyThemeError, &MainApp::HandleBuyThemeError>(MSG_BUY_THEME_ERROR),
      row<&J::OnDealerStoreHashSuccess, &MainApp::HandleDealerStoreHash>(MSG_DEALER_STORE_HASH_SUCCESS),
      dropped<&J::OnDealerStoreHashError>(MSG_DEALER_STORE_HASH_ERROR),
      row<&J::OnDealerStoreItemsRetrieveSuccess, &MainApp::HandleDealerStoreItemSuccess>(
          MSG_DEALER_STORE_ITEMS_RETRIEVE_SUCCESS),
      dropped<&J::OnDealerStoreItemsRetrieveError>(MSG_DEALER_STORE_ITEMS_RETRIEVE_ERROR),
      row<&J::OnDealerMessageReceived, &AppDelegate::OnDealerMessageReceived>(MSG_DEALER_MESSAGE_RECEIVED),
      row<&J::OnChangeDealerReceived, &AppDelegate::OnChangeDealerReceived>(MSG_CHANGE_DEALER_RECEIVED),
      row<&J::OnTipDealerReceived, &AppDelegate::OnTipDealerReceived>(MSG_TIP_DEALER_RECEIVED),
      row<&J::OnChangeDealerSuccess, &MainApp::HandleChangeDealerSuccess>(MSG_CHANGE_DEALER_SUCCESS),
      row<&J::OnChangeDealerError, &MainApp::HandleChangeDealerError>(MSG_CHANGE_DEALER_ERROR),
      row<&J::OnTipDealerSuccess, &AppDelegate::OnTipDealerSuccess>(MSG_TIP_DEALER_SUCCESS),
      row<&J::OnTipDealerError, &AppDelegate::OnTipDealerError>(MSG_TIP_DEALER_ERROR),

      // Products
      row<&J::OnGetInAppProductList, &MainApp::HandleInAppProducts>(MSG_INAPP_PRODUCT_LIST),
      row<&J::OnPaymentReceiptSuccess, &MainApp::HandlePaymentSuccess>(MSG_PAYMENT_SUCCESS),
      row<&J::OnPaymentReceiptError, &MainApp::HandlePaymentError>(MSG_PAYMENT_ERROR),
      row<&J::OnCurrentUserDataSuccess, &AppDelegate::onHandleCurrentUserDataSucess>(
          MSG_CURRENT_USER_DATA_SUCCESS),
      row<&J::OnCurrenUserDataError, &MainApp::HandCurrentUserDataError>(MSG_CURRENT_USER_DATA_ERROR),
      row<&J::OnVideoDataSendSuccess, &AppDelegate::onHandleMsgVideoDataSuccess>(MSG_VIDEO_DATA_SUCCESS),
      row<&J::OnVideoDataSendError, &MainApp::HandleVideoDataError>(MSG_VIDEO_DATA_ERROR),

      // Achievements and rewards
      row<&J::OnAchievementsRetrieved, &MainApp::HandleAchievementList>(MSG_ACHIEVEMENTS_RETRIEVED),
      row<&J::OnAchievementsRetrieveError, &MainApp::HandleAchievementListError>(
          MSG_ACHIEVEMENTS_RETRIEVE_ERROR),
      row<&J::OnNewAchievement, &MainApp::HandleNewAchievementUnlocked>(MSG_NEW_ACHIEVEMENT_UNLOCKED),
      row<&J::OnClaimAchievementSuccess, &MainApp::HandleCurrentAchievementSuccess>(
          MSG_CLAIM_ACHIEVEMENT_SUCCESS),
      row<&J::OnClaimAchievementError, &MainApp::HandleClaimAchievementError>(MSG_CLAIM_ACHIEVEMENT_ERROR),
      checked<&J::OneAchievemntSendDataSuccess>(MSG_ACHIEVEMNT_POST_SUCCESS),
      checked<&J::OnAchievemntSendDataError>(MSG_ACHIEVMENT_FBPOST_ERROR),
      row<&J::OnGetRewardDataSuccess, &MainApp::HandleRewardDataSuccess>(MSG_REWARD_DATA_SUCCESS),
      row<&J::OnGetRewardDataError, &MainApp::HandleRewardDataError>(MSG_REWARD_DATA_ERROR),
      row<&J::OnGetClaimBonusSuccess, &MainApp::HandleClaimRewardSuccess>(MSG_CLAIM_BONUS_SUCCESS),
      row<&J::OnGetClaimBonusError, &MainApp::HandleClaimRewardError>(MSG_CLAIM_BONUS_ERROR),
      row<&J::OneRedeemCodeSuccess, &MainApp::HandleRedeemCodeSuccess>(MSG_REDEEM_CODE_SUCCESS),
      row<&J::OnRedeemCodeError, &MainApp::HandleRedeemCodeError>(MSG_REDEEM_CODE_ERROR),
      row<&J::OnClaimRewardSuccess, &MainApp::HandleClaimReferalRewardSuccess>(MSG_CLAIM_REWARD_SUCCESS),
      row<&J::OnClaimRewardError, &MainApp::HandleClaimReferalRewardError>(MSG_CLAIM_REWARD_ERROR),
      row<&J::OnAskOtpSuccess, &MainApp::HandleAskOtpSuccess>(MSG_ASK_OTP_SUCCESS),
      row<&J::OnAskOtpError, &MainApp::HandleAskOtpError>(MSG_ASK_OTP_ERROR),
      row<&J::OnVarifyOtpSuccess, &MainApp::HandleVarifyOtpSuccess>(MSG_VARIFY_OTP_SUCCESS),
      row<&J::OnVarifyOtpError, &MainApp::HandleVarifyOtpError>(MSG_VARIFY_OTP_ERROR),

      // Cash tourneys
      row<&J::OnGetCashTourneySuccess, &MainApp::HandleCashTourneySuccess>(MSG_CASH_TOURNEY_SUCCESS),
      row<&J::OnGetCashTourneyError, &MainApp::HandleCashTourneyError>(MSG_CASH_TOURNEY_ERROR),
      row<&J::OnGetMoneyTransactionSuccess, &MainApp::HandleMoneyTransactionSuccess>(
          MSG_CASH_TOURNEY_MONEY_TRANSACTION_SUCCESS),
      row<&J::OnGetMoneyTransactionError, &MainApp::HandleCashTourneyError>(
          MSG_CASH_TOURNEY_MONEY_TRANSACTION_ERROR),
      row<&J::OnGetTokenTransactionSuccess, &MainApp::HandleTokenTransactionSuccess>(
          MSG_CASH_TOURNEY_TOKEN_TRANSACTION_SUCCESS),
      row<&J::OnGetTokenTransactionError, &MainApp::HandleCashTourneyError>(
          MSG_CASH_TOURNEY_TOKEN_TRANSACTION_ERROR),
      row<&J::OnStartCashTourneySuccess, &MainApp::HandleStartTourneySuccess>(MSG_START_TOURNEY_SUCCESS),
      row<&J::OnStartCashTourneyError, &MainApp::OnStartTourneyError>(MSG_START_TOURNEY_ERROR),
      row<&J::OnCashStrikerShotSuccess, &MainApp::CashStrikeShoSuccesstHit>(MSG_CASH_STRIKER_SHOT_SUCCESS),
      row<&J::OnCashStrikerShotError, &MainApp::HandleStrikerShotError>(MSG_CASH_STRIKER_SHOT_ERROR),
      row<&J::OnCTWinnerSuccess, &MainApp::OnCTWinnerSuccess>(MSG_GET_CTWINNER_SUCCESS),
      row<&J::OnCTWinnerError, &MainApp::OnCTWinnerError>(MSG_GET_CTWINNER_ERROR),
      row<&J::OnPlayerLeaveTourneySuccess, &MainApp::OnTourneyLeaveSuccess>(MSG_LEAVE_TOURNEY_SUCCESS),
      row<&J::OnPlayerLeaveTourneyError, &MainApp::OnTourneyLeaveError>(MSG_LEAVE_TOURNEY_ERROR),

      // The campaign
      row<&J::OnSinglePlayerCampaignInfoSuccess, &MainApp::logicForUpdatingSinglePlayerCampaignData>(
          MSG_SINGLE_PLAYER_INFO_SUCCESS),
      dropped<&J::OnSinglePLayerCampaignInfoError>(MSG_GIFT_SINGLE_PLAYER_INFO_ERROR),
      row<&J::OnSkipLevelDataSuccess, &MainApp::HandleSkipLevelDataSuccess>(MSG_SKIP_LEVEL_DATA_SUCCESS),
      row<&J::OnSkipLevelDataError, &AppDelegate::HandleSkipLevelDataError>(SKIP_LEVEL_DATA_ERROR),
  };
};

void MainApp::InitJabber() {
  // The events are members of this object, so the relays belong to it and each new service needs
  // the whole loop below again. Events raised while the constructor runs reach no relay, because
  // the subscriptions follow it.
  m_jabber = std::make_unique<CarromJabber>(InitNetworkConfiguration());
  // The rows made by own, MSG_TRY_LOGIN and MSG_EXCEPTION, have no event and are passed over. The
  // kind is handed along because the subscribing function knows only its event.
  for (const Row& row : Rows::all)
    if (row.subscribe) row.subscribe(*m_jabber, *this, row.kind);
}

// The rules server on this device speaks as the service does.
void MainApp::InitLocalServer() {
  // These kinds already have rows, so a local result takes the same way through dispatch as one
  // from the network. No row compares the types here: each local event must carry the same types
  // at the same places as the service event of that kind, because the handler reads them by place.
  // Each call of this method adds another relay to every event below, so it belongs to the start
  // and should run once.
  relay(m_localServer.OnLocalGameScoreUpdateReceived, *this, MSG_SCORE_UPDATE_RECEIVED);
  relay(m_localServer.OnLocalGameTableInformationReceived, *this, MSG_TABLE_INFORMATION_RECEIVED);
  relay(m_localServer.OnLocalGameWinnerReceived, *this, MSG_WINNER_RECEIVED);
  relay(m_localServer.OnLocalGamePlayerTurnReceived, *this, MSG_PLAYER_TURN_RECEIVED);
  relay(m_localServer.OnLocalServerStrikerShotSuccess, *this, MSG_STRIKER_SHOT_SUCCESS);
  relay(m_localServer.OnLocalServerPlayerLeaveTableSuccess, *this, MSG_LEAVE_SUCCESS);
  relay(m_localServer.OnLocalServerTableSeatUpdateReceived, *this, MSG_TABLE_SEAT_UPDATE_RECEIVED);
}

// The handler is called directly, so it runs on the thread that calls dispatch, and dispatch
// returns only when the handler has finished.
void MainApp::dispatch(const JabberEvent& event) {
  // Searches from the top and compares only the kind, through the projection &Row::kind. The cost
  // grows with the table, but the rows need no sorting.
  const auto found = std::ranges::find(Rows::all, event.kind, &Row::kind);
  // A kind without a row gives the end of the table, which must not be dereferenced, so that test
  // comes first. Such a message, and one whose act is null, ends here without an error.
  if (found != std::end(Rows::all) && found->act) found->act(*this, event);
}

// --- Relays to which no event is tied

void MainApp::OnPlayerBetSetSuccess(Text tableId, Text bet) { BeginInvoke(MSG_BET_SUCCESS, tableId, bet); }
void MainApp::OnPlayerBetSetError(Text tableId, Text bet, Text error) {
  BeginInvoke(MSG_BET_ERROR, tableId, bet, error);
}
// Posts the same kind as the relay of the service event with this name, so a direct call also ends
// in HandleledgerUploadSuccess, by way of the message and not at once.
void MainApp::OnGetLedgerUploadSuccess(Text reply) { BeginInvoke(MSG_LEDGER_UPLOAD_SUCCESS, reply); }
void MainApp::OnGetLedgerUploadError(Text reply) { BeginInvoke(MSG_LEDGER_UPLOAD_ERROR, reply); }

}  // namespace carrom
