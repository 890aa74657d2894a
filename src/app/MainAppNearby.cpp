/*
 * Publishes the user's own profile to devices nearby through named calls to the phone, and takes
 * the answers that come back as text. A profile found nearby arrives as JSON, is checked, and
 * becomes a Friend in nearByFriendStore, counted by nNearbyFriendCount; a lost one is taken out
 * again. Whether publishing may start at all hangs on the saved NearbyEnable setting, which both
 * publishing answers rewrite. Apart from that, it can take a location reading and log the phone's
 * country.
 */
#include <nlohmann/json.hpp>

#include "app/MainApp.h"
#include "app/ShellAccess.h"
#include "base/Log.h"
#include "base/Text.h"
#include "platform/Platform.h"
#include "records/AppSettings.h"

// Players nearby, and where the device is.
namespace carrom {
namespace {

// A member of a profile as a text; none where it is missing, or where the profile is broken.
std::optional<std::string> member(const nlohmann::json& profile, const char* name) {
  // On anything but an object, a failed parse included, find gives end(), so no check is needed
  // before it.
  const auto found = profile.find(name);
  if (found == profile.end() || found->is_structured()) return {};
  // Numbers and booleans come back as their JSON text, so 1200 gives "1200"; a null counts as
  // present but empty.
  return found->is_string() ? found->get<std::string>() : found->is_null() ? "" : found->dump();
}

}  // namespace

void MainApp::checkIsGoogleServiceAvaiable() { Platform::get().phone.call("isGoogleServiceAvailable"); }

void MainApp::StartNearBYPublishing() {
  // A failed publishing clears this setting, so later calls stop here until it is set again.
  if (!AppSettings::Instance().NearbyEnable) return;
  nNearbyFriendCount = 0;
  if (!CurrentUser || CurrentUser->FriendName().empty()) return;
  const carrom::CurrentUser& me = *CurrentUser;
  Platform::get().phone.call("SetupNeaerbyClient",
                             {me.FriendJid->Str(), me.Hash, me.FriendName(), std::to_string(me.Xp()),
                              std::to_string(me.Money()), std::to_string(me.Level())});
}

void MainApp::disconnectGoogleNearByClient() {
  isNearBySubscribed = false;
  Platform::get().phone.call("disconnectGoogleApiClient");
}

void MainApp::setGoogleServiceAvailable(Text answer) {
  if (const auto navigator = MainApplication::screenSwitcher)
    toBool(answer) ? navigator->enableNearByButton() : navigator->disableNearByButton();
}

void MainApp::NearByPublishedSuccess(Text) {
  AppSettings::Instance().NearbyEnable = isNearBySubscribed = bIsNearbySuccess = true;
  OnNearByPublishSuccess();
}

void MainApp::NearByPublishedFailed(Text reason) {
  AppSettings::Instance().NearbyEnable = isNearBySubscribed = bIsNearbySuccess = false;
  OnNearByPublishFailed();
  disconnectGoogleNearByClient();
  // Someone who cancelled knows why it ended, so only other reasons bring the dialog.
  if (reason != "cancelled")
    showDefaultDialog("Connection Error", "Unable to connect with Nearby devices. Please try again later.");
}

void MainApp::onNearByFriendFound(Text profile) {
  // With false as the last argument, broken JSON gives a discarded value instead of an exception.
  const auto parsed = nlohmann::json::parse(profile, nullptr, false);
  const auto name = member(parsed, "mplayerName"), hash = member(parsed, "mHash"), xp = member(parsed, "mXP"),
             chips = member(parsed, "mchips"), level = member(parsed, "mLevel"),
             id = member(parsed, "mplayerID");
  if (name && hash && xp && chips && level && id && !isCurrentUser(*id))
    addNearByFriendFound(*name, *hash, *xp, *chips, *level, *id);
}

void MainApp::addNearByFriendFound(Text name, Text hash, Text xp, Text money, Text level, Text id) {
  const Jid address(id);
  // The bare address is the key for adding, finding and removing, so a player announced twice is
  // neither stored nor counted twice.
  const std::string bare = address.BareJid().Str();
  if (address.Node().empty() || nearByFriendStore.GetFriend(bare)) return;
  ++nNearbyFriendCount;
  const auto player = make<Friend>(Gender::Unknown, name, bare, id);
  player->Xp = toInt(xp);
  player->Money = toLong(money);
  player->Level = toInt(level);
  player->Hash = hash;
  nearByFriendStore.AddFriend(player);
  // Asked for after the player is stored, because takePicture looks for the player in
  // nearByFriendStore.
  VCardManager::GetVCard(address.Node(), "", address.Domain(), true);
  OnNearByFriendFound();
}

void MainApp::onNearByFriendLost(Text profile) {
  if (const auto id = member(nlohmann::json::parse(profile, nullptr, false), "mplayerID"))
    removeNearByFriend(*id);
}

void MainApp::removeNearByFriend(Text id) {
  const auto player = nearByFriendStore.GetFriend(Jid(id).BareJid().Str());
  if (!player) return;
  // StartNearBYPublishing zeroes the count but leaves the store alone, so the count may be 0 here
  // already.
  if (nNearbyFriendCount > 0) --nNearbyFriendCount;
  nearByFriendStore.RemoveFriend(*player);
  OnNearByFriendLost(player);
}

// --- Where the device is

// Takes one reading, which nobody looks at.
Sequence MainApp::trackUserLocation() {
  using enum Location::Status;
  Location& location = *Platform::get().location;
  if (!location.enabledByUser()) {
    location.last();
    co_return;
  }
  location.start(1, 1);
  // Thirty waits of a second each; waits is 0 when time has run out, and then no reading is taken.
  int waits = 30;
  for (; waits > 0 && location.status() == kInitializing; --waits) co_await seconds(1);
  if (waits > 0 && location.status() != kFailed) location.last();
  location.stop();
}

void MainApp::getLocalContryCode() { Platform::get().phone.call("getLocalContry"); }
void MainApp::setLocalContry(Text country) { logDetail("The phone's country: " + country); }

}  // namespace carrom
