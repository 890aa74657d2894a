/*
 * Lays tiles out in a strip and keeps its view fitted to the window. A subclass adds its tiles
 * hidden through addTile and calls measure, which works out the strip's width; each frame then
 * refits the view and checks the tiles' size. Disabling destroys the tiles, so a subclass builds
 * them anew when it is enabled.
 */
#include "store/shop/StoreStrip.h"

namespace carrom {

void StoreStrip::GetAllReferences() {
  MyPanel = object();
  MyParent = object().parent();
  InitialPositionOfPanel = object().localPosition();
}

void StoreStrip::onFrame() {
  if (FirstElement && FirstElement->rect()->size() != fittingSize()) {
    // Off and on again destroys the tiles and has the subclass build new ones in the size that now
    // fits.
    object().setActive(false);
    object().setActive(true);
  }
  fitView();
}

void StoreStrip::onDisable() {
  for (Object* tile : object().children()) tile->destroy();  // also those that were never shown
  measure(0);
}

Object& StoreStrip::addTile() {
  const vec2 size = fittingSize();
  return hiddenRow(
      object(), ScrollContentName, [=](Rect& rect) { rect.place(kLeft, size); }, ItemToDisplay);
}

void StoreStrip::measure(int columns) {
  const auto tiles = object().children();
  FirstElement = tiles.empty() ? nullptr : tiles.front();
  LastElement = tiles.empty() ? nullptr : tiles.back();
  // The last column has no gap after it: 4 columns of 208 take 4 * 228 - 20 = 892.
  PanelWidth =
      tiles.empty() ? 0 : static_cast<float>(columns) * (FirstElement->rect()->size().x + kGap) - kGap;
  object().rect()->sizeDelta.x = PanelWidth;
  fitView();
  object().setLocalPosition(InitialPositionOfPanel = vec3(0));
}

void StoreStrip::fitView() {
  if (!MyParent || !MyParent->parent()) return;
  Rect& view = *MyParent->rect();
  const float room = MyParent->parent()->rect()->size().x;
  const float width = PanelWidth > 0 ? std::min(PanelWidth, room) : room;
  // In a room of 1000, a strip of 892 gives -108 here and a position of -446 below.
  view.sizeDelta.x = width - room;
  view.setLocalPosition({-width / 2, view.localPosition().y});
  // A narrowed view would cut off the tiles that come and go in the middle of the screen.
  const bool scrolls = PanelWidth > room;
  MyParent->get<ScrollView>()->setEnabled(scrolls);
  if (!scrolls) object().setLocalPosition(InitialPositionOfPanel);
}

float StoreStrip::GetNoOfPages() const {
  const float width = MyParent->rect()->size().x;
  return PanelWidth > width ? PanelWidth / width : 1;
}

void StoreStrip::scrollingPanel() {
  const float x = object().localPosition().x, highest = InitialPositionOfPanel.x;
  // A strip of 1500 in a view of 1000 has 1.5 pages, so it may go 500 to the left and no further.
  const float lowest = highest - (GetNoOfPages() - 1) * MyParent->rect()->size().x;
  if (x < lowest || x > highest) object().setLocalPosition({std::clamp(x, lowest, highest), 0, 0});
}

float StoreStrip::GetDistanceBetweenFirstAndLastEle() const {
  return FirstElement ? std::abs(FirstElement->localPosition().x - LastElement->localPosition().x) : 0;
}

}  // namespace carrom
