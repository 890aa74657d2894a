#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Jid.h"
#include "records/Singleton.h"

namespace carrom {

// One pair of a link's query, as it stands there: nothing is decoded.
struct DeepLinkStruct {
  std::string urlKey = {}, urlValue = {};
  int pos = 0;
};

// The keys that lead somewhere. They are exact.
struct DeepLinkData {
  static constexpr std::string_view OPEN_SHOP = "open_shop", OPEN_ONLINE_MULTIPLAYER = "open_online",
                                    OPEN_OFFLINE_MULTIPLAYER = "open_offline",
                                    OPEN_SINGLE_PLAYER = "open_single", OPEN_LEADERBOARD = "open_leaderboard",
                                    FB_LOGIN = "fb_login", CASH_CURRENT_EVENTS = "cash_current_events",
                                    CASH_PLAYED_EVENTS = "cash_played_events",
                                    CASH_LEADERBOARD = "cash_leaderboard", REFFERAL_CODE = "invite_code";

  static bool ISUrlKeyValid(std::string_view keyValue);
};

// What an address may hold in the place of a fact about the game, the player or the device.
struct DeepLinkModifiers {
  static constexpr std::string_view APP_NAME = "$appName$", DEVICE_ID = "$DEVID$", USER_ID = "$FBID$",
                                    TOKEN = "$FBTOKEN$", OPERATOR = "$operator$",
                                    APP_VERSION = "$appVersion$", OS_VERSION = "$osVersion$",
                                    DEVICE_OEM = "$deviceOem$", NETWORK_TYPE = "$networkType$",
                                    ADVERTISING_ID = "$advertisingId$", DEVICE_ID_2 = "$deviceId2$",
                                    DEVICE_MODEL = "$deviceModel$", LATITUDE = "$latitude$",
                                    LONGITUDE = "$longitude$", SOURCE = "$source$";
};

// Links that lead to a place in the game, as "http://HOST/carrom?open_shop" with the setting
// `deep_link_host`; any other goes to the device's opener. The link with which the game was started, or
// brought back, is stored. It waits until the player is logged in, sits at no table and sees the main menu,
// and is performed once.
class DeepLink : public Singleton<DeepLink> {
 public:
  using Pairs = std::vector<DeepLinkStruct>;

  static inline std::string urlkey;  // of the last pair that was examined; empty before the first

  DeepLink() { urlkey.clear(); }

  void PerformDeepLinkOnUrl();  // the stored one, which is then forgotten
  // At once; but without a login a link into the game is stored.
  void PerformDeepLinkOnUrl(const std::string& deepLinkUrl);
  // Takes the step of the first known key. False when there is none, or no connection.
  bool DeepLinkAction(const Pairs& queryParam);

  static bool IsCarromDeepLinkURL(std::string_view deepLinkUrl);
  // None without a "?", and for a text that is no absolute address.
  static std::optional<Pairs> getQueryParameter(std::string_view urlLink);
  // For an empty text the link that the phone holds, which it then forgets; any other is filled in.
  static std::string getDeepLinkQueryData(const std::string& urlfordeeplink);

  static std::string checkAndUpdate(std::string urlLinkNew);  // fills in the DeepLinkModifiers, unescaped
  static std::string uniQueID();
  static bool inviteThroughWhatsapp(const std::string& message, const std::string& url);
  static bool InviteWahtsappIOSOnly(const std::string& /*message*/) { return true; }
  static bool InviteThroughFacebook(const std::string& /*messageURL*/) { return true; }
  static bool matchUrlKey(std::string_view key);  // a known one, but for the invite code
  void OnOpenSceneSuccess() { DeepLinkAction({{.urlKey = _deepLink}}); }

 protected:
  void onCreate() override;
  void onEnable() override;
  void onLateFrame() override;
  void onDisable() override { subscriptions.end(); }
  void onPause(bool paused) override;

 private:
  // What this login has told of a table at which the player still sits.
  enum class Seat { kUnknown, kJustTold, kRejoining, kSettled };

  void OnActiveTableRetrieveSuccess(const Jid& tableId);

  std::string _deepLink;
  Seat seat_ = Seat::kUnknown;
};

// Names to the phone who listens for its push messages.
struct PushCreator {
  void cretePushItem(const std::string& listener) const;
};

}  // namespace carrom
