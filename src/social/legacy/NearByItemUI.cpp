/*
 * Builds a row for one nearby player and lets a click open or close it. buildNearByItem fills the
 * row and connects onClick, while NearByFriendScreen::lastClicked, shared by the rows, holds the
 * open one.
 */
#include "social/legacy/NearByItemUI.h"

#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "social/Challenge.h"
#include "social/friends/FriendLooks.h"

namespace carrom {

void NearByItemUI::onClick() {
  if (!takesClick(isAlreadyClicked)) return;
  auto& open = NearByFriendScreen::lastClicked;
  if (open && isCommon) {
    open->playTweenReverse();
    // The shared reference is emptied before the comparison, so a second click on the open row
    // closes it and leaves none open.
    if (std::exchange(open, nullptr) == this) return;
  }
  open = this;
  playTweenForward();
}

NearByItemUI& buildNearByItem(Object& parent, const Handle<Friend>& player) {
  Object& object = group(parent, "NearByItem");
  auto& row = object.add<NearByItemUI>();
  row.isCommon = player->IsGameFriend();
  const PlayerLook look = expandingLook(row, group(object, "Player"));
  look.face->texture = faceOf(*player);
  look.name->text = player->FriendName();
  look.level->text = std::to_string(player->Level());
  look.chips->text = NumberFormatter::FormatLongNumber(player->Money);
  tap(*object.get<Button>(), row, &NearByItemUI::onClick);
  for (int i = 0; i < 2; ++i)
    row.subscriptions += rulesButton(*row.gameModeSelection, i, 2).clicked.listen([player, i] {
      if (tapped()) challenge(*player, ruleSets.at(static_cast<std::size_t>(i)).word, FriendType::NEARBY);
    });
  return row;
}

}  // namespace carrom
