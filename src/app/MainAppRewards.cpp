#include "app/MainApp.h"
#include "service/CarromJabber.h"

namespace carrom {

void MainApp::GetAchievementList() { m_jabber->GetCarromAchievements(); }
void MainApp::getClaimReward(Text value) { m_jabber->getClaimReward(value); }

void MainApp::HandleNewAchievementUnlocked(const AchievementData& achievement) {
  OnAchievementUnlocked(achievement);
}
void MainApp::HandleRewardDataSuccess(const std::vector<RewardItemInfo>& list) { OnRewardDataSuccess(list); }
void MainApp::HandleClaimRewardSuccess(Text text) { OnClaimBonusSuccess(text); }
void MainApp::HandleRedeemCodeSuccess(Text, int) { OnClaimBonusSuccess(""); }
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

}  // namespace carrom
