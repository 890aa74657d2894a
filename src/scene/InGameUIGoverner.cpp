/*
 * Builds what stands around a board when enabled, sets the onboarding and the music by the current
 * screen, and takes the built tree down again when disabled. Look-ups of pockets and reference
 * points go to the board through its own reference object. While there is no board they give an
 * empty reference, which callers have to test.
 */
#include "scene/InGameUIGoverner.h"

#include "scene/CanvasScript.h"
#include "scene/CarromBoardRefs.h"
#include "scene/hud/GamePLayUIGovernerLayout.h"
#include "shell/MainApplication.h"

namespace carrom {

using enum screenItendifier;

Ref<GameManager> InGameUIGoverner::ReturnGameManagerReference() const {
  return MainApplication::screenSwitcher->gameManagerScript;
}

Ref<Object> InGameUIGoverner::ReturnLeftRefPointCarromBoard() const {
  const auto board = CarromBoardRefs::m_CarromBoardRefs;
  return board ? board->LeftRefPointCarromBoard : Ref<Object>();
}

Ref<Object> InGameUIGoverner::onPocket(int pocket, const std::string& name) {
  const auto board = CarromBoardRefs::m_CarromBoardRefs;
  constexpr const char* kPots[] = {Pot1, pot2, pot3, pot4};
  // Pockets count from 1, so 1 gives `kPots[0]`; 0 and 5 give an empty reference.
  if (!board || pocket < 1 || pocket > std::ssize(kPots)) return {};
  const auto pot = board->PotsParentRefCarromBoard->child(kPots[pocket - 1]);
  return pot ? pot->child(name) : Ref<Object>();
}

void InGameUIGoverner::onEnable() {
  _gamePlayUIObj = buildGamePlayUI(object());
  const auto screen = MainApplication::screenSwitcher->currentScreen;
  MainApplication::screenSwitcher->SetOnBoardingScript(screen == ONBOARDING_SCREEN);
  CanvasScript& canvas = *CanvasScript::m_CanvasScript;
  if (screen == ONE_PLAYER_CAMPAIGN_GAMEPLAY_SCREEN || screen == CASH_TOURNEY_CAMPAIGN_GAME_PLAY)
    canvas.StartInGameMusic();
  else
    canvas.StopMusic_();
}

void InGameUIGoverner::onDisable() {
  // The marks belong to the board, so destroying the tree below would leave them lit.
  for (int pocket = 1; pocket <= 4; ++pocket)
    if (const auto mark = PotHighlighter(pocket)) mark->setActive(false);
  if (const auto navigator = MainApplication::screenSwitcher) navigator->SetOnBoarding(false);
  if (_gamePlayUIObj) _gamePlayUIObj->destroy();
}

}  // namespace carrom
