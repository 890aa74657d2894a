#pragma once

#include "records/ServiceRecords.h"
#include "tourney/TourneyParts.h"
#include "ui/RowList.h"

// Invite codes: giving one's own out, redeeming a friend's, and the rewards for it.
namespace carrom {

// The player's page among the tourneys. It shows what the core knew when it was opened.
class TourneyProfileScript : public Component {
 public:
  Ref<Text> name, cash, tokens, inviteCode, message;
  Ref<Picture> playerPic;
  Ref<TextInput> code;
  Ref<Object> bottom;  // its children: the field and the button to redeem, and what stands there afterwards
  Ref<Object> alert;   // a reward waits
  Ref<Object> reward;  // unused

  void onCashBtnClick() { askWallet(); }
  void onTokenBtnClick();  // the rewards
  void onTokenTransBtnClick() { askTokenHistory(); }
  void onRedeemBtnClick();
  void OnWhatsAppClick() { shareText(invitation(), "com.whatsapp"); }
  void OnShareClick() { shareText(invitation()); }
  void OnBackPressed();
  void M_MainApp_OnClaimBonusSuccess();

 protected:
  void onEnable() override;
  void onDisable() override { listening_.end(); }

 private:
  static std::string invitation();
  Subscription listening_;
};

inline ImageSource referredPicture(const RewardItemInfo& reward) {
  return ImageSource::named(reward.name, reward.imageurl);
}

// The reward for one friend who has joined.
class RewardItemUi : public Component, public KeptPictures<RewardItemInfo, referredPicture> {
 public:
  Ref<Text> name, date, amount;
  Ref<Object> claimBtn, unClaimedBtn;
  Ref<Picture> texture2D;
  Ref<Object> playerPic;  // unused
  std::string id;
  RewardItemInfo data;

  void setData(const RewardItemInfo& reward);
  void onClaimBtnClick();
  void OnReferalRewardSuccess(const std::string& userId);

 private:
  void showClaim(bool open);
};

// Its rows come with the core's answer, just after it is shown.
class RewardScreen : public Component {
 public:
  RewardItemUi& (*rowTemplate)(Object& row) = nullptr;
  Ref<RowList> scrollrect;

  void OnRewardDataSuccess(const std::vector<RewardItemInfo>& rewards);
  void onBackBtnClick();

 protected:
  void onEnable() override;
  void onDisable() override;

 private:
  Subscription listening_;
};

void buildTourneyProfile(Object& screen);
void buildRewardScreen(Object& screen);

}  // namespace carrom
