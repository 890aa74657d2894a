// The game keeps its preferences in `AppSettings` today.
#pragma once

#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <variant>

#include "engine/system/Storage.h"
#include "records/Singleton.h"

namespace carrom::ZelvoInstallNotifier {

// What the install notifier keeps in the preferences. The one instance is made on demand, on the main thread;
// then any thread may read and write. Writes wait in a queue: one a frame reaches the store, and the rest
// when the game ends.
class LocalStorage : public Singleton<LocalStorage> {
 public:
  static constexpr const char* GAME_OBJECT_NAME = "zelvo_install_referrer_notifier_game_object";
  static constexpr const char* INSTALL_REFFERS_KEY = "com.zelvo.installnotifier.referrers";
  static constexpr const char* SERVER_NOTIFIED_KEY = "com.zelvo.installnotifier.server_notified";
  static constexpr const char* USER_NOTIFIED_KEY = "com.zelvo.installnotifier.user_notified";
  static constexpr const char* INSTALL_REFFERS_DEFAULT = "";
  static constexpr bool SERVER_NOTIFIED_DEFAULT = false, USER_NOTIFIED_DEFAULT = false;

  enum class Event_Type { STORE_REFERRER, SERVER_NOTIFIED, USER_NOTIFIED };
  using Any = std::variant<std::monostate, int, float, std::string, bool>;
  struct ProcessEvent {
    Event_Type Type;
    Any Value;
  };

  static void AddHostObject() { Instance(); }
  // Takes a step on the main thread: at once when that calls, else in the next frame that has an instance.
  static void onMainThread(std::function<void()> step);

  std::string StoredReferrer() const {
    return GetValueOrDefault<std::string>(INSTALL_REFFERS_KEY, INSTALL_REFFERS_DEFAULT);
  }
  bool IsServerNotified() const { return GetValueOrDefault(SERVER_NOTIFIED_KEY, SERVER_NOTIFIED_DEFAULT); }
  bool IsUserNotifiedOnServer() const { return GetValueOrDefault(USER_NOTIFIED_KEY, USER_NOTIFIED_DEFAULT); }
  void StoredReferrer(std::string value) { RunOnMainThread(Event_Type::STORE_REFERRER, std::move(value)); }
  void IsServerNotified(bool value) { RunOnMainThread(Event_Type::SERVER_NOTIFIED, value); }
  void IsUserNotifiedOnServer(bool value) { RunOnMainThread(Event_Type::USER_NOTIFIED, value); }

  void RunOnMainThread(Event_Type type, Any value);

  static bool AddOrUpdateValue(const std::string& Key, const Any& value);  // at once; always true
  // A kept -1 and an empty text give the default; a missing integer or flag reads as 0.
  template <class T>
  static T GetValueOrDefault(const std::string& Key, const T& defaultValue) {
    const auto unless = [&](const auto& kept, const auto& none) {
      return kept == none ? defaultValue : T(kept);
    };
    if constexpr (std::is_same_v<T, int> || std::is_same_v<T, bool>)
      return unless(engine::preferences().getInt(Key), -1);
    else if constexpr (std::is_same_v<T, float>)
      return unless(engine::preferences().getFloat(Key, -1), -1.f);
    else if constexpr (std::is_same_v<T, std::string>)
      return unless(engine::preferences().getText(Key), "");
    else
      return defaultValue;
  }

 protected:
  void onCreate() override;
  void onFrame() override;
  void onQuit() override { writeAll(); }
  void onDestroy() override;

 private:
  bool writeNext();  // false when none waits
  void writeAll();

  std::mutex queueLock_;
  std::deque<ProcessEvent> eventQueue_;
};

}  // namespace carrom::ZelvoInstallNotifier
