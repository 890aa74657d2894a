/*
 * Builds the widgets of the chip screen and stores them in the component's fields, which its
 * methods use without looking anything up by name. The row builder is handed over as a template
 * and runs later, once for each offer.
 */
#include "store/legacy/InAppProductScreen.h"
#include "ui/RowList.h"

namespace carrom {
namespace {

void buildProductRow(Object& row) {
  auto& item = row.add<InAppProductItemUI>();
  rowGround(row);
  item.ProductPic = picture(row, "Picture", at(kLeft, vec2(68), {10, 0}), "icons/chip");
  item.descText = label(row, "Amount", filling(92, 0, 150, 0), "", kHeadingType, kLeft);
  Button& buy = button(row, "Price", at(kRight, {120, 44}, {-16, 0}), "");
  on(buy.clicked, item, &InAppProductItemUI::onClick);
  // The button's first child has to be its text, as the price is written there when the row is
  // filled.
  item.priceText = buy.object().child(0)->get<Text>();
}

}  // namespace

void buildInAppProductScreen(Object& panel) {
  ground(panel);
  Object& middle = column(panel, "Middle", 560, 0, 0);
  Object& products = group(middle, "Products", acrossTop(Canvas::kHeight));
  // `setBannerAlignment` reckons the position from the middle, so the pivot has to be there.
  products.rect()->movePivot(kCentre);
  auto& screen = products.add<InAppProductScreen>();
  screen.buyChisTemplate = buildProductRow;
  screen.scrollrect = list(products, "List", filling(0, 88, 0, 0));
  screen.buyChipsGrid = screen.scrollrect->content;
  screen.m_Camera = group(panel, "Camera");  // widgets need none here

  screen.discountOfferObj = picture(middle, "Banner", acrossTop(110), "icons/gift").object();
  // Stays hidden until the screen finds that there is a banner to show.
  screen.discountOfferObj->setActive(false);
  Button& free = iconButton(panel, "FreeChips", at(kBottom, {150, kTouch}, {0, 12}), "gift", "Free chips");
  on(free.clicked, screen, &InAppProductScreen::FreeChipsBtnClicked);
  screen.freeChipsBtn = free.object();
}

}  // namespace carrom
