#pragma once

#include <cstdint>
#include <set>
#include <string>

namespace carrom {

class AppSettings;

enum class Keep {
  Plain,
  Versioned,  // starts anew with each version of the game
  Secret      // in protected storage; an old plain text moves there
};

// One preference: read and written like a member, `preference()` gives the value where the type alone doesn't
// call for it. T is int, bool, std::string, or std::int64_t, which is kept as a text.
template <class T>
class Preference {
 public:
  Preference(AppSettings& settings, const std::string& key, T fallback, Keep keep = Keep::Plain);
  Preference(const Preference&) = delete;

  T operator()() const;
  operator T() const { return (*this)(); }
  Preference& operator=(const T& value);

 private:
  const std::string key_;
  const T fallback_;
  const Keep keep_;
};

// The player's preferences. A text that was set to "" and a number that was set to -1 read as the default
// again.
class AppSettings {
  std::set<std::string, std::less<>> keys_;

 public:
  static AppSettings& Instance();

  Preference<bool> NearbyEnable{*this, "NearbyEnable", false};
  Preference<std::string> FacebookAccountId{*this, "FBAccountIdKey", ""};
  Preference<std::string> FacebookAccessToken{*this, "FBAccessTokenKey", "", Keep::Secret};
  Preference<std::string> FacebookTokenExpirationTime{*this, "FBExpirationDateKey", ""};
  Preference<std::string> PushToken{*this, "UriSetting", ""};
  Preference<bool> PushNotificationOn{*this, "ToastSetting", true};
  Preference<bool> IsPlayerTurnVibrateEnabled{*this, "EnableVibration", true};
  Preference<bool> PowerStrikerPosition{*this, "PowerStrikerPos",
                                        true};  // the power slider stands on the left
  Preference<bool> isChatON{*this, "EnableChat", true};
  Preference<int> CarromSenstivity{*this, "CarromSenstivityy", 1};  // of the aim: 0 slow, 1 normal, 2 fast
  Preference<int> CarromColor{*this, "CarromColor", 1};             // of the board
  Preference<std::string> FirstLoggedInTime{*this, "FirstLoggedInTime", "", Keep::Versioned};
  Preference<bool> IsPlayerNotificationActivityEnabled{*this, "playerNotificationActivity", false};
  Preference<bool> IsFriendsNotificationActivityEnabled{*this, "friendNotificationActivity", true};
  Preference<bool> IsGameSoundEnabled{*this, "gameSoundEnabled", true};
  Preference<bool> IsTimeOverSoundEnabled{*this, "timeOverSound", true};
  Preference<bool> IsPlayerTurnSoundSoundEnabled{*this, "playerTurnSoundEnabled", true};
  Preference<bool> IsGameEffectSoundsEnabled{*this, "gameEffectsSoundsEnabled", true};
  Preference<std::string> GuestId{*this, "guest_id_New", "", Keep::Secret};  // also a guest's password
  Preference<std::string> GuestIdOLD{*this, "guest_id", ""};
  Preference<std::string> GuestName{*this, "GuestNameKey", ""};
  Preference<std::string> GuestImagePath{*this, "GuestImageKey", ""};
  Preference<std::string> GiftsHash{*this, "giftsHash", ""};  // of the store's sprite sheet
  Preference<int> FBLoginAskTimes{*this, "FbLoginASk", 0};
  Preference<std::string> LedgerDataToUpload{*this, "ledgerData", ""};  // finished local games, joined by "|"
  Preference<std::string> SPLedgerDataToUpload{*this, "spledgerData", ""};  // finished campaign levels
  Preference<std::string> LastLoginID{*this, "lastloginid", "dummyjid"};
  Preference<std::string> DeepLink{*this, "deeplink", ""};
  Preference<std::int64_t> GameCount{*this, "game_count", 0, Keep::Versioned};
  Preference<bool> DoNotShowAgainRateAndReview{*this, "dont_show_again", false, Keep::Versioned};

  std::int64_t MinBetValue = 0;  // not kept

  // The same for a key of one's own; T may also be float. False when nothing was stored.
  template <class T>
  static T GetValueOrDefault(const std::string& key, const T& fallback);
  template <class T>
  static bool AddOrUpdateValue(const std::string& key, const T& value);

  void clearFbLoginCredentials();

  // The hash of another player's picture stands under the player's id. An id comes from the network: one that
  // is the key of something else is ignored.
  bool SetBuddyHash(const std::string& buddyId, const std::string& hash);
  std::string GetBuddyHash(const std::string& buddyId) const;

 private:
  template <class T>
  friend class Preference;
  AppSettings() = default;
  bool isReserved(const std::string& key) const;
};

}  // namespace carrom
