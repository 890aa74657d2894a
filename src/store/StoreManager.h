#pragma once

#include <filesystem>
#include <optional>

#include "base/Event.h"
#include "records/StoreRecords.h"

namespace engine {
class Texture;
}

namespace carrom {

// What one player has equipped.
struct Items {
  struct StrikerItem {
    Handle<engine::Texture> StikerTexture;
  } strikerItem;
  struct HandItem {
    Handle<engine::Texture> HandTexture;
  } handItem;
};

// The equipped strikers and hands of both players, after the core's two lists of items in use.
class StoreManager {
 public:
  static inline StoreManager* Instance = nullptr;  // the last one that was made, while it lasts

  StoreManager() { Instance = this; }
  StoreManager(const StoreManager&) = delete;
  ~StoreManager() {
    if (Instance == this) Instance = nullptr;
  }

  Items myItems, opponentItems;

  Event<bool, const std::string&> OnRefreshUIElements;  // automatic recharge, the product
  Event<const std::string&, Category> OnInuseEquipToggle;

  // The core calls these when one of its lists has changed.
  void InitializeStoreItemsMy() {}
  void InitializeStoreItemsOpponent() {}

  void RefreshUIElements(bool autoRecharge, const std::string& productId) {
    OnRefreshUIElements(autoRecharge, productId);
  }
  void InuseEquipToggle(const std::string& productId, Category category) {
    OnInuseEquipToggle(productId, category);
  }

  // Where an item's texture is kept, such as "Striker/Gold/Gold.png". None for a name that can't be a file's.
  static std::optional<std::filesystem::path> texturePath(const VirtualStoreItem& item);
};

}  // namespace carrom
