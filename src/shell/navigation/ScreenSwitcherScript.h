#pragma once

#include "records/CampaignRecords.h"
#include "records/TableRecords.h"
#include "records/TourneyRecords.h"
#include "rules/RuleSet.h"
#include "shell/navigation/Screens.h"
#include "ui/Script.h"

namespace carrom {

class DialogManagerUI;

// What lies over the screens: nothing, a message, or the sign that one waits.
enum class AlertScreenState { NONE, ALERT, LOADING };

// The navigator: which screen is shown, and how one leads to another. Panels and canvas follow
// `OnScreenChange`.
class ScreenSwitcherScript : public Component {
 public:
  ScreenSwitcherScript();

  Event<screenItendifier> OnScreenChange;

  // Set with the scene.
  Ref<Object> gameDirector;  // carries the scene director; active while a board is shown
  Ref<GameManager> gameManagerScript;
  Ref<Object> XmlHelper;  // carries the loader of the campaign
  Ref<DialogManagerUI> getDialogManagerScript;

  screenItendifier currentScreen = screenItendifier::MAIN_SCREEN;
  screenItendifier previousScreen = screenItendifier::MAIN_SCREEN;  // that one gets back to
  screenItendifier previousScreenForPlayerProfile = screenItendifier::MAIN_SCREEN;
  WinnerReceivedStruct winnerInfo;                                              // the last result of a table
  Handle<SinglePlayerCampaignInfoData> singlePlayerCampaignInfoRecievedFromUI;  // the level to play
  Handle<Tourney> DataReceived;                                                 // the tourney to play
  Handle<Tourney> InfoDataReceived;  // the tourney that is being looked at
  std::string cameForBlackAndWhite, cameForFreestyle, comingToOnBoardingScreen;
  Ref<Object> OnboardingNewGameObj;  // the tutorial, while it is shown
  bool EnableAndroidBackButton = true;
  bool isInviteScreenClicked = false, AdShowAfterMatch = false;  // nothing goes by these

  // Enters a screen, unless it refuses: the lobby without a connection, the campaign while its file is read.
  void switchScreen(screenItendifier screen);
  void SwitchToScreenPassed(screenItendifier screen) { switchScreen(screen); }
  void SwitchMainScreen() { switchScreen(screenItendifier::MAIN_SCREEN); }
  void getToMainScreen() { switchScreen(screenItendifier::GAMEMODE_SCREEN); }
  void SwitchToOnGameModeScreen() { switchScreen(screenItendifier::GAMEMODE_SCREEN); }
  void SwitchToInviteScreen() { switchScreen(screenItendifier::INVITE_SCREEN); }
  void InviteFriendClicked() { switchScreen(screenItendifier::INVITE_SCREEN); }
  void SwitchPLayerProfile() { switchScreen(screenItendifier::PROFILE_SCREEN); }
  void SwitchMatchMaking() { switchScreen(screenItendifier::MATCH_MAKING_SCREEN); }
  void SwitchSettingScreen() { switchScreen(screenItendifier::SETTING_SCREEN); }
  void SwitchOnBoarding() { switchScreen(screenItendifier::ONBOARDING_SCREEN); }
  void SwitchToRematchScreen() { switchScreen(screenItendifier::REMATCH_SCREEN); }
  void SwitchToPracticeMode() { switchScreen(screenItendifier::PRACTICE_MODE); }
  void SwitchToStoreV2() { switchScreen(screenItendifier::STORE_SCREEN_V2); }
  void SwitchToBuyChips() { switchScreen(screenItendifier::STORE_SCREEN_V2_BUY_CHIPS); }
  void SwitchToBuyDiamonds() { switchScreen(screenItendifier::STORE_SCREEN_V2_BUY_DIAMONDS); }
  void SwitchToNearbyScreen() { switchScreen(screenItendifier::NEARBY_SCREEN); }
  void OpenOnePlayerCampaign() { switchScreen(screenItendifier::ONE_PLAYER_CAMPAIGN); }
  void SwitchToLevelSelectionScreen() { switchScreen(screenItendifier::ONE_PLAYER_CAMPAIGN); }
  void SwitchToMultiPlayerScreen() { switchScreen(screenItendifier::MULTI_PLAYER); }
  void OpenMultiplayerScreen() { switchScreen(screenItendifier::MULTI_PLAYER); }
  void SwitchToSinglePLayerGameplay() { switchScreen(screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN); }
  void SwitchToBetScreen() { switchScreen(screenItendifier::BET_SCREEN); }
  void SwitchToNotificationScreen() { switchScreen(screenItendifier::NOTIFICATION_SCREEN); }
  void SwitchToPromoScreen() { switchScreen(screenItendifier::PROMOTION_SCREEN); }
  void SwitchToLocalMultiplayer() { switchScreen(screenItendifier::LOCAL_MULTIPLAYER); }
  void SwitchToLocalMultiplayerSelection() { switchScreen(screenItendifier::LOCAL_MULTIPLAYER_SELECTION); }
  void SwitchToCashTourneyScreen() { switchScreen(screenItendifier::CASH_TOURNEY_CAMPAIGN); }
  void OpenCashTourneyCampaign() { switchScreen(screenItendifier::CASH_TOURNEY_CAMPAIGN); }
  void SwitchToCashTourneyGamePlay() { switchScreen(screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY); }
  void SwitchEventLeaderBoardScreen() { switchScreen(screenItendifier::EVENT_LEADER_BOARD); }
  void SwitchNumberverificationScreen() { switchScreen(screenItendifier::NUMBER_SCREEN); }
  void SwitchWalletScreen() { switchScreen(screenItendifier::WALLET_SCREEN); }
  void SwitchInformationScreen() { switchScreen(screenItendifier::INFORMATION_SCREEN); }
  void SwitchTourneyProfileScreen() { switchScreen(screenItendifier::TOURNEY_PROFILE); }
  void SwitchRewardScreen() { switchScreen(screenItendifier::REWARD_SCREEN); }
  void SwitchTokenTransScreen() { switchScreen(screenItendifier::TOKEN_TRANSACTION_SCREEN); }

