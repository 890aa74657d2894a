#include "platform/SystemOpener.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <optional>

#include "base/Text.h"

namespace carrom {
namespace {

// Escapes what has no place in an address, so that no later program takes it for more than one.
std::string asOneWord(const std::string& url) {
  constexpr std::string_view kPunctuation = ":/?#[]@!&()*+,;=%";
  std::string word;
  for (const char c : url)
    word += kPunctuation.find(c) != kPunctuation.npos ? std::string{c} : escapeUrl({&c, 1});
  return word;
}

// In a session of its own, and with none of the game's files, connections and ignored signals.
std::optional<pid_t> launch(std::string program, std::string argument) {
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  for (const int stream : {STDIN_FILENO, STDOUT_FILENO, STDERR_FILENO})
    posix_spawn_file_actions_addopen(&files, stream, "/dev/null", O_RDWR, 0);
  posix_spawn_file_actions_addclosefrom_np(&files, STDERR_FILENO + 1);

  sigset_t all;
  sigfillset(&all);
  posix_spawnattr_t manner;
  posix_spawnattr_init(&manner);
  posix_spawnattr_setsigdefault(&manner, &all);
  posix_spawnattr_setflags(&manner, POSIX_SPAWN_SETSID | POSIX_SPAWN_SETSIGDEF);

  char* words[] = {program.data(), argument.data(), nullptr};
  pid_t id = 0;
  const int error = posix_spawnp(&id, words[0], &files, &manner, words, environ);
  posix_spawnattr_destroy(&manner);
  posix_spawn_file_actions_destroy(&files);
  return error == 0 ? std::optional(id) : std::nullopt;
}

}  // namespace

bool SystemOpener::open(const std::string& url) {
  if (url.starts_with('-')) return false;  // it would be an option
  const auto id = launch(program_, asOneWord(url));
  if (id) running_[*id] = url;
  return id.has_value();
}

void SystemOpener::step() {
  for (const auto& [id, url] : std::map(running_)) {
    int status = 0;
    if (waitpid(id, &status, WNOHANG) == 0) continue;
    running_.erase(id);
    if (WIFEXITED(status) && WEXITSTATUS(status) != 0) notOpened_(url);
  }
}

}  // namespace carrom
