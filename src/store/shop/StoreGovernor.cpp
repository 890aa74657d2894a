/*
 * Holds the store's data and decides which of its four screens is seen. On creation it fills the
 * menu and the lists of offers from fixed values; show then switches the panels so that at most
 * one is active. The screen from which the store was entered is kept in a static, which the shop's
 * back button reads.
 */
#include "store/shop/StoreGovernor.h"

#include "shell/MainApplication.h"

namespace carrom {
namespace {

using enum screenItendifier;

template <class Entry>
std::vector<Entry> repeated(std::initializer_list<Entry> entries, int times, std::vector<Entry> list = {}) {
  // Appends to the list passed in, if there is one: two entries and ten times one more make 12.
  for (int i = 0; i < times; ++i) list.insert(list.end(), entries);
  return list;
}

void noteWayBack() {
  // Moving between store pages leaves the noted screen as it is; otherwise going back would lead
  // into the store again.
  if (const auto before = navigator().previousScreen; !isStoreScreen(before))
    StoreGovernor::PreviousScreenBeforeStore = before;
}

}  // namespace

void StoreGovernor::onCreate() {
  HomeButton->setActive(true);
  HomeButton->setLocalScale(1.1f);
  Initialization();
}

void StoreGovernor::Initialization() {
  using enum StoreMainMenuStruct::ItemTypeMainMenu;
  using Striker = StandardStrikerStruct;
  noteWayBack();
  BuyStrikerListsAccess = {repeated<Striker>({{23, 45}, {25, 42}, {29, 46}}, 4),
                           repeated<Striker>({{123, 145}, {145, 142}, {129, 146}}, 4),
                           repeated<Striker>({{123, 145}, {67, 142}, {126, 146}}, 5)};
  BuyDiamondList = repeated<BuyDiamondStruct>({{6666, 1}}, 10, {{4444, 1}, {5555, 1}});
  BuyChipsList = repeated<BuyChipsStruct>({{888888, 1}}, 22, {{1234440, 1}, {999999, 1}});
  StoreMainMenuItemList = {{"DIAMOND", DIAMOND, Diamonds},
                           {"CHIPS", CHIPS, Chips},
                           {"PACKAGES", PACKAGE, Packcage},
                           {"EARN", EARN, Earn}};
}

void StoreGovernor::onDisable() {
  for (Object* child : object().children()) child->setActive(false);
}

void StoreGovernor::SwitchToScreen() { show(STORE_SCREEN_V2); }

void StoreGovernor::show(screenItendifier screen) {
  if (screen == STORE_SCREEN_V2) noteWayBack();
  object().setActive(true);
  ShopPanel->setActive(screen == STORE_SCREEN_V2);
  BuyChipsPanel->setActive(screen == STORE_SCREEN_V2_BUY_CHIPS);
  BuyDiamindPanel->setActive(screen == STORE_SCREEN_V2_BUY_DIAMONDS);
  BuyStrikerPanel->setActive(screen == STORE_SCREEN_V2_BUY_STRIKER);
}

}  // namespace carrom