  // Gets back to a screen, which then leads back to where it did before. One that refuses leads to the main
  // screen, which says why.
  void leaveTo(screenItendifier screen);
  void onProfileBackPressed() { leaveTo(previousScreen); }
  void onNumberScreenBackPressed() { leaveTo(previousScreen); }
  void onEventScreenBackPressed();
  void showPreviousScreenFromMatchMaking();  // the lobby from which the search began

  // --- The way into a game

  // Looks for an opponent at a public table of that rule set.
  void PlayFreeStyle(std::int64_t betAmt) { playWorld(MultiPlayerScreenState::FREESTYLE, betAmt); }
  void PlayBlackAndWhite(std::int64_t betAmt) { playWorld(MultiPlayerScreenState::BLACK_AND_WHITE, betAmt); }
  void PlayPotQueenStyle(std::int64_t betAmt) { playWorld(MultiPlayerScreenState::POT_THE_QUEEN, betAmt); }
  void LogAnalyticsEventOnGameModeMenu(const std::string& subMenuValue) const;
  // Waits for the other player of a private table.
  void setMatchMakingForPrivateTable(const std::string& /*friendId*/) { onOpponentFound(false); }
  void OpenGamePlayOnePLayerCampaign(int modeId, SinglePlayerCampaignGameType ModeType,
                                     Handle<SinglePlayerCampaignInfoData> Data);
  void OpenCashTourneyGamePlayCampaign(CashTourneyCampaignGameType Mode, Handle<Tourney> data);

  // The matchmaking screen: searching, or with both players. When its show is over, the game begins.
  void onOpponentFound(bool oppFound);
  bool ReturnIsOppFound() const { return IsOppFound_; }
  void OnMatchMakingFinished();
  void startGame() { launchGame(false); }
  // Enters the board; a rejoin while it is shown brings it up to date.
  void launchGame(bool isRejoin);
  void LeaveTable();

  // --- The tutorial

  void startTutorial();  // in the place of what the player asked for
  void skipTutorial();
  void SetOnBoarding(bool set);  // ends the tutorial's object, and makes a new one when `set`
  void SetOnBoardingScript(bool set);

