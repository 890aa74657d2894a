#pragma once

#include "records/Friend.h"
#include "records/ServiceRecords.h"
#include "shell/navigation/ScreenSwitcherScript.h"

namespace carrom {

class InvitationReceived;
class MainApp;

// The app shell, there for the whole run: it starts the core, decides how to log in, and keeps the player's
// record.
class MainApplication : public Component {
 public:
  static inline Ref<MainApplication> mApp;
  static inline Ref<ScreenSwitcherScript> screenSwitcher;

  MainApplication() { mApp = this; }

  bool isGamePlaying = false;            // a match is being played on the board
  float valueOfDragsForAllGames = 0.7f;  // of pieces and striker
  int minimumValueForChips = 1000;       // with fewer, chips are offered after a lost match
  Ref<MainApp> Mp;                       // the core, when it was the shell that made it
  Ref<InvitationReceived> popUpScript;
  Handle<CurrentUser> m_currentUser;  // the shell's copy, kept in a file
  SinglePlayerCampaignInfo SinglePLayerCampaign;
  std::string _scale_tex;  // the name of the guest's face, which ends in its number
  Ref<Object> guestPanel;  // where a guest types a name, while it is shown

  Event<> onUpdateUserInMainApplicationRecieved;  // the copy was read or changed
  Event<std::string_view> PropertyChanged;        // "CurrentUser": the copy is another record now
  Event<> OnSinglePlayerCampaignUpdated;
  Event<const GameStuffData&> onGamestuffInMainApplicationRecieved;  // the service's defaults

  static const std::vector<std::string>& guestAvatarArray();  // textures of the faces that a guest can have

  static void launchGame(bool isRejoin) {
    if (screenSwitcher) screenSwitcher->launchGame(isRejoin);
  }
  static void activateMainScreen() {
    if (screenSwitcher) screenSwitcher->getToMainScreen();
  }

  // --- Network and login

  void isNetworkAvailable();                                // asks the phone, which answers below
  void NetworkAvailableListner(const std::string& answer);  // "True" or "False"
  // Whether the current screen needs the network. One that doesn't is never kept waiting for it.
  void setNetworkRequired(bool required);
  bool isNetworkRequired() const { return isNetworkRequired_; }
  void Login();
  void checkLogin();      // with the social token that is kept, else as a guest
  void showLoginPanel();  // as a guest; first the player is asked for consent, but not during a game

  // --- The player

  void loadSerializedCurrentUser();
  void updateCurrentUser(const Handle<CurrentUser>& user);
  void saveSerializedCurrentUser();
  void gamestuffSuccess(const GameStuffData& data) { onGamestuffInMainApplicationRecieved(data); }

  // --- The campaign

  std::vector<std::string> latestListOfRatingForLevels;  // the service's last stars, a text for each world
  bool isXmlNew = false;  // a new level file is on its way; those stars are then applied to it

  // Makes the first world of that record the shell's, saves it, and tells the service what it doesn't know.
  void startCommunicatioWithServerForSinglePLayer(const SinglePlayerCampaignInfo& record);
  void FetchDataFromPLayerPref(const SinglePlayerCampaignInfo& source);
  void FetchDataFromPLayerPref();                                    // from the saved one
  void logicForUpdatingStars(const std::vector<std::string>& list);  // takes the service's
  void UpdateServerAboutSinglePLayer();
  void FireOnSinglePlayerCampaignUpdated() { OnSinglePlayerCampaignUpdated(); }
  // No flow reaches these.
  void GetUpdateFromSinglePLayerGameManager(const SinglePlayerCampaignInfo& record);
  void HandleSinglePLayerInfoSuccessPlayerPref(const SinglePlayerCampaignInfo& record);
  void SaveDataForSinglePLayerCampaign(const SinglePlayerCampaignInfo& record);

  // --- A message over all screens

  void showMsgDialog(const std::string& msg);  // only over screens that need the network
  void hideMsgDialog(bool isCalledFromDialogManager);
  void enableColliders();  // the next dialog comes up; without one the screens take touches again
  // The player doesn't wait any longer, and goes to the main screen. The core goes on trying; a table at
  // which the player still sits after the next login is rejoined.
  void playOffline();
  void forgetMatch();  // without a word to the service

  // --- The phone

  void ShareVia(const std::string& message, const std::string& header, const std::string& package);
  void SetPushTokenFromAndroid(const std::string& token);

  bool isGuestLoggedIn() const;
  void showGuestPanel();
  void OnInitComplete();  // of the social service
  void backButtonFunctionalityForDialog();

  // --- Older panels, which no scene has: each must be set before it is shown

  Ref<Object> settingsPanel, soundSettingsPanel, privateTablePanel, dynamicMainPanel, rejoinTableDialog;
  void showPanel(Object& panel) { panel.setActive(true); }
  void showSettigsPanel() { showPanel(*settingsPanel); }
  void showSoundSettigsPanel() { showPanel(*soundSettingsPanel); }
  void showCreatePvtTable() {
    showPanel(*privateTablePanel);
    dynamicMainPanel->setActive(false);
  }
  void showRejoinTableDialog() { showPanel(*rejoinTableDialog); }
  void hideRejoinTableDialog() { rejoinTableDialog->setActive(false); }

  // --- Without effect

  void InitStore() {}
  void showMainPanel() {}
  void hideAllPanels() {}
  void printSinglePlayerCampaignInfoBeforeSaving() {}
  void OnSocialHide(bool /*isGameShown*/) {}

 protected:
  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onFrame() override;
  void onPause(bool paused) override;

 private:
  void ensureCore();
  bool isNetworkRequired_ = false;
  std::string shownMessage_;
};

// Throws while there are no screens.
inline ScreenSwitcherScript& navigator() { return *MainApplication::screenSwitcher; }

}  // namespace carrom
