/*
 * Lists friends in two groups, those who play above the others, and asks for a table with the
 * friend whose tab is open. updateGrid makes the rows, and placeSecondGrid puts the lower group
 * under the last row of the upper one, again on each frame. The rows share lastClicked:
 * onItemClicked sets it, closeTab clears it, and play finds the opponent through it.
 */
#include "social/legacy/InviteFrndScreen.h"

#include "app/MainApp.h"
#include "shell/MainApplication.h"
#include "social/Challenge.h"

namespace carrom {
namespace {

constexpr float kPitch = 80;
constexpr float kWorldUnit = Canvas::kHeight / 2;  // the screen is two of them high

}  // namespace

void InviteFrndsItem::onItemClicked() {
  if (!isGameFriend) return;
  // Brings back the row hidden by an earlier tap, since lastClicked can hold just one.
  closeTab();
  gameModeSelectionTab->setPosition(object().position());
  gameModeSelectionTab->setActive(true);
  lastClicked = object();
  object().setActive(false);
}

void InviteFrndsItem::closeTab() {
  // Cleared at once, so a second call finds nothing to do.
  const auto row = std::exchange(lastClicked, nullptr);
  if (!row) return;
  row->setActive(true);
  row->get<InviteFrndsItem>()->gameModeSelectionTab->setActive(false);
}

void InviteFrndScreen::onEnable() {
  nguiCamera->setLocalPosition(nguiCamera->get<TweenPosition>()->from);
  updateGrid();
}

void InviteFrndScreen::onDisable() {
  nguiCamera->setLocalPosition(nguiCamera->get<TweenPosition>()->to);
  InviteFrndsItem::closeTab();
}

void InviteFrndScreen::updateGrid() {
  // The tab must let go of its row before the rows are destroyed.
  InviteFrndsItem::closeTab();
  for (const auto& grid : {playingGrid, notPlayingGrid})
    for (Object* row : grid->children()) row->destroy();
  for (const auto& player : core().FriendStore.RealBuddyList()) {
    Object& grid = player->IsGameFriend() ? *playingGrid : *notPlayingGrid;
    // Counted before the row is added: the first in an empty grid gets 0, the next -80.
    const float y = -kPitch * static_cast<float>(grid.childCount());
    Object& row = addRow(grid, *player);
    row.rect()->anchoredPosition.y = y;
    InviteFrndsItem& item = *row.get<InviteFrndsItem>();
    item.isGameFriend = player->IsGameFriend();
    item.m_friendJID = player->FriendJid->Str();
    item.friendID = player->FriendId();
    item.m_name = player->FriendName();
    if (item.isGameFriend) lastGameFriend = row;
  }
  placeSecondGrid();
  // Needs placeSecondGrid to have run, as the height includes the way down to that grid: 3 rows in
  // a grid at y -400 take 240 + 400 = 640.
  scrollView->content->rect()->sizeDelta.y =
      kPitch * static_cast<float>(notPlayingGrid->childCount()) - notPlayingGrid->localPosition().y;
  scrollView->toStart();
}

void InviteFrndScreen::placeSecondGrid() {
  midWaySprite->setActive(lastGameFriend && notPlayingGrid->childCount() > 0);
  // With nobody in the upper group, the lower one takes its place.
  if (!lastGameFriend) return notPlayingGrid->setLocalPosition(playingGrid->localPosition());
  const float last = playingGrid->localPosition().y + lastGameFriend->localPosition().y;
  // Measured from the last row, the strip lies 0.15 of the canvas height below it and the second
  // grid 0.31.
  midWaySprite->setLocalPosition({0, last - 0.3f * kWorldUnit, 0});
  notPlayingGrid->setLocalPosition({0, last - 0.62f * kWorldUnit, 0});
}

void InviteFrndScreen::play(const char* word) {
  const auto row = InviteFrndsItem::lastClicked;
  const auto player =
      row ? core().FriendStore.GetFriendByJabberId(row->get<InviteFrndsItem>()->m_friendJID) : nullptr;
  // Without an open tab there is no player, and nothing is requested.
  if (!player) return;
  setUpChallenge(*player, word);
  requestPrivateTable(0);
  navigator().previousScreen = navigator().currentScreen;
  matchMakingUI->setActive(true);
  menuUI->setActive(false);
}

}  // namespace carrom
