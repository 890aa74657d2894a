#pragma once

#include <map>

#include "shell/navigation/ScreenSwitcherScript.h"

namespace carrom {

// The lobby with one panel for each of its screens. It shows the panel of the screen that the navigator
// entered, with music unless that is the search for a match or its result; a panel is built when it is first
// needed.
class OutGameUIGoverner : public Component {
 public:
  static inline Ref<OutGameUIGoverner> m_OutGameUIGoverner;

  static void addTemplate();  // "OutGameUI"

  OutGameUIGoverner() { m_OutGameUIGoverner = this; }

  Ref<Object> CurrentActiveObject;  // the panel of the current screen

  void Init();            // puts the board's director to sleep, and switches
  void SwitchToScreen();  // to the panel of the canvas's screen
  void HideAllScreens();

  // By the name that the table of screens gives it.
  Object& panel(const std::string& name);
  Ref<Object> ReturnMatchMakingObj() { return panel("MatchMaking"); }
  Ref<Object> ReturnMultiPlayerGameObj() { return panel("MultiPlayer"); }
  Ref<Object> ReturnProfileGameObj() { return panel("Profile"); }
  Ref<Object> ReturnSettinScreen() { return panel("Settings"); }
  Ref<Object> ReturnSinglePlayerObject() { return panel("Campaign"); }
  Ref<Object> previousPanel() const { return previous_; }

  // The panel of one screen, without a word to the navigator.
  void SwitchToMainScreen() { show(screenItendifier::MAIN_SCREEN); }
  void SwitchToInviteScreen() { show(screenItendifier::INVITE_SCREEN); }
  void SwitchToProfileScreen() { show(screenItendifier::PROFILE_SCREEN); }
  void SwitchToMatchMakingScreen() { show(screenItendifier::MATCH_MAKING_SCREEN); }
  void SwitchToSettingScreen() { show(screenItendifier::SETTING_SCREEN); }
  void SwitchToRematchScreen() { show(screenItendifier::REMATCH_SCREEN); }
  void SwitchToStore() { show(screenItendifier::STORE_SCREEN_V2); }
  void SwitchToStoreBuyChips() { show(screenItendifier::STORE_SCREEN_V2_BUY_CHIPS); }
  void SwitchToStoreBuyDiamonds() { show(screenItendifier::STORE_SCREEN_V2_BUY_DIAMONDS); }
  void SwitchToStoreBuyStriker() { show(screenItendifier::STORE_SCREEN_V2_BUY_STRIKER); }
  void SwitchToNEarbyScreen() { show(screenItendifier::NEARBY_SCREEN); }
  void SwitchToOnePlayerCampaign() { show(screenItendifier::ONE_PLAYER_CAMPAIGN); }
  void SwitchToMultiPLayer() { show(screenItendifier::MULTI_PLAYER); }
  void SwitchToOnePLayerCampaignScreen();  // a level has none: the current one is only hidden
  void SwitchToBetScreen() { show(screenItendifier::BET_SCREEN); }
  void SwitchToNotificationScreen() { show(screenItendifier::NOTIFICATION_SCREEN); }
  void SwitchToPromotionScreen() { show(screenItendifier::PROMOTION_SCREEN); }
  void SwitchToLocalMultiplayerScreen() { show(screenItendifier::LOCAL_MULTIPLAYER); }
  void SwitchToLocalMultiplayerSelectionScreen() { show(screenItendifier::LOCAL_MULTIPLAYER_SELECTION); }
  void SwitchToCashTourneyCampaign() { show(screenItendifier::CASH_TOURNEY_CAMPAIGN); }
  void SwitchToEventLeaderBoard() { show(screenItendifier::EVENT_LEADER_BOARD); }
  void SwitchToNumberScreen() { show(screenItendifier::NUMBER_SCREEN); }
  void SwitchToWalletScreen() { show(screenItendifier::WALLET_SCREEN); }
  void SwitchToInfoScreen() { show(screenItendifier::INFORMATION_SCREEN); }
  void SwitchToTourneyProfileScreen() { show(screenItendifier::TOURNEY_PROFILE); }
  void SwitchToRewardScreen() { show(screenItendifier::REWARD_SCREEN); }
  void SwitchToTokenTransScreen() { show(screenItendifier::TOKEN_TRANSACTION_SCREEN); }

 protected:
  void onEnable() override { HideAllScreens(); }
  void onDisable() override;

 private:
  void show(screenItendifier screen);
  Object& panelBelow(screenItendifier screen);

  Ref<Object> previous_;
  std::map<std::string, Ref<Object>> panels_;
};

}  // namespace carrom
