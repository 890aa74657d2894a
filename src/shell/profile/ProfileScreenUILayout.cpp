/*
 * Builds the three pages of the profile screen and hands them to ProfileScreenUI, which shows one
 * at a time. Each page is switched off before it is filled and stays so until it is picked.
 */
#include "shell/navigation/Tap.h"
#include "shell/profile/PlayerProfileScript.h"
#include "shell/profile/ProfileScreenUI.h"
#include "store/achievements/AchievementScreenUI.h"
#include "tourney/ranks/LeaderBoards.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

void buildStatistics(Object& page) {
  auto& script = page.add<PlayerProfileScript>();
  ground(page);
  Button& back = backArrow(page);
  // Connected without tap(), because OnBackPressed plays the sound itself and it would be heard
  // twice.
  on(back.clicked, script, &PlayerProfileScript::OnBackPressed);
  script.BackButton = back.object();
  heading(page, "Profile", "Your record in online matches");

  Object& middle = column(page, "Middle", 660, 84, kHeaderHeight + 6);
  buildProfileCard(panel(middle, "Card", filling(), kDialogCorner), script, 18);
  Button& store = iconButton(page, "Store", at(kBottom, {112, kTouch}, {0, 22}), "store", "Store");
  // Without a connection the gate answers with the no-network dialog, and the script's method
  // isn't called.
  tap(store, script, &PlayerProfileScript::OnStoreButtonClicked, kService);
  script.StoreButton = store.object();
}

Object& addPage(Object& screen, const char* name, void (*build)(Object&)) {
  Object& page = group(screen, name);
  page.setActive(false);
  build(page);
  return page;
}

}  // namespace

void buildProfileScreen(Object& panel) {
  auto& screen = panel.add<ProfileScreenUI>();
  screen.profilePanel = addPage(panel, "Statistics", buildStatistics);

  screen.leaderboardPanel = addPage(panel, "Leaderboard", buildLeaderBoard);

  screen.achievementPanel = addPage(panel, "Achievements", buildAchievements);
}

}  // namespace carrom
