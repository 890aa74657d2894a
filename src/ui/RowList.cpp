/*
 * Keeps the rows of a scrolling view together with two signs, a spinner and a notice, that stand
 * beside the content and so are not counted as rows. The content's size along the scrolling axis
 * doubles as the running total of the space used: a new row is placed from it and lengthens it,
 * and clear() sets it back to zero. clear() leaves the notice showing, wait() the spinner, and
 * adding a row hides both.
 */
#include "ui/RowList.h"

#include "ui/Looks.h"

namespace carrom {

RowList::RowList(ScrollView& view, float rowLength, float gap)
    : view_(view), rowLength_(rowLength), gap_(gap) {
  waiting_ = spinner(object(), "Waiting", at(kCentre, vec2(8 * kGrid))).object();
  empty_ = listNotice(object(), "Empty", "info", "Nothing here yet", "");
  wait();
}

void RowList::whenEmpty(const std::string& icon, std::string text, std::string hint) {
  // The new medal takes over the old one's size, so that is read before the old one is destroyed.
  Object& old = *empty_->child("Medal");
  medal(*empty_, at(kTop, old.rect()->size()), icon);
  old.destroy();
  empty_->child("Text")->get<Text>()->text = std::move(text);
  empty_->child("Hint")->get<Text>()->text = std::move(hint);
}

// A strip's content has its pivot in the middle, and yet keeps its left end where it is.
void RowList::setLength(float length) {
  Rect& content = *view_->content->rect();
  // With the pivot in the middle, growing from 100 to 160 would push the left end out by 30, so
  // the position moves right by 30. This needs the old size and must come before it is
  // overwritten.
  if (view_->horizontal) content.anchoredPosition.x += (length - content.sizeDelta.x) / 2;
  content.sizeDelta[view_->horizontal ? 0 : 1] = length;
}

void RowList::clear() {
  for (Object* old : view_->content->children()) old->destroy();
  setLength(0);
  waiting_->setActive(false);
  empty_->setActive(true);
}

void RowList::wait() {
  // clear() turns the notice on, so hiding it has to follow.
  clear();
  empty_->setActive(false);
  waiting_->setActive(true);
}

Object& RowList::addRow() { return addRow(rowLength_); }

Object& RowList::addRow(float length) {
  waiting_->setActive(false);
  empty_->setActive(false);
  if (view_->vertical) return group(view_->content, "Row", nextRow(*view_, length, gap_));
  // With tiles of 100 and a gap of 10, the first spans 0 to 100 and the second 110 to 210.
  const float used = view_->content->rect()->sizeDelta.x, left = used > 0 ? used + gap_ : 0;
  setLength(left + length);
  return group(view_->content, "Row", [=](Rect& rect) {
    rect.anchorMin = kBottomLeft;
    rect.anchorMax = kTopLeft;
    rect.setOffsets({left, 0}, {left + length, 0});
  });
}

void RowList::reveal(int index) {
  const Rect& rect = *row(index).rect();
  // Row and view have local spaces of their own, so the row's middle passes through world space
  // into the view's.
  const vec2 middle(object().toLocal(row(index).toWorld(vec3((rect.min() + rect.max()) / 2.f, 0))));
  view_->scroll((object().rect()->min() + object().rect()->max()) / 2.f - middle);
}

RowList& rowList(Object& parent, std::string name, const Place& place, float rowHeight, float gap) {
  ScrollView& view = list(parent, std::move(name), place);
  return view.object().add<RowList>(view, rowHeight, gap);
}

RowList& strip(Object& parent, std::string name, const Place& place, float tileWidth, float gap) {
  ScrollView& view = list(parent, std::move(name), place);
  view.horizontal = true;
  view.vertical = false;
  Rect& content = *view.content->rect();
  content.anchorMin = kBottomLeft;
  content.anchorMax = kTopLeft;
  content.pivot = kCentre;
  content.setOffsets({0, 0}, {0, 0});
  return view.object().add<RowList>(view, tileWidth, gap);
}

Picture& rowGround(Object& row, bool own) {
  Picture& ground = row.add<Picture>(own ? rgb(0x1f5658, 0.96f) : kPanel, kPanelCorner);
  ground.edgeColour = own ? faded(kTeal, 0.9f) : faded(kGold, 0.18f);
  return ground;
}

RowLook listRow(Object& row, bool own, float before, float behind) {
  // The row must have its size by now. At a height of 56 with nothing before, the face is about
  // 42.7 wide and the texts begin at 64.
  const float height = row.rect()->size().y, side = height - 2.5f * kGrid;
  const float left = before + side + 4 * kGrid, right = behind + 2 * kGrid, middle = height / 2;
  RowLook look{rowGround(row, own), avatar(row, "Face", at(kLeft, vec2(side), {before + 2 * kGrid, 0})),
               label(row, "Title", filling(left, middle - 2, right, middle - 20), "", kNameType, kLeft),
               label(row, "Line", filling(left, middle - 19, right, middle + 1), "", kSmallType, kLeft)};
  look.title.marked = look.line.marked = false;
  return look;
}

}  // namespace carrom
