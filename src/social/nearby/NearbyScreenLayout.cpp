/*
 * Builds the nearby screen and hands it its widgets. NearbyScreen gets the list through useList
 * and buildRow as the maker of its rows, so buildRow has to put a NearbyButton on the row, which
 * addPlayer then fills.
 */
#include "social/friends/FriendLooks.h"
#include "social/nearby/NearbyScreen.h"
#include "ui/RowList.h"

namespace carrom {
namespace {

constexpr float kPlayer = 232;

// The screen draws its rows a little wider than they are.
void buildRow(Object& row) {
  shapeRow(row, 70, 35);
  // With the width scale of 1.02 the row takes 0.978 * 1.02, or about 0.998 of the list, and stays
  // inside it.
  row.rect()->anchorMin.x = 0.011f;
  row.rect()->anchorMax.x = 0.989f;
  rowGround(row);
  // The name runs from 81 to 81 + 144 = 225, just short of the rules buttons at 232.
  playerLook(row, true, 0).name->object().rect()->place(kLeft, {kPlayer - 88, 26}, {81, 12});
  rulesButtons(group(row, "Rules", filling(kPlayer, 14, 12, 12)), row.add<NearbyButton>(),
               {&NearbyButton::OnBlackAndWhiteClicked, &NearbyButton::OnFreeStyleClicked,
                &NearbyButton::OnPotTheQueenClicked});
  for (Text* title : row.child("Rules")->getAllBelow<Text>())
    title->size = 13;  // all fit the narrowest window
}

// A ring that spreads and fades.
Object& addWave(Object& medal) {
  constexpr float kSeconds = 1.8f;
  Picture& ring = shape(medal, "Wave", filling(), kTeal);
  ring.ring = 2;
  // Both tweens share period and easing, so the ring has faded out when it jumps back to its first
  // size.
  keepMoving<TweenScale>(ring.object(), vec3(1), vec3(1.45f), kSeconds, Tween::Style::kLoop, easeOut);
  keepMoving<TweenAlpha>(ring.object(), 0.9f, 0.f, kSeconds, Tween::Style::kLoop, easeOut);
  return ring.object();
}

}  // namespace

void buildNearbyScreen(Object& panel) {
  auto& screen = panel.add<NearbyScreen>();
  ground(panel);
  heading(panel, "Players nearby", "Choose the rules to challenge somebody");
  Button& back = backArrow(panel);
  tap(back, screen, &NearbyScreen::OnBackPressed);
  screen.BackButton = back.object();

  Object& middle = listColumn(panel);
  screen.useList(list(middle, "Players", filling()));
  screen.Button = buildRow;
  screen.input = searchField(middle, acrossTop(kTouch));
  screen.input->object().setActive(false);  // so few are nearby that nobody is searched for
  screen.NotifyScreen = listNotice(middle, "NotifyScreen", "search", "",
                                   "Players close to you are listed while they have this screen open too.");
  screen.searching = addWave(*screen.NotifyScreen->child("Medal"));
}

}  // namespace carrom
