/*
 * Builds the tile of a store item and the tab of a category, and stores the parts in the fields
 * that `StoreItem` and `StoreCategoryItem` work on. The values of a tile stand in lines below its
 * picture, with the charging and buying rows at its bottom. Taps are wired here to the components'
 * methods.
 */
#include "store/StoreParts.h"
#include "store/legacy/StoreItem.h"

namespace carrom {

void buildStoreItem(Object& tile) {
  auto& item = tile.add<StoreItem>();
  on(tile.add<Touchable>().clicked, item, &StoreItem::OnStoreItemClicked);
  // One object serves as both the ground and the unhighlighted look, so hiding one hides the
  // other.
  item.itemBG = item.nonHighlight = tileGround(tile, "Card", filling(), kTeal).object();
  item.highlight = lamp(tile, at(kTop, vec2(130), {0, -4}), faded(kSaffron, 0.6f)).object();
  item.Name_ = label(tile, "Name", acrossTop(24, 8, 12), "", kNameType);
  item.GiftTexture = piece(tile, at(kTop, vec2(64), {0, -36}), PieceLook::STRIKER).object();
  item.downloadingProgressBar = progress(tile, "Download", acrossTop(4, 106, 48), kSaffron);

  float below = 116;
  const auto addValue = [&](const char* title, Ref<Text>& name, Ref<Picture>& bar, Ref<Text>& value) {
    // The exchange returns the old offset and moves on by 20. The four lines begin at 116, 136,
    // 156 and 176, each 18 high.
    Object& line = group(tile, title, acrossTop(18, std::exchange(below, below + 20), 14));
    name = label(line, "Name", at(kLeft, {56, 18}), title, kSmallType, kLeft);
    bar = progress(line, "Bar", filling(58, 6, 38, 6));
    value = label(line, "Value", at(kRight, {36, 18}), "", kSmallType, kRight);
  };
  // `addValue` needs a place for each title, but the item has no field for this one.
  Ref<Text> shots;
  addValue("Power", item.PowerName, item.Power_, item.powerValue);
  addValue("Accuracy", item.frictionName, item.Friction_, item.frictionValue);
  addValue("Aim line", item.trajectoryName, item.Trajectory_, item.trajectoryValue);
  addValue("Shots", shots, item.ChanceLeft_, item.energyRatio_);

  Object& charging = group(tile, "Charging", acrossBottom(kTouch, 68, 14));
  Object& automatic = group(charging, "AutoRecharge", share(0, 2, 8));
  on(automatic.add<Button>().clicked, item, &StoreItem::OnAutoRechargeClicked);
  item.AutoRechargeText = label(automatic, "Text", filling(28, 0, 0, 0), "Auto", kTextType, kLeft).object();
  // Both icons take the same spot; `ApplyChanges` shows one and hides the other.
  item.AutoRechargeOn = icon(automatic, "On", at(kLeft, vec2(20)), "tick", kGreen).object();
  item.AutoRechargeOff = icon(automatic, "Off", at(kLeft, vec2(20)), "close", kPale).object();
  item.chargedButtonBgSprite = picture(charging, "Charge", share(1, 2, 8), "recharged-button");
  item.Charge = item.chargedButtonBgSprite->object();
  item.chargeCost_ = label(item.Charge, "Cost", filling(), "Charge", kTextType);
  on(item.Charge->add<Button>().clicked, item, &StoreItem::OnChargeClicked);

  Object& buying = group(tile, "Buying", acrossBottom(kTouch, 18, 14));
  item.costToBuy_ = counter(buying, "Price", share(0, 2, 8), "chip", item.StoreItemPrice);
  item.cost = item.costToBuy_->object();
  // `swapColorsForPrice` exchanges the colours of this ground and the text on it, so the counter's
  // parent must carry a `Picture`.
  item.priceBG = item.cost->parent();
  item.ChipsIcon = item.priceBG->child("Icon");
  Button& buy = button(buying, "Buy", share(1, 2, 8), "BUY");
  // Only selects the tile, just as a tap elsewhere on it does.
  on(buy.clicked, item, &StoreItem::OnStoreItemClicked);
  item.buyButton = buy.object();
  item.BuyButtonText = buy.object().child(0)->get<Text>();
}

void buildStoreCategoryItem(Object& tab) {
  auto& category = tab.add<StoreCategoryItem>();
  on(tab.add<Button>().clicked, category, &StoreCategoryItem::onItemClick);
  // Made before the rings, which are pictures too: `loadVirtualItemImage` asks for a `Picture`
  // below the tab without giving a name.
  picture(tab, "Picture", filling(4), "icons/board");
  const auto addRing = [&](const char* name, Colour colour) -> Object& {
    Picture& ring = shape(tab, name, filling(), colour);
    ring.ring = 2;
    return ring.object();
  };
  category.CategoryOFF = addRing("Off", faded(kGold, 0.35f));
  category.CategoryON = addRing("On", kSaffron);
}

}  // namespace carrom
