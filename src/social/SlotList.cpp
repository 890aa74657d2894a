/*
 * Keeps the rows of a scrolling list and the slots they were given. useList has to come first,
 * since the other methods work on the Panel it sets; addRow then names each row after the number
 * of slots so far, and destroyRows clears both, so that the names start from 0 again.
 */
#include "social/SlotList.h"

namespace carrom {

void SlotList::useList(ScrollView& view) {
  scrollrect = view;
  Panel = view.content;
  InitialPanelPos = Panel->rect()->anchoredPosition;
  group(Panel, "Template").setActive(false);
}

std::vector<Object*> SlotList::rows() const {
  std::vector<Object*> all = Panel->children();
  // The template that useList adds is the first child, so there is one to erase even in an empty
  // list.
  all.erase(all.begin());
  return all;
}

Object& SlotList::addRow(float y, const Object::Builder& fill) {
  return Object::build(std::to_string(LocalPosList.size()), Panel, [&](Object& row) {
    Button(row);
    row.rect()->anchoredPosition = {0, y};
    LocalPosList.push_back(row.localPosition());
    fill(row);
  });
}

void SlotList::destroyRows() {
  for (Object* row : rows()) row->destroy();
  LocalPosList.clear();
}

void SlotList::toTop() {
  Panel->rect()->anchoredPosition = InitialPanelPos;
  scrollrect->velocity = {0, 0};
}

void shapeRow(Object& row, float height, float above) {
  Rect& rect = row.addRect();
  acrossTop(height)(rect);
  // The pivot counts from the lower edge: a height of 84 with 57 above gives about 0.32, and equal
  // values give 0.
  rect.pivot.y = 1 - above / height;
}

}  // namespace carrom
