/*
 * Fills the player's page among the tourneys and the list of referral rewards from the core's
 * state, and passes taps on to the service. Both screens subscribe to their signal of the core
 * when enabled and end the subscription when disabled. A tap on claim changes nothing in its row
 * by itself: the row switches only when the core reports success for its id.
 */
#include "tourney/wallet/Referrals.h"

#include "app/MainApp.h"
#include "base/Text.h"
#include "scene/Faces.h"
#include "shell/MainApplication.h"

namespace carrom {

void TourneyProfileScript::onEnable() {
  MainApp& app = core();
  name->text = playerName();
  playerPic->texture = myFace();
  cash->text = app.MyCash;
  inviteCode->text = "YOUR CODE - " + app.inviteCode;
  message->text = app.inviteMsg;
  alert->setActive(app.claimable);
  // Called once by hand, since the subscription below tells only of later changes.
  M_MainApp_OnClaimBonusSuccess();
  listening_ =
      app.OnClaimBonusSuccess.listen([this](const std::string&) { M_MainApp_OnClaimBonusSuccess(); });
}

// Tokens from elsewhere, as from the wheel, leave the field to who hasn't redeemed a code.
void TourneyProfileScript::M_MainApp_OnClaimBonusSuccess() {
  tokens->text = std::to_string(core().token);
  // Parts 0 and 1 are the field and its button, part 2 is the notice. With `redeemed` false the
  // comparison holds for 0 and 1, with `redeemed` true for 2 alone.
  for (const int part : {0, 1, 2}) bottom->child(part)->setActive((part == 2) == core().redeemed);
}

void TourneyProfileScript::onTokenBtnClick() { askService(&MainApp::getRewardData); }

void TourneyProfileScript::onRedeemBtnClick() {
  if (code->value().empty()) return;
  askService([this](MainApp& app) {
    app.SendInviteCode(code->value());
    // Emptied only after the code has been handed over; the other way round an empty one would be
    // sent.
    code->setValue("");
  });
}

std::string TourneyProfileScript::invitation() {
  return "Here is some tokens to play Cash Tourney and win prizes. Download and Play Brimble 3D " +
         downloadLink() + "?invite_code=" + escapeUrl(core().inviteCode);
}

void TourneyProfileScript::OnBackPressed() { navigator().onEventScreenBackPressed(); }

// --- Rewards

void RewardItemUi::setData(const RewardItemInfo& reward) {
  data = reward;
  id = reward.id;
  name->text = reward.name;
  date->text = reward.date;
  amount->text = reward.rewardAmt;
  showClaim(reward.claim);
  // A reward that is already claimed has nothing left to switch, so its row doesn't listen.
  if (reward.claim) on(core().OnReferalRewardSuccess, *this, &RewardItemUi::OnReferalRewardSuccess);
  setImage(reward, *texture2D);
}

void RewardItemUi::showClaim(bool open) {
  claimBtn->setActive(open);
  unClaimedBtn->setActive(!open);
}

void RewardItemUi::onClaimBtnClick() {
  askService([this](MainApp& app) { app.ClaimReferalReward(id); });
}

void RewardItemUi::OnReferalRewardSuccess(const std::string& userId) {
  // The signal reaches each row that listens, so the id picks out the one that was claimed.
  if (userId == id) showClaim(false);
}

void RewardScreen::onEnable() {
  scrollrect->clear();
  listening_ =
      core().OnRewardDataSuccess.listen([this](const auto& rewards) { OnRewardDataSuccess(rewards); });
}

void RewardScreen::onDisable() {
  listening_.end();
  scrollrect->clear();
}

void RewardScreen::OnRewardDataSuccess(const std::vector<RewardItemInfo>& rewards) {
  fillRows(*scrollrect, rewards,
           [this](Object& row, const auto& reward) { rowTemplate(row).setData(reward); });
}

void RewardScreen::onBackBtnClick() { navigator().leaveTo(screenItendifier::TOURNEY_PROFILE); }

}  // namespace carrom
