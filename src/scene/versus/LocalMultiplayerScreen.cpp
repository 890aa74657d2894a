/*
 * Collects the names of two players on one device and starts their match. The names and the mode
 * are static, so PlayAgain can start the next match when this screen is gone. onEnable must have
 * taken the mode from OutGameParent first.
 */
#include "scene/versus/LocalMultiplayerScreen.h"

#include "app/MainApp.h"
#include "platform/Platform.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogManagerUI.h"
#include "shell/lobby/LobbyParts.h"
#include "shell/navigation/OutGameParent.h"

namespace carrom {

void LocalMultiplayerScreen::onEnable() {
  selectedGameMode = OutGameParent::m_OutGameParent->MultiplayerState;
  // The result is used unchecked, so the mode must be one that has a rule set.
  const RuleSet& rule = *findRuleSet(&RuleSet::screenState, selectedGameMode);
  rules->text = titleOf(rule);
  goal->text = goalOf(rule);
  isFreeStyle = !rule.byColour;
  SetAsFreeStyle();
}

void LocalMultiplayerScreen::onStart() {
  // A name typed earlier wins over that of the account.
  if (player_1_Name.empty() && shownUser()) player_1_Name = shownUser()->FriendName;
  player1Input->setValue(player_1_Name);
  player2Input->setValue(player_2_Name);
}

void LocalMultiplayerScreen::OnStartGameClicked() {
  if (player_1_Name.empty() || player_2_Name.empty()) {
    // With both names missing, the first player is asked for first.
    const std::string who = player_1_Name.empty() ? "Player 1" : "Player 2";
    MainApplication::screenSwitcher->getDialogManagerScript->showDefaultDialog(
        "Error", "Please enter " + who + " name to play the game.");
    return;
  }
  Platform::get().analytics->event("Start_Local_Multiplayer_Game");
  PlayAgain();
}

void LocalMultiplayerScreen::OnHomePressed() {
  MainApplication::screenSwitcher->SwitchToLocalMultiplayerSelection();
}

void LocalMultiplayerScreen::PlayAgain() {
  OutGameParent::m_OutGameParent->MultiplayerState = selectedGameMode;  // a login may have set its default
  MainApp::m_mainApp->StartLocalGame(player_1_Name, player_2_Name, selectedGameMode);
}

}  // namespace carrom
