#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/Notifying.h"
#include "base/PictureBytes.h"

// The virtual store (strikers, hands and toys for chips), the board themes, the dealers, and the products
// sold for money.
namespace carrom {

enum class Category { Striker, Hand, Toy };
enum class Shape { Circular, Square };
enum class StoreItemState { BUY, DOWNLOAD, EQUIP, IN_USE, RECHARGE };
enum class CurrentCategoryClicked { ON, OFF };

// An item of the store. Its stats come as texts "current/most"; the `set…` operations keep the text and fill
// the two numbers. A text without "/" or with anything else than whole numbers around it gives 0.
struct VirtualStoreItem : Notifying {
  Property<std::string> StoreItemName{*this, "StoreItemName"};  // also the folder and file of its picture
  Property<std::string> StoreItemCost{*this, "StoreItemCost"};
  Property<int> Index{*this, "Index"};  // of its icon in the sprite sheet
  Property<std::string> Url{*this, "Url"};
  Property<std::string> Hash{*this, "Hash"};
  Property<std::string> SKU{*this, "SKU"};
  Property<float> friction{*this, "friction"};      // accuracy
  Property<float> trajectory{*this, "trajectory"};  // aim line
  Property<float> power{*this, "power"};
  Property<float> energy{*this, "energy"};  // shots left
  Property<float> maxFriction{*this, "maxFriction"};
  Property<float> maxTrajectory{*this, "maxTrajectory"};
  Property<float> MaxPower{*this, "MaxPower"};
  Property<float> maxEnergy{*this, "maxEnergy"};
  Property<std::string> energyRatio{*this, "energyRatio"};
  std::string originalPowerStr;
  std::string originalFrictionStr;
  std::string originalTrajectoryStr;
  Property<std::string> powerName{*this, "powerName"};
  Property<std::string> frictioName{*this, "frictioName"};
  Property<std::string> trajectoryName{*this, "trajectoryName"};
  std::string opponentUrl;  // picture of this item as the opponent has it
  Property<std::int64_t> costToBuy{*this, "costToBuy"};
  Property<int> chargeCost{*this, "chargeCost"};
  Property<bool> autoRecharge{*this, "autoRecharge"};
  Property<float> ChanceLeft{*this, "ChanceLeft"};
  Property<bool> inUse{*this, "inUse"};
  Property<std::string> GoogleProductID{*this, "GoogleProductID"};
  Property<std::string> ProductID{*this, "ProductID"};  // the service's id; items are matched by it
  Property<bool> IsDefault{*this, "IsDefault"};         // the free item of its category
  int totalShots = 0;
  int shotsleft = 0;
  bool recharge = false;
  Category StoreItemCategory = Category::Striker;
  Shape StoreItemShape = Shape::Circular;
  StoreItemState State = StoreItemState::BUY;

  void setFriction(std::string_view text);
  void setTrajectory(std::string_view text);
  void setPower(std::string_view text);
  void setEnergy(std::string_view text);
  void setCategory(std::string_view word);  // "striker", "hands" or "toys"
  void setShape(std::string_view word);     // "square" or "circle"

  static float GetStartValue(std::string_view text);
  static float GetEndValue(std::string_view text);
};

// A category of the store with its items. The icon of the first item is that of the category.
struct VirtualStoreItemCategory : Notifying {
  VirtualStoreItemCategory(std::string name, std::string imageUrl, std::string shape);

  Property<std::string> CategoryName{*this, "CategoryName"};  // "striker", "hands" or "toys"
  Property<std::string> CategoryImageUrl{*this, "CategoryImageUrl"};
  Property<int> CategoryIndex{*this, "CategoryIndex", Tell::Always, -1};
  Property<bool> IsSelected{*this, "IsSelected"};
  Property<int> EquipedIndex{*this, "EquipedIndex"};
  Property<std::string> PanelShape{*this, "PanelShape"};  // "square" or "circle"
  Shape CatShape = Shape::Circular;

  const Handles<VirtualStoreItem>& getVirtualItems() const { return virtualItems_; }
  void addVirtualItem(Handle<VirtualStoreItem> item);  // ignores none and one that it has
  const std::string& getGategoryName() const { return CategoryName; }

 private:
  Handles<VirtualStoreItem> virtualItems_;
};

struct VirtualStore {
  static constexpr int ITEM_ICON_WIDTH = 96, ITEM_ICON_HEIGHT = 96;  // in the sprite sheet

  int iconsPerRow_ = 0;
  std::string imageUrl_;  // the sprite sheet
  std::string infoUrl_;   // the information picture

