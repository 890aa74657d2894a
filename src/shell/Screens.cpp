/*
 * Holds the rules of every screen as one table row: the network it needs, what becomes of the
 * board, which game is played, which screen counts as the one before and what the back key does.
 * The navigator gets a row through rowOf, asks its previous function before changing
 * currentScreen, and calls its back function on a key press. The small functions keep no state;
 * those that go back to a given screen do so through leaveTo, which deals with refusals.
 */
#include "shell/Screens.h"

#include "shell/ScreenSwitcherScript.h"
#include "store/StoreGovernor.h"

namespace carrom {
namespace {

using enum screenItendifier;
using Navigator = ScreenSwitcherScript;

// The screen is a template argument so that each instance is a plain function with the same
// signature as the others in its column.
template <screenItendifier screen>
screenItendifier always(const Navigator&) {
  return screen;
}
screenItendifier left(const Navigator& navigator) { return navigator.currentScreen; }
screenItendifier unchanged(const Navigator& navigator) { return navigator.previousScreen; }

// The lobby from which an opponent is looked for; the screen may be entered again when one is found.
screenItendifier beforeMatch(const Navigator& navigator) {
  switch (const auto from = navigator.currentScreen) {
    case MATCH_MAKING_SCREEN:
    // Entering again must not make the screen its own predecessor. From MULTI_PLAYER the search
    // records MULTI_PLAYER; when an opponent is found, currentScreen is already
    // MATCH_MAKING_SCREEN and the recorded lobby is passed on.
    case SEARCH_OPPONENT_MODE_SCREEN:
      return navigator.previousScreen;
    case REMATCH_SCREEN:
    case GAMEPLAY_SCREEN:
      return GAMEMODE_SCREEN;
    default:
      return from;
  }
}
screenItendifier beforeResult(const Navigator& navigator) {
  const auto from = navigator.currentScreen;
  // previousScreen would otherwise name a match that is over. GAMEMODE_SCREEN stands for the
  // lobby, as switchScreen and leaveTo turn it into MULTI_PLAYER.
  return from == GAMEPLAY_SCREEN || from == MATCH_MAKING_SCREEN ? GAMEMODE_SCREEN : from;
}
screenItendifier beforeStore(const Navigator&) { return StoreGovernor::PreviousScreenBeforeStore; }
screenItendifier beforeBet(const Navigator& navigator) {
  // INVITE_SCREEN has to come through unchanged: backFromBet tests for it, and so does the lobby
  // when it picks the panel that lies below the bet.
  return navigator.currentScreen == REMATCH_SCREEN ? MULTI_PLAYER : navigator.currentScreen;
}
screenItendifier beforeEventBoard(const Navigator& navigator) {
  switch (const auto from = navigator.currentScreen) {
    case CASH_TOURNEY_CAMPAIGN:
    case CASH_TOURNEY_CAMPAIGN_GAME_PLAY:
    case INFORMATION_SCREEN:
      return from;
    default:
      return MAIN_SCREEN;
  }
}

template <screenItendifier screen>
void to(Navigator& navigator) {
  navigator.leaveTo(screen);
}
void toPrevious(Navigator& navigator) { navigator.leaveTo(navigator.previousScreen); }
// Swallows the press. ONBOARDING_SCREEN uses it, so the back key can't skip the tutorial.
void nothing(Navigator&) {}
template <void (Navigator::*operation)()>
void call(Navigator& navigator) {
  (navigator.*operation)();
}
void backFromBet(Navigator& navigator) {
  navigator.leaveTo(navigator.previousScreen == INVITE_SCREEN ? INVITE_SCREEN : MULTI_PLAYER);
}
// The recorded screen can also be CASH_TOURNEY_CAMPAIGN_GAME_PLAY, but back then goes to
// MAIN_SCREEN, since leading there would set up the game once more.
void backFromEventBoard(Navigator& navigator) {
  const auto before = navigator.previousScreen;
  navigator.leaveTo(before == CASH_TOURNEY_CAMPAIGN || before == INFORMATION_SCREEN ? before : MAIN_SCREEN);
}

using R = ScreenRow;
using G = GameManager;
// Only a filler: enter reads the game of a row only when its board is kPlay, so the value has no
// effect in rows with kDestroy or kKeep.
constexpr auto kNoGame = G::MULTIPLAYER;
constexpr auto& quit = call<&Navigator::quitGame>;
constexpr auto& leaveGame = call<&Navigator::onBackPressedGamePlayScreen>;

// The rows must stand in the order of the enum, because rowOf uses the enum value as the index.
// PROFILE_SCREEN has the value 3 and is the fourth row; a screen added to the enum needs its row
// at the same place, and two rows swapped would go unnoticed. The alias rows stay in the table to
// keep that count, though switchScreen replaces both aliases before it looks up a row.
const std::array<ScreenRow, kScreens> rows = {{
    {MAIN_SCREEN, R::kOut, R::kOffline, R::kDestroy, kNoGame, always<MAIN_SCREEN>, quit},
    {GAMEMODE_SCREEN, R::kNone, R::kAsBefore, R::kKeep, kNoGame, unchanged, nothing},  // is MULTI_PLAYER
    {INVITE_SCREEN, R::kOut, R::kOnline, R::kDestroy, kNoGame, always<MAIN_SCREEN>, to<MAIN_SCREEN>},
    {PROFILE_SCREEN, R::kOut, R::kOffline, R::kDestroy, kNoGame, unchanged, toPrevious},
    {MATCH_MAKING_SCREEN, R::kMatchmaking, R::kUnlessLocal, R::kDestroy, kNoGame, beforeMatch,
     call<&Navigator::backPressedMatchMakingScreen>},
    {SETTING_SCREEN, R::kOut, R::kOffline, R::kDestroy, kNoGame, left, toPrevious},
    {ONBOARDING_SCREEN, R::kIn, R::kOffline, R::kDestroy, kNoGame, left, nothing},
    {GAMEPLAY_SCREEN, R::kIn, R::kUnlessLocal, R::kPlay, G::MULTIPLAYER, always<GAMEMODE_SCREEN>, leaveGame},
    {SEARCH_OPPONENT_MODE_SCREEN, R::kIn, R::kOnline, R::kPlay, G::ONE_ON_ONE, always<GAMEMODE_SCREEN>,
     leaveGame},
    {REMATCH_SCREEN, R::kOut, R::kUnlessLocal, R::kDestroy, kNoGame, beforeResult,
     call<&Navigator::backPressedRematchScreen>},
    {PRACTICE_MODE, R::kIn, R::kOffline, R::kPlay, G::PRACTICE_MODE, always<MAIN_SCREEN>, leaveGame},
    {STORE_SCREEN_V2, R::kOut, R::kOnline, R::kDestroy, kNoGame, beforeStore, toPrevious},
    {STORE_SCREEN_V2_BUY_CHIPS, R::kOut, R::kOnline, R::kDestroy, kNoGame, left, to<STORE_SCREEN_V2>},
    {STORE_SCREEN_V2_BUY_DIAMONDS, R::kOut, R::kOnline, R::kDestroy, kNoGame, left, to<STORE_SCREEN_V2>},
    {STORE_SCREEN_V2_BUY_STRIKER, R::kOut, R::kOnline, R::kDestroy, kNoGame, left, to<STORE_SCREEN_V2>},
    {NEARBY_SCREEN, R::kOut, R::kOnline, R::kDestroy, kNoGame, always<MULTI_PLAYER>, to<MULTI_PLAYER>},
    {ONE_PLAYER_CAMPAIGN, R::kOut, R::kOffline, R::kDestroy, kNoGame, always<MAIN_SCREEN>, to<MAIN_SCREEN>},
    {MULTI_PLAYER, R::kOut, R::kOnline, R::kDestroy, kNoGame, always<MAIN_SCREEN>, to<MAIN_SCREEN>},
    {ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN, R::kIn, R::kOffline, R::kPlay, G::ONE_PLAYER_CAMPAIGN,
     always<ONE_PLAYER_CAMPAIGN>, call<&Navigator::onBackPressedOnePlayerCampaignScreen>},
    {BET_SCREEN, R::kOut, R::kAsBefore, R::kDestroy, kNoGame, beforeBet, backFromBet},
    {BET_INVITE_SCREEN, R::kNone, R::kAsBefore, R::kKeep, kNoGame, unchanged, nothing},  // is BET_SCREEN
    {NOTIFICATION_SCREEN, R::kOut, R::kAsBefore, R::kDestroy, kNoGame, left, toPrevious},
    {PROMOTION_SCREEN, R::kOut, R::kAsBefore, R::kKeep, kNoGame, unchanged, to<MULTI_PLAYER>},
    {LOCAL_MULTIPLAYER, R::kOut, R::kOffline, R::kDestroy, kNoGame, left, to<LOCAL_MULTIPLAYER_SELECTION>},
    {LOCAL_MULTIPLAYER_SELECTION, R::kOut, R::kOffline, R::kDestroy, kNoGame, left, to<MAIN_SCREEN>},
    {CASH_TOURNEY_CAMPAIGN, R::kOut, R::kOffline, R::kDestroy, kNoGame, always<MAIN_SCREEN>, to<MAIN_SCREEN>},
    {CASH_TOURNEY_CAMPAIGN_GAME_PLAY, R::kIn, R::kOffline, R::kPlay, G::CASH_TOURNEY_CAMPAIGN,
     always<CASH_TOURNEY_CAMPAIGN>, call<&Navigator::onBackPressedCashTourneyScreen>},
    {EVENT_LEADER_BOARD, R::kOut, R::kAsBefore, R::kKeep, kNoGame, beforeEventBoard, backFromEventBoard},
    {NUMBER_SCREEN, R::kOut, R::kAsBefore, R::kKeep, kNoGame, always<CASH_TOURNEY_CAMPAIGN>,
     to<CASH_TOURNEY_CAMPAIGN>},
    {WALLET_SCREEN, R::kOut, R::kAsBefore, R::kKeep, kNoGame, left, toPrevious},
    {INFORMATION_SCREEN, R::kOut, R::kAsBefore, R::kKeep, kNoGame, always<CASH_TOURNEY_CAMPAIGN>,
     to<CASH_TOURNEY_CAMPAIGN>},
    {TOURNEY_PROFILE, R::kOut, R::kAsBefore, R::kKeep, kNoGame, always<CASH_TOURNEY_CAMPAIGN>,
     to<CASH_TOURNEY_CAMPAIGN>},
    {REWARD_SCREEN, R::kOut, R::kAsBefore, R::kKeep, kNoGame, always<WALLET_SCREEN>, to<TOURNEY_PROFILE>},
    {TOKEN_TRANSACTION_SCREEN, R::kOut, R::kAsBefore, R::kKeep, kNoGame, left, toPrevious},
}};

}  // namespace

// Doesn't look at the row's own screen field. A value past the end of the table throws
// std::out_of_range.
const ScreenRow& rowOf(screenItendifier screen) { return rows.at(static_cast<std::size_t>(screen)); }

}  // namespace carrom
