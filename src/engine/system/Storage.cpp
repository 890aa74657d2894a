/*
 * Reads and replaces whole files, and builds two stores on that: preferences as JSON and encrypted
 * texts. A file is replaced by way of a temporary one, so that a reader finds the old content or
 * the new, not a part. Preferences are changed in memory and written by a thread of their own
 * after a short wait, while the protected store writes before it returns. Both stores are made on
 * first use, in the folder that is set at that time.
 */
#include "engine/system/Storage.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <fstream>
#include <memory>
#include <nlohmann/json.hpp>
#include <system_error>

#include "base/Log.h"
#include "engine/system/LateFiles.h"

namespace engine {
namespace {

namespace fs = std::filesystem;
using Json = nlohmann::json;

constexpr auto kWriteAfter = std::chrono::milliseconds(200);  // gathers the changes of a moment
constexpr auto kTryAgainAfter = std::chrono::seconds(5);      // when the disk is full, say

fs::path usersDirectory() {
  // A relative path is passed over, as the XDG rules ask, and HOME is tried next.
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data && *data == '/') return fs::path(data) / "carrom";
  const char* home = std::getenv("HOME");
  return home && *home ? fs::path(home) / ".local/share/carrom" : fs::temp_directory_path() / "carrom";
}

struct Stores {
  fs::path directory = usersDirectory();
  std::unique_ptr<Preferences> preferences;
  std::unique_ptr<ProtectedStore> secrets;
};
std::mutex storesMutex;
Stores& stores() {
  static Stores all;
  return all;
}

// Reads errno, so it has to follow the failed call with nothing between.
void check(bool ok, const fs::path& path) {
  if (!ok) throw std::system_error(errno, std::generic_category(), path.string());
}

class Descriptor {
 public:
  Descriptor(const fs::path& path, int flags, mode_t mode = 0)
      : number_(open(path.c_str(), flags | O_CLOEXEC, mode)) {
    // When this throws, the destructor doesn't run, so a number below 0 is never closed.
    check(number_ >= 0, path);
  }
  Descriptor(const Descriptor&) = delete;
  ~Descriptor() { close(number_); }
  operator int() const { return number_; }

 private:
  int number_;
};

}  // namespace

fs::path dataDirectory() {
  const std::lock_guard lock(storesMutex);
  return stores().directory;
}

void setDataDirectory(fs::path directory) {
  finishFiles();  // of the old one
  const std::lock_guard lock(storesMutex);
  // Destroys the former stores, and with them whatever preferences() and protectedStore() have
  // handed out. The old Preferences still write their last changes to the old folder, since they
  // keep their own path.
  stores() = Stores{fs::absolute(directory), nullptr, nullptr};
}

Preferences& preferences() {
  const std::lock_guard lock(storesMutex);
  auto& all = stores();
  if (!all.preferences) all.preferences = std::make_unique<Preferences>(all.directory / "preferences.json");
  return *all.preferences;
}

ProtectedStore& protectedStore() {
  const std::lock_guard lock(storesMutex);
  auto& all = stores();
  if (!all.secrets) all.secrets = std::make_unique<ProtectedStore>(all.directory / "protected");
  return *all.secrets;
}

std::optional<std::string> readFile(const fs::path& path) {
  // Content on its way to the disk goes before what the disk holds.
  if (auto late = lateContent(path)) return late;
  std::error_code error;
  const auto size = fs::file_size(path, error);
  if (error) return {};
  std::string bytes(size, '\0');
  std::ifstream file(path, std::ios::binary);
  // An empty file gives an empty string. None means that it couldn't be opened, or was shorter
  // than its size said.
  return file.read(bytes.data(), static_cast<std::streamsize>(size)) ? std::optional(std::move(bytes))
                                                                     : std::nullopt;
}

