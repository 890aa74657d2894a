/*
 * Shows the players nearby as rows and runs the search while the screen is enabled. onEnable
 * subscribes to the core's events and publishes the player; onDisable ends both and clears the
 * store. The core's nearByFriendStore is the source of the list: a found or lost player leads to
 * rebuild, which drops the rows, reads the store again and makes new ones. The subscriptions have
 * to exist before publish starts the search, or an early answer would be missed.
 */
#include "social/nearby/NearbyScreen.h"

#include <algorithm>

#include "app/MainApp.h"
#include "records/AppSettings.h"
#include "shell/MainApplication.h"
#include "social/Challenge.h"

namespace carrom {
namespace {

constexpr float kPitch = 80;
constexpr const char *kSearching = "Searching Friends...", *kFailed = "Publish Failed...";

bool hasName() { return core().CurrentUser && !core().CurrentUser->FriendName().empty(); }

}  // namespace

// The parameter has been moved from by the time of show, which therefore reads Data.
void NearbyButton::RefreshMyData(Handle<Friend> player) {
  SetFriendData(std::move(player));
  show(*Data);
}

void NearbyButton::OnBlackAndWhiteClicked() { challenge(*Data, "blackandwhite", FriendType::NEARBY); }
void NearbyButton::OnFreeStyleClicked() { challenge(*Data, "freestyle", FriendType::NEARBY); }
void NearbyButton::OnPotTheQueenClicked() { challenge(*Data, "potthequeen", FriendType::NEARBY); }

void NearbyScreen::onEnable() {
  MainApp& app = core();
  news_ += app.OnNearByPublishSuccess.listen([this] { OnNearByPublishSuccess(); });
  news_ += app.OnNearByPublishFailed.listen([this] { OnNearByPublishFailed(); });
  news_ += app.OnNearByFriendFound.listen([this] { OnNearByFriendFound(); });
  news_ += app.OnNearByFriendLost.listen([this](const auto& player) { OnNearByFriendLost(player); });
  news_ += app.OnNearByFriendImageChaged.listen([this](const auto& player) { updatePic(player); });
  // The core stops the search at a logout.
  news_ += app.OnLoggedOutHit.listen([this] { startOver(kSearching); });
  news_ += app.OnLoggedInComplete.listen([this] { publish(); });
  publish();
}

void NearbyScreen::publish() {
  AppSettings::Instance().NearbyEnable = true;
  FriendsCount = 0;
  startOver(kSearching);
  // onFrame reads this flag and publishes once more when a name turns up. That happens only once,
  // as the flag is then false.
  nameless_ = !hasName();
  core().StartNearBYPublishing();
}

// Nobody is published without a name, and after a login that comes a moment later.
void NearbyScreen::onFrame() {
  if (nameless_ && hasName()) publish();
}

void NearbyScreen::onDisable() {
  input->setValue("");
  toTop();
  SwitchOfNearby();
  news_.end();
  destroyRows();
}

void NearbyScreen::SwitchOfNearby() {
  if (!MainApp::m_mainApp) return;
  // The flag lets a second call skip the disconnecting, while the store is cleared in either case.
  if (AppSettings::Instance().NearbyEnable) {
    AppSettings::Instance().NearbyEnable = false;
    core().disconnectGoogleNearByClient();
  }
  core().nearByFriendStore.ClearStore();
}

void NearbyScreen::OnBackPressed() { navigator().leaveTo(navigator().previousScreen); }

void NearbyScreen::showStatus(const std::string& text) {
  NotifyScreen->child("Text")->get<Text>()->text = text;
  NotifyScreen->setActive(!text.empty());
  searching->setActive(text != kFailed);
}

void NearbyScreen::startOver(const char* status) {
  core().nearByFriendStore.ClearStore();
  rebuild();
  showStatus(status);
}

void NearbyScreen::OnNearByPublishSuccess() {
  if (currentFriendList.empty()) showStatus(kSearching);  // it publishes again after a pause
}

void NearbyScreen::OnNearByPublishFailed() { startOver(kFailed); }

void NearbyScreen::OnNearByFriendFound() {
  showStatus("");
  rebuild();
}

void NearbyScreen::OnNearByFriendLost(const Handle<Friend>&) {
  // The player handed over isn't used: the row goes because the store is read again, so the store
  // must have dropped the player by now.
  rebuild();
  if (currentFriendList.empty()) showStatus("No Friend Available...");
}

void NearbyScreen::updatePic(const Handle<Friend>& player) {
  for (const Object* row : rows())
    if (const auto one = row->get<NearbyButton>(); one->Data == player) one->RefreshMyData(player);
}

void NearbyScreen::rebuild() {
  destroyRows();
  InitializeTable();
  InstantiateListElements();
}

void NearbyScreen::InitializeTable() {
  removeList.clear();
  allFriends = core().nearByFriendStore.RealBuddyList();
  // Those online come first, and within both groups the store's order stays.
  std::ranges::stable_partition(allFriends, [](const auto& one) { return one->IsOnline(); });
  currentFriendList = allFriends;
}

void NearbyScreen::InstantiateListElements() {
  toTop();
  for (const auto& player : currentFriendList) addPlayer(player, -35);
  fitContent();
}

void NearbyScreen::addPlayer(const Handle<Friend>& player, float first) {
  // The slot is the number of places taken so far: from -35 the first three rows stand at -35,
  // -115 and -195.
  const int slot = static_cast<int>(LocalPosList.size());
  addRow(first - kPitch * static_cast<float>(slot), [&](Object& row) {
    row.setLocalScale({1.02f, 1, 1});
    row.get<NearbyButton>()->SetFriendData(player);
    row.get<NearbyButton>()->SetIndex(slot);
  });
}

// There is room for one row more than are listed: three rows get 4 * 80 = 320.
void NearbyScreen::fitContent() { setHeight(kPitch * static_cast<float>(LocalPosList.size() + 1)); }

void NearbyScreen::OnFriendFound(const Handle<Friend>& player) {
  currentFriendList.push_back(player);
  addPlayer(player, -60);
  fitContent();
}

void NearbyScreen::OnFriendLost(const Handle<Friend>& player) {
  std::erase(currentFriendList, player);
  // The rows are made again so that those after the gap get new slots and positions.
  destroyRows();
  for (const auto& other : currentFriendList) addPlayer(other, -45);
  fitContent();
}

}  // namespace carrom
