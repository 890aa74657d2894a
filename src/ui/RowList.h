#pragma once

#include "ui/Theme.h"

namespace carrom {

// A list that scrolls by drag and by wheel, and says when it waits and when it is empty. It starts waiting.
//   RowList& friends = rowList(panel, "Friends", filling(), 56);
//   friends.whenEmpty("friends", "No friends yet", "Whoever plays here becomes your friend.");
//   fillRows(friends, store.all(), [](Object& row, const Handle<Friend>& player) {
//     listRow(row).title.text = player->FriendName();
//   });
class RowList : public Component {
 public:
  RowList(ScrollView& view, float rowLength, float gap);

  ScrollView& view() const { return *view_; }
  int count() const { return view_->content->childCount(); }
  Object& row(int index) const { return *view_->content->child(index); }

  void whenEmpty(const std::string& icon, std::string text, std::string hint);  // what would fill it
  void wait();                   // without rows, until it is filled
  void clear();                  // without rows: it says that it is empty
  Object& addRow();              // "Row", behind the others
  Object& addRow(float length);  // one that differs from them
  void reveal(int index);        // scrolls that row into the middle, if it can

 private:
  void setLength(float length);

  Ref<ScrollView> view_;
  Ref<Object> waiting_, empty_;
  float rowLength_, gap_;
};

RowList& rowList(Object& parent, std::string name, const Place& place, float rowHeight, float gap = kGrid);
// The same sideways; its tiles stand in the middle while they don't fill it.
RowList& strip(Object& parent, std::string name, const Place& place, float tileWidth, float gap = 2 * kGrid);

// Replaces the rows by one for each item; the list stays where it was scrolled to, as far as it can.
template <class Items, class Build>
void fillRows(RowList& list, const Items& items, const Build& build) {
  list.clear();
  for (const auto& item : items) build(list.addRow(), item);
  list.view().refresh();
}

// The usual look of a row: a face or a drawing, a strong line and a quiet one, both shown unmarked. `before`
// and `behind` are left free at its ends, as for a rank and a button. The player's own row stands out.
struct RowLook {
  Picture &ground, &face;
  Text &title, &line;
};
RowLook listRow(Object& row, bool own = false, float before = 0, float behind = 0);
Picture& rowGround(Object& row, bool own = false);  // for a row that shows other things

}  // namespace carrom
