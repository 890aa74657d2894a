/*
 * Fills a scrolling list with one row per offer, matching the core's products with the inventory's
 * prices, and fits it under an optional banner. Enabling the screen builds the rows at once if the
 * inventory is there; otherwise a sequence polls for it and then calls the same builder. Each
 * build destroys the earlier rows first, so it can be repeated. A tapped row passes its product id
 * to the platform's billing.
 */
#include "store/legacy/InAppProductScreen.h"

#include "app/MainApp.h"
#include "base/Log.h"
#include "engine/system/Input.h"
#include "engine/system/Storage.h"
#include "platform/Platform.h"
#include "records/NumberFormatter.h"
#include "shell/MainApplication.h"

namespace carrom {
namespace {

// The showing, the check and the reload all build their source here, so they ask the cache about
// the same picture.
ImageSource pictureOf(const InAppProductInfo& product) {
  return ImageSource::named(product.productName_, product.productImgUrl_);
}

}  // namespace

void InAppProductItemUI::onClick() { Platform::get().billing->purchase(skuDetail.productId); }

void InAppProductScreen::onEnable() {
  if (m_Camera) m_Camera->setActive(true);
  // Held until `onDisable` ends it. A banner that arrives in between goes through the same steps
  // as at the start.
  banner_ = core().OnBannerDownloadComplete.listen([this] { onBannerDownloadCompelte(); });
  InitializedStore(core().InAppInventory);
  if (freeChipsBtn) freeChipsBtn->setActive(!core().offerWall.empty());
}

void InAppProductScreen::onStart() {
  IfAlreadyInitialized = false;
  alreadyAddedCount = 0;
  initializeBannerImage();
}

void InAppProductScreen::onDisable() {
  if (m_Camera) m_Camera->setActive(false);
  banner_.end();
}

void InAppProductScreen::onFrame() {
  if (backPressed()) OnBackPressed();
}

void InAppProductScreen::OnBackPressed() {
  logDetail("The screen before the products is " +
            std::to_string(static_cast<int>(navigator().previousScreen)));
}

// --- The rows

Sequence InAppProductScreen::UpdateStore() {
  while (!core().InAppInventory) co_await seconds(0.1f);
  // By now the inventory is set, so this call builds the rows and doesn't start another wait.
  InitializedStore(core().InAppInventory);
}

void InAppProductScreen::InitializedStore(const Handle<Inventory>& inventory) {
  if (!inventory) {
    logDetail("The products wait for their prices");
    start(UpdateStore());
    return;
  }
  DeleteEarlierGrid();
  inv = inventory->allProducts();
  for (const auto& [product, details] : offersOf(core().InAppProducts, inv)) {
    // Rows are 76 high and 86 apart. The first has its middle at 50 and reaches from 12 to 88, the
    // second has it at 136 and begins at 98, which leaves a gap of 10.
    const float middle = 50 + kRowHeight * static_cast<float>(alreadyAddedCount++);
    Object& row = hiddenRow(*buyChipsGrid, "Product", acrossTop(76, middle - 38), buyChisTemplate);
    row.rect()->movePivot(kCentre);
    row.setActive(true);
    InAppProductItemUI& item = *row.get<InAppProductItemUI>();
    item.itemInfo.productId_ = product->productId_;
    item.itemInfo.productImgUrl_ = product->productImgUrl_;
    // The shown name is the title from the store's details. The picture below is looked up with
    // the core's own `product`, so this title doesn't affect it.
    item.itemInfo.productName_ = details.title;
    item.skuDetail = details;
    item.descText->text = NumberFormatter::FormatNumber(product->chipsValue_);
    item.priceText->text = details.price;
    setInAppPrdImage(*product, *item.ProductPic);
  }
  // One row more than there are, as room at the end: three rows give 344, while the last one ends
  // at 260.
  scrollrect->content->rect()->sizeDelta.y = kRowHeight * static_cast<float>(alreadyAddedCount + 1);
  IfAlreadyInitialized = true;
}

void InAppProductScreen::DeleteEarlierGrid() {
  for (Object* row : buyChipsGrid->children()) row->destroy();
  alreadyAddedCount = 0;
}

// --- Pictures

void InAppProductScreen::setInAppPrdImage(const InAppProductInfo& itemInfo, Picture& productPic) {
  ImageCache::show(productPic, pictureOf(itemInfo));
}

bool InAppProductScreen::IsFileHashSame(const InAppProductInfo& itemInfo) {
  return isKeptFromItsAddress(pictureOf(itemInfo));
}

void InAppProductScreen::downloadInAppPrdPic(const InAppProductInfo& product, Picture& itemPic) {
  // The callback changes the texture only if an image came.
  ImageCache::reload(pictureOf(product), itemPic, [&itemPic](const CachedImage& image) {
    if (image) itemPic.texture = image.texture;
  });
}

// The banner starts hidden and only `setBannerAlignment` shows it, so an early return leaves it
// hidden.
bool InAppProductScreen::initializeBannerImage() {
  if (!MainApp::m_mainApp || core().bannerUrl.empty()) return false;
  setImage(readFile(dataDirectory() / "banner.png").value_or(""), *discountOfferObj->get<Picture>());
  setBannerAlignment();
  return true;
}

void InAppProductScreen::setBannerAlignment() {
  const float height = discountOfferObj->rect()->sizeDelta.y;
  // Puts the top edge right under the banner and keeps the bottom edge near 505. A banner 110 high
  // gives a middle of -307.7 and a height of 395.44, so the top is at about -110. Both values are
  // set afresh from the banner's height, so repeating this doesn't shift anything.
  object().rect()->anchoredPosition.y = -height / 2 - 252.7f;
  object().rect()->sizeDelta.y = 505.44f - height;
  discountOfferObj->setActive(true);
}

}  // namespace carrom
