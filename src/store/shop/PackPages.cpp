/*
 * Sells packs of chips and diamonds: a page holds a strip whose rows come from the store
 * inventory, and a tap on a row hands its product id to the platform's billing. Showing the strip
 * starts UpdateStore, which polls for the inventory; once it is there, the rows are built hidden,
 * placed and then faded in. The page's kind selects the list of offers, how long the polling goes
 * on and which page the switch button opens.
 */
#include "store/shop/PackPages.h"

#include "app/MainApp.h"
#include "base/Log.h"
#include "platform/Platform.h"
#include "shell/MainApplication.h"
#include "shell/Tweeners.h"
#include "shell/navigation/Tap.h"
#include "store/shop/Shop.h"

namespace carrom {

void PackPage::onCreate() {
  BackButton->setActive(true);
  BackButton->setLocalScale(1.1f);
}

void PackPage::OnCrossButtonClicked() {
  if (tapped()) navigator().SwitchToStoreV2();
}

void PackPage::switchPage() {
  if (tapped()) StoreParent::m_StoreParent->SwitchToSubPanels(kind.other);
}

// --- The list

Sequence PackScroller::UpdateStore() {
  PackPage& page = *object().getAbove<PackPage>();
  const auto inventory = [] { return MainApp::m_mainApp ? core().InAppInventory : nullptr; };
  empty->setActive(false);
  waiting->setActive(!inventory());
  // The inventory must be there both before and after a wait, so even a ready one costs a tenth of
  // a second. Counting starts at 1, so a patience of 0 is passed over, while 100 closes the page
  // after about ten seconds.
  for (int checks = 1;; ++checks) {
    const bool wasThere = static_cast<bool>(inventory());
    co_await seconds(0.1f);
    if (wasThere && inventory()) co_return MypanelAndItemPositioning(*inventory());
    if (checks == page.kind.patience) co_return page.OnCrossButtonClicked();
  }
}

void PackScroller::MypanelAndItemPositioning(const Inventory& inventory) {
  for (Object* old : object().children()) old->destroy();
  NoOfEle = 0;
  inv = inventory.allProducts();
  if (MainApp::m_mainApp && core().InAppMainAbj)
    for (const Offer& offer :
         offersOf((*core().InAppMainAbj).*object().getAbove<PackPage>()->kind.list, inv)) {
      Object& row = addTile();
      row.get<PackItem>()->SetData(offer.details, offer.product);
      TempWidthOfItemPanel = row.rect()->size().x;
      TempHeightOfItemPanel = row.rect()->size().y;
      // A column is filled before the next one starts: the fifth row has NoOfEle 4, so 2 columns
      // come before it, and with a width of 300 it stands at 2 * 320 = 640.
      const int columnsBefore = NoOfEle / 2;
      row.setLocalPosition({static_cast<float>(columnsBefore) * (TempWidthOfItemPanel + kGap),
                            TempHeightOfItemPanel * (NoOfEle % 2 ? -0.5f : 0.5f), 0});
      ++NoOfEle;
    }
  // Rounds up for a half-filled column: 5 rows take 3.
  measure((NoOfEle + 1) / 2);
  waiting->setActive(false);
  empty->setActive(NoOfEle == 0);
  DisplayAllEleMents();
}

Sequence PackScroller::DisplayAllEleMentsCourotine() {
  constexpr int kFading = 10;  // the rest is out of sight
  // Children 0, 2, 4 and so on fade in first, then the odd ones, so one line of the strip follows
  // the other.
  for (const int line : {0, 1})
    for (int i = line; i < std::min(object().childCount(), kFading); i += 2) {
      Object& row = *object().child(i);
      row.setActive(true);
      playAnew<TweenCanavasAlpha>(*row.child("Card"), 0, 1, 0.15f);
      co_await seconds(0.01f);
    }
  for (Object* row : object().children()) row->setActive(true);
}

// --- A row

void PackItem::GetAllReferences() {
  ProductTextGameObj = object().descendant(ProductTextName);
  ButtonPriceTextGameObj = object().descendant(ButtonPriceTextName);
  GotRef = true;
}

void PackItem::SetData(const ProductDetails& details, Handle<InAppProductInfo> itemInf) {
  Data_ = details;
  ItemInfoData_ = std::move(itemInf);
  StartProcess();
}

void PackItem::StartProcess() {
  if (!ItemInfoData_) return;
  Description->text = ItemInfoData_->productName_;
  Amount->text = Data_.price;
  ImageCache::show(*ProductPic,
                   ImageSource::named(ItemInfoData_->productName_, ItemInfoData_->productImgUrl_, false));
}

void PackItem::OnClick() {
  if (tapped()) purchaseStoreItem(Data_.productId);
}

void PackItem::purchaseStoreItem(const std::string& Sku) { Platform::get().billing->purchase(Sku); }

void BuyCoinClicked::Clicked() {
  for (const Text* text : object().getAllBelow<Text>()) logDetail(text->object().name + ": " + text->text);
}

}  // namespace carrom
