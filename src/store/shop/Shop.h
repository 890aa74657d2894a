#pragma once

#include "shell/navigation/Screens.h"
#include "store/shop/StoreStrip.h"

// The store's first page: a strip of tiles that lead to the packs, and to a video for chips.
namespace carrom {

class StoreParent : public Balances {
 public:
  static inline Ref<StoreParent> m_StoreParent;

  StoreParent() { m_StoreParent = this; }

  // Set with the layout.
  Ref<Object> TopParent, TopParentRefTop, TopParentRefBottom;  // the header slides from one to the other
  Ref<Object> BackButton;

  screenItendifier SwitchTo_ = screenItendifier::STORE_SCREEN_V2;  // the page that was last asked for

  void OnStoreBackPressed();
  void SwitchToSubPanels(screenItendifier SwitchTo);  // only to the chips and to the diamonds
  void OnWatchVideoForFreeChipsClicked();

  void OnBuyChipsClicked();
  void OnBuyDiamondClicked();
  void OnBuyStrikerClicked();

 protected:
  void onEnable() override;
};

// Builds a tile for each entry of the governor's menu whenever it is shown, and slides them in.
class StoreScroller : public StoreStrip {
 public:
  static inline Ref<StoreScroller> m_StoreScroller;

  StoreScroller() { m_StoreScroller = this; }

  float WidthOfEle = 0;

  const StoreMainMenuStruct* ReturnCurrentData() const { return CurrentData; }  // none outside the layout

 protected:
  void onEnable() override { start(setPanel()); }

 private:
  Sequence setPanel();
  Sequence slideIn(Ref<Object> tile, float duration, float x);

  const StoreMainMenuStruct* CurrentData = nullptr;
};

class StoreMainMenuContent : public PassingRow {
 public:
  static constexpr const char *ProductImageName = "ProductImage", *HeadingTextName = "HeadingText";

  // Set with the layout.
  Ref<Text> BuyButtonText;
  Ref<Object> ComingSoon;

  StoreMainMenuStruct Data_;

  void SetMyData(const StoreMainMenuStruct& data);
  void OnClick();                     // acts half a second later
  void OnButtonTweenScaleFinished();  // the tiles part, unless the shop stays

  void SetContent();
  void OnButtonTweenPosFinished() {}

 private:
  Sequence act();
};

class StoreMenuItem : public Component {};

}  // namespace carrom
