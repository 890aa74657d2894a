#pragma once

#include <filesystem>
#include <optional>

#include "base/Event.h"
#include "records/TableRecords.h"

namespace engine {
class Texture;
}

namespace carrom {

// What one player has equipped.
struct Items {
  struct StrikerItem {
    Handle<engine::Texture> StikerTexture;
    // Each of the three is its base and what the striker adds.
    float accuracy = 0, defaultAccuracy = 200;
    float trajectory = kAimLine, defaultTrajectory = kAimLine,
          PrevInGameTrajectory = kAimLine;  // the aim line
    float power = 0, defaultPower = 8000;
    std::string url;
    std::int64_t costToBuy = 0;
    int chargeCost = 0;
    bool autoRecharge = false;
    float chanceLeft = 0;
  } strikerItem;
  struct HandItem {
    Handle<engine::Texture> HandTexture;
  } handItem;
};

// The equipped strikers and hands of both players, after the core's two lists of items in use. The player's
// own striker sets the board's accuracy, force and aim line, if a board is shown then; the opponent's sets
// nothing. The navigator makes it.
class StoreManager {
  using Item = const Handle<VirtualStoreItem>&;
  using Text = const std::string&;

 public:
  static inline StoreManager* Instance = nullptr;  // the last one that was made, while it lasts

  StoreManager() { Instance = this; }
  StoreManager(const StoreManager&) = delete;
  ~StoreManager() {
    if (Instance == this) Instance = nullptr;
  }

  Items myItems, opponentItems;
  Handle<VirtualStoreItem> strikerStoreItem;

  // To the core's downloads of textures.
  void subscribeEvents();
  void UnSubscribeEvents() { downloads_.end(); }
  void HandleOnStrikerDownloadComplete();
  void HandleOnHandDownloadComplete();

  // The core calls these when one of its lists has changed.
  void InitializeStoreItemsMy();
  void InitializeStoreItemsOpponent();

  void InitializeStrikerChangeMy(Item storeItem, bool isMe, Items& itemToImpelement);
  void InitializeStrikerChangeOpponent(Item storeItem, bool isMe, Items& itemToImpelement);
  void InitializeHandChangeMy(Item storeItem, bool isMe, Items&) { loadHand(storeItem, isMe, myItems); }
  void InitializeHandChangeOpponent(Item storeItem, bool isMe, Items&) {
    loadHand(storeItem, isMe, opponentItems);
  }
  void setMyInGameProperties();
  // Equips the free striker; those that were in use wait for a recharge. Nothing without a catalogue.
  void setDefaultStriker();

  // From the item's file, else by a download into memory.
  void DownloadItemTextureMy(Item storeItem, bool isMe) { loadStriker(storeItem, isMe, myItems); }
  void DownloadItemTextureOpponent(Item storeItem, bool isMe) { loadStriker(storeItem, isMe, opponentItems); }
  void DownloadItemTexture(Item storeItem, bool isMe) { loadStriker(storeItem, isMe, itemsOf(isMe)); }
  Handle<engine::Texture> getStrikerTexture(bool isMe) { return itemsOf(isMe).strikerItem.StikerTexture; }
  Handle<engine::Texture> getHandTexture(bool isMe) { return itemsOf(isMe).handItem.HandTexture; }

  // Where an item's texture is kept, such as "Striker/Gold/Gold.png". None for a name that can't be a file's.
  static std::optional<std::filesystem::path> texturePath(const VirtualStoreItem& item);
  static std::optional<std::filesystem::path> texturePath(Text category, Text name);

  // --- News for tiles of items. Each names the product by its id; the operations raise them.

  Event<Text, float> OnUpdateEnergyRatioText;  // the shots left
  Event<Item> OnRefreshStoreUIInuse;
  Event<bool, Text> OnRefreshUIElements;  // automatic recharge
  Event<StoreItemState, Text> OnSetState;
  Event<Text, Text> OnSetURL;           // the address first
  Event<float, Text> OnRefreshStoreUI;  // the shots left
  Event<Text, Category> OnInuseEquipToggle;
  Event<Text> OnResetItemUiValues;

  void UpdateEnergyRatioText(Text productId, float shotsLeft) {
    OnUpdateEnergyRatioText(productId, shotsLeft);
  }
  void RefreshStoreUIInuse(Item item) { OnRefreshStoreUIInuse(item); }
  void RefreshUIElements(bool autoRecharge, Text productId) { OnRefreshUIElements(autoRecharge, productId); }
  void SetState(StoreItemState state, Text productId) { OnSetState(state, productId); }
  void SetURL(Text url, Text productId) { OnSetURL(url, productId); }
  void RefreshStoreUI(float shotsLeft, Text productId) { OnRefreshStoreUI(shotsLeft, productId); }
  void InuseEquipToggle(Text productId, Category category) { OnInuseEquipToggle(productId, category); }
  void ResetItemUiValues(Text productId) { OnResetItemUiValues(productId); }

  void InitializeHandChange() {}
  void ChipStackMaterialChange() {}

 private:
  Items& itemsOf(bool isMe) { return isMe ? myItems : opponentItems; }
  void loadStriker(Item item, bool isMe, Items& holder);
  void loadHand(Item item, bool isMe, Items& holder);

  Subscriptions downloads_;
};

}  // namespace carrom
