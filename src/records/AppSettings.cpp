/*
 * Reads and writes the player's preferences in two stores: the engine's preferences for plain
 * values and its protected store for secret texts. A Preference passes its reads and assignments
 * to GetValueOrDefault and AddOrUpdateValue, or to readSecret and writeSecret when it is a secret
 * text. Each one also enters its key in the settings' set at construction. That set and screenKeys
 * decide which ids from the network may serve as keys for picture hashes.
 */
#include "records/AppSettings.h"

#include <type_traits>

#include "base/Log.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "records/AppData.h"

namespace carrom {
namespace {

// What screens keep under keys of their own.
const std::set<std::string, std::less<>> screenKeys = {
    "TutorialEnd",
    "TutorialPlayed",
    "FirstTime",
    "Norms",
    "camera",
    "IS_LIVE_SERVER",
    "avatarImage",
    "unsentReports",
    AppData::GUEST_NAME,
    AppData::HASH_CURRENT_XML,
    AppData::HAS_BEEN_USED,
    AppData::ACHIEVEMENT_COUNT,
    AppData::PLAYED_COUNT,
    AppData::WORLD_COUNT,
    AppData::UPDATED_FROM_SERVER,
    AppData::FIRST_MATCH_FOUND,
    AppData::WON_FIRST_GAME,
    AppData::PLAY_WITH_WORLD_CLICKED_FIRST_TIME,
    AppData::REACHED_LEVEL_3,
    AppData::REACHED_LEVEL_10,
    AppData::SHOW_AD_AFTER,
    Const::m_practiceCount,
    "com.zelvo.installnotifier.referrers",
    "com.zelvo.installnotifier.server_notified",
    "com.zelvo.installnotifier.user_notified",
};

// The protected copy is written before the plain one is removed, so a write that throws leaves the
// old plain text to be read. An empty text removes both copies.
bool writeSecret(const std::string& key, const std::string& text) {
  try {
    if (!text.empty()) engine::protectedStore().write(key, text);
    engine::preferences().remove(key);  // where older versions kept it
    if (text.empty()) engine::protectedStore().remove(key);
    return true;
  } catch (const std::exception& error) {
    log(std::string("A credential can't be kept: ") + error.what());
    return false;
  }
}

std::string readSecret(const std::string& key) {
  if (const auto text = engine::protectedStore().read(key)) return *text;
  const std::string old = engine::preferences().getText(key);
  // Moves a text still found in the plain preferences. It is returned even if the move fails, and
  // where the plain copy is still there, the next read tries again.
  if (!old.empty()) writeSecret(key, old);
  return old;
}

}  // namespace

template <class T>
T AppSettings::GetValueOrDefault(const std::string& key, const T& fallback) {
  const auto& store = engine::preferences();
  if constexpr (std::is_same_v<T, float>) {
    const float value = store.getFloat(key, -1);
    return value == -1 ? fallback : value;
  } else if constexpr (std::is_same_v<T, std::string>) {
    const std::string value = store.getText(key);
    return value.empty() ? fallback : value;
  } else if constexpr (std::is_same_v<T, std::int64_t>) {
    // Kept as text, so -1 isn't the mark of an absent value here as it is for the other numbers.
    return toLong(store.getText(key), fallback);
  } else {
    const int value = store.getInt(key, -1);
    // A bool is stored as 0 or 1, never -1, so a stored false stays false even where the fallback
    // is true.
    return value == -1 ? fallback : static_cast<T>(value);
  }
}

template <class T>
bool AppSettings::AddOrUpdateValue(const std::string& key, const T& value) {
  auto& store = engine::preferences();
  if constexpr (std::is_same_v<T, float>)
    store.setFloat(key, value);
  else if constexpr (std::is_same_v<T, std::string>)
    store.setText(key, value);
  else if constexpr (std::is_same_v<T, std::int64_t>)
    store.setText(key, std::to_string(value));
  else
    store.setInt(key, value);
  return true;
}

// A versioned key has the version at its end: "game_count" in version 1.0 becomes "game_count1.0",
// so another version finds nothing under its own key.
template <class T>
Preference<T>::Preference(AppSettings& settings, const std::string& key, T fallback, Keep keep)
    : key_(keep == Keep::Versioned ? key + AppData::VERSION() : key),
      fallback_(std::move(fallback)),
      keep_(keep) {
  // The key goes in as it is stored, with any version. The set must be built by now, so keys_ has
  // to stay declared ahead of the preferences in AppSettings: members are initialised in that
  // order.
  settings.keys_.insert(key_);
}

template <class T>
T Preference<T>::operator()() const {
  // Only texts can be secret; with any other type Keep::Secret is treated as plain, here and in
  // the assignment.
  if constexpr (std::is_same_v<T, std::string>)
    if (keep_ == Keep::Secret) return readSecret(key_);
  return AppSettings::GetValueOrDefault(key_, fallback_);
}

template <class T>
Preference<T>& Preference<T>::operator=(const T& value) {
  if constexpr (std::is_same_v<T, std::string>)
    if (keep_ == Keep::Secret) return writeSecret(key_, value), *this;
  AppSettings::AddOrUpdateValue(key_, value);
  return *this;
}

// The template bodies stand in this file alone, so each type used elsewhere needs its line here,
// or the program won't link. Float is listed for the two functions only, not as a Preference.
template class Preference<int>;
template class Preference<bool>;
template class Preference<std::string>;
template class Preference<std::int64_t>;
template int AppSettings::GetValueOrDefault(const std::string&, const int&);
template bool AppSettings::GetValueOrDefault(const std::string&, const bool&);
template std::string AppSettings::GetValueOrDefault(const std::string&, const std::string&);
template std::int64_t AppSettings::GetValueOrDefault(const std::string&, const std::int64_t&);
template float AppSettings::GetValueOrDefault(const std::string&, const float&);
template bool AppSettings::AddOrUpdateValue(const std::string&, const int&);
template bool AppSettings::AddOrUpdateValue(const std::string&, const bool&);
template bool AppSettings::AddOrUpdateValue(const std::string&, const std::string&);
template bool AppSettings::AddOrUpdateValue(const std::string&, const std::int64_t&);
template bool AppSettings::AddOrUpdateValue(const std::string&, const float&);

// Built at the first call, which also asks for the game's version, as the versioned preferences
// need it for their keys.
AppSettings& AppSettings::Instance() {
  static AppSettings settings;
  return settings;
}

void AppSettings::clearFbLoginCredentials() {
  // The access token is secret, so the empty text deletes it from both stores; the other two are
  // overwritten and then read as their default.
  for (auto* text : {&FacebookAccountId, &FacebookAccessToken, &FacebookTokenExpirationTime}) *text = "";
}

bool AppSettings::isReserved(const std::string& key) const {
  return keys_.contains(key) || screenKeys.contains(key);
}

// An id such as "camera" or "FBAccountIdKey" is refused with false and nothing is written;
// otherwise a stranger's id could overwrite a setting.
bool AppSettings::SetBuddyHash(const std::string& buddyId, const std::string& hash) {
  return !isReserved(buddyId) && AddOrUpdateValue(buddyId, hash);
}

std::string AppSettings::GetBuddyHash(const std::string& buddyId) const {
  // Refused for reading too, so that a setting's value is never handed out as a picture's hash.
  return isReserved(buddyId) ? std::string() : GetValueOrDefault(buddyId, std::string());
}

}  // namespace carrom
