// The game sells no strikers today; `StoreManager` keeps their records.
#pragma once

#include <any>
#include <deque>

#include "base/Jid.h"
#include "records/StoreRecords.h"
#include "ui/Theme.h"

namespace carrom {

class StoreItem;

// The store manager's news as records, for a dialog that wants to keep them until it is ready.
struct UpdateEnergyRatioTextStruct {
  std::string productId;
  float shotsLeft = 0;
};
struct SetStateStruct {
  std::string productId;
  StoreItemState state = StoreItemState::BUY;
};
struct RefreshStoreUIInuseStruct {
  Handle<VirtualStoreItem> StoreItem;
};
struct RefreshStoreUIElementsStruct {
  std::string productId;
  bool AutoRecharge = false;
};
struct SetUrlStruct {
  std::string url, ProductID;
};
struct RefreshStoreUIStruct {
  float shotsLeft = 0;
  std::string ProductID;
};
struct InuseEquipToggleStruct {
  Category storeItemCat = Category::Striker;
  std::string ProductID;
};
struct ResetUIElementsStruct {
  std::string ProductID;
};
enum class StoreItemRefreshEventType {
  UPDATE_ENERGY_RATIO_TEXT,
  SET_STATE,
  REFRESH_STORE_INUSE,
  REFRESH_STORE_ELEMENTS,
  SET_URL,
  REFRESH_STORE_UI,
  INUSE_EQUIP_TOGGLE,
  RESET_ITEM_UI_VALUES
};
struct StoreItemRefreshQueue {
  StoreItemRefreshEventType eventType;
  std::any item;  // the record of that type
};

// The data of the dialog that tiles and tabs belong to. The game has no such dialog, and reads only the tile
// that was tapped last.
class VirtualStoreItemsDialog : public Component {
 public:
  static inline Ref<StoreItem> selectedVirtualItem;
  static inline Handle<Texture> VirtualItemImage;  // the sheet with the pictures of all items

  Jid playerJid;
  Handle<VirtualStore> m_virtualItemStore;
  Handles<VirtualStoreItemCategory> m_VirtualStoreItemCategoryList;
  std::deque<StoreItemRefreshQueue> refreshQueue;

  Object::Builder gridTemplate, categoryTemplate, itemTemplate, squareItemTemplate;
  Ref<Object> timeLine, goVirtualItemGrid, goCategoryGrid, catagoryGridPositinObj, gridPositioContainer;
  Ref<Object> virtualItemScrollView, ScrollViewStoreItem, profilePic, userName, UserInfo;
  Ref<Object> leftBG, leftTopBG, rightBG, bottomBG, catergoryItemBG;
  Ref<Object> TopBG, RefTopBj, TopBjBackground, BottomBG, RefBottomBj;
  Ref<Object> buyButton, bugAllButton, closeButton, bottomPanel, lastSelectedCategory, LoadingScreen,
      InfoPanel;
  Ref<Text> textBUY, textBUYAll, catagoryLabel;

  float catagoryHeight = 100, totalHeight = 0, progressTemp = 0;
  std::int64_t BytesReceived = 0, totalSize = 0;
  bool isDownloadCompleted = false, isDownloadCanceled = false, isDownloadError = false,
       isdDownloading = false;
  bool isBGAnimating = false, isStartCalled = false, isItemsInitialized = false;
};

}  // namespace carrom
