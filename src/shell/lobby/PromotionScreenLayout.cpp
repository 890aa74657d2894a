/*
 * Builds the dialog of promoted games and the tile for one of them. buildPromotions lays out the
 * box and its strip and hands the parts to PromotionScreen, along with buildTile, which the screen
 * calls for each row when it starts. The tile's name, picture and address stay empty until the
 * screen fills them in.
 */
#include "shell/lobby/PromotionScreen.h"
#include "shell/navigation/Tap.h"
#include "ui/Looks.h"

namespace carrom {
namespace {

constexpr float kTile = 164;

PromotionItem& buildTile(Object& row) {
  auto& item = row.add<PromotionItem>();
  rowGround(row).colour = kWell;
  // 144 wide in a tile of 164, which leaves 10 on each side as well as above.
  const Place square = at(kTop, vec2(kTile - 20), {0, -10});
  icon(well(row, "Empty", square).object(), "Icon", at(kCentre, vec2(48)), "gift", faded(kGold, 0.4f));
  item.itemTextr = group(row, "Picture", square).add<Picture>(make<Texture>());  // clear until it has come
  item.itemTextr->corner = 8;
  item.itemTextr->fit = Picture::Fit::kCover;
  item.itemText = label(row, "Name", acrossBottom(24, 26, 10), "", kNameType);
  item.itemText->marked = false;
  label(row, "Hint", acrossBottom(18, 9, 10), "Have a look", {12, Weight::kStrong, kGold});
  tap(row.add<Button>(), item, &PromotionItem::OnClick);
  return item;
}

}  // namespace

void buildPromotions(Object& panel) {
  auto& screen = panel.add<PromotionScreen>();
  Object& box = dialog(panel, "Offer", {596, 320});
  label(box, "Heading", acrossTop(34, 16, 70), "More games", kHeadingType);
  label(box, "Line", acrossTop(18, 50, 70), "From the makers of " + std::string(kGameName), kPaleType);
  Button& close = roundButton(box, "ClosePromotions", at(kTopRight, vec2(kTouch), vec2(-3 * kGrid)), "close");
  on(close.clicked, screen, &PromotionScreen::onCloseClicked);
  screen.BackButton = close.object();

  // Three tiles with their gaps take 3 * (164 + 20) = 552 of the 556; from the fourth on the strip
  // scrolls.
  screen.grid = strip(box, "PromotionMenu", at(kBottom, {556, 212}, {0, 24}), kTile, PromotionScreen::kGap);
  screen.MyParent = screen.grid->object();
  screen.MyPanel = screen.grid->view().content;
  screen.MyPanel->name = "PromotionPanel";
  screen.itemTemplate = buildTile;
}

}  // namespace carrom
