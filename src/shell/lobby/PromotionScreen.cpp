/*
 * Shows the games that the service promotes as a strip of tiles that scrolls sideways. onStart
 * makes a tile for each entry of promotionGamesList and adds up the widths; GetNoOfPages and
 * scrollingPanel work from that sum to keep the strip within its range. The grid, MyParent,
 * MyPanel and itemTemplate must be set before onStart runs.
 */
#include "shell/lobby/PromotionScreen.h"

#include "app/MainApp.h"
#include "engine/system/Storage.h"
#include "service/JabberRecords.h"
#include "shell/MainApplication.h"
#include "shell/dialogs/DialogSteps.h"
#include "shell/navigation/Tap.h"
#include "ui/CachePath.h"
#include "ui/ImageCache.h"

namespace carrom {

bool hasPromotions() { return MainApp::m_mainApp && !core().promotionGamesList.empty(); }

void PromotionItem::OnClick() {
  if (!url.empty()) openLink(url, AdminMsgData::EurlType::OUTLINE);
}

void PromotionScreen::onCreate() {
  BackButton->setActive(true);
  BackButton->setLocalScale(1.1f);
}

void PromotionScreen::onStart() {
  fillRows(*grid, core().promotionGamesList, [this](Object& row, const Handle<PromotionalGame>& game) {
    PromotionItem& item = itemTemplate(row);
    SetPromotionalPrdImage(*game, *item.itemTextr);
    item.url = game->AppLink;
    item.itemText->text = game->Name;
    itemList.emplace_back(item);
    WidthOfEle = row.rect()->size().x;
    PanelWidth += WidthOfEle + kGap;
  });
  FirstElement = object().child(0);
  LastElement = object().child(object().childCount() - 1);
  Rect& view = *MyParent->rect();
  // A view wider than its tiles shrinks to them: three tiles of 164 with gaps of 20 take 552, so a
  // view of 556 loses 4.
  view.sizeDelta.x -= std::max(view.size().x - PanelWidth, 0.f);
  grid->view().toStart();
  grid->view().refresh();
  // Taken once the strip is back at its start and before the listener is added, since
  // scrollingPanel counts from it.
  InitialPositionOfPanel = MyPanel->localPosition();
  subscriptions += grid->view().changed.listen([this] { scrollingPanel(); });
}

// Without a connection the lobby refuses, and the way leads on to the main screen.
void PromotionScreen::onCloseClicked() {
  tapped();
  navigator().leaveTo(screenItendifier::MULTI_PLAYER);
}

float PromotionScreen::GetNoOfPages() const {
  const float view = MyParent->rect()->size().x;
  return PanelWidth > view ? PanelWidth / view : 1;
}

void PromotionScreen::scrollingPanel() {
  const float first = InitialPositionOfPanel.x;
  // Four tiles take 736, which is 1.32 pages of 556, so the strip may go 180 to the left. When all
  // fit there is 1 page, and last equals first.
  const float last = first - (GetNoOfPages() - 1) * MyParent->rect()->size().x;
  vec3 place = MyPanel->localPosition();
  place.x = std::clamp(place.x, last, first);
  MyPanel->setLocalPosition(place);
}

// --- Pictures

void PromotionScreen::SetPromotionalPrdImage(const PromotionalGame& item, Picture& ProductImage) {
  ImageCache::show(ProductImage, ImageSource::named(item.Name, item.ImageUrl));
}

bool PromotionScreen::IsFileHashSame(const PromotionalGame& itemInfo) {
  const auto sidecar = cachePath(itemInfo.Name, ".txt");
  return sidecar && readFile(*sidecar) == itemInfo.ImageUrl;
}

void PromotionScreen::setImage(const PictureBytes& image, Picture& productPic) {
  if (const auto texture = ImageCache::textureOf(image)) productPic.texture = texture;
}

void PromotionScreen::downloadAndSavePromoImage(const PromotionalGame& game) {
  core().downloadAndSavePromoImage(game);
}

}  // namespace carrom
