/*
 * Connects message ids with the request tasks for the store, themes, dealers, gifts, cash
 * tourneys, achievements, rewards and the account. A row of the table names the method that starts
 * a task and, in nearly all cases, the relays that tie the task's events to handlers of
 * CarromJabber. Data goes out with the message, and the outcome comes back through those handlers
 * instead of a return value. Ids that have no row here are passed on to the base class Jabber.
 */
#include <map>

#include "requests/economy/AccountTasks.h"
#include "requests/economy/DealerTasks.h"
#include "requests/economy/GiftTasks.h"
#include "requests/economy/RewardTasks.h"
#include "requests/economy/StoreTasks.h"
#include "requests/economy/ThemeTasks.h"
#include "requests/economy/TourneyTasks.h"
#include "service/CarromJabber.h"
#include "service/Dispatch.h"

namespace carrom {

using enum JabberMessageType;
using J = CarromJabber;

// Looks up the id and starts what its row describes. For MSG_TIP_DEALER, the row names
// TipDealerTask::TipDealer, and the outcome is relayed to OnTipDealerSuccess or OnTipDealerError
// of this class. Nothing is returned, so a caller can't tell from here whether the id had a row or
// how the request went. To support another message, include the header of its task, give
// CarromJabber the handlers and add a row; the lookup below needs no change.
void CarromJabber::handleEconomy(JabberMessageType id, Message& message) {
  // Built on the first call and then kept for all instances, so a row must not hold anything that
  // belongs to one object; it names members only, and the object is supplied at the launch. An id
  // may appear once: of two rows with the same key the map keeps just one, without an error.
  // Handler names don't always follow the task's. MSG_GET_CLAIM_REWARD ends in
  // OnGetClaimBonusSuccess, while MSG_CLAIM_REFERAL_BONUS ends in OnClaimRewardSuccess, so check
  // both sides of a relay before changing it. MSG_BUY_GIFT has no relays, and
  // MSG_GET_INAPP_PRODUCTS_LIST relays no error.
  static const std::map<JabberMessageType, Launch<J>> rows = {
      // Store and products
      {MSG_GET_ITEMS_STORE_HASH,
       request<0>(&GetStoreItemsHashTask::GetStoreItemsHash,
                  relay(&GetStoreItemsHashTask::OnGetStoreItemsHashSuccess, &J::OnGetStoreItemsHashSuccess),
                  relay(&GetStoreItemsHashTask::OnGetStoreItemsHashError, &J::OnGetStoreItemsHashError))},
      {MSG_GET_STORE_ITEMS,
       request<0>(&GetStoreItemsTask::getStoreItems,
                  relay(&GetStoreItemsTask::OnGetStoreItemsSuccess, &J::OnGetStoreItemsSuccess),
                  relay(&GetStoreItemsTask::OnGetStoreItemsError, &J::OnGetStoreItemsError))},
      {MSG_PURCHASE_STORE_ITEM,
       request(&StoreItemPurchaseTask::PurchaseItemTo,
               relay(&StoreItemPurchaseTask::OnBuyStoreItemSuccess, &J::OnBuyStoreItemSuccess),
               relay(&StoreItemPurchaseTask::OnBuyStoreItemError, &J::OnBuyStoreItemError))},
      {MSG_STORE_ITEM_UPDATE,
       request(&StoreItemUpdateTask::UpdateStoreItem,
               relay(&StoreItemUpdateTask::OnStoreItemUpdateSuccess, &J::OnStoreItemUpdateSuccess),
               relay(&StoreItemUpdateTask::OnStoreItemUpdateError, &J::OnStoreItemUpdateError))},
      {MSG_GET_INAPP_PRODUCTS_LIST,
       request<0>(&GetInAppProductListTask::getProductList,
                  relay(&GetInAppProductListTask::OnGetInAppProductList, &J::OnGetInAppProductList))},

      // Themes, dealers and gifts
      {MSG_GET_THEME_STORE_HASH,
       request<0>(&GetThemeStoreHashTask::getThemeStoreHash,
                  relay(&GetThemeStoreHashTask::OnThemeStoreHashSuccess, &J::OnThemeStoreHashSuccess),
                  relay(&GetThemeStoreHashTask::OnThemeStoreHashError, &J::OnThemeStoreHashError))},
      {MSG_GET_THEME_STORE_ITEMS,
       request<0>(&GetThemeStoreItemsTask::getThemeStoreItems,
                  relay(&GetThemeStoreItemsTask::OnThemeStoreItemsSuccess, &J::OnThemeStoreItemsSuccess),
                  relay(&GetThemeStoreItemsTask::OnThemeStoreItemsError, &J::OnThemeStoreItemsError))},
      {MSG_PURCHASE_THEME, request(&ThemePurchaseTask::PurchaseTheme,
                                   relay(&ThemePurchaseTask::OnBuyThemeSuccess, &J::OnBuyThemeSuccess),
                                   relay(&ThemePurchaseTask::OnBuyThemeError, &J::OnBuyThemeError))},
      {MSG_DEALER_STORE_HASH,
       request<0>(&GetDealerStoreItemsHashTask::getDealerStoreItemsHash,
                  relay(&GetDealerStoreItemsHashTask::OnDealerStoreHashSuccess, &J::OnDealerStoreHashSuccess),
                  relay(&GetDealerStoreItemsHashTask::OnDealerStoreHashError, &J::OnDealerStoreHashError))},
      {MSG_DEALER_STORE_ITEMS, request<0>(&GetDealerStoreItemsTask::getDealerStoreItems,
                                          relay(&GetDealerStoreItemsTask::OnDealerStoreItemsRetrieveSuccess,
                                                &J::OnDealerStoreItemsRetrieveSuccess),
                                          relay(&GetDealerStoreItemsTask::OnDealerStoreItemsRetrieveError,
                                                &J::OnDealerStoreItemsRetrieveError))},
      {MSG_TIP_DEALER,
       request(&TipDealerTask::TipDealer, relay(&TipDealerTask::OnTipDealerSuccess, &J::OnTipDealerSuccess),
               relay(&TipDealerTask::OnTipDealerError, &J::OnTipDealerError))},
      {MSG_CHANGE_DEALER,
       request(&GameChangeDealerTask::ChangeDealer,
               relay(&GameChangeDealerTask::OnChangeDealerSuccess, &J::OnChangeDealerSuccess),
               relay(&GameChangeDealerTask::OnChangeDealerError, &J::OnChangeDealerError))},
      {MSG_BUY_GIFT, patient(atHost(request<0>(&BuyGiftItemTask::BuyGiftItem)))},

      // Cash tourneys
      {MSG_GET_TOURNEY_INFO,
       request<0>(&GetCashTourneyTask::GetCashTourney,
                  relay(&GetCashTourneyTask::OnGetCashTourneySuccess, &J::OnGetCashTourneySuccess),
                  relay(&GetCashTourneyTask::OnGetCashTourneyError, &J::OnGetCashTourneyError))},
      {MSG_START_TOURNEY,
       request<0>(&StartCashTourneyEvent::StartCashTourney,
                  relay(&StartCashTourneyEvent::OnStartCashTourneySuccess, &J::OnStartCashTourneySuccess),
                  relay(&StartCashTourneyEvent::OnStartCashTourneyError, &J::OnStartCashTourneyError))},
      {MSG_STRIKER_CASH_SHOT,
       request(&SendCashShotTask::GetStrikerCashShot,
               relay(&SendCashShotTask::OnSendCashShotSuccess, &J::OnCashStrikerShotSuccess),
               relay(&SendCashShotTask::OnSendCashShotError, &J::OnCashStrikerShotError))},
      {MSG_CT_WINNER_PACKET,
       request<0>(&GetCashTourneyWinnerTask::GetCTWinner,
                  relay(&GetCashTourneyWinnerTask::OnGetCTWinnerSuccess, &J::OnCTWinnerSuccess),
                  relay(&GetCashTourneyWinnerTask::OnGetCTWinnerError, &J::OnCTWinnerError))},
      {MSG_LEAVE_TOURNEY,
       request(&TourneyLeaveTask::LeaveTourney,
               relay(&TourneyLeaveTask::OnPlayerLeaveTourneySuccess, &J::OnPlayerLeaveTourneySuccess),
               relay(&TourneyLeaveTask::OnPlayerLeaveTourneyError, &J::OnPlayerLeaveTourneyError))},
      {MSG_GET_TOURNEY_MONEY_TRANSACTION,
       request<0>(
           &GetMoneyTransactionTask::GetMoneyTransaction,
           relay(&GetMoneyTransactionTask::OnGetMoneyTransactionSuccess, &J::OnGetMoneyTransactionSuccess),
           relay(&GetMoneyTransactionTask::OnGetMoneyTransactionError, &J::OnGetMoneyTransactionError))},
      {MSG_GET_TOURNEY_TOKEN_TRANSACTION,
       request<0>(
           &GetTokenTransactionTask::GetMoneyTransaction,
           relay(&GetTokenTransactionTask::OnGetTokenTransactionSuccess, &J::OnGetTokenTransactionSuccess),
           relay(&GetTokenTransactionTask::OnGetTokenTransactionError, &J::OnGetTokenTransactionError))},
      {MSG_GET_EVENT_LEADER_BOARD,
       request<0>(&GetCarromEventLeaderBoardTask::GetEventLeaderBoard,
                  relay(&GetCarromEventLeaderBoardTask::OnGetEventLeaderBoardSuccess,
                        &J::OnGetEventLeaderBoardSuccess),
                  relay(&GetCarromEventLeaderBoardTask::OnGetEventLeaderBoardError,
                        &J::OnGetEventLeaderBoardError))},

      // Achievements and rewards
      {MSG_GET_CARROM_ACHIEVEMENTS,
       request<0>(&GetAchievementsTask::GetCarromAchievements,
                  relay(&GetAchievementsTask::OnAchievementsRetrieved, &J::OnAchievementsRetrieved),
                  relay(&GetAchievementsTask::OnAchievementsRetrieveError, &J::OnAchievementsRetrieveError))},
      {MSG_CLAIM_ACHIEVEMENT_DATA,
       request<1>(&ClaimAchievementSendTask::ClaimAchievementData,
                  relay(&ClaimAchievementSendTask::OnClaimAchievementSuccess, &J::OnClaimAchievementSuccess),
                  relay(&ClaimAchievementSendTask::OnClaimAchievementError, &J::OnClaimAchievementError))},
      {ACHIEVEMENT_POST_FB,
       request<0>(
           &AchievementPostedFbTask::GetAchievementPostedFbTask,
           relay(&AchievementPostedFbTask::OnAchievemntSendDataSuccess, &J::OneAchievemntSendDataSuccess),
           relay(&AchievementPostedFbTask::OnAchievemntSendDataError, &J::OnAchievemntSendDataError))},
      {MSG_GET_REWARD_DATA,
       request<0>(&GetRewardsData::GetRewardData,
                  relay(&GetRewardsData::OnGetRewardDataSuccess, &J::OnGetRewardDataSuccess),
                  relay(&GetRewardsData::OnGetRewardDataError, &J::OnGetRewardDataError))},
      {MSG_CLAIM_REFERAL_BONUS,
       patient(request<0>(&ClaimRewardNotifierTask::GetClaimBonusTask,
                          relay(&ClaimRewardNotifierTask::OnClaimRewardSuccess, &J::OnClaimRewardSuccess),
                          relay(&ClaimRewardNotifierTask::OnClaimRewardError, &J::OnClaimRewardError)))},
      {MSG_GET_CLAIM_REWARD,
       request<0>(&ClaimRewardTask::GetClaimReward,
                  relay(&ClaimRewardTask::OnGetClaimRewardSuccess, &J::OnGetClaimBonusSuccess),
                  relay(&ClaimRewardTask::OnGetClaimRewardError, &J::OnGetClaimBonusError))},
      {MSG_REDEEM_CODE,
       patient(request<0>(&RedeemCodeNotifierTask::GetRedeemCodeTask,
                          relay(&RedeemCodeNotifierTask::OnRedeemCodeSuccess, &J::OneRedeemCodeSuccess),
                          relay(&RedeemCodeNotifierTask::OnRedeemCodeError, &J::OnRedeemCodeError)))},

      // The account
      {MSG_ASK_OTP, request(&SendMobileNumberTask::AskOtp,
                            relay(&SendMobileNumberTask::OnAskOtpSuccess, &J::OnAskOtpSuccess),
                            relay(&SendMobileNumberTask::OnAskOtpError, &J::OnAskOtpError))},
      {MSG_VARIFY_OTP,
       request(&VerifyOtpTask::VarifyOtp, relay(&VerifyOtpTask::OnVarifyOtpSuccess, &J::OnVarifyOtpSuccess),
               relay(&VerifyOtpTask::OnVarifyOtpError, &J::OnVarifyOtpError))},
      {MSG_CURRENT_USER_DATA,
       request<4>(&CurrentUserSendTask::GetCurrentUserData,
                  relay(&CurrentUserSendTask::OnCurrentUserSendDataSucess, &J::OnCurrentUserDataSuccess),
                  relay(&CurrentUserSendTask::OnCurrentUserSendDataError, &J::OnCurrenUserDataError))},
      {MSG_VIDEO_AD_PLAYED,
       request<0>(&VideoAdPlayedTask::GetVideoAdData,
                  relay(&VideoAdPlayedTask::VideoAdSendDataSucess, &J::OnVideoDataSendSuccess),
                  relay(&VideoAdPlayedTask::VideoAdDataError, &J::OnVideoDataSendError))},
  };
  // The table is const, so it is searched with find; operator[] would not compile, as it adds a
  // row for a key that is absent. The search is by the id alone, and the message isn't looked at
  // here.
  const auto row = rows.find(id);
  // The test for the end has to come first, since there is no row to read behind it. Exactly one
  // side runs, so a message with a row here never reaches the base class as well, and dispatch()
  // is called only when a row was found. Naming Jabber explicitly calls the base version of handle
  // even if it is overridden, which keeps an unknown id from coming round to this method again.
  // The row gets this object, the dispatcher and the same message by reference, not a copy made
  // here.
  row == rows.end() ? Jabber::handle(id, message) : row->second(*this, dispatch(), message);
}

}  // namespace carrom
