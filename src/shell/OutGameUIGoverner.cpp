/*
 * Brings up the panel for the screen that the canvas holds in SwitchTo. Init turns the scene
 * director off and calls SwitchToScreen, which looks up the row, gets the panel from the cache in
 * panels_, hides what must go and puts the new panel last among the children.
 */
#include "shell/OutGameUIGoverner.h"

#include "scene/CanvasScript.h"
#include "shell/MainApplication.h"
#include "shell/MultiPLayerScreen.h"
#include "shell/OutGamePanels.h"

namespace carrom {

using enum screenItendifier;

Object& OutGameUIGoverner::panel(const std::string& name) {
  auto& known = panels_[name];
  // The entry exists before the lookup, so an unknown name leaves an empty one behind when
  // panelNamed throws; the next call finds it empty and tries again.
  if (!known) {
    const PanelRow& row = panelNamed(name);
    known = Object::build(name, object(), [&](Object& panel) {
      panel.addRect().stretch();
      row.build(panel);
      panel.setActive(false);
    });
  }
  return *known;
}

void OutGameUIGoverner::onEnable() {
  HideAllScreens();
  const auto screen = MainApplication::screenSwitcher->currentScreen;
  const auto canvas = CanvasScript::m_CanvasScript;
  screen == MATCH_MAKING_SCREEN || screen == REMATCH_SCREEN ? canvas->StopMusic()
                                                            : canvas->StartOutGameMusic();
}

void OutGameUIGoverner::HideAllScreens() {
  for (Object* child : object().children()) child->setActive(false);
}

void OutGameUIGoverner::Init() {
  if (const auto director = MainApplication::screenSwitcher->gameDirector) director->setActive(false);
  SwitchToScreen();
}

void OutGameUIGoverner::SwitchToScreen() {
  const auto screen = CanvasScript::m_CanvasScript->SwitchTo;
  const PanelRow* row = panelOf(screen);
  // A screen without a panel leaves the lobby, and the loading state, as they are.
  if (!row) return;
  Object& next = panel(row->name);
  // The lobby's parts come one after another, but not when it only lies below.
  const bool local = screen == LOCAL_MULTIPLAYER_SELECTION;
  if (const auto lobby = next.get<MultiPLayerScreen>()) lobby->SetAnimateScreen_(true, local);
  if (row->show != PanelRow::kOverlay) HideAllScreens();
  previous_ = current_;
  if (row->show == PanelRow::kOverLobby) {
    const bool fromFriends = MainApplication::screenSwitcher->previousScreen == INVITE_SCREEN;
    // HideAllScreens has just turned the lower panel off too, so it is chosen and shown again
    // here. BET_SCREEN entered from INVITE_SCREEN lies over "Friends", otherwise over the lobby.
    previous_ = panel(screen == BET_SCREEN && fromFriends ? "Friends" : "MultiPlayer");
    if (const auto lobby = previous_->get<MultiPLayerScreen>())
      lobby->SetAnimateScreen_(screen == PROMOTION_SCREEN, false);
    previous_->setActive(true);
  }
  current_ = next;
  next.moveToLast();
  next.setActive(true);
  if (screen != ONE_PLAYER_CAMPAIGN) hideLoading();
}

}  // namespace carrom
