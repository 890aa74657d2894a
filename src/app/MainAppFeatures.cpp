/*
 * Carries requests and results for friends, nearby players, leaderboards, store, rewards, tourneys
 * and the campaign, without working on them. Requests go either to the service through m_jabber or
 * to the phone, which is called by the name of a function. Results come back through the handlers,
 * which raise an event with what listeners need or let the result drop. The nearby part alone
 * writes fields of its own: a count that starts again with each publishing, and a flag that falls
 * on disconnecting.
 */
#include "app/MainApp.h"
#include "base/Log.h"
#include "platform/Platform.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "service/CarromJabber.h"

// The features that have no screens yet. Their requests go out and their results arrive here; a handler only
// hands on to its event, where it has one, and keeps nothing.
namespace carrom {

// --- Friends

void MainApp::HandleFriendList(const std::vector<FriendInfo>&, bool ended) {
  // A call with ended false raises nothing, so listeners hear of the list only at the call that
  // closes it.
  if (ended) OnFriendListRetrieved();
}
void MainApp::SetOppImage() {}

// --- The list of notices

void MainApp::keepNotice(const AdminMsgData&) {}

// --- Players nearby

void MainApp::trackUserLocation() {}
void MainApp::checkIsGoogleServiceAvaiable() { Platform::get().phone.call("isGoogleServiceAvailable"); }

// Sets up the phone's nearby client with the user's own details, once three conditions hold: the
// setting is on, there is a user, and that user has a name.
void MainApp::StartNearBYPublishing() {
  if (!AppSettings::Instance().NearbyEnable) return;
  // The count goes back to zero before the user is checked, so it is reset even when nothing is
  // published. With the setting off it keeps its value.
  nNearbyFriendCount = 0;
  // This check must stay ahead of the reference below, which needs a CurrentUser to point at.
  if (!CurrentUser || CurrentUser->FriendName().empty()) return;
  const carrom::CurrentUser& me = *CurrentUser;
  // The phone takes text only in this call, so the numbers are turned into strings. The six values
  // go by position: address, hash, name, Xp, money, level.
  Platform::get().phone.call("SetupNeaerbyClient",
                             {me.FriendJid->Str(), me.Hash, me.FriendName(), std::to_string(me.Xp()),
                              std::to_string(me.Money()), std::to_string(me.Level())});
}

void MainApp::disconnectGoogleNearByClient() {
  // The flag falls at once, without waiting for the phone to confirm.
  isNearBySubscribed = false;
  Platform::get().phone.call("disconnectGoogleApiClient");
}

void MainApp::setGoogleServiceAvailable(Text) {}
// What the phone sends along is dropped here; the event tells only that publishing worked.
void MainApp::NearByPublishedSuccess(Text) { OnNearByPublishSuccess(); }
void MainApp::NearByPublishedFailed(Text) { OnNearByPublishFailed(); }
void MainApp::onNearByFriendFound(Text) { OnNearByFriendFound(); }
void MainApp::onNearByFriendLost(Text) {}
void MainApp::getLocalContryCode() { Platform::get().phone.call("getLocalContry"); }
// The country goes to the log and is kept nowhere.
void MainApp::setLocalContry(Text country) { logDetail("The phone's country: " + country); }

// --- Leaderboards

void MainApp::getLeaderBoard() { m_jabber->getLeaderBoard(); }
void MainApp::getEventLeaderBoard(Text eventId) { m_jabber->getEventLeaderBoard(eventId); }

// The third value has no name because it isn't handed on: listeners get the two lists and nothing
// else.
void MainApp::HandleLeaderBoardSuccess(const LeaderboardItemInfoList& friends,
                                       const LeaderboardItemInfoList& global, Text) {
  OnLeaderBoardSuccess(friends, global);
}
void MainApp::HandleEventLeaderBoardSuccess(const LeaderboardItemInfoList& rows, Text myRank, Text eventId,
                                            Text mode) {
  OnEventLeaderBoardSuccess(rows, myRank, eventId, mode);
}
void MainApp::HandlePlayerLeaderBoardInfo(const PlayerTableInfo& info) {
  OnLeaderBoardPlayerInfoRetrieved(info);
}
void MainApp::HandleRevengeListSuccess(const RevengeItemInfoList& list) { OnRevengeListSuccess(list); }

// --- Store and products

void MainApp::GetInAppProductList() { m_jabber->getInAppProductList(AppData::PLATFORM); }
// The table from controlledTable() goes along with the product, so the request depends on the
// table in use when it is sent.
void MainApp::PurchaseStoreItem(Text productId, bool inAppDone) {
  m_jabber->PurchaseStoreItem(controlledTable(), productId, inAppDone);
}
void MainApp::GetThemeStoreItems(Text hash) { m_jabber->getThemeStoreItems(hash); }
void MainApp::SendPacketForVideo() { m_jabber->VideoSendData(); }

// Unlike the handlers around it, this one answers with a new request: the hash that came in goes
// straight back out to ask for the dealers' items.
void MainApp::HandleDealerStoreHash(Text hash) { m_jabber->getDealerStoreItems(hash); }
void MainApp::HandleThemeStoreItemsSuccess(Text, const VirtualThemeStore&) {}
void MainApp::HandleBuyThemeSuccess(int, Text, Text, Text) {}
void MainApp::HandleBuyThemeError(Text) {}
void MainApp::HandleInAppProducts(const std::optional<InAppStruct>&, Text, Text) {}
void MainApp::HandlePaymentSuccess(Text) {}
void MainApp::HandlePaymentError(Text, Text, Text) {}

// --- Achievements and rewards

void MainApp::GetAchievementList() { m_jabber->GetCarromAchievements(); }
void MainApp::getClaimReward(Text value) { m_jabber->getClaimReward(value); }

void MainApp::HandleNewAchievementUnlocked(const AchievementData& achievement) {
  OnAchievementUnlocked(achievement);
}
void MainApp::HandleRewardDataSuccess(const std::vector<RewardItemInfo>& list) { OnRewardDataSuccess(list); }
void MainApp::HandleClaimRewardSuccess(Text text) { OnClaimBonusSuccess(text); }
// A redeemed code raises the same event as a claimed reward. Its own text and number go no
// further.
void MainApp::HandleRedeemCodeSuccess(Text, int) { OnClaimBonusSuccess(""); }
// Of the three values only the user's id reaches the listeners.
void MainApp::HandleClaimReferalRewardSuccess(Text, Text userId, int) { OnReferalRewardSuccess(userId); }
void MainApp::HandleAchievementList(const std::vector<AchievementData>&) {}
void MainApp::HandleCurrentAchievementSuccess(Text, Text) {}
void MainApp::HandleClaimRewardError(Text) {}
void MainApp::HandleRedeemCodeError(Text) {}
void MainApp::HandleClaimReferalRewardError(Text) {}
void MainApp::HandleAskOtpSuccess(const SendNumber&) {}
void MainApp::HandleAskOtpError(Text) {}
void MainApp::HandleVarifyOtpSuccess(const VarifyOtp&) {}
void MainApp::HandleVarifyOtpError(Text) {}

// --- Cash tourneys

void MainApp::getTourneyInfo() { m_jabber->getTourneyInfo(); }
void MainApp::leaveTourneyTable(Text tourneyId) { m_jabber->LeaveTourneyTable(tourneyId); }

void MainApp::HandleStartTourneySuccess(Text tourneyId) { OnStartTourneySuccess(tourneyId); }
void MainApp::HandleCashTourneySuccess(const CashTourneyStruct&) {}
void MainApp::HandleCashTourneyError(Text) {}
void MainApp::HandleMoneyTransactionSuccess(const MoneyTransactionStruct&) {}
void MainApp::HandleTokenTransactionSuccess(const MoneyTransactionStruct&) {}

// --- The campaign

void MainApp::getSinglePLayerCampaignInfo() { m_jabber->getSinglePLayerCampaignInfo(); }
// The request names neither level nor world.
void MainApp::SkipLevelData() { m_jabber->SkipLevelData(); }

void MainApp::HandleSkipLevelDataSuccess(Text world, Text level, Text rating,
                                         const std::vector<SkipLevelWorldStruct>& costs) {
  // The result goes to the app's delegate and not to an event of this class. All four values pass
  // through unchanged, and the costs aren't kept.
  m_appDelegate.OnHandleSkipCurrentDataSuccess(world, level, rating, costs);
}
void MainApp::logicForUpdatingSinglePlayerCampaignData(const std::vector<std::string>&, Text, Text,
                                                       const std::vector<SkipLevelWorldStruct>&) {}

}  // namespace carrom
