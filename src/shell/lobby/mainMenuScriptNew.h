#pragma once

#include "records/ServiceRecords.h"
#include "shell/lobby/LobbyParts.h"

namespace carrom {

// The lobby: the ways to play, and all that stands around them. Its buttons grow in whenever it is shown, and
// when the service tells how the game is set up. Each handler sounds the tap and asks for what it needs
// itself, so that a link can call it as a button does.
class mainMenuScriptNew : public Component, public UserWidgets {
 public:
  static inline Ref<mainMenuScriptNew> m_mainMenuScript;

  mainMenuScriptNew() { m_mainMenuScript = this; }

  // Set with the layout.
  Ref<Object> CenterPanel;            // the ways to play; "Tourneys" comes in only where there are some
  Ref<Object> LeftPanel, RightPanel;  // with three buttons each
  Ref<Object> BottomPanel;
  Ref<Object> tourneyButton;
  Handle<Texture> defaultTexture;  // the picture of players who have none
  Ref<Text> tourneyStatus, NotificationCountText;
  Event<> arranging;  // it is decided which buttons come in

  void OnSinglePLayerClicked();
  void OnMultiPlayerClicked();
  void OnLocalMultiplayerBtnClicked();
  void CashTourneyBtnClick();
  void OnStoreButtonClicked();
  void OnSettingButtonClicked();
  void onClickChallangeButton();
  void OnAcheivementClicked();
  void OnLeaderBoardButtonClicked();
  void OnPlayerProfileClicked();
  void OnMessageButtonClicked();
  void OnShareButtonClicked();
  void OnFaceBookButtonClicked();
  void OnWatchVideoClicked();

  void ActivateTourneyButton(bool tourneyActive);
  void SetNotificationCount();  // of messages from the service
  void AnimateScreen();         // these four, one after another
  void DeactivatePanels();
  void AnimateCenterPanel();
  void AnimateLeftRightPanel();
  void AnimateBottomPanel() { BottomPanel->setActive(true); }

  void HandleUpdateUserInMainApplicationRecieved() { updateUserInfo(); }
  void MApp_OnGamestuffInMainApplicationRecieved(const GameStuffData& data);

  void onStoreClicked();  // without asking for a network
  void OnTapjoyClicked();
  void SwitchToLiveLocal();
  Sequence SetSinglePLayerScreen();  // a glimpse of the campaign
  void M_MainApp_OnGamestuffSuccess(const GameStuffData& data) {
    MApp_OnGamestuffInMainApplicationRecieved(data);
  }
  void OnLoadingComplete() {}
  void ActivateDisableForTourney(bool) {}

 protected:
  void onCreate() override { DeactivatePanels(); }
  void onEnable() override;
  void onStart() override;
  void onDisable() override { news_.end(); }

 private:
  void comeIn(bool tourneyActive);
  Sequence comeInFirstTime();

  bool IsStartCalled = false;
  Subscriptions news_;
};

bool hasSocialAccount();
// Begins the social login, unless the player has such an account. Says so when none begins.
void onPlayerNotloggedIn();

void buildMainMenu(Object& panel);

}  // namespace carrom
