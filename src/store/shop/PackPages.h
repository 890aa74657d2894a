#pragma once

#include "shell/navigation/Screens.h"
#include "store/shop/StoreStrip.h"

// The pages on which chips and diamonds are bought for money. They are one scheme; a `PackKind` tells them
// apart.
namespace carrom {

struct PackKind {
  Handles<InAppProductInfo> InAppStruct::*list;
  int patience;            // checks for the inventory, a tenth of a second each, before it closes; 0: no end
  screenItendifier other;  // where its switch button leads
};
constexpr PackKind kChipPacks{&InAppStruct::BuyChipsList, 0, screenItendifier::STORE_SCREEN_V2_BUY_DIAMONDS};
constexpr PackKind kDiamondPacks{&InAppStruct::BuyDiamondsList, 100,
                                 screenItendifier::STORE_SCREEN_V2_BUY_CHIPS};

class PackPage : public Balances {
 public:
  explicit PackPage(const PackKind& itsKind) : kind(itsKind) {}

  const PackKind kind;
  Ref<Object> BackButton;

  void OnCrossButtonClicked();
  void switchPage();

 protected:
  void onCreate() override;
};

// Waits for the prices whenever it is shown, then builds a row for each pack that has one, in columns of two.
class PackScroller : public StoreStrip {
 public:
  Ref<Object> waiting, empty;  // set with the layout: what is shown while there are no rows

  float TempWidthOfItemPanel = 197.4f, TempHeightOfItemPanel = 300;  // of a row
  int NoOfEle = 0;
  std::vector<ProductDetails> inv;

  Sequence UpdateStore();
  void MypanelAndItemPositioning(const Inventory& inventory);
  void DisplayAllEleMents() { start(DisplayAllEleMentsCourotine()); }
  Sequence DisplayAllEleMentsCourotine();

 protected:
  void onEnable() override { start(UpdateStore()); }
};

// One pack. A tap hands it to the device's store; what comes of that shows in the balances.
class PackItem : public PassingRow {
 public:
  static constexpr const char *ProductTextName = "ProductText", *ButtonPriceTextName = "ButtonPriceText";

  // Set with the layout.
  Ref<Text> Description, Amount;  // its name, and its price
  Ref<Picture> ProductPic;

  ProductDetails Data_;
  Handle<InAppProductInfo> ItemInfoData_;
  Ref<Object> ProductTextGameObj, ButtonPriceTextGameObj;  // of its two texts, once `GotRef`
  bool GotRef = false;

  void GetAllReferences();  // finds those by their names
  void SetData(const ProductDetails& details, Handle<InAppProductInfo> itemInf);
  void StartProcess();  // shows them
  void OnClick();
  void purchaseStoreItem(const std::string& Sku);

 protected:
  void onCreate() override { GetAllReferences(); }
};

class BuyChipsParent : public PackPage {
 public:
  BuyChipsParent() : PackPage(kChipPacks) {}
  void SwitchToBuyDiamondsScreen() { switchPage(); }
};
class BuyDiamondParent : public PackPage {
 public:
  BuyDiamondParent() : PackPage(kDiamondPacks) {}
  void SwitchToBuyChipsScreen() { switchPage(); }
};

class BuyChipsScroller : public PackScroller {
 public:
  static inline Ref<BuyChipsScroller> m_BuyChipsScroller;
  BuyChipsScroller() { m_BuyChipsScroller = this; }
};
class BuyDiamondScroller : public PackScroller {
 public:
  static inline Ref<BuyDiamondScroller> m_BuyDiamondScroller;
  BuyDiamondScroller() { m_BuyDiamondScroller = this; }
};

using BuyChipsItem = PackItem;
using BuyDiamondItem = PackItem;

// Two older scripts of the chips page, which no button calls.
class BuyCoinClicked : public Component {
 public:
  void Clicked();  // logs the texts below it
};
class BuyCoinsScript : public Component {
 public:
  Ref<Object> menuUI;
};

}  // namespace carrom