void replaceFile(const fs::path& path, std::string_view bytes, bool forUserAlone) {
  if (lateContent(path)) finishFiles();  // which would come behind this one
  const auto directory = path.has_parent_path() ? path.parent_path() : fs::path(".");
  fs::create_directories(directory);
  // In the same folder, because a rename can't cross from one file system to another.
  auto temporary = path;
  temporary += ".new";
  try {
    const Descriptor file(temporary, O_WRONLY | O_CREAT | O_TRUNC, forUserAlone ? 0600 : 0644);
    // The mode given to open counts just for a new file; a ".new" left behind earlier could have
    // wider permissions.
    if (forUserAlone) fs::permissions(temporary, fs::perms::owner_read | fs::perms::owner_write);
    while (!bytes.empty()) {
      // One call may take only a part: of 100 bytes with 60 written, the next round hands over the
      // last 40. A call interrupted by a signal is simply repeated.
      const auto written = write(file, bytes.data(), bytes.size());
      if (written < 0 && errno == EINTR) continue;
      check(written > 0, temporary);
      bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    // The bytes have to be on the disk before the rename, or a power cut could leave the new name
    // with incomplete content.
    check(fsync(file) == 0, temporary);
  } catch (...) {
    std::error_code ignored;
    fs::remove(temporary, ignored);
    throw;
  }
  fs::rename(temporary, path);
  fsync(Descriptor(directory, O_RDONLY | O_DIRECTORY));  // the new name lasts too
}

void setAside(const fs::path& path) {
  auto name = path;
  name += ".damaged";
  std::error_code error;
  // Takes the place of an earlier ".damaged" file. Where the rename fails, the log leaves out that
  // the file is kept.
  fs::rename(path, name, error);
  carrom::log(path.string() + " can't be read" +
              (error ? "" : "; it is kept as " + name.filename().string()));
}

Preferences::Preferences(fs::path file) : file_(std::move(file)) {
  // Comes before the thread starts, so values_ needs no lock here.
  read();
  writer_ = std::jthread([this](const std::stop_token& end) { writeLater(end); });
}

Preferences::~Preferences() {
  // Assigning an empty thread asks the old one to stop and joins it. The flush behind it then has
  // no rival and writes what is left.
  writer_ = {};
  flush();
}

void Preferences::read() {
  const auto bytes = readFile(file_);
  if (!bytes) return;
  // With false as the last argument, bad JSON gives a value that is no object, and doesn't throw.
  const Json all = Json::parse(*bytes, nullptr, false);
  if (!all.is_object()) return setAside(file_);
  for (const auto& [key, value] : all.items()) {
    // Other kinds, such as true or a list, are left out, and so are missing from the file after
    // the next write.
    if (value.is_number_integer()) values_[key] = value.get<std::int32_t>();
    if (value.is_number_float()) values_[key] = value.get<float>();
    if (value.is_string()) values_[key] = value.get<std::string>();
  }
}

void Preferences::set(const std::string& key, Value value) {
  {
    const std::lock_guard lock(mutex_);
    values_[key] = std::move(value);
    changed_ = true;
  }
  wake_.notify_one();
}

bool Preferences::has(const std::string& key) const {
  const std::lock_guard lock(mutex_);
  return values_.contains(key);
}

void Preferences::remove(const std::string& key) {
  {
    const std::lock_guard lock(mutex_);
    // Without such a key nothing has changed, and nothing is written.
    if (values_.erase(key) == 0) return;
    changed_ = true;
  }
  wake_.notify_one();
}

void Preferences::writeLater(const std::stop_token& end) {
  while (!end.stop_requested()) {
    {
      std::unique_lock lock(mutex_);
      wake_.wait(lock, end, [this] { return changed_; });
      // The condition is always false, so further changes don't cut the wait short: ten within 200
      // ms make one write. A request to stop does end it, and the flush below still follows.
      wake_.wait_for(lock, end, failed_ ? kTryAgainAfter : kWriteAfter, [] { return false; });
    }
    flush();
  }
}

void Preferences::flush() {
  // Held through the whole write, so that an older copy can't land on top of a newer one. mutex_
  // is held just while copying, so set and has don't wait for the disk.
  const std::lock_guard one(writing_);
  Json all = Json::object();
  {
    const std::lock_guard lock(mutex_);
    // Cleared together with the copying, so a change made during the write sets it again and gets
    // a write of its own.
    if (!std::exchange(changed_, false)) return;
    for (const auto& [key, value] : values_)
      std::visit([&, name = key](const auto& plain) { all[name] = plain; }, value);
  }
  try {
    // Text that isn't valid UTF-8 gets replacement characters here, where dump would otherwise
    // throw.
    replaceFile(file_, all.dump(1, ' ', false, Json::error_handler_t::replace));
    failed_ = false;
  } catch (const std::exception& error) {
    // Logs the first failure of a row; a success in between makes the next one be logged again.
    if (!failed_.exchange(true)) carrom::log(std::string("The preferences can't be kept: ") + error.what());
    const std::lock_guard lock(mutex_);
    // Wakes writeLater's condition again, so the write is repeated after 5 seconds even without a
    // new change.
    changed_ = true;
  }
}

namespace {

// A file holds the nonce, the tag and then the text, which keeps its length: 5 bytes of text make
// a file of 33.
constexpr std::size_t kKeySize = 32, kNonceSize = 12, kTagSize = 16;

std::string randomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), static_cast<int>(count)) != 1)
    throw std::runtime_error("there are no random numbers");
  return bytes;
}

