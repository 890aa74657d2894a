#pragma once

#include "records/StoreRecords.h"
#include "shell/navigation/Screens.h"

namespace carrom {

// The store: one panel for four screens, with the shop and its three pages as its children. Hiding it hides
// them all.
class StoreGovernor : public Component {
 public:
  static inline Ref<StoreGovernor> m_StoreGovernor;
  // The navigator sets it too, as a page can be opened before there is a store.
  static inline screenItendifier PreviousScreenBeforeStore = screenItendifier::MAIN_SCREEN;

  StoreGovernor() { m_StoreGovernor = this; }

  // Set with the layout.
  std::string Diamonds, Chips, Earn, Packcage;  // the pictures of the shop's tiles
  Ref<Object> HomeButton;
  Ref<Object> ShopPanel, BuyChipsPanel, BuyDiamindPanel, BuyStrikerPanel;

  std::vector<StoreMainMenuStruct> StoreMainMenuItemList;
  BuyStrikerStruct BuyStrikerListsAccess;
  std::vector<BuyChipsStruct> BuyChipsList;  // no page reads these two: the packs are the service's
  std::vector<BuyDiamondStruct> BuyDiamondList;

  void Initialization();
  void SwitchToScreen();               // shows the shop
  void show(screenItendifier screen);  // the shop or one page, alone

 protected:
  void onCreate() override;
  void onDisable() override;
};

void buildStore(Object& panel);

}  // namespace carrom
