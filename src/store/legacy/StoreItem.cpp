/*
 * Gives the tile of a store item and the tab of a category their behaviour. Changes to a tile's
 * fields reach its widgets through `ApplyChanges`, while taps first record the tile as the
 * selected one and then ask the service or open a dialog. A tab fetches and decodes its picture in
 * a sequence.
 */
#include "store/legacy/StoreItem.h"

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Log.h"
#include "ui/Fetch.h"
#include "ui/ImageCache.h"

namespace carrom {

void StoreItem::onEnable() {
  Picture& light = *highlight->get<Picture>();
  light.setEnabled(true);
  light.setFill(1);
}

void StoreItem::onStart() {
  toBeRechargedOrBuy = false;
  setDownloadingProgress(0);
}

void StoreItem::ApplyChanges() {
  SetObjects();
  AutoRechargeOn->setActive(autoRecharge);
  AutoRechargeOff->setActive(!autoRecharge);
  changeChargeBg(autoRecharge);
}

void StoreItem::SetObjects() {
  // Indexed by the value of `State`, so the order must match the enumerators. A value past the end
  // changes neither the text nor `isEquiped`.
  static constexpr const char* kTexts[] = {"BUY", "Download", "Equip", "InUse", "Recharge"};
  const auto state = static_cast<std::size_t>(State);
  if (state >= std::size(kTexts)) return;
  BuyButtonText->text = kTexts[state];
  // The states before `EQUIP` leave the flag as it was.
  if (State >= StoreItemState::EQUIP) isEquiped = State == StoreItemState::IN_USE;
}

void StoreItem::changeChargeBg(bool isAutoRechage) {
  if (chargedButtonBgSprite)
    chargedButtonBgSprite->texture = Texture::named(isAutoRechage ? "buy-Holder" : "recharged-button");
}

void StoreItem::setCost(const std::string& price) { cost->get<Text>()->text = StoreItemPrice = price; }

void StoreItem::swapColorsForPrice() {
  std::swap(priceBG->get<Picture>()->colour, cost->get<Text>()->colour);
}

void StoreItem::OnAutoRechargeClicked() {
  OnStoreItemClicked();
  // The exchange sets the flag and returns its old value, so further taps send nothing until the
  // flag is cleared elsewhere.
  if (!std::exchange(core().AutorechargeButtonClicked, true))
    core().StoreItemUpdate(productID, "", autoRecharge ? "False" : "True");
}

void StoreItem::OnChargeClicked() {
  // With 10 of 10 shots left there is nothing to charge, and the tile isn't selected either.
  if (maxShots <= shotsLeft) return;
  OnStoreItemClicked();
  showDefaultDialog(std::to_string(chargeCost) + " Chips", "Are you sure you want to buy.");
}

void StoreCategoryItem::onItemClick() {
  logDetail(Category + " " + std::to_string(Index) + " " + object().name);
}

Sequence StoreCategoryItem::loadVirtualItemImage() {
  const Fetched file = co_await fetch(CategoryImageUrl);
  const auto texture = co_await ImageCache::decode(file.bytes);
  // Ends before the face is touched, so the tab keeps the picture it was built with.
  if (!texture) co_return log(file.error + "loadVirtualItemImage error     " + CategoryImageUrl);
  Picture& face = *object().getBelow<Picture>();
  face.texture = categoryImageTexture = texture;
  face.corner = Picture::kRoundEnds;
}

}  // namespace carrom
