/*
 * Lets the games of one user find each other through a shared folder, where the lock on a profile
 * file shows that its game still runs. publish() writes and locks the file and keeps its
 * descriptor in held_; while that is open, step() calls look(), which compares the folder with
 * near_ and reports who came and who went. The system drops the lock when a process ends, so even
 * after a crash the next reader can tell the file is stale.
 */
#include "platform/NearbyFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "base/Clock.h"
#include "base/Text.h"

namespace carrom {
namespace {

constexpr std::int64_t kLookEvery = 1000;  // milliseconds
constexpr std::size_t kLongestProfile = 4096;
constexpr const char* kPublished = ".json";
// In the order of the arguments to "SetupNeaerbyClient". The first one is the key of near_.
constexpr const char* kMembers[] = {"mplayerID", "mHash", "mplayerName", "mXP", "mchips", "mLevel"};

bool makePrivate(const std::filesystem::path& folder) {
  // The result is ignored, since the folder may exist already. The lstat() below decides, and
  // refuses a symbolic link.
  mkdir(folder.c_str(), S_IRWXU);
  struct stat found {};
  return lstat(folder.c_str(), &found) == 0 && S_ISDIR(found.st_mode) && found.st_uid == getuid() &&
         (found.st_mode & (S_IRWXG | S_IRWXO)) == 0;
}

// What a running game has published; a file that was left behind is removed.
std::string readHeld(const std::filesystem::path& path) {
  // O_NONBLOCK keeps a named pipe from stopping the game here, and O_NOFOLLOW refuses links.
  const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NOFOLLOW | O_NONBLOCK);
  if (file < 0) return {};
  std::string text;
  // A shared lock is granted only when no game holds the exclusive one.
  if (flock(file, LOCK_SH | LOCK_NB) == 0) {
    unlink(path.c_str());
  } else {
    // A profile beyond 4096 bytes is cut, no longer parses, and is passed over by look().
    text.resize(kLongestProfile);
    text.resize(static_cast<std::size_t>(std::max<ssize_t>(read(file, text.data(), text.size()), 0)));
  }
  close(file);
  return text;
}

}  // namespace

NearbyFolder::NearbyFolder(Phone& phone, std::filesystem::path folder)
    : phone_(phone), folder_(std::move(folder)) {
  phone.methods["isGoogleServiceAvailable"] = [this](const Phone::Texts&) {
    phone_.callBack("setGoogleServiceAvailable", "True");
    return "";
  };
  phone.methods["SetupNeaerbyClient"] = [this](const Phone::Texts& profile) {
    publish(profile) ? phone_.callBack("NearByPublishedSuccess")
                     : phone_.callBack("NearByPublishedFailed", "no private folder");
    return "";
  };
  phone.methods["disconnectGoogleApiClient"] = [this](const Phone::Texts&) {
    withdraw();
    phone_.callBack("NearByDisconnectSuccess");
    return "";
  };
}

std::filesystem::path NearbyFolder::of(const std::string& service) {
  const char* runtime = std::getenv("XDG_RUNTIME_DIR");
  return std::filesystem::path(runtime && *runtime ? runtime : "/tmp") /
         ("carrom-nearby-" + std::to_string(getuid()) + "-" + escapeUrl(service));
}

// The file gets its name only when it is locked and whole, and before an older one goes.
bool NearbyFolder::publish(const Phone::Texts& profile) {
  if (profile.size() != std::size(kMembers) || !makePrivate(folder_)) return false;
  nlohmann::json members;
  for (std::size_t i = 0; i < profile.size(); ++i) members[kMembers[i]] = profile[i];
  const std::string text = members.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace);

  std::string draft = folder_ / "XXXXXX";
  // With O_CLOEXEC a program that the game starts can't inherit the descriptor and keep the lock
  // alive.
  const int file = mkostemp(draft.data(), O_CLOEXEC);
  if (file < 0) return false;
  const std::string name = draft + kPublished;
  // Locked before the rename: under its final name an unlocked file would be removed by the next
  // game that looks.
  if (flock(file, LOCK_EX | LOCK_NB) != 0 || write(file, text.data(), text.size()) != std::ssize(text) ||
      rename(draft.c_str(), name.c_str()) != 0) {
    unlink(draft.c_str());
    close(file);
    return false;
  }
  withdraw();
  held_ = file;
  file_ = name;
  tellAll_ = true;
  return true;
}

void NearbyFolder::withdraw() {
  if (held_ < 0) return;
  unlink(file_.c_str());
  close(std::exchange(held_, -1));
}

void NearbyFolder::step() {
  if (held_ >= 0 && (tellAll_ || steadyMilliseconds() - lookedAt_ >= kLookEvery)) look();
}

void NearbyFolder::look() {
  lookedAt_ = steadyMilliseconds();
  std::map<std::string, std::string> now;
  std::error_code error;
  for (std::filesystem::directory_iterator entry(folder_, error), end; !error && entry != end;
       entry.increment(error)) {
    // Drafts have no extension yet, so they are skipped too.
    if (entry->path() == file_ || entry->path().extension() != kPublished) continue;
    const std::string text = readHeld(entry->path());
    const auto profile = nlohmann::json::parse(text, nullptr, false);
    if (const auto id = profile.find(kMembers[0]); id != profile.end() && id->is_string()) now[*id] = text;
  }
  // With A and B in near_ and B and C in now, A is lost and C is found; B is told again only under
  // tellAll_.
  for (const auto& [id, profile] : near_)
    if (!now.contains(id)) phone_.callBack("onNearByFriendLost", profile);
  for (const auto& [id, profile] : now)
    if (tellAll_ || !near_.contains(id)) phone_.callBack("onNearByFriendFound", profile);
  near_ = std::move(now);
  tellAll_ = false;
}

}  // namespace carrom