  // --- The back key

  void Set_EnableAndroidBackButton(bool enable) { EnableAndroidBackButton = enable; }
  void goBack();  // what it does on the current screen while nothing lies over that
  void backPressedMatchMakingScreen();
  void backPressedRematchScreen();
  void onBackPressedGamePlayScreen();
  void onBackPressedOnePlayerCampaignScreen();
  void onBackPressedCashTourneyScreen();
  void ShowGameLeaveWarningDialogInScreenSwitcher();
  void quitGame();

  // --- What lies over the screens

  AlertScreenState GetAlertScreenState() const { return AlertScreenState_; }
  void SetAlertScreenState(AlertScreenState state) { AlertScreenState_ = state; }
  void SetLoadingPanel(const std::string& text);  // shows it as the state says

  // --- For board and HUD

  void SetIsMyTurn(bool mine) { isMyTurn_ = mine; }
  bool GetIsMyTurn() const { return isMyTurn_; }
  // Shows the power slider, or hides it, and tells the HUD whose turn it is.
  void SetPowerStrikerAndOppHUD(bool setPowerStriker);
  void UpdateMultiplayerScore(int myScore, int opponentScore);
  bool ShowAdAfterSinglePlayer();

  // --- For the phone and the core

  void NetworkAvailableListner(const std::string& answer);
  void SetPushToken(const std::string& token);
  void enableNearByButton() {}
  void disableNearByButton() {}

  void FireOnScreenChange(screenItendifier screen) { OnScreenChange(screen); }
  void ThrowEventToCanvasScript(screenItendifier screen) { FireOnScreenChange(screen); }
  void onInviteBackPressed();
  void OnOnePlayerCampaignBackPressed() { leaveTo(screenItendifier::MAIN_SCREEN); }
  void onAboutBackPressed() { leaveTo(screenItendifier::SETTING_SCREEN); }
  bool GetIsNetworkRequired() const;
  static std::string ConvertTimeOfDayToRequiredFormat(const std::string& hour);  // "9" is in "08-12"
  static float checkDelta(float delta);
  static void LogError(const std::string& text);
  // These write to the detailed log: the world's leaderboard, and the campaign as it is saved. They stand in
  // shell/legacy/ScreenSwitcherScriptReports.cpp.
  static void OnGlobalLeaderBoardListClicked();
  static void onXmlHelperClicked();

  // --- Without effect

  void hideAllPanels(bool) {}
  void updateCurrentUser() {}
  void SwitchingToStoreScreen() {}
  void SwitchingToAboutScreen() {}
  void SwitchingToBuyChipsScreen() {}
  void createPrivateTable(bool) {}
  void ActivateRematchScreenAndAutoPressRematchButton() {}
  void UpdateNearbyCounter() {}
  void OnInitComplete() {}
  void OnSocialHide(bool /*isGameShown*/) {}

 protected:
  void onCreate() override;
  void onStart() override;
  void onFrame() override;

 private:
  struct Visit {
    screenItendifier screen, previous;
  };

  void playWorld(MultiPlayerScreenState rules, std::int64_t bet);
  bool refuses(screenItendifier screen) const;
  void enter(Visit visit);
  void openBoard(const ScreenRow& row, screenItendifier from);
  Sequence openBoardLater();
  void answerBackKey();
  void answerQuitDialog();

  std::vector<Visit> trail_;  // since the last hub; the current screen is the last
  AlertScreenState AlertScreenState_ = AlertScreenState::NONE;
  float backTimer_ = 0;         // seconds since the back key did something
  float TimerMatchMaking_ = 0;  // seconds without an opponent
  bool isMyTurn_ = false;
  bool IsOppFound_ = false;
};

// Whether the first-run tutorial has been played, or left out.
bool tutorialEnded();

// The sign that one waits; it never replaces a message, nor takes one away.
void showLoading();
void hideLoading();

// Whether the player is logged in to the game service, over a network that is up.
bool connected();

// True with a network; else a dialog says that there is none.
bool online();

}  // namespace carrom
