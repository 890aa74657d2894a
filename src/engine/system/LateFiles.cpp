#include "engine/system/LateFiles.h"

#include <map>
#include <mutex>

#include "base/Log.h"
#include "engine/system/Storage.h"
#include "engine/system/Worker.h"

namespace engine {
namespace {

using Bytes = std::shared_ptr<const std::string>;

struct Contents {
  std::mutex mutex;
  std::map<std::filesystem::path, Bytes> newest;  // of each file that waits to be written
};
Contents& contents() {
  static Contents all;
  return all;
}
Worker& writer() {
  static Worker thread;
  return thread;
}

thread_local bool isWriting = false;

bool write(const std::filesystem::path& path, const Bytes& bytes) {
  isWriting = true;
  bool written = true;
  try {
    if (readFile(path) != *bytes) replaceFile(path, *bytes);
  } catch (const std::system_error& error) {
    carrom::log(std::string("A picture isn't kept: ") + error.what());
    std::error_code ignored;
    std::filesystem::remove(path, ignored);
    written = false;
  }
  const std::lock_guard lock(contents().mutex);
  std::erase_if(contents().newest, [&](const auto& one) { return one.first == path && one.second == bytes; });
  return written;
}

}  // namespace

std::shared_future<bool> replaceFileLater(const std::filesystem::path& path, Bytes bytes) {
  {
    const std::lock_guard lock(contents().mutex);
    contents().newest[path] = bytes;
  }
  return writer().run([path, bytes] { return write(path, bytes); });
}

std::optional<std::string> lateContent(const std::filesystem::path& path) {
  if (isWriting) return std::nullopt;
  const std::lock_guard lock(contents().mutex);
  const auto found = contents().newest.find(path);
  return found == contents().newest.end() ? std::nullopt : std::optional(*found->second);
}

void finishFiles() {
  {
    const std::lock_guard lock(contents().mutex);
    if (contents().newest.empty()) return;
  }
  writer().run([] {}).wait();
}

void dropFiles() {
  writer().drop();
  std::map<std::filesystem::path, Bytes> dropped;
  {
    const std::lock_guard lock(contents().mutex);
    dropped.swap(contents().newest);
  }
  const auto removeOld = [&dropped] {
    std::error_code ignored;
    for (const auto& [path, bytes] : dropped)
      if (readFile(path) != *bytes) std::filesystem::remove(path, ignored);
  };
  if (!dropped.empty()) writer().run(removeOld).wait();  // behind the one that has begun
}

}  // namespace engine
