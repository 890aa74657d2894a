/*
 * Runs the campaign's screen around the pages of levels, which do their own layout. Opening shows
 * the loading screen, waits a few frames and switches the pages on; their refresh then picks the
 * current level's page and hides the loading screen. Closing switches them off, so that the next
 * opening enables and refreshes them anew. A filter button sets `CurrentPanel` and calls the same
 * refresh directly. The other buttons only pass control to the navigator or the profile screen.
 */
#include "campaign/levels/OnePlayerCampaign.h"

#include "app/ShellAccess.h"
#include "platform/Platform.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "shell/profile/ProfileScreenUI.h"

namespace carrom {

using enum LevelSelectionScroller::PanelName;

void OnePlayerCampaign::findPages() {
  // Must come first, because `pages()` on the next line goes through this reference.
  StaticRefOfLevelSelectionScroller = LevelSelectionScroller::m_LevelSelectionScroller;
  LevelSelectionMenu = pages().parent();
}

void OnePlayerCampaign::onEnable() {
  updates_ = MainApplication::mApp->OnSinglePlayerCampaignUpdated.listen(
      [this] { HandleSinglePlayerCampaignUpdated(); });
  navigator().gameDirector->setActive(false);
  start(OnEnableStartLevelSelectionScroller());
}

void OnePlayerCampaign::onDisable() {
  updates_.end();
  // Without this the pages would stay enabled, and switching them on at the next opening would not
  // run their `onEnable`.
  pages().setActive(false);
}

Sequence OnePlayerCampaign::OnEnableStartLevelSelectionScroller() {
  EnableLoadingScreen(true);
  for (int i = 0; i < 4; ++i) co_await frameEnd();
  // Set before the pages are enabled, because their refresh reads it and then puts it back to
  // `NORMAL`.
  StaticRefOfLevelSelectionScroller->CurrentPanel = CURRENT_LEVEL;
  pages().setActive(true);
}

void OnePlayerCampaign::EnableLoadingScreen(bool) {
  // The opening sequence and the filters both come through here; on another screen nothing is
  // shown.
  if (navigator().currentScreen == screenItendifier::ONE_PLAYER_CAMPAIGN) showLoading();
}

void OnePlayerCampaign::BackPressed() { navigator().SwitchToScreenPassed(navigator().previousScreen); }
void OnePlayerCampaign::OnHomeButtonClicked() { navigator().SwitchMainScreen(); }
void OnePlayerCampaign::OnStoreButtonClicked() { navigator().SwitchToStoreV2(); }
void OnePlayerCampaign::OnSettingButtonClicked() { navigator().SwitchSettingScreen(); }

void OnePlayerCampaign::OnLeaderBoardButtonClicked() {
  if (passes(kService)) ProfileScreenUI::open(ProfileScreenUI::screenType::LEADERBOARD);
}
void OnePlayerCampaign::OnAcheivementClicked() {
  if (passes(kService)) ProfileScreenUI::open(ProfileScreenUI::screenType::ACHIEVEMENTS);
}

void OnePlayerCampaign::OnOneStarClicked() {
  // The count dates from the last refresh of the pages and covers the whole campaign, whichever
  // list is on show. A null pointer lets the filter go ahead.
  filter(ONE_STAR, "Rating1",
         StaticRefOfLevelSelectionScroller->ReturnOneStarListCount() > 0 ? nullptr : "ONE");
}
void OnePlayerCampaign::OnTwoStarClicked() {
  filter(TWO_STAR, "Rating2",
         StaticRefOfLevelSelectionScroller->ReturnTwoStarListCount() > 0 ? nullptr : "TWO");
}
void OnePlayerCampaign::OnCurrentLevelClicked() { filter(CURRENT_LEVEL, "CurrentLevel"); }

void OnePlayerCampaign::filter(LevelSelectionScroller::PanelName list, const char* type,
                               const char* missing) {
  // Sent before the early returns, so a press on an empty list is counted too.
  Platform::get().analytics->event("Level_Star_Filter_Button", {{"Level_Filtering_Type", type}});
  // Leaves before the loading screen appears, since no refresh would follow to hide it.
  if (missing)
    return showDefaultDialog("NO LEVELS",
                             std::string("YOU DO NOT HAVE LEVELS CORRESPONDING TO ") + missing + " STAR");
  if (!LevelSelectionMenu) return findPages();
  EnableLoadingScreen(true);
  StaticRefOfLevelSelectionScroller->CurrentPanel = list;
  StaticRefOfLevelSelectionScroller->logicOnEnable();
}

Sequence OnePlayerCampaign::ChangePanel() {
  // Off and on again makes the pages run their `onEnable`, and with it a refresh, one frame later.
  pages().setActive(false);
  co_await frameEnd();
  pages().setActive(true);
}

}  // namespace carrom
