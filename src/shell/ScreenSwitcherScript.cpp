#include "shell/ScreenSwitcherScript.h"

#include "board/handScript.h"
#include "scene/GameManager.h"
#include "scene/GamePLayUIGoverner.h"
#include "shell/MainApplication.h"

namespace carrom {

void ScreenSwitcherScript::SetPowerStrikerAndOppHUD(bool setPowerStriker) {
  const auto& hud = GamePLayUIGoverner::m_GamePLayUIGoverner;
  if (!hud) return;
  switch (currentScreen) {
    case screenItendifier::GAMEPLAY_SCREEN:
      hud->SetPowerStriker(setPowerStriker && !gameManagerScript->handScriptRef->GetIsHighlighterOn(), false);
      break;
    case screenItendifier::SEARCH_OPPONENT_MODE_SCREEN:
    case screenItendifier::PRACTICE_MODE:
    case screenItendifier::ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN:
    case screenItendifier::CASH_TOURNEY_CAMPAIGN_GAME_PLAY:
      hud->SetPowerStriker(setPowerStriker, false);
      break;
    default:
      break;
  }
}

void ScreenSwitcherScript::onOpponentFound(bool oppFound) {
  isOppFound_ = oppFound;
  switchScreen(screenItendifier::MATCH_MAKING_SCREEN);
}

void ScreenSwitcherScript::OnMatchMakingFinished() {
  isOppFound_ = false;
  launchGame(false);
}

void ScreenSwitcherScript::launchGame(bool isRejoin) {
  if (gameManagerScript) gameManagerScript->isRejoin = isRejoin;
  if (currentScreen != screenItendifier::GAMEPLAY_SCREEN) {
    if (MainApplication::mApp) MainApplication::mApp->isGamePlaying = true;
    if (gameManagerScript) gameManagerScript->gameTypeEnum = GameManager::MULTIPLAYER;
    if (gameDirector) gameDirector->setActive(true);
    switchScreen(screenItendifier::GAMEPLAY_SCREEN);
    if (gameManagerScript) gameManagerScript->SetCarromBoard();
  } else if (isRejoin && gameManagerScript) {
    gameManagerScript->setReSyncGame();
  }
}

}  // namespace carrom
