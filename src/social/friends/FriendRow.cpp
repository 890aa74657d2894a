/*
 * Fills a row of a list with a player's face, name, level and money. findWidgets has to run before
 * show, which needs the name and the picture but passes over a level or chips that the layout
 * doesn't have.
 */
#include "social/friends/FriendRow.h"

#include "base/Text.h"
#include "records/NumberFormatter.h"
#include "scene/Faces.h"
#include "social/SlotList.h"
#include "ui/ImageCache.h"

namespace carrom {

void FriendRow::findWidgets(const Object& layout) {
  for (const Object* child : layout.children()) {
    if (child->name == "Name") Name = child->get<Text>();
    if (child->name == "Chips") ChipsText = child->get<Text>();
    if (const auto image = child->child("Image")) MyPic = image->get<Picture>();
    if (const auto level = child->child("Text")) LevelText = level->get<Text>();
  }
}

void FriendRow::show(const Friend& player) {
  FrndName = player.FriendName();
  // A name that fits in 10 characters is shown whole; a longer one is cut at 8 and ends in two
  // dots. FrndName keeps it in full.
  Name->text = shorten(FrndName, 10) == FrndName ? FrndName : shorten(FrndName, 8, "..");
  MyPic->texture = faceOf(player);
  if (LevelText) LevelText->text = std::to_string(player.Level());
  if (ChipsText) ChipsText->text = NumberFormatter::FormatLongNumber(player.Money);
}

void FriendRow::moveToSlot(int slot) {
  // The slots are those that addRow recorded, so the row has to be below a SlotList, and a slot
  // that was never added throws.
  object().setLocalPosition(object().getAbove<SlotList>()->LocalPosList.at(static_cast<std::size_t>(slot)));
}

void FriendRow::downloadFbPic(const std::string& url, const Handle<Friend>&) {
  ImageCache::show(*MyPic, ImageSource::at(url));
}

}  // namespace carrom
