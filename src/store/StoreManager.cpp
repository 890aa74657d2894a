/*
 * Works out where an item's texture lies below the data directory: its category's folder, then a
 * folder named after the item. A name refused for the folder ends the search.
 */
#include "store/StoreManager.h"

#include "base/Words.h"
#include "engine/system/Storage.h"
#include "ui/CachePath.h"

namespace carrom {

std::optional<std::filesystem::path> StoreManager::texturePath(const VirtualStoreItem& item) {
  static const Words<Category> folders = {
      {"Striker", Category::Striker}, {"Hand", Category::Hand}, {"Toy", Category::Toy}};
  const std::string& name = item.StoreItemName();
  const auto folder = cachePath(name, "", engine::dataDirectory() / folders.of(item.StoreItemCategory));
  return folder ? cachePath(name, ".png", *folder) : std::nullopt;
}

}  // namespace carrom
