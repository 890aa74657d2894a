#include "engine/system/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

namespace engine {

bool lockForThisProgram(const std::filesystem::path& path) {
  int file = open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);  // a network disk locks only for writers
  if (file < 0) file = open(path.c_str(), O_RDONLY | O_CLOEXEC);      // a folder
  if (file < 0 || flock(file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return true;
  close(file);
  return false;
}

}  // namespace engine
