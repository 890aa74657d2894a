// The game sells no strikers today; `BuyStrikerScroller` would show them.
#pragma once

#include "records/StoreRecords.h"
#include "store/legacy/VirtualStoreItemsDialog.h"

namespace carrom {

// The tile of a striker, hand or toy; no screen has one. It shows what its values were at `ApplyChanges`.
class StoreItem : public Component {
 public:
  int Index = 0;
  std::string url, name, hash, catName;
  bool isEquiped = false;
  Handle<VirtualStoreItemCategory> virtualStoreItemCatagory;
  Category StoreItemCat = Category::Striker;
  std::string SkU;
  bool IsDefault = false;
  std::string productID;  // as the service knows it
  float maxShots = 0, shotsLeft = 0, chanceLeft = 0, ToatalChances = 0;
  float friction = 0, MaxFriction = 0, trajectory = 0, MaxTrajectory = 0, power = 0, MaxPower = 0;
  std::int64_t costToBuy = 0;
  int chargeCost = 0;
  bool autoRecharge = false, toBeRechargedOrBuy = false;
  std::string StoreItemPrice = "0";
  StoreItemState State = StoreItemState::BUY;
  Ref<VirtualStoreItemsDialog> dialog;

  // Set with the layout.
  std::string chargedButtonDisableBgSpriteName, chargedButtonEnableBgSpriteName;
  Ref<Object> GiftTexture, priceBG, cost, highlight, nonHighlight, itemBG, Symbol, symbolBG;
  Ref<Object> AutoRechargeOn, AutoRechargeOff, AutoRechargeText;
  Ref<Object> buyButton, buy, download, equip, inuse, Charge, ChipsIcon;
  Ref<Picture> ChanceLeft_, Power_, Trajectory_, Friction_, chargedButtonBgSprite, downloadingProgressBar;
  Ref<Text> Name_, costToBuy_, chargeCost_, energyRatio_, BuyButtonText;
  Ref<Text> PowerName, powerValue, frictionName, frictionValue, trajectoryName, trajectoryValue;

  void ApplyChanges();
  void SetObjects();  // the button's text, and `isEquiped`, after `State`
  void changeChargeBg(bool isAutoRechage);
  void setCost(const std::string& price);
  const std::string& getcost() const { return StoreItemPrice; }
  void swapColorsForPrice();

  // From 0 to 1.
  void setDownloadingProgress(float percentageDone) { downloadingProgressBar->setFill(percentageDone); }
  void setDownloadComplete() { setDownloadingProgress(0); }
  void setDownloadCancelled() { setDownloadingProgress(0); }
  void setDownloadError() { setDownloadingProgress(0); }

  void OnStoreItemClicked() { VirtualStoreItemsDialog::selectedVirtualItem = this; }
  void OnAutoRechargeClicked();  // asks the service for the opposite; only the first tap of a run does
  void OnChargeClicked();        // tells the price, unless it is fully charged

  void setColorProfile() {}
  void animateScaleSelected() {}
  void animateScaleDeselected() {}

 protected:
  void onEnable() override;
  void onStart() override;
};

// The tab of a category. It loads its picture when it first runs, and shows it in a circle.
class StoreCategoryItem : public Component {
 public:
  int Index = 0, equipedIndex = 0;
  std::string Category, CategoryImageUrl, panelShape;
  std::vector<std::string> Items;
  Handle<Texture> categoryImageTexture;
  Ref<Object> CategoryON, CategoryOFF, PanelCategory;
  Ref<VirtualStoreItemsDialog> Dialog;
  CurrentCategoryClicked onOrOff = CurrentCategoryClicked::ON;
  Shape CatShape = Shape::Circular;

  void onItemClick();
  void SetOnOrOffTexture() {}

 protected:
  void onStart() override { start(loadVirtualItemImage()); }

 private:
  Sequence loadVirtualItemImage();
};

void buildStoreItem(Object& tile);  // about 200 wide and 320 high
void buildStoreCategoryItem(Object& tab);

}  // namespace carrom
