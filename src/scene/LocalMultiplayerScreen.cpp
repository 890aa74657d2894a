/*
 * Fills the form in which two players on one device give their names, and starts their match. The
 * names live in static fields that every edit writes to, so they outlast the screen and
 * `PlayAgain` can use them without it. The rules come from `MultiplayerState`, which is read on
 * each enable, so the form follows a change of game.
 */
#include "scene/LocalMultiplayerScreen.h"

#include "app/MainApp.h"
#include "platform/Platform.h"
#include "shell/DialogManagerUI.h"
#include "shell/MainApplication.h"
#include "shell/OutGameParent.h"

namespace carrom {

void LocalMultiplayerScreen::onEnable() {
  const auto chosen = OutGameParent::m_OutGameParent->MultiplayerState;
  const RuleSet& rule = *findRuleSet(&RuleSet::screenState, chosen);
  rules->text = rule.label;
  points->setActive(!rule.byColour);
  colours->setActive(rule.byColour);
}

void LocalMultiplayerScreen::onStart() {
  const auto user = MainApplication::mApp ? MainApplication::mApp->m_currentUser : nullptr;
  // Only a blank name is filled from the user, so one typed earlier stays.
  if (player_1_Name.empty() && user) player_1_Name = user->FriendName;
  player1Input->setValue(player_1_Name);
  player2Input->setValue(player_2_Name);
  subscriptions += player1Input->changed.listen([this] { player_1_Name = player1Input->value(); });
  subscriptions += player2Input->changed.listen([this] { player_2_Name = player2Input->value(); });
}

void LocalMultiplayerScreen::OnStartGameClicked() {
  // With both names missing, the dialog asks for player 1 first.
  if (player_1_Name.empty() || player_2_Name.empty()) {
    const std::string who = player_1_Name.empty() ? "Player 1" : "Player 2";
    MainApplication::screenSwitcher->getDialogManagerScript->showDefaultDialog(
        "Error", "Please enter " + who + " name to play the game.");
    return;
  }
  Platform::get().analytics->event("Start_Local_Multiplayer_Game");
  PlayAgain();
}

void LocalMultiplayerScreen::PlayAgain() {
  MainApp::m_mainApp->StartLocalGame(player_1_Name, player_2_Name,
                                     OutGameParent::m_OutGameParent->MultiplayerState);
}

}  // namespace carrom
