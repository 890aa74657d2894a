#pragma once

#include "app/Script.h"
#include "records/CampaignRecords.h"
#include "records/TableRecords.h"
#include "records/TourneyRecords.h"

namespace carrom {

class DialogManagerUI;
class GameManager;

enum class screenItendifier {
  MAIN_SCREEN,
  GAMEMODE_SCREEN,
  INVITE_SCREEN,
  PROFILE_SCREEN,
  MATCH_MAKING_SCREEN,
  SETTING_SCREEN,
  ONBOARDING_SCREEN,
  GAMEPLAY_SCREEN,
  SEARCH_OPPONENT_MODE_SCREEN,
  REMATCH_SCREEN,
  PRACTICE_MODE,
  STORE_SCREEN_V2,
  STORE_SCREEN_V2_BUY_CHIPS,
  STORE_SCREEN_V2_BUY_DIAMONDS,
  STORE_SCREEN_V2_BUY_STRIKER,
  NEARBY_SCREEN,
  ONE_PLAYER_CAMPAIGN,
  MULTI_PLAYER,
  ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN,
  BET_SCREEN,
  BET_INVITE_SCREEN,
  NOTIFICATION_SCREEN,
  PROMOTION_SCREEN,
  LOCAL_MULTIPLAYER,
  LOCAL_MULTIPLAYER_SELECTION,
  CASH_TOURNEY_CAMPAIGN,
  CASH_TOURNEY_CAMPAIGN_GAME_PLAY,
  EVENT_LEADER_BOARD,
  NUMBER_SCREEN,
  WALLET_SCREEN,
  INFORMATION_SCREEN,
  TOURNEY_PROFILE,
  REWARD_SCREEN,
  TOKEN_TRANSACTION_SCREEN
};

// The navigator: which screen is shown, and how one leads to another.
class ScreenSwitcherScript : public Component {
 public:
  Ref<Object> gameDirector;  // carries the scene director; active while a board is shown
  Ref<GameManager> gameManagerScript;
  Ref<DialogManagerUI> getDialogManagerScript;
  screenItendifier currentScreen = screenItendifier::MAIN_SCREEN;
  screenItendifier previousScreen = screenItendifier::MAIN_SCREEN;
  WinnerReceivedStruct winnerInfo;
  Handle<SinglePlayerCampaignInfoData> singlePlayerCampaignInfoRecievedFromUI;
  Handle<Tourney> DataReceived;  // the tourney to be played
  std::string cameForBlackAndWhite, cameForFreestyle;

  void switchScreen(screenItendifier screen) { previousScreen = std::exchange(currentScreen, screen); }
  void SwitchToRematchScreen() { switchScreen(screenItendifier::REMATCH_SCREEN); }
  void SwitchToLocalMultiplayer() { switchScreen(screenItendifier::LOCAL_MULTIPLAYER); }
  void SwitchToOnGameModeScreen() { switchScreen(screenItendifier::MULTI_PLAYER); }
  void SwitchToPromoScreen() { switchScreen(screenItendifier::PROMOTION_SCREEN); }
  void showPreviousScreenFromMatchMaking() { switchScreen(previousScreen); }

  // The matchmaking screen: searching, or with both players. When its show is over, the game begins.
  void onOpponentFound(bool oppFound);
  bool ReturnIsOppFound() const { return isOppFound_; }
  void OnMatchMakingFinished();
  // Enters the board; a rejoin while it is shown brings it up to date.
  void launchGame(bool isRejoin);

  void SetIsMyTurn(bool mine) { isMyTurn_ = mine; }
  bool GetIsMyTurn() const { return isMyTurn_; }
  // Shows the power slider, or hides it, and tells the HUD whose turn it is.
  void SetPowerStrikerAndOppHUD(bool setPowerStriker);
  void UpdateMultiplayerScore(int /*myScore*/, int /*opponentScore*/) {}

 private:
  bool isMyTurn_ = false;
  bool isOppFound_ = false;
};

}  // namespace carrom
