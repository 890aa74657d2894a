#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <filesystem>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <variant>

namespace engine {

// The folder with all that is kept of a player: preferences, records, pictures, logs. Two programs with
// different folders know nothing of each other. Unless one is set at the start, it is the user's own.
std::filesystem::path dataDirectory();
void setDataDirectory(std::filesystem::path directory);

// The bytes of a file, or none when it can't be read.
std::optional<std::string> readFile(const std::filesystem::path& path);

// Gives a file a new content as a whole: whatever happens meanwhile, the old or the new one stands there.
// Makes the folder where it is missing. Throws std::system_error when it can't.
void replaceFile(const std::filesystem::path& path, std::string_view bytes, bool forUserAlone = false);

// Keeps a file that makes no sense from being written over: ".damaged" is put behind its name.
void setAside(const std::filesystem::path& path);

// Values under text keys, each a whole number, a float or a text. A key that is absent, or holds another kind
// of value, reads as the fallback. Changes are written to the file soon after, at the end at the latest. Any
// thread may use it.
class Preferences {
 public:
  explicit Preferences(std::filesystem::path file);
  Preferences(const Preferences&) = delete;
  ~Preferences();

  std::int32_t getInt(const std::string& key, std::int32_t fallback = 0) const { return get(key, fallback); }
  float getFloat(const std::string& key, float fallback = 0) const { return get(key, fallback); }
  std::string getText(const std::string& key, std::string fallback = {}) const { return get(key, fallback); }
  void setInt(const std::string& key, std::int32_t value) { set(key, value); }
  void setFloat(const std::string& key, float value) { set(key, value); }
  void setText(const std::string& key, std::string value) { set(key, std::move(value)); }
  bool has(const std::string& key) const;
  void remove(const std::string& key);

  void flush();  // writes now what has changed

 private:
  using Value = std::variant<std::int32_t, float, std::string>;

  template <class T>
  T get(const std::string& key, const T& fallback) const {
    const std::lock_guard lock(mutex_);
    const auto found = values_.find(key);
    const T* value = found == values_.end() ? nullptr : std::get_if<T>(&found->second);
    return value ? *value : fallback;
  }
  void set(const std::string& key, Value value);
  void read();
  void writeLater(const std::stop_token& end);

  const std::filesystem::path file_;
  mutable std::mutex mutex_;
  std::map<std::string, Value> values_;
  bool changed_ = false;
  std::atomic<bool> failed_{false};
  std::condition_variable_any wake_;
  std::mutex writing_;
  std::jthread writer_;
};

// A few texts that nobody else may read: each in a file of its own, encrypted with a key that is made for
// this folder, all readable by the user alone. A text that can't be written is known until the program ends.
// Any thread may use it.
class ProtectedStore {
 public:
  explicit ProtectedStore(std::filesystem::path directory) : directory_(std::move(directory)) {}

  std::optional<std::string> read(const std::string& name) const;
  void write(const std::string& name, const std::string& text);  // throws when it can't
  void remove(const std::string& name);

 private:
  std::optional<std::string> open(const std::string& name) const;

  const std::filesystem::path directory_;
  mutable std::mutex mutex_;
  mutable std::map<std::string, std::optional<std::string>> known_;
};

// Those of the data directory.
Preferences& preferences();
ProtectedStore& protectedStore();

}  // namespace engine
