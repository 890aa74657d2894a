/*
 * Supplies the game's values that aren't constants: the version from the device, paths in the data
 * directory, and addresses, domains and keys from the settings. Only the version is remembered
 * here; the others are put together again on each call.
 */
#include "records/AppData.h"

#include "base/Settings.h"
#include "engine/system/Storage.h"
#include "records/DeviceHelper.h"

namespace carrom {

const std::string& AppData::VERSION() {
  // Asked for once, at the first call, and then the same for the whole run; a platform's own
  // Device::call must be in place before that.
  static const std::string version = DeviceHelper::GetApplicationVersion();
  return version;
}

std::string AppData::AVATAR_DIRECTORY() { return engine::dataDirectory() / "AvatarDirectory"; }
std::string AppData::OPPONENT_AVATAR_DIRECTORY() {
  return engine::dataDirectory() / "OpponentAvatarDirectory";
}
std::string AppData::VIRTUAL_ITEM_IMAGE() { return engine::dataDirectory() / "all_gifts.png"; }
std::string AppData::VIRTUAL_STORE_INFO_IMAGE() { return engine::dataDirectory() / "info.png"; }

std::string AppData::Share_Url() {
  const std::string page = setting("download_page");
  // A page that starts with a slash is a path on the content address, which goes in front of it;
  // other text is returned unchanged.
  return page.starts_with('/') ? setting("content_address") + page : page;
}
std::string AppData::MAINTENANCE_CHECK_LINK() {
  return setting("content_address") + "/scheduled_maintenance.php";
}
std::string AppData::MAINTENANCE_LINK() { return MAINTENANCE_CHECK_LINK() + "?client=" + PLATFORM; }
std::string AppData::HOST_GUEST() { return setting("guest_domain"); }
std::string AppData::HOST_FACEBOOK() { return setting("social_domain"); }
std::string AppData::LEVEL_DEFAULT_HASH_ID() { return setting("level_file_tag"); }
std::string AppData::FACEBOOK_APP_ID() { return setting("social_app_id"); }
std::string AppData::ANALYTICS_API_KEY_ANDROID() { return setting("analytics_key_android"); }
std::string AppData::ANALYTICS_API_KEY_IOS() { return setting("analytics_key_ios"); }
std::string AppData::inAppBase64Publickey() { return setting("billing_public_key"); }

}  // namespace carrom
