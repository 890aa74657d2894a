/*
 * Keeps the newest bytes of a file that waits for the disk in a map, while one worker thread does
 * the writing. Callers put bytes into the map first and then queue a job, so a reader gets the new
 * content before it is written. An entry goes once its last waiting write is done, and the disk
 * answers again. The mutex guards the map alone and isn't held during disk work.
 */
#include "engine/system/LateFiles.h"

#include <map>
#include <mutex>

#include "base/Log.h"
#include "engine/system/Storage.h"
#include "engine/system/Worker.h"

namespace engine {
namespace {

using Bytes = std::shared_ptr<const std::string>;

struct Late {
  Bytes newest;
  int waiting = 0;  // to be written; the same bytes can be among them twice
};
struct Contents {
  std::mutex mutex;
  std::map<std::filesystem::path, Late> files;
};
Contents& contents() {
  static Contents all;
  return all;
}
Worker& writer() {
  static Worker thread;
  return thread;
}

// Set by write on the worker thread, so that readFile and replaceFile pass over the map there.
// Otherwise the comparison in write would find its own bytes, and replaceFile would wait for the
// thread it runs on.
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
  const auto late = contents().files.find(path);
  // With A and then B handed in for one path, waiting is 2, and the entry outlives the write of A.
  // There is none when dropFiles has taken the map meanwhile.
  if (late != contents().files.end() && --late->second.waiting == 0) contents().files.erase(late);
  return written;
}

}  // namespace

std::shared_future<bool> replaceFileLater(const std::filesystem::path& path, Bytes bytes) {
  {
    const std::lock_guard lock(contents().mutex);
    Late& late = contents().files[path];
    late.newest = bytes;
    ++late.waiting;
  }
  return writer().run([path, bytes] { return write(path, bytes); });
}

std::optional<std::string> lateContent(const std::filesystem::path& path) {
  if (isWriting) return std::nullopt;
  const std::lock_guard lock(contents().mutex);
  const auto found = contents().files.find(path);
  return found == contents().files.end() ? std::nullopt : std::optional(*found->second.newest);
}

void finishFiles() {
  {
    const std::lock_guard lock(contents().mutex);
    if (contents().files.empty()) return;
  }
  writer().run([] {}).wait();
}

void dropFiles() {
  writer().drop();
  std::map<std::filesystem::path, Late> dropped;
  {
    const std::lock_guard lock(contents().mutex);
    dropped.swap(contents().files);
  }
  // A file that already has its newest bytes stays.
  const auto removeOld = [&dropped] {
    std::error_code ignored;
    for (const auto& [path, late] : dropped)
      if (readFile(path) != *late.newest) std::filesystem::remove(path, ignored);
  };
  if (!dropped.empty()) writer().run(removeOld).wait();  // behind the one that has begun
}

}  // namespace engine
