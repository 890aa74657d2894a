/*
 * Takes the service's answers about achievements, daily prizes, invite codes and phone numbers,
 * and turns them into stored state, dialogs and events for the screens. Requests are passed to
 * m_jabber almost unchanged. AchievementList, rewardData and spinData hold what a later answer
 * refers to, so an answer is matched against them before they change. Tokens are added here when a
 * reward is confirmed, while chips arrive by a separate push. The code for a phone number is
 * handled even if its screen has been closed meanwhile.
 */
#include <algorithm>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "app/UnsentReports.h"
#include "records/AppSettings.h"
#include "service/CarromJabber.h"
#include "shell/SoundManager.h"
#include "store/achievements/AchievementScreenUI.h"
#include "tourney/entry/NumberVarification.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

// Called after each change to the list. The number saved is the length of the whole list, locked
// achievements included.
void achievementsChanged(const std::vector<AchievementData>& achievements) {
  AppSettings::AddOrUpdateValue<int>(AppData::ACHIEVEMENT_COUNT, static_cast<int>(achievements.size()));
  if (const auto screen = AchievementScreenUI::m_AchievementScreenUI) screen->OnUpdate();
}

// The waiting state ends first, so that it doesn't linger beside the dialog.
void showRefusal(const std::string& heading, const std::string& error) {
  endWaiting();
  showDefaultDialog(heading, readable(error));
}

// Type "TOKEN" and count 5 give "You earned a referral reward of 5 token";
// HandleClaimReferalRewardSuccess adds the plural "s" and the rest of the sentence.
std::string referralText(const std::string& rewardType, int count) {
  return fill("You earned a referral reward of {0} {1}", {std::to_string(count), lower(rewardType)});
}

// None while it isn't shown.
Ref<NumberVarification> numberScreen() {
  // A screen that exists but isn't running counts as none, so callers need only the one check.
  const auto screen = NumberVarification::m_NumberVarification;
  return screen && screen->running() ? screen : Ref<NumberVarification>();
}

}  // namespace

// --- Achievements

void MainApp::GetAchievementList() { m_jabber->GetCarromAchievements(); }
void MainApp::ClaimAchievementData(const AchievementData& achievement) {
  m_jabber->ClaimAchievementData(achievement);
}
void MainApp::GetDiamondsForAchievement() { m_jabber->SendFbAchievementPost(); }

void MainApp::HandleAchievementList(const std::vector<AchievementData>& list) {
  AchievementList = list;
  achievementsChanged(AchievementList);
  DownloadAchievementImages();
}

void MainApp::DownloadAchievementImages() {
  for (const AchievementData& achievement : AchievementList) downloadAchievementPic(achievement);
}

void MainApp::downloadAchievementPic(const AchievementData& achievement) {
  ImageCache::load(ImageSource::named(achievement.name, achievement.achievementImageUrl));
}

void MainApp::HandleNewAchievementUnlocked(const AchievementData& achievement) {
  // Achievements are matched by name, and only the picture's address and the lock are copied. One
  // that isn't in the list isn't added, though the listeners still hear of it.
  for (AchievementData& known : AchievementList)
    if (known.name == achievement.name) {
      known.achievementImageUrl = achievement.achievementImageUrl;
      known.isLocked = achievement.isLocked;
    }
  achievementsChanged(AchievementList);
  OnAchievementUnlocked(achievement);
}

void MainApp::HandleCurrentAchievementSuccess(Text message, Text index) {
  // The index comes as text and is compared as text: 3 matches "3" but not "03".
  for (AchievementData& known : AchievementList)
    if (std::to_string(known.index) == index) known.claimed = true;
  achievementsChanged(AchievementList);
  m_appDelegate.onHandleCurrentAchievementSuccess(message, index);
}

void MainApp::HandleClaimAchievementError(Text error) {
  m_appDelegate.HandleClaimAchievementError(readable(error));
}

// --- The daily prize

void MainApp::getClaimReward(Text value) {
  // A claim for this value that is still among the unsent reports isn't made a second time.
  if (!unsentReports().holdsClaim(value)) m_jabber->getClaimReward(value);
}

void MainApp::HandleClaimRewardSuccess(Text text) {
  // Both answers reset spinData, so a repeated success finds none and can't add the tokens twice.
  if (!spinData) return;
  // at() throws if selectedIndex lies outside the items, before anything is shown or added.
  const SpinWheelItem prize = spinData->_items.at(spinData->selectedIndex);
  const bool chips = prize.type == SpinWheelItem::Type::COINS;  // they come with the next money push
  showGain("Daily Reward",
           "You earned a daily spin reward of " + std::to_string(prize.val) + (chips ? " chips" : " tokens"));
  // A prize of 50 tokens raises the balance by 50 here; 50 chips only bring the message.
  if (!chips) addTokens(prize.val);
  OnClaimBonusSuccess(text);
  spinData.reset();
}