const unsigned char* plain(std::string_view bytes) {
  return reinterpret_cast<const unsigned char*>(bytes.data());
}
unsigned char* plain(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

// AES-256 in Galois counter mode. The name belongs to what is checked, so that two files can't be swapped.
// Gives none when the text to open was made with another key or name, or has been changed.
std::optional<std::string> crypt(bool seal, std::string_view text, std::string_view key,
                                 std::string_view nonce, std::string_view name, std::string& tag) {
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                &EVP_CIPHER_CTX_free);
  std::string result(text.size(), '\0');
  int size = 0;
  EVP_CIPHER_CTX* c = context.get();
  // The name goes in with no place for output, so it is checked but not encrypted, and it has to
  // come before the text.
  bool ok = EVP_CipherInit_ex(c, EVP_aes_256_gcm(), nullptr, plain(key), plain(nonce), seal) == 1 &&
            EVP_CipherUpdate(c, nullptr, &size, plain(name), static_cast<int>(name.size())) == 1 &&
            EVP_CipherUpdate(c, plain(result), &size, plain(text), static_cast<int>(text.size())) == 1;
  // To open, the tag must be there before the final step, which compares it; when sealing, it
  // exists only after that step.
  if (!seal) ok = ok && EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()) == 1;
  ok = ok && EVP_CipherFinal_ex(c, plain(result) + size, &size) == 1;
  if (seal) ok = ok && EVP_CIPHER_CTX_ctrl(c, EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data()) == 1;
  return ok ? std::optional(result) : std::nullopt;
}

}  // namespace

std::optional<std::string> ProtectedStore::open(const std::string& name) const {
  const auto key = readFile(directory_ / "key");
  const auto bytes = readFile(directory_ / name);
  // The shortest file that can be opened has 28 bytes and holds an empty text.
  if (!key || key->size() != kKeySize || !bytes || bytes->size() < kNonceSize + kTagSize) return {};
  std::string tag = bytes->substr(kNonceSize, kTagSize);
  const std::string_view all = *bytes;
  return crypt(false, all.substr(kNonceSize + kTagSize), *key, all.substr(0, kNonceSize), name, tag);
}

std::optional<std::string> ProtectedStore::read(const std::string& name) const {
  const std::lock_guard lock(mutex_);
  const auto [found, isNew] = known_.try_emplace(name);
  // A failure is remembered as none too, so the disk isn't asked again until write gives the name
  // a text.
  if (isNew) found->second = open(name);
  return found->second;
}

void ProtectedStore::write(const std::string& name, const std::string& text) {
  const std::lock_guard lock(mutex_);
  known_[name] = text;
  auto key = readFile(directory_ / "key");
  // A new key makes files that were sealed with another one unreadable. The key lies beside the
  // texts, so no text may be called "key".
  if (!key || key->size() != kKeySize) replaceFile(directory_ / "key", *(key = randomBytes(kKeySize)), true);
  // Galois counter mode must not use a nonce twice with the same key, so each write draws a new
  // one, even for the same text.
  const std::string nonce = randomBytes(kNonceSize);
  std::string tag(kTagSize, '\0');
  const auto sealed = crypt(true, text, *key, nonce, name, tag);
  if (!sealed) throw std::runtime_error(name + " can't be encrypted");
  replaceFile(directory_ / name, nonce + tag + *sealed, true);
}

void ProtectedStore::remove(const std::string& name) {
  const std::lock_guard lock(mutex_);
  // The entry stays, holding none, so that read doesn't look for the file.
  known_[name].reset();
  fs::remove(directory_ / name);
}

}  // namespace engine
