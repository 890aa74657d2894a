/*
 * Keeps one panel for each name in the table of screens and shows the one that belongs to the
 * canvas's screen. SwitchToScreen() sees to the loading sign and the music and then calls show(),
 * which works out what stays visible below the new panel. The row's way of showing decides that:
 * over everything, over the lobby, or alone.
 */
#include "shell/navigation/OutGameUIGoverner.h"

#include "integrations/NotificationPanel.h"
#include "scene/CanvasScript.h"
#include "shell/MainApplication.h"
#include "shell/lobby/MultiPLayerScreen.h"
#include "shell/lobby/PromotionScreen.h"
#include "store/shop/StoreGovernor.h"

namespace carrom {

using enum screenItendifier;

void OutGameUIGoverner::addTemplate() {
  Engine::get().templates["OutGameUI"] = [](Object& object) {
    object.addRect().stretch();
    object.add<OutGameUIGoverner>();
  };
}

Object& OutGameUIGoverner::panel(const std::string& name) {
  // The reference stays valid even if row.build() asks for another panel, since inserting into a
  // map doesn't move its entries.
  auto& known = panels_[name];
  if (!known) {
    const PanelRow& row = panelNamed(name);
    known = Object::build(name, object(), [&](Object& panel) {
      panel.addRect().stretch();
      row.build(panel);
      // Built hidden, so that merely asking for a panel doesn't show it.
      panel.setActive(false);
    });
  }
  return *known;
}

// CurrentActiveObject isn't cleared, so the next show() still knows which panel was last.
void OutGameUIGoverner::HideAllScreens() {
  for (Object* child : object().children()) child->setActive(false);
}

void OutGameUIGoverner::onDisable() {
  NotificationPanel::ClearTextureList();
  HideAllScreens();
}

void OutGameUIGoverner::Init() {
  if (const auto director = MainApplication::screenSwitcher->gameDirector) director->setActive(false);
  SwitchToScreen();
}

// A lobby that only lies below another panel is there at once, unless the player arrives at it.
Object& OutGameUIGoverner::panelBelow(screenItendifier screen) {
  if (screen == BET_SCREEN && MainApplication::screenSwitcher->previousScreen == INVITE_SCREEN)
    return panel("Friends");
  Object& lobby = *ReturnMultiPlayerGameObj();
  lobby.get<MultiPLayerScreen>()->SetAnimateScreen_(screen == PROMOTION_SCREEN, false);
  return lobby;
}

void OutGameUIGoverner::SwitchToScreen() {
  CanvasScript& canvas = *CanvasScript::m_CanvasScript;
  const auto screen = canvas.SwitchTo;
  hideLoading();  // a panel that isn't ready at once shows it again
  if (screen == MATCH_MAKING_SCREEN || screen == REMATCH_SCREEN)
    canvas.StopMusic();
  else
    canvas.StartOutGameMusic();  // or lets it play on
  show(screen);
}

void OutGameUIGoverner::show(screenItendifier screen) {
  if (screen == PROMOTION_SCREEN && !hasPromotions()) screen = MULTI_PLAYER;
  const PanelRow& row = rowOf(screen).panel;
  // A screen without a panel leaves everything as it stands.
  if (!row.name) return;
  Object& next = panel(row.name);
  const Ref<Object> before = std::exchange(CurrentActiveObject, next);
  previous_ = row.show == PanelRow::kOverLobby ? Ref<Object>(panelBelow(screen)) : before;
  // Told before the panel is activated below, so that the setting is there when it comes in.
  if (const auto lobby = next.get<MultiPLayerScreen>())
    lobby->SetAnimateScreen_(true, screen == LOCAL_MULTIPLAYER_SELECTION);

  // An overlay that is already active doesn't count as covering: the panel shown until now closes,
  // and if that is the overlay itself, it is switched off and on again.
  const bool covers = row.show == PanelRow::kOverlay && !next.active();
  // The lobby doesn't come in again below what is put over it; the friends' list does.
  const bool staysBelow =
      row.show == PanelRow::kOverLobby && before && previous_ == before && before->get<MultiPLayerScreen>();
  if (before && !covers && !staysBelow) before->setActive(false);
  for (Object* other : object().children()) {
    const bool below =
        row.show == PanelRow::kOverlay || (row.show == PanelRow::kOverLobby && previous_ == other);
    // With kReset the panel itself goes off as well, so that it is enabled afresh below.
    if (!below && (other != &next || row.show == PanelRow::kReset)) other->setActive(false);
  }
  if (row.show == PanelRow::kOverLobby) previous_->setActive(true);
  // Last among its siblings, it lies on top of whatever stays visible.
  next.moveToLast();
  next.setActive(true);
  if (const auto store = next.get<StoreGovernor>()) store->show(screen);
}

void OutGameUIGoverner::SwitchToOnePLayerCampaignScreen() {
  // CurrentActiveObject keeps pointing to the hidden panel. It is empty if no panel has been shown
  // yet.
  previous_ = CurrentActiveObject;
  if (previous_) previous_->setActive(false);
}

}  // namespace carrom
