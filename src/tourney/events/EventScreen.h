#pragma once

#include "ui/Theme.h"

namespace carrom {

// The home of the tourneys: what the player holds, the current and the played events, and the daily wheel.
// It shows the core's last overview. None while it isn't built.
class EventScreen : public Component {
 public:
  static inline Ref<EventScreen> m_EventScreen;

  EventScreen() { m_EventScreen = this; }

  Ref<Object> onGoingPanel, previewEventPanel, infoButton;
  Ref<Object> onGoingActiveButton, onGoingInActiveButton, previewEventActiveButton,
      previewEventInActiveButton;
  Ref<Picture> PlayerPic;
  Ref<Text> PlayerName, Mycash, MobileNumber, token;
  Ref<Text> EventMessage;  // its parent is the banner
  Ref<Object> spinPanel;

  void updateUserInfo();
  void M_MainApp_OnClaimBonusSuccess();  // shows the tokens

  void onClickOngoingTab() { showTab(true); }
  void onClickPreviewEventTab() { showTab(false); }
  void onInfoBtnClick();  // what is wrong with the number
  void onRuleBtnClick();
  void onWalletBtnClick();
  void onTokenBtnClick();
  void onProfileBtnClick();
  void onBackPressed();

 protected:
  void onCreate() override;
  void onEnable() override;

 private:
  void showTab(bool current);
};

void buildEventScreen(Object& screen);

}  // namespace carrom
