/*
 * Holds the table that describes the screens: how each affects the trail, whether it needs a
 * network, what happens to the board, where it leads back to, what the back key does, and which
 * panel it shows. The navigator looks a row up with rowOf and calls the functions stored in it
 * with itself as the argument. Those of the first group only compute a way back and run before the
 * change; those of the second act on the navigator when the back key is pressed.
 */
#include "shell/navigation/Screens.h"

#include <array>
#include <stdexcept>

#include "campaign/levels/OnePlayerCampaign.h"
#include "integrations/NotificationPanel.h"
#include "scene/versus/LocalMultiplayerScreen.h"
#include "scene/versus/MatchMakingScriptNew.h"
#include "shell/lobby/MultiPLayerScreen.h"
#include "shell/lobby/PromotionScreen.h"
#include "shell/lobby/SettingScreenParent.h"
#include "shell/lobby/mainMenuScriptNew.h"
#include "shell/navigation/ScreenSwitcherScript.h"
#include "shell/profile/ProfileScreenUI.h"
#include "social/friends/InviteFriendNewUI.h"
#include "social/nearby/NearbyScreen.h"
#include "store/BetScript.h"
#include "store/shop/StoreGovernor.h"
#include "tourney/entry/InformationScreen.h"
#include "tourney/entry/NumberVarification.h"
#include "tourney/events/EventScreen.h"
#include "tourney/ranks/LeaderBoards.h"
#include "tourney/wallet/Histories.h"
#include "tourney/wallet/Referrals.h"

