#pragma once

#include "scene/GameManager.h"

namespace carrom {

class ScreenSwitcherScript;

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
constexpr int kScreens = 34;

// How a screen stands among the panels outside the game.
struct PanelRow {
  enum Show {
    kReplace,    // in the place of the panel before
    kReset,      // alone, and anew even when it was to be seen already
    kOverlay,    // above the panel before
    kOverLobby,  // above the multiplayer lobby
  };
  const char* name = nullptr;  // two screens can share a panel; none for a screen that has none
  Show show = kReplace;
  void (*build)(Object& panel) = nullptr;
};

// All that the navigator, the root canvas and the panels know of a screen.
struct ScreenRow {
  enum Side { kNone, kOut, kIn, kMatchmaking };             // the interface that shows it
  enum Net { kAsBefore, kOffline, kOnline, kUnlessLocal };  // whether it needs the network
  enum Board { kKeep, kDestroy, kPlay };                    // what becomes of the board

  screenItendifier screen;
  Side side;
  Net net;
  Board board;
  // The screen that one gets back to, from the one that is left.
  screenItendifier (*previous)(const ScreenSwitcherScript& navigator);
  void (*back)(ScreenSwitcherScript& navigator);  // the back key
  PanelRow panel = {};
  GameManager::GameType game = GameManager::MULTIPLAYER;  // for kPlay
};

const ScreenRow& rowOf(screenItendifier screen);      // throws for a number that is none
const PanelRow& panelNamed(const std::string& name);  // throws when there is none

bool isStoreScreen(screenItendifier screen);  // the store, or one of its pages

}  // namespace carrom