  const Handles<VirtualStoreItemCategory>& getVirtualItemsStore() const { return virtualItemsStore_; }
  void addVirtualItemCategory(Handle<VirtualStoreItemCategory> category);  // ignores one that it has
  int GetTotalStoreItems() const;
  void ClearData() { virtualItemsStore_.clear(); }

 private:
  Handles<VirtualStoreItemCategory> virtualItemsStore_;
};

// A look of the board.
struct VirtualTheme : Notifying {
  Property<std::string> ThemeHash{*this, "ThemeHash"};
  Property<std::string> ThemeName{*this, "ThemeName"};
  Property<std::string> ThemeCost{*this, "ThemeCost"};
  Property<int> ThemeIndex{*this, "ThemeIndex"};
  Property<std::string> ThemeUrl{*this, "ThemeUrl"};
  Property<std::string> ThemeDetailUrl{*this, "ThemeDetailUrl"};
  Property<std::string> ThemeDetailHash{*this, "ThemeDetailHash"};
};

struct VirtualThemeCategory : Notifying {
  Property<std::string> CategoryName{*this, "CategoryName"};
  Property<bool> IsSelected{*this, "IsSelected"};
  Handles<VirtualTheme> m_virtualThemes;
};

struct VirtualThemeStore {
  int m_imagesPerRow = 0;
  std::string m_themeImageUrl;
  std::string m_ImageHash;
  int m_themeImageWidth = 0;
  int m_themeImageHeight = 0;
  Handles<VirtualThemeCategory> m_themeCategories;
};

struct DealerStruct : Notifying {
  Property<std::string> DealerName{*this, "DealerName"};
  Property<std::string> BuyValue{*this, "BuyValue"};
  Property<int> Index{*this, "Index"};
  Property<std::int64_t> TotalTips{*this, "TotalTips"};
};

struct GameDealerStoreStruct {
  int m_dealerImageWidth = 50;
  int m_dealerImageHeight = 50;
  std::string m_hash;  // the one that was asked for
  Handles<DealerStruct> dealersList;
  int m_iconsPerRow = 0;
  std::string m_imageUrl;
  std::string m_imageName;
};

// The dealer of a table; also the answers to a tip and to a change of dealer.
struct GameDealerInfo {
  std::string m_tableId;
  std::string m_message;
  std::string m_playerid;
  std::string m_playerName;
  std::string m_dealerName;
  std::string m_imageUrl;
  std::string m_buyVal;
  std::string m_tips;  // all tips so far
  std::int64_t m_dealingSince = 0;
  std::string m_tipValue;
  std::string m_error;
  std::string m_dealerCost;
  int m_minTip = 0;

  void AddTip(int tip);
  GameDealerInfo copy() const { return *this; }
};

// News of the player's striker: recharged, worn out, or replaced by the default one.
struct StoreItemMyInfo {
  std::string itemRecharged;
  std::string strikerRechargeOrNot;
  std::string noChips;
  bool defaultStriker = false;
  std::string moneyDeducted;
};

// An item was equipped, or its automatic recharge switched; the text of the other of the two is empty.
struct StoreItemUpdate {
  std::string autoaRecharge;
  std::string playerId;
  std::string isEquiped;
  int giftID = 0;
  std::string url;
};

// Chips or diamonds for money.
struct InAppProductInfo {
  std::string productId_;  // of the billing service
  std::string productName_;
  std::string chipsValue_;
  std::string productImgUrl_;
  bool IsBestValue = false;
  bool IsPopular = false;
  PictureBytes ProductPic_;
  bool IfGiftStorePurchase = false;
};

struct InAppStruct {
  Handles<InAppProductInfo> BuyChipsList;
  Handles<InAppProductInfo> BuyDiamondsList;
  Handles<InAppProductInfo> BuyPackageList;
};

// A tile of the store's main menu.
struct StoreMainMenuStruct {
  enum class ItemTypeMainMenu { DIAMOND, CHIPS, STRIKER, EARN, PACKAGE };
  std::string name;
  ItemTypeMainMenu type = ItemTypeMainMenu::DIAMOND;
  std::string ProductImage;  // name of the picture
};

struct BuyChipsStruct {
  int chips = 0;
  float costInUsd = 0;
};
struct BuyDiamondStruct {
  int chips = 0;
  float costInUsd = 0;
};
struct StandardStrikerStruct {
  int chips = 0;
  float costInUsd = 0;
};
struct BuyStrikerStruct {
  std::vector<StandardStrikerStruct> Standard, Premium, Countries;
};

}  // namespace carrom