void MainApp::HandleClaimRewardError(Text error) {
  showDefaultDialog("ERROR", readable(error));
  spinData.reset();
}

// --- Invite codes, and the rewards for giving them out

void MainApp::SendInviteCode(Text code) { m_jabber->RedeemCode(code); }
void MainApp::getRewardData() { m_jabber->getRewardData(); }
void MainApp::ClaimReferalReward(Text rowId) { m_jabber->ClaimReferalReward(rowId); }

void MainApp::HandleRedeemCodeSuccess(Text rewardType, int count) {
  endWaiting();
  showGain("Referral Reward", referralText(rewardType, count));
  // Other types change no balance here; the message is all they get.
  if (rewardType == "TOKEN") addTokens(count);
  redeemed = true;
  OnClaimBonusSuccess("");
}

void MainApp::HandleRedeemCodeError(Text error) { showRefusal("ERROR", error); }

void MainApp::HandleRewardDataSuccess(const std::vector<RewardItemInfo>& list) {
  // Kept because a later claim looks up its row here to mark it as taken.
  rewardData = list;
  endWaiting();
  showScreen(screenItendifier::REWARD_SCREEN);  // which listens from now on
  OnRewardDataSuccess(list);
}

void MainApp::HandleRewardDataError(Text error) {
  showRefusal("ERROR", error);
  // The dialog tells the player; this tells the listening screens, which may be waiting for the
  // list.
  OnRewardDataError(error);
}

void MainApp::HandleClaimReferalRewardSuccess(Text rewardType, Text userId, int count) {
  endWaiting();
  showGain("Reward", referralText(rewardType, count) + "s by sharing your invite code.");
  // Compared in lower case, so "TOKEN" and "token" both add to the balance. updateToken also
  // announces the bonus, so no second announcement is needed.
  if (lower(rewardType) == "token") updateToken(count);
  OnReferalRewardSuccess(userId);
  // The user id in the answer is matched with the id of a row. Without such a row claimable stays
  // as it was.
  const auto row = std::ranges::find(rewardData, userId, &RewardItemInfo::id);
  if (row == rewardData.end()) return;
  row->claim = false;
  // Worked out anew from all rows: with two claimable ones it stays true after the first claim and
  // turns false after the second.
  claimable = std::ranges::any_of(rewardData, &RewardItemInfo::claim);
}

void MainApp::HandleClaimReferalRewardError(Text error) { showRefusal("Error", error); }

void MainApp::updateToken(int count) {
  addTokens(count);
  OnClaimBonusSuccess("success");
}

// --- The phone number

void MainApp::askOtp(const Jid& server, Text number) { m_jabber->askOtp(server, {number}); }
void MainApp::varifyOtp(const Jid& server, Text code, Text number) {
  m_jabber->varifyOtp(server, {code, number});
}

void MainApp::HandleAskOtpSuccess(const SendNumber& number) {
  OTPNumber = number.mobileNumber;
  // An earlier "code" sequence has to end before the new one starts, or two would run for
  // different requests.
  stopSequences("code");
  start(NumberVarification::keepCode(), "code");
  endWaiting();
  // The number and the sequence are set whether or not the screen is open; only this step needs
  // it.
  if (const auto screen = numberScreen()) screen->awaitCode();
}

void MainApp::HandleAskOtpError(Text error) {
  endWaiting();
  if (const auto screen = numberScreen()) screen->activateInvalidText(readable(error));
}

void MainApp::HandleVarifyOtpSuccess(const VarifyOtp& code) {
  endWaiting();
  // With the screen closed the confirmed number isn't taken over, and nothing below runs.
  if (!numberScreen()) return;
  MyMobileNumber = code.mobileNumber;
  MobError = false;  // it was about the number before; the next overview tells of this one
  mobileError.clear();
  OTPNumber.clear();  // used up, so that another number can be asked for at once
  SoundManager::Play(SoundManager::ButtonTabNormal, {}, 1);
  // Comes last, so that the screen returned to finds the new number and no old error.
  navigator().onNumberScreenBackPressed();
}

void MainApp::HandleVarifyOtpError(Text error) {
  endWaiting();
  if (const auto screen = numberScreen()) screen->activateWrongText(readable(error));
}

}  // namespace carrom
