/*
 * Runs the store's first page: the header slides in, the menu's entries become tiles, and a tap on
 * a tile leads to a page of packs or to a video. The strip waits for the governor's list, builds
 * each tile hidden while CurrentData points at its entry, and then lets it slide to its place. A
 * tapped tile springs back from 0.8 of its size and acts through StoreParent after a pause.
 */
#include "store/shop/Shop.h"

#include "integrations/AdManager.h"
#include "shell/MainApplication.h"
#include "shell/navigation/Tap.h"
#include "store/shop/StoreGovernor.h"

namespace carrom {
namespace {

using enum screenItendifier;
using enum StoreMainMenuStruct::ItemTypeMainMenu;

}  // namespace

void StoreParent::onEnable() {
  Balances::onEnable();
  playAnew<TweenPosition>(*TopParent, TopParentRefTop->localPosition(), TopParentRefBottom->localPosition(),
                          0.3f);
  playAnew<TweenScale>(*BackButton, vec3(0), vec3(1), 0.3f);
}

void StoreParent::OnStoreBackPressed() {
  tapped();
  object().setActive(false);
  navigator().leaveTo(StoreGovernor::PreviousScreenBeforeStore);
}

void StoreParent::SwitchToSubPanels(screenItendifier SwitchTo) {
  SwitchTo_ = SwitchTo;
  if (SwitchTo == STORE_SCREEN_V2_BUY_CHIPS || SwitchTo == STORE_SCREEN_V2_BUY_DIAMONDS)
    navigator().switchScreen(SwitchTo);  // which has the governor show that page alone
}

void StoreParent::OnWatchVideoForFreeChipsClicked() {
  if (passes(kService)) AdManager::showVideoForChips();  // nobody else would pay for it
}

void StoreParent::OnBuyChipsClicked() {
  if (tapped()) navigator().SwitchToBuyChips();
}
void StoreParent::OnBuyDiamondClicked() {
  if (tapped()) navigator().SwitchToBuyDiamonds();
}
void StoreParent::OnBuyStrikerClicked() { tapped(); }

// --- The strip

Sequence StoreScroller::setPanel() {
  const auto& menu = StoreGovernor::m_StoreGovernor->StoreMainMenuItemList;
  while (menu.empty()) co_await frameEnd();
  for (const StoreMainMenuStruct& entry : menu) {
    // The builder that addTile passes on reads the entry through ReturnCurrentData, so this must
    // be set first. The loop doesn't suspend, so the pointer is cleared again within the same
    // frame.
    CurrentData = &entry;
    Object& tile = addTile();
    tile.get<StoreMainMenuContent>()->SetMyData(entry);
    WidthOfEle = tile.rect()->size().x;
    const auto place = static_cast<float>(tile.siblingIndex());
    // Later tiles travel longer: for the third, place is 2, so it takes 0.7 seconds and, at a
    // width of 208, ends at 2 * 228 = 456.
    start(slideIn(tile, 0.1f + 0.3f * place, (WidthOfEle + kGap) * place));
  }
  CurrentData = nullptr;
  measure(object().childCount());
}

Sequence StoreScroller::slideIn(Ref<Object> tile, float duration, float x) {
  for (int i = 0; i < 4; ++i) co_await frameEnd();
  tile->moveToFirst();
  playAnew<TweenPosition>(*tile, {-100, 0, 0}, {x, 0, 0}, duration);
  tile->setActive(true);
}

// --- A tile

void StoreMainMenuContent::SetMyData(const StoreMainMenuStruct& data) {
  Data_ = data;
  object().descendant(ProductImageName)->get<Picture>()->texture = Texture::named(data.ProductImage);
  object().descendant(HeadingTextName)->get<Text>()->text = data.name;
  if (data.type == EARN) BuyButtonText->text = "FREEBIE";
  if (data.type != PACKAGE) return;
  BuyButtonText->colour = rgb(0x2d2d2d);
  ComingSoon->setActive(true);
  // The tile takes no taps, so act needs no case for this type.
  object().get<Touchable>()->usable = false;
  Object& plate = *BuyButtonText->object().parent();
  plate.get<Picture>()->setEnabled(false);
  plate.child("Closed")->setActive(true);
}

void StoreMainMenuContent::SetContent() {
  if (const auto* data = StoreScroller::m_StoreScroller->ReturnCurrentData()) Data_ = *data;
}

void StoreMainMenuContent::OnClick() {
  tapped();
  start(act());
}

Sequence StoreMainMenuContent::act() {
  playAnew<TweenScale>(*object().child("Card"), vec3(0.8f), vec3(1), 0.2f);
  // The card's tween ends after 0.2 seconds and sets off the parting of the tiles, which is still
  // under way when the page changes.
  co_await seconds(0.5f);
  StoreParent& shop = *StoreParent::m_StoreParent;
  if (Data_.type == DIAMOND) shop.SwitchToSubPanels(STORE_SCREEN_V2_BUY_DIAMONDS);
  if (Data_.type == CHIPS) shop.SwitchToSubPanels(STORE_SCREEN_V2_BUY_CHIPS);
  if (Data_.type == EARN && tapped()) shop.OnWatchVideoForFreeChipsClicked();
}

void StoreMainMenuContent::OnButtonTweenScaleFinished() {
  if (Data_.type == EARN) return;
  for (Object* tile : object().parent()->children()) {
    const vec3 from = tile->localPosition();
    tile->get<TweenPosition>()->curve = easeInOut;
    // slideIn puts each tile first in turn, so tiles that come in by menu order end up reversed:
    // indexes 0 and 1 are then the two on the right, and those leave to the right.
    playAnew<TweenPosition>(*tile, from, from + vec3(tile->siblingIndex() <= 1 ? 500 : -500, 0, 0), 0.5f);
  }
}

}  // namespace carrom
