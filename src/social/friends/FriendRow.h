#pragma once

#include "records/Friend.h"
#include "ui/Theme.h"

namespace carrom {

// A player's row in a `SlotList`, which finds its widgets by their names.
class FriendRow : public Component {
 public:
  Ref<Picture> MyPic;
  Ref<Text> LevelText, Name, ChipsText;
  std::string FrndName;  // in full

  const std::string& ReturnName() const { return FrndName; }
  void downloadFbPic(const std::string& url, const Handle<Friend>& /*player*/);

 protected:
  // "Name" and "Chips" among the children, "Image" and "Text" among theirs.
  void findWidgets(const Object& layout);
  void show(const Friend& player);
  void moveToSlot(int slot);
};

}  // namespace carrom
