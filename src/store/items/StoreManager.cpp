/*
 * Turns the items in use into values for the board and textures for the game. For each striker or
 * hand in the core's lists it looks for a texture file; if that can be read, the game manager is
 * told at once, else the core is asked for a download. The end of a download reaches the same
 * handlers, but only after subscribeEvents(). A striker's values are stored before its texture is
 * sought, and the player's own go on to the board if one is shown.
 */
#include "store/items/StoreManager.h"

#include <algorithm>

#include "app/MainApp.h"
#include "base/Words.h"
#include "engine/drawing/Texture.h"
#include "engine/system/Storage.h"
#include "match/CarromGame.h"
#include "shell/MainApplication.h"
#include "ui/CachePath.h"

namespace carrom {
namespace {

// The navigator is asked only when there is a screen switcher; callers must expect none.
Ref<GameManager> director() {
  return MainApplication::screenSwitcher ? navigator().gameManagerScript : Ref<GameManager>();
}

void takeValues(const VirtualStoreItem& item, Items::StrikerItem& striker) {
  const CarromGame* table = CarromGame::getInstance();
  // A negative length means that the table sets no line, and the striker's default counts. Zero is
  // a length like any other.
  const bool tableSetsLine = table && table->myCarrommenRayLenght >= 0;
  // Each sum starts from the default, so applying an item twice doesn't add its share twice. With
  // a friction of 15 the accuracy is 200 + 15 = 215.
  striker.accuracy = striker.defaultAccuracy + item.friction();
  striker.trajectory =
      (tableSetsLine ? table->myCarrommenRayLenght : striker.defaultTrajectory) + item.trajectory();
  striker.power = striker.defaultPower + item.power();
  striker.costToBuy = item.costToBuy();
  striker.chargeCost = item.chargeCost();
  striker.autoRecharge = item.autoRecharge();
  striker.chanceLeft = item.ChanceLeft();
}

// False when there is no file, or an empty one.
bool readTexture(const VirtualStoreItem& item, Handle<Texture>& texture) {
  const auto file = StoreManager::texturePath(item);
  // A refused name, a missing file and an empty one all end as no bytes, and the caller's texture
  // stays as it was.
  const std::string bytes = file ? readFile(*file).value_or("") : "";
  if (bytes.empty()) return false;
  // A new texture, so that whoever holds the former one keeps it unchanged.
  texture = make<Texture>();
  texture->load(bytes);
  return true;
}

}  // namespace

void StoreManager::subscribeEvents() {
  // Ends the former subscriptions, or a second call would have each download handled twice.
  downloads_.end();
  downloads_ += core().OnStrikerDownloadComplete.listen([this] { HandleOnStrikerDownloadComplete(); });
  downloads_ += core().OnHandDownloadComplete.listen([this] { HandleOnHandDownloadComplete(); });
}

void StoreManager::HandleOnStrikerDownloadComplete() {
  if (director()) director()->StrikerTextureChange();
}
void StoreManager::HandleOnHandDownloadComplete() {
  if (director()) director()->HandTextureChange();
}

void StoreManager::InitializeStoreItemsMy() {
  if (!MainApp::m_mainApp) return;
  for (const auto& item : core().MyinuseStoreItems) {
    // setDefaultStriker() relies on this check: it marks its item as in use before it adds it.
    if (!item->inUse) continue;
    if (item->StoreItemCategory == Category::Striker) InitializeStrikerChangeMy(item, true, myItems);
    if (item->StoreItemCategory == Category::Hand) InitializeHandChangeMy(item, true, myItems);
  }
}

void StoreManager::InitializeStoreItemsOpponent() {
  if (!MainApp::m_mainApp) return;
  // Here the whole list counts, whatever inUse says.
  for (const auto& item : core().OpponentInuseStoreItem) {
    if (item->StoreItemCategory == Category::Striker)
      InitializeStrikerChangeOpponent(item, false, opponentItems);
    if (item->StoreItemCategory == Category::Hand) InitializeHandChangeOpponent(item, false, opponentItems);
  }
}

void StoreManager::InitializeStrikerChangeMy(Item storeItem, bool isMe, Items& itemToImpelement) {
  takeValues(*storeItem, itemToImpelement.strikerItem);
  // This reads myItems, not the parameter, so the board gets the new values only if the caller
  // passed myItems, and only after takeValues().
  setMyInGameProperties();
  DownloadItemTextureMy(storeItem, isMe);
}

void StoreManager::InitializeStrikerChangeOpponent(Item storeItem, bool isMe, Items& itemToImpelement) {
  takeValues(*storeItem, itemToImpelement.strikerItem);
  DownloadItemTextureOpponent(storeItem, isMe);
}

void StoreManager::setMyInGameProperties() {
  const auto board = director();
  // Without an active board and its hand script nothing is sent; the values remain in myItems.
  if (!board || !board->object().active() || !board->handScriptRef) return;
  board->onCarromBoardSliderPressedTest(myItems.strikerItem.accuracy);
  board->onStrikerForceSliderPressedTest(myItems.strikerItem.power);
  board->onTrajectorySliderPressedTest(myItems.strikerItem.trajectory);
}

void StoreManager::setDefaultStriker() {
  if (!MainApp::m_mainApp || !core().VirtualItemsStore) return;
  const auto isStriker = [](Item item) { return item->StoreItemCategory == Category::Striker; };
  std::erase_if(core().MyinuseStoreItems, isStriker);  // it holds one at most
  for (const auto& category : core().VirtualItemsStore->getVirtualItemsStore())
    for (const auto& item : category->getVirtualItems()) {
      if (!isStriker(item)) continue;
      if (item->IsDefault) {
        // The item is changed before the event and the core's call, so that both find it in use.
        item->inUse = true;
        item->State = StoreItemState::IN_USE;
        OnRefreshStoreUIInuse(item);
        core().addMyStoreItem(item);  // which applies it
      } else if (item->inUse) {
        // Any other striker that was in use is emptied. Those that were neither in use nor the
        // default keep their state.
        item->State = StoreItemState::RECHARGE;
        item->inUse = false;
        item->energy = 0;
      }
    }
}

// --- Textures

void StoreManager::loadStriker(Item item, bool isMe, Items& holder) {
  // With a file the change is announced within this call; otherwise the holder keeps its former
  // texture for now.
  if (readTexture(*item, holder.strikerItem.StikerTexture)) return HandleOnStrikerDownloadComplete();
  core().downloadStrikerTexture(item, isMe);
}

void StoreManager::loadHand(Item item, bool isMe, Items& holder) {
  if (readTexture(*item, holder.handItem.HandTexture)) return HandleOnHandDownloadComplete();
  core().downloadHandTexture(item, isMe);
}

std::optional<std::filesystem::path> StoreManager::texturePath(const VirtualStoreItem& item) {
  static const Words<Category> folders = {
      {"Striker", Category::Striker}, {"Hand", Category::Hand}, {"Toy", Category::Toy}};
  return texturePath(std::string(folders.of(item.StoreItemCategory)), item.StoreItemName());
}

std::optional<std::filesystem::path> StoreManager::texturePath(Text category, Text name) {
  // Each step needs the path of the one before: for "Striker" and "Gold" it goes from Striker to
  // Striker/Gold to Striker/Gold/Gold.png. One refused part makes the whole result none.
  auto path = cachePath(category, "");
  if (path) path = cachePath(name, "", *path);
  return path ? cachePath(name, ".png", *path) : path;
}

}  // namespace carrom
