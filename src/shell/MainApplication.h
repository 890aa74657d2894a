#pragma once

#include "records/Friend.h"
#include "shell/ScreenSwitcherScript.h"

namespace carrom {

class InvitationReceived;

// The app shell, there for the whole run.
class MainApplication : public Component {
 public:
  static inline Ref<MainApplication> mApp;
  static inline Ref<ScreenSwitcherScript> screenSwitcher;

  MainApplication() { mApp = this; }

  bool isGamePlaying = false;            // a match is being played on the board
  float valueOfDragsForAllGames = 0.7f;  // of pieces and striker
  int minimumValueForChips = 1000;       // with fewer, chips are offered after a lost match
  Ref<InvitationReceived> popUpScript;
  Handle<CurrentUser> m_currentUser;  // the shell's copy, kept in a file
  SinglePlayerCampaignInfo SinglePLayerCampaign;
  Event<> onSinglePlayerCampaignUpdated;

  static void launchGame(bool isRejoin) {
    if (screenSwitcher) screenSwitcher->launchGame(isRejoin);
  }
  void updateCurrentUser(const Handle<CurrentUser>& /*user*/) {}
  void saveSerializedCurrentUser() {}
  static void showMsgDialog(const std::string& /*msg*/) {}
  void FireOnSinglePlayerCampaignUpdated() { onSinglePlayerCampaignUpdated(); }
};

}  // namespace carrom
