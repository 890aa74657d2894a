/*
 * Maps the screens that the lobby can show to named panels, each with the way it is laid over the
 * others and the function that fills it. The lobby first finds a row by screen with panelOf, then
 * asks for the panel by the row's name, and on the first request that name comes back here through
 * panelNamed. Nothing here keeps state: the table is constant and the builders work on the panel
 * they are given.
 */
#include "shell/OutGamePanels.h"

#include <algorithm>
#include <stdexcept>

#include "engine/Theme.h"
#include "scene/LocalMultiplayerScreen.h"
#include "scene/MatchMakingScriptNew.h"
#include "shell/MultiPLayerScreen.h"
#include "shell/SettingScreenParent.h"
#include "shell/Tap.h"
#include "shell/mainMenuScriptNew.h"

namespace carrom {
namespace {

using enum screenItendifier;
using P = PanelRow;

// The names are keys as well as titles. The lobby asks for "MultiPlayer", "Friends", "MatchMaking"
// and others by literal, so a row renamed alone makes panelNamed throw there.
const PanelRow rows[] = {
    {MAIN_SCREEN, "MainMenu", P::kReplace, buildMainMenu},
    {INVITE_SCREEN, "Friends", P::kReplace, buildPlainPanel},
    {PROFILE_SCREEN, "Profile", P::kOverlay, buildPlainPanel},
    {MATCH_MAKING_SCREEN, "MatchMaking", P::kOverLobby, buildMatchMaking},
    {REMATCH_SCREEN, "MatchMaking", P::kOverLobby, buildMatchMaking},
    {SETTING_SCREEN, "Settings", P::kOverlay, buildSettings},
    {STORE_SCREEN_V2, "Store", P::kReplace, buildPlainPanel},
    {STORE_SCREEN_V2_BUY_CHIPS, "Buy Chips", P::kReplace, buildPlainPanel},
    {STORE_SCREEN_V2_BUY_DIAMONDS, "Buy Diamonds", P::kReplace, buildPlainPanel},
    {STORE_SCREEN_V2_BUY_STRIKER, "Strikers", P::kReplace, buildPlainPanel},
    {NEARBY_SCREEN, "Players Nearby", P::kReplace, buildPlainPanel},
    {ONE_PLAYER_CAMPAIGN, "Campaign", P::kReplace, buildPlainPanel},
    {MULTI_PLAYER, "MultiPlayer", P::kReplace, buildMultiplayerLobby},
    {BET_SCREEN, "Bet", P::kOverLobby, buildPlainPanel},
    {NOTIFICATION_SCREEN, "Messages", P::kOverlay, buildPlainPanel},
    {PROMOTION_SCREEN, "Promotions", P::kOverLobby, buildPlainPanel},
    {LOCAL_MULTIPLAYER, "LocalMultiplayer", P::kReplace, buildLocalMultiplayer},
    {LOCAL_MULTIPLAYER_SELECTION, "LocalMultiplayerSelection", P::kReplace, buildLocalSelection},
    {CASH_TOURNEY_CAMPAIGN, "Tourneys", P::kReplace, buildPlainPanel},
    {EVENT_LEADER_BOARD, "Event Leaderboard", P::kReplace, buildPlainPanel},
    {NUMBER_SCREEN, "Mobile Number", P::kReplace, buildPlainPanel},
    {WALLET_SCREEN, "Wallet", P::kReplace, buildPlainPanel},
    {INFORMATION_SCREEN, "Tourney", P::kReplace, buildPlainPanel},
    {TOURNEY_PROFILE, "Tourney Profile", P::kReplace, buildPlainPanel},
    {REWARD_SCREEN, "Rewards", P::kReplace, buildPlainPanel},
    {TOKEN_TRANSACTION_SCREEN, "Tokens", P::kReplace, buildPlainPanel},
};

}  // namespace

// A screen without a row is an ordinary case, such as GAMEPLAY_SCREEN, and gives null; an unknown
// name below is an error and throws.
const PanelRow* panelOf(screenItendifier screen) {
  const auto* row =
      std::find_if(std::begin(rows), std::end(rows), [&](const auto& r) { return r.screen == screen; });
  return row == std::end(rows) ? nullptr : row;
}
// Takes the first row with the name. For "MatchMaking" that is the row of MATCH_MAKING_SCREEN; the
// one of REMATCH_SCREEN must keep the same builder, because the shared panel is built only once.
const PanelRow& panelNamed(const std::string& name) {
  const auto* row =
      std::find_if(std::begin(rows), std::end(rows), [&](const auto& r) { return r.name == name; });
  if (row == std::end(rows)) throw std::out_of_range("there is no panel " + name);
  return *row;
}

void buildPlainPanel(Object& panel) {
  night(panel);
  backButton(panel);
  label(panel, "Title", acrossTop(kTouch, 16, 80), panel.name, kHeadingType);
}

}  // namespace carrom