namespace carrom {
namespace {

using enum screenItendifier;
using Navigator = ScreenSwitcherScript;

// --- Where one gets back to

template <screenItendifier screen>
screenItendifier always(const Navigator&) {
  return screen;
}
// Gives the screen that is being left, which holds only because switchScreen asks before enter
// replaces currentScreen.
screenItendifier left(const Navigator& navigator) { return navigator.currentScreen; }
// For the profile this is the hub side of the work done in switchScreen, which sets previousScreen
// before it asks.
screenItendifier unchanged(const Navigator& navigator) { return navigator.previousScreen; }

// Reads previousScreen, so it means the screen below the bet only while BET_SCREEN is the current
// one.
screenItendifier belowBet(const Navigator& navigator) {
  return navigator.previousScreen == INVITE_SCREEN ? INVITE_SCREEN : MULTI_PLAYER;
}
// The lobby from which an opponent is looked for; the screen may be entered again when one is found.
screenItendifier beforeMatch(const Navigator& navigator) {
  // From MULTI_PLAYER the way back is MULTI_PLAYER. When an opponent is found and the screen is
  // entered again, the first case keeps that value; taking the current screen would make
  // matchmaking lead back to itself. From the bet the answer is the lobby or the invitations below
  // it, so that a search given up doesn't return to the bet.
  switch (const auto from = navigator.currentScreen) {
    case MATCH_MAKING_SCREEN:
    case SEARCH_OPPONENT_MODE_SCREEN:
      return navigator.previousScreen;
    case REMATCH_SCREEN:
    case GAMEPLAY_SCREEN:
      return GAMEMODE_SCREEN;
    case BET_SCREEN:
      return belowBet(navigator);
    default:
      return from;
  }
}
screenItendifier beforeResult(const Navigator& navigator) {
  const auto from = navigator.currentScreen;
  return from == GAMEPLAY_SCREEN || from == MATCH_MAKING_SCREEN ? GAMEMODE_SCREEN : from;
}
// A link from the wallet straight to the chips page skips STORE_SCREEN_V2. Back from that page
// enters the store from within, so the current screen is no use as the way out, and the remembered
// WALLET_SCREEN is taken instead.
screenItendifier beforeStore(const Navigator& navigator) {
  const auto from = navigator.currentScreen;
  return isStoreScreen(from) ? StoreGovernor::PreviousScreenBeforeStore : from;
}
screenItendifier beforeBet(const Navigator& navigator) {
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

// --- The back key

template <screenItendifier screen>
void to(Navigator& navigator) {
  navigator.leaveTo(screen);
}
void toPrevious(Navigator& navigator) { navigator.leaveTo(navigator.previousScreen); }
void nothing(Navigator&) {}
template <void (Navigator::*operation)()>
void call(Navigator& navigator) {
  (navigator.*operation)();
}
void backFromBet(Navigator& navigator) { navigator.leaveTo(belowBet(navigator)); }
// Without games to promote only the lobby below them is seen, and it is the lobby that one leaves.
void backFromPromotions(Navigator& navigator) {
  // Games count as offered if the active panel carries a PromotionScreen; without a governer or an
  // active panel the main screen is the goal.
  const auto panels = OutGameUIGoverner::m_OutGameUIGoverner;
  const bool offered =
      panels && panels->CurrentActiveObject && panels->CurrentActiveObject->get<PromotionScreen>();
  navigator.leaveTo(offered ? MULTI_PLAYER : MAIN_SCREEN);
}
// beforeEventBoard may also have recorded CASH_TOURNEY_CAMPAIGN_GAME_PLAY, which isn't accepted
// here: the back key then leads to the main screen and doesn't enter a game again.
void backFromEventBoard(Navigator& navigator) {
  const auto before = navigator.previousScreen;
  navigator.leaveTo(before == CASH_TOURNEY_CAMPAIGN || before == INFORMATION_SCREEN ? before : MAIN_SCREEN);
}

// --- The screens

using enum ScreenRow::Side;
using enum ScreenRow::Net;
using enum ScreenRow::Board;
using enum PanelRow::Show;
// Shared by GAMEPLAY_SCREEN, SEARCH_OPPONENT_MODE_SCREEN and PRACTICE_MODE; the method tells them
// apart by currentScreen.
constexpr auto& leaveGame = call<&Navigator::onBackPressedGamePlayScreen>;

// Panels that have a constant of their own can be used by several rows: this one serves the search
// and the rematch, the next one the store and its three pages. Sharing keeps name, manner of
// showing and builder the same in those rows.
constexpr PanelRow kMatchPanel{"MatchMaking", kOverLobby, buildMatchMaking};
constexpr PanelRow kStorePanel{"Store", kReset, buildStore};
// The rows below must stand in the order of the enum, because rowOf takes the value of a screen as
// the index. Too many rows fail to compile, but two that are swapped don't. Rows with an empty
// panel or none have no name to be found by. The two alias rows are placeholders that keep the
// positions right, since switchScreen replaces those screens before it looks up a row.
constexpr PanelRow kLobbyPanel{"MultiPlayer", kReplace, buildMultiplayerLobby};

// clang-format off
constexpr std::array<ScreenRow, kScreens> rows = {{
    {MAIN_SCREEN, kOut, kOffline, kDestroy, always<MAIN_SCREEN>, call<&Navigator::quitGame>,
     {"MainMenu", kReset, buildMainMenu}},
    {GAMEMODE_SCREEN, kNone, kAsBefore, kKeep, unchanged, nothing},  // enters MULTI_PLAYER, connected or not
    {INVITE_SCREEN, kOut, kOnline, kDestroy, always<MAIN_SCREEN>, to<MAIN_SCREEN>,
     {"Friends", kReplace, buildFriendsScreen}},
    {PROFILE_SCREEN, kOut, kOffline, kDestroy, unchanged, toPrevious, {"Profile", kOverlay, buildProfileScreen}},
    {MATCH_MAKING_SCREEN, kMatchmaking, kUnlessLocal, kDestroy, beforeMatch,
     call<&Navigator::backPressedMatchMakingScreen>, kMatchPanel},
    {SETTING_SCREEN, kOut, kOffline, kDestroy, left, toPrevious, {"Settings", kOverlay, buildSettings}},
    {ONBOARDING_SCREEN, kIn, kOffline, kDestroy, left, call<&Navigator::skipTutorial>},
    {GAMEPLAY_SCREEN, kIn, kUnlessLocal, kPlay, always<GAMEMODE_SCREEN>, leaveGame,
     {}, GameManager::MULTIPLAYER},
    {SEARCH_OPPONENT_MODE_SCREEN, kIn, kOnline, kPlay, always<GAMEMODE_SCREEN>, leaveGame,
     {}, GameManager::ONE_ON_ONE},
    {REMATCH_SCREEN, kOut, kUnlessLocal, kDestroy, beforeResult, call<&Navigator::backPressedRematchScreen>,
     kMatchPanel},
    {PRACTICE_MODE, kIn, kOffline, kPlay, always<MAIN_SCREEN>, leaveGame, {}, GameManager::PRACTICE_MODE},
    {STORE_SCREEN_V2, kOut, kOnline, kDestroy, beforeStore, toPrevious, kStorePanel},
    {STORE_SCREEN_V2_BUY_CHIPS, kOut, kOnline, kDestroy, left, to<STORE_SCREEN_V2>, kStorePanel},
    {STORE_SCREEN_V2_BUY_DIAMONDS, kOut, kOnline, kDestroy, left, to<STORE_SCREEN_V2>, kStorePanel},
    {STORE_SCREEN_V2_BUY_STRIKER, kOut, kOnline, kDestroy, left, to<STORE_SCREEN_V2>, kStorePanel},
    {NEARBY_SCREEN, kOut, kOnline, kDestroy, always<MULTI_PLAYER>, to<MULTI_PLAYER>,
     {"Players Nearby", kReplace, buildNearbyScreen}},
    {ONE_PLAYER_CAMPAIGN, kOut, kOffline, kDestroy, always<MAIN_SCREEN>, to<MAIN_SCREEN>,
     {"Campaign", kReplace, buildCampaignScreen}},
    {MULTI_PLAYER, kOut, kOnline, kDestroy, always<MAIN_SCREEN>, to<MAIN_SCREEN>, kLobbyPanel},
    {ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN, kIn, kOffline, kPlay, always<ONE_PLAYER_CAMPAIGN>,
     call<&Navigator::onBackPressedOnePlayerCampaignScreen>, {}, GameManager::ONE_PLAYER_CAMPAIGN},
    {BET_SCREEN, kOut, kAsBefore, kDestroy, beforeBet, backFromBet, {"Bet", kOverLobby, buildBetScreen}},
    {BET_INVITE_SCREEN, kNone, kAsBefore, kKeep, unchanged, nothing},  // enters BET_SCREEN
    {NOTIFICATION_SCREEN, kOut, kAsBefore, kDestroy, left, toPrevious,
     {"Messages", kOverlay, buildNotificationPanel}},
    {PROMOTION_SCREEN, kOut, kAsBefore, kKeep, unchanged, backFromPromotions,
     {"Promotions", kOverLobby, buildPromotions}},
    {LOCAL_MULTIPLAYER, kOut, kOffline, kDestroy, left, to<LOCAL_MULTIPLAYER_SELECTION>,
     {"LocalMultiplayer", kReset, buildLocalMultiplayer}},
    {LOCAL_MULTIPLAYER_SELECTION, kOut, kOffline, kDestroy, left, to<MAIN_SCREEN>,
     {"LocalMultiplayerSelection", kReset, buildLocalSelection}},
    {CASH_TOURNEY_CAMPAIGN, kOut, kOffline, kDestroy, always<MAIN_SCREEN>, to<MAIN_SCREEN>,
     {"Tourneys", kReplace, buildEventScreen}},
    {CASH_TOURNEY_CAMPAIGN_GAME_PLAY, kIn, kOffline, kPlay, always<CASH_TOURNEY_CAMPAIGN>,
     call<&Navigator::onBackPressedCashTourneyScreen>, {}, GameManager::CASH_TOURNEY_CAMPAIGN},
    {EVENT_LEADER_BOARD, kOut, kAsBefore, kKeep, beforeEventBoard, backFromEventBoard,
     {"Event Leaderboard", kReplace, buildEventLeaderBoardScreen}},
    {NUMBER_SCREEN, kOut, kAsBefore, kKeep, always<CASH_TOURNEY_CAMPAIGN>, to<CASH_TOURNEY_CAMPAIGN>,
     {"Mobile Number", kReplace, buildNumberScreen}},
    {WALLET_SCREEN, kOut, kAsBefore, kKeep, left, toPrevious,
     {"Wallet", kReplace, buildWalletScreen}},
    {INFORMATION_SCREEN, kOut, kAsBefore, kKeep, always<CASH_TOURNEY_CAMPAIGN>, to<CASH_TOURNEY_CAMPAIGN>,
     {"Tourney", kReplace, buildInformationScreen}},
    {TOURNEY_PROFILE, kOut, kAsBefore, kKeep, always<CASH_TOURNEY_CAMPAIGN>, to<CASH_TOURNEY_CAMPAIGN>,
     {"Tourney Profile", kReplace, buildTourneyProfile}},
    {REWARD_SCREEN, kOut, kAsBefore, kKeep, always<WALLET_SCREEN>, to<TOURNEY_PROFILE>,
     {"Rewards", kReplace, buildRewardScreen}},
    {TOKEN_TRANSACTION_SCREEN, kOut, kAsBefore, kKeep, left, toPrevious,
     {"Tokens", kReplace, buildTokenHistoryScreen}},
}};
// clang-format on

}  // namespace

// A value beyond the table throws std::out_of_range; switchScreen rejects such values before it
// gets here.
const ScreenRow& rowOf(screenItendifier screen) { return rows.at(static_cast<std::size_t>(screen)); }

const PanelRow& panelNamed(const std::string& name) {
  // Rows without a panel have a null name, which is tested before the comparison. The first match
  // wins, which makes no difference for "Store" and "MatchMaking", as their rows hold equal
  // panels. An unknown name throws rather than returning an empty row.
  for (const ScreenRow& row : rows)
    if (row.panel.name && row.panel.name == name) return row.panel;
  throw std::out_of_range("there is no panel " + name);
}

bool isStoreScreen(screenItendifier screen) {
  // Relies on the store and its pages being neighbours in the enum, with STORE_SCREEN_V2 first and
  // STORE_SCREEN_V2_BUY_STRIKER last. A new page has to go between them, or the navigator takes it
  // for a screen outside the store.
  return screen >= STORE_SCREEN_V2 && screen <= STORE_SCREEN_V2_BUY_STRIKER;
}

}  // namespace carrom
