#include "shell/ScreenSwitcherScript.h"

#include "board/handScript.h"
#include "scene/GameManager.h"
#include "scene/GamePLayUIGoverner.h"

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

}  // namespace carrom
