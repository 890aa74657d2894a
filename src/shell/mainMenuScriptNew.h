#pragma once

#include "app/Script.h"
#include "engine/Picture.h"
#include "engine/Text.h"

namespace carrom {

// The lobby: the ways to play, and all that stands around them. Its buttons grow in one after another.
class mainMenuScriptNew : public Component {
 public:
  static inline Ref<mainMenuScriptNew> m_mainMenuScript;

  mainMenuScriptNew() { m_mainMenuScript = this; }

  // Set with the layout.
  Ref<Picture> PlayerPic;
  Ref<Text> PlayerName, PlayerChips, PlayerDiamonds, NotificationCountText, tourneyStatus;
  Ref<Object> CenterPanel, LeftPanel, RightPanel, BottomPanel;  // hold the buttons
  Ref<Object> tourneyButton;

  void OnSinglePLayerClicked();
  void OnMultiPlayerClicked();
  void OnLocalMultiplayerBtnClicked();
  void CashTourneyBtnClick();
  void OnStoreButtonClicked();
  void OnSettingButtonClicked();
  void onClickChallangeButton();
  void OnAcheivementClicked() { openProfile(); }
  void OnLeaderBoardButtonClicked() { openProfile(); }
  void OnPlayerProfileClicked();
  void OnMessageButtonClicked();
  void OnShareButtonClicked();

  void updateUserInfo();
  void ActivateTourneyButton(bool tourneyActive);
  void SetNotificationCount(int count);  // of messages from the service
  void AnimateScreen();

 protected:
  void onEnable() override;

 private:
  void openProfile();
  void scaleIn(const Ref<Object>& button, int place);
  Subscriptions news_;
};

void buildMainMenu(Object& panel);

}  // namespace carrom
