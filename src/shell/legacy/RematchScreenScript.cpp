/*
 * Copies the player's own data and that of the seated opponent into the panel's texts and
 * pictures, each side by a call of its own.
 */
#include "shell/legacy/RematchScreenScript.h"

#include "app/MainApp.h"
#include "match/CarromGame.h"
#include "scene/Faces.h"
#include "shell/MainApplication.h"
#include "shell/lobby/LobbyParts.h"
#include "shell/navigation/OutGameParent.h"

namespace carrom {

void RematchScreenScript::SetMyData() {
  showChips(*MyChips, shownUser()->Money);
  MyName->text = shownUser()->FriendName;
  MyChipsBet->text = std::to_string(OutGameParent::m_OutGameParent->BetAmount);
  MyLevel->text = " Lv. " + std::to_string(shownUser()->Level());
  SetMyImage();
}

void RematchScreenScript::SetOppData() {
  // With no opponent seated, the panel and the shared opponentPlayer keep what they had.
  const auto player = seatedPlayer(false);
  if (!player) return;
  MainApp::m_mainApp->opponentPlayer = player;
  OppName->text = player->contact->FriendName;
  // The opponent's level is already text, while the player's own is a number to convert.
  OppLevel->text = " Lv. " + player->playerLevel;
  MainApp::m_mainApp->SetOppImage();
}

void RematchScreenScript::SetMyImage() { MyPic->texture = myFace(); }
void RematchScreenScript::SetOppPic() { OppPic->texture = opponentFace(); }
void RematchScreenScript::OnBackClicked() { MainApplication::screenSwitcher->SwitchMainScreen(); }

}  // namespace carrom
