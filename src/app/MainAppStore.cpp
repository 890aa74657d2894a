/*
 * Takes in the catalogues of items and themes, keeps a copy of each and a list of the items in use
 * on either side, and fetches the pictures that belong to them. Requests go out through m_jabber,
 * which InitJabber must have made. HandleStoreItemsSuccess fills VirtualItemsStore, on which the
 * item lookups rest. The add functions put an item in its list and then tell the StoreManager, if
 * there is one. Pictures are delivered through callbacks, so code after a request must not count
 * on them.
 */
#include <algorithm>
#include <filesystem>

#include "app/MainApp.h"
#include "engine/system/Storage.h"
#include "match/CarromGame.h"
#include "records/AppData.h"
#include "records/AppSettings.h"
#include "records/PhoneHooks.h"
#include "service/CarromJabber.h"
#include "store/items/StoreManager.h"
#include "ui/ImageCache.h"

namespace carrom {
namespace {

// In the order of the catalogue; none without one.
Handles<VirtualStoreItem> itemsOf(const Handle<VirtualStore>& store) {
  Handles<VirtualStoreItem> all;
  // Before the first catalogue the result is empty, so loops over it need no test of their own.
  // The handles lead to the catalogue's items, and callers change those through them.
  if (store)
    for (const auto& category : store->getVirtualItemsStore())
      std::ranges::copy(category->getVirtualItems(), std::back_inserter(all));
  return all;
}

void replaceByCategory(Handles<VirtualStoreItem>& inUse, const Handle<VirtualStoreItem>& item) {
  const auto old = std::find_if(inUse.rbegin(), inUse.rend(), [&](const auto& other) {
    return other->StoreItemCategory == item->StoreItemCategory;
  });
  // base() of a reverse iterator points one past its element, hence the prev. With {striker A,
  // hand B} and a new striker C, base() points at B, prev gives A, and the list becomes {B, C}.
  if (old != inUse.rend()) inUse.erase(std::prev(old.base()));
  inUse.push_back(item);
}

// The texture goes to the store manager that there is when it has come.
void downloadTexture(MainApp& app, const VirtualStoreItem& item, bool isMe, Handle<Texture>& (*place)(Items&),
                     Event<>& complete) {
  // complete is captured by reference and must outlive the download; item is read here and not in
  // the callback.
  ImageCache::load(ImageSource::at(isMe ? item.Url() : item.opponentUrl), app,
                   [=, &complete](const CachedImage& image) {
                     StoreManager* manager = StoreManager::Instance;
                     // Without a picture or a manager the slot keeps its old texture, and complete
                     // is not raised.
                     if (!image || !manager) return;
                     place(isMe ? manager->myItems : manager->opponentItems) = image.texture;
                     complete();
                   });
}

void keepPictureSheet(MainApp& app, const std::string& url, const std::string& hash) {
  const ImageSource sheet{url, AppData::VIRTUAL_ITEM_IMAGE(), false};
  // Skips the download only if the hash is known, equals the stored one and the file can still be
  // read; a deleted file is thus fetched again.
  if (!hash.empty() && AppSettings::Instance().GiftsHash() == hash && readFile(*sheet.file)) return;
  ImageCache::reload(sheet, app, [hash](const CachedImage& image) {
    // Stored only once the sheet is in its file, so that a failed download is tried again next
    // time.
    if (image.inFile) AppSettings::Instance().GiftsHash = hash;
  });
}

std::string themeFile(const std::string& url, const std::string& extension) {
  return url + "_wp8." + extension;
}

}  // namespace

// --- Strikers, hands and toys

void MainApp::getStoreItemsHash() { m_jabber->getStoreItemsHash(); }
void MainApp::HandleStoreItemsHashSuccess(Text hash) { m_jabber->getStoreItems(hash); }
void MainApp::PurchaseStoreItem(Text productId, bool inAppDone) {
  m_jabber->PurchaseStoreItem(controlledTable(), productId, inAppDone);
}
void MainApp::StoreItemUpdate(Text productId, Text inUse, Text autoRecharge) {
  m_jabber->StoreItemUpdate(controlledTable(), productId, inUse, autoRecharge);
}

void MainApp::HandleStoreItemsSuccess(const VirtualStore& store, Text hash) {
  // An empty catalogue ends here and leaves an earlier VirtualItemsStore in place.
  isStoreLoaded = !store.getVirtualItemsStore().empty();
  if (!isStoreLoaded) return m_appDelegate.showMessageNotification("Retrieving gift items error.");
  VirtualItemsStore = make<VirtualStore>(store);
  downloadStoreInfo(VirtualItemsStore->infoUrl_);
  for (const auto& item : itemsOf(VirtualItemsStore)) {
    if (item->inUse) addMyStoreItem(item);
    if (item->IsDefault) downloadDefaultStrikerTextureForcefully(item);
  }
  // Texts that are no integer or do not fit an int are ignored: with 32 bits, 3000000000 is
  // dropped and not wrapped to a negative number.
  const auto equipOpponent = [this](Text index, Text url) {
    if (const auto id = readInteger(index); id && std::in_range<int>(*id))
      addOpponentStoreItem(static_cast<int>(*id), url);
  };
  // Must follow the assignment of VirtualItemsStore, since addOpponentStoreItem looks the items up
  // there.
  if (const CarromGame* game = CarromGame::getInstance())
    for (const auto& [seat, player] : game->activePlayers) {
      if (isCurrentUser(player->contact->FriendJid())) continue;
      equipOpponent(player->handIndex, player->handUrl);
      equipOpponent(player->strikerIndex, player->strikerUrl);
    }
  keepPictureSheet(*this, VirtualItemsStore->imageUrl_, hash);
}

void MainApp::HandleBuyStoreItemSuccess(Text, Text, Text cost, Text, Text) {
  if (CarromGame* game = CarromGame::getInstance(); game && VirtualItemsStore)
    game->updateMyMoneyInGame(std::max<std::int64_t>(toLong(cost), 0));
}

bool MainApp::IsVirtualGiftsAvailable() const {
  return VirtualItemsStore && !VirtualItemsStore->getVirtualItemsStore().empty();
}

std::string MainApp::IsProductPurchasedFromGiftStore(Text sku) const {
  for (const auto& item : itemsOf(VirtualItemsStore))
    if (item->SKU() == sku) return item->ProductID();
  return "";
}

void MainApp::addMyStoreItem(Handle<VirtualStoreItem> item) {
  replaceByCategory(MyinuseStoreItems, item);
  if (StoreManager::Instance) StoreManager::Instance->InitializeStoreItemsMy();
}

void MainApp::addOpponentStoreItem(Handle<VirtualStoreItem> item) {
  // A null item leaves the list alone, but the manager is still told; the overload below passes
  // one when no product matches.
  if (item) replaceByCategory(OpponentInuseStoreItem, item);
  if (StoreManager::Instance) StoreManager::Instance->InitializeStoreItemsOpponent();
}

void MainApp::addOpponentStoreItem(int productId, Text url) {
  if (!VirtualItemsStore) return;
  Handle<VirtualStoreItem> last;
  for (const auto& item : itemsOf(VirtualItemsStore))
    if (item->ProductID() == std::to_string(productId)) {
      // The url is set on each item with this id, while only the last goes into the list.
      item->opponentUrl = url;
      last = item;
    }
  addOpponentStoreItem(last);
}

void MainApp::updateStorePacket(bool isMine, Text inUse, Text autoRecharge, int productId, Text url) {
  const std::string id = std::to_string(productId);
  StoreManager* manager = StoreManager::Instance;
  const auto changeMine = [&](const Handle<VirtualStoreItem>& item) {
    // Empty texts mean no change, so a packet may carry one of the two settings alone.
    if (!autoRecharge.empty()) {
      item->autoRecharge = toBool(autoRecharge);
      if (manager) manager->RefreshUIElements(item->autoRecharge, id);
    }
    if (inUse.empty()) return;
    item->inUse = toBool(inUse);
    item->State = StoreItemState::IN_USE;
    if (manager) manager->InuseEquipToggle(id, item->StoreItemCategory);
    addMyStoreItem(item);
  };
  for (const auto& item : itemsOf(VirtualItemsStore)) {
    // When the packet sets inUse, the other strikers in use go back to EQUIP; other products of
    // other categories are left as they are.
    if (item->ProductID() != id) {
      if (inUse.empty() || item->StoreItemCategory != Category::Striker || !item->inUse) continue;
      item->inUse = false;
      item->State = StoreItemState::EQUIP;
    } else if (isMine) {
      changeMine(item);
    } else if (!url.empty()) {
      item->opponentUrl = url;
      addOpponentStoreItem(item);
    }
  }
}

void MainApp::downloadStrikerTexture(const Handle<VirtualStoreItem>& item, bool isMe) {
  downloadTexture(
      *this, *item, isMe, [](Items & items) -> auto& { return items.strikerItem.StikerTexture; },
      OnStrikerDownloadComplete);
}

void MainApp::downloadHandTexture(const Handle<VirtualStoreItem>& item, bool isMe) {
  downloadTexture(
      *this, *item, isMe, [](Items & items) -> auto& { return items.handItem.HandTexture; },
      OnHandDownloadComplete);
}

void MainApp::downloadDefaultStrikerTextureForcefully(const Handle<VirtualStoreItem>& item) {
  if (const auto file = StoreManager::texturePath(*item)) ImageCache::reload({item->Url(), file, false});
}

void MainApp::downloadStoreInfo(Text url) {
  if (url.empty()) return;
  // url is captured by value, as the caller's text may be gone when the picture comes.
  ImageCache::load({url, AppData::VIRTUAL_STORE_INFO_IMAGE()}, *this, [this, url](const CachedImage& image) {
    if (image.inFile) storeInfoUrl = url;
  });
}

// --- Themes, gifts and dealers

void MainApp::GetThemeStoreHash() { m_jabber->getThemeStoreHash(); }
void MainApp::GetThemeStoreItems(Text hash) { m_jabber->getThemeStoreItems(hash); }
void MainApp::PurchaseTheme(Text tableId, int themeIndex) { m_jabber->purchaseTheme(tableId, themeIndex); }
void MainApp::buyGiftItem(const SendGiftInfo& gift) { m_jabber->buyGiftItem(gift); }
void MainApp::getDealerStoreHash() { m_jabber->getDealerStoreHash(); }
void MainApp::HandleDealerStoreHash(Text hash) { m_jabber->getDealerStoreItems(hash); }

void MainApp::HandleThemeStoreItemsSuccess(Text, const VirtualThemeStore& themes) {
  ThemeStore = make<VirtualThemeStore>(themes);
  for (const auto& category : ThemeStore->m_themeCategories)
    for (const auto& theme : category->m_virtualThemes) {
      // An address "a/b" becomes "a/b_wp8.jpg"; an empty one must stay empty, or it would look
      // like a file.
      if (!theme->ThemeDetailUrl->empty()) theme->ThemeDetailUrl = themeFile(theme->ThemeDetailUrl, "jpg");
      if (!theme->ThemeUrl->empty()) theme->ThemeUrl = themeFile(theme->ThemeUrl, "zip");
    }
}

void MainApp::HandleBuyThemeSuccess(int index, Text url, Text cost, Text hash) {
  if (!ThemeStore) return;
  for (const auto& category : ThemeStore->m_themeCategories)
    for (const auto& theme : category->m_virtualThemes) {
      if (theme->ThemeIndex() != index) continue;
      theme->ThemeUrl = themeFile(url, "zip");
      theme->ThemeHash = hash;
      // A cost below 1 is not reported, though the theme has its new address and hash by then.
      if (const std::int64_t chips = toLong(cost); chips >= 1) m_appDelegate.onPurchaseThemeSuccess(chips);
      return;
    }
}

void MainApp::HandleBuyThemeError(Text error) { AlertDialog::Show("Theme purchase error: " + error); }

void MainApp::setDealerImageWidthHeight() {
  m_dealersStore->m_dealerImageWidth = m_dealersStore->m_dealerImageHeight = 75;
}

}  // namespace carrom
