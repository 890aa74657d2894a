/*
 * Downloads one store picture at a time into a file and unpacks zip archives under limits on their
 * paths and size. A download runs as a sequence on a component of its own, `client`; destroying
 * that component is how a download is ended or replaced. Success, failure and stopping all pass
 * through `DownloadDataCompleted`, which writes the file, clears the state and tells the
 * listeners. Unpacking is separate and shares no state with the downloads.
 */
#include "store/legacy/StoreItemDowloadManager.h"

#include <sys/stat.h>
#include <zip.h>

#include <algorithm>
#include <fstream>

#include "base/Log.h"
#include "engine/system/Storage.h"
#include "records/Singleton.h"
#include "store/items/StoreManager.h"

namespace carrom {
namespace {

namespace fs = std::filesystem;

// Archives made on Unix keep the file mode in the upper 16 bits of the attributes: 0xA1FF0000
// gives 0xA1FF, a symbolic link.
bool isLink(zip_t* archive, zip_uint64_t index) {
  zip_uint8_t system = 0;
  zip_uint32_t attributes = 0;
  return zip_file_get_external_attributes(archive, index, 0, &system, &attributes) == 0 &&
         system == ZIP_OPSYS_UNIX && S_ISLNK(attributes >> 16);
}

// Judges the name after its dots are resolved: "a/../b" becomes "b" and may pass, while
// "a/../../b" becomes "../b" and is refused.
bool leadsOut(const fs::path& name) {
  const fs::path plain = name.lexically_normal();
  return plain.empty() || plain.is_absolute() || *plain.begin() == "..";
}

// Takes what it writes from `room`, whatever size the archive claims.
void unpack(zip_t* archive, zip_uint64_t index, const fs::path& path, std::size_t& room) {
  const std::unique_ptr<zip_file_t, decltype(&zip_fclose)> entry(zip_fopen_index(archive, index, 0),
                                                                 zip_fclose);
  if (!entry) throw std::runtime_error(zip_strerror(archive));
  if (path.has_parent_path()) fs::create_directories(path.parent_path());
  std::ofstream file(path, std::ios::binary);
  try {
    char buffer[4096];
    while (const zip_int64_t count = zip_fread(entry.get(), buffer, sizeof(buffer))) {
      // A negative count also keeps the loop going, so a read error ends up here and isn't taken
      // for the end of the entry.
      if (count < 0) throw std::runtime_error(zip_file_strerror(entry.get()));
      // Checked before the write, so no more than `room` bytes reach the disk. `room` is shared by
      // all entries of an archive.
      if (std::cmp_greater(count, room)) throw std::runtime_error("the archive is too large");
      room -= static_cast<std::size_t>(count);
      file.write(buffer, count);
    }
    // Flushing brings out write errors that the stream's buffer would otherwise hold back.
    if (!file.flush()) throw std::runtime_error(path.string() + " can't be written");
  } catch (const std::runtime_error&) {
    std::error_code ignored;
    // Removes the half-written file, but only if this call opened it. The error code keeps a
    // failed removal from replacing the first exception.
    if (file.is_open()) fs::remove(path, ignored);
    throw;
  }
}

}  // namespace

StoreItemDowloadManager& StoreItemDowloadManager::Instance() {
  static StoreItemDowloadManager instance;
  return instance;
}

void StoreItemDowloadManager::DownloadStoreItem(StoreItem& item, const std::string& StoreItemUrl,
                                                const std::string& name, const std::string& StoreCatName) {
  // Ends the running download before its fields are overwritten; its listeners get no completion.
  dropClient();
  Index = item.Index;
  StoreItemName = name;
  CategoryName = StoreCatName;
  BytesReceived = 0;
  DownloadingStoreItem = item;
  appPath = dataDirectory();
  file_ = StoreManager::texturePath(StoreCatName, name);
  IsDownloading = true;
  client = makeLasting<Component>("StoreItemDownload");
  client->start(download(StoreItemUrl));
}

void StoreItemDowloadManager::dropClient() {
  if (client) std::exchange(client, {})->object().destroy();
}

Sequence StoreItemDowloadManager::download(std::string url) {
  // `client` may already belong to a newer download when a listener returns, so the sequence
  // watches the component it began with.
  const Ref<Component> own = client;
  const HttpCall call = get(std::move(url));
  for (bool done = false; !done;) {
    co_await nextFrame();
    // Read before the byte count, so the last bytes are still reported in the round that ends the
    // loop.
    done = call.done();
    if (const auto received = static_cast<std::int64_t>(call.received()); received != BytesReceived)
      OnProgressChanged(received, call.expected() > 0 ? static_cast<std::int64_t>(call.expected()) : -1);
    if (!own) co_return;  // a listener has stopped it, or started another
  }
  DownloadDataCompleted(call.reply());
}

void StoreItemDowloadManager::StopThemeDownloading() {
  if (!client) return;
  HttpReply cancelled;
  cancelled.failure = HttpReply::Failure::kCancelled;
  cancelled.error = "it was stopped";
  DownloadDataCompleted(std::move(cancelled));
}

void StoreItemDowloadManager::OnProgressChanged(std::int64_t received, std::int64_t total) {
  BytesReceived = received;
  OnVirtualItemDownloadProgressCompleted(received, total);
}

void StoreItemDowloadManager::DownloadDataCompleted(HttpReply reply) {
  if (reply.ok()) try {
      // `file_` is empty if the store manager had no path for the name. That, like a failed write,
      // turns a good reply into a broken one, so listeners need to look only at the reply.
      if (!file_) throw std::runtime_error("no file can have that name");
      replaceFile(*file_, reply.bytes);
    } catch (const std::runtime_error& error) {
      reply.failure = HttpReply::Failure::kBroken;
      reply.error = error.what();
    }
  if (!reply.ok())
    log("Downloading error " + (reply.error.empty() ? std::to_string(reply.status) : reply.error));
  dropClient();
  IsDownloading = false;  // before the listeners, which may start the next one
  OnDownloadVirtualItemCompleted(reply);
}

void StoreItemDowloadManager::ExtractZipFile(const fs::path& archiveFilenameIn, const std::string& password,
                                             const fs::path& outFolder) {
  const std::unique_ptr<zip_t, decltype(&zip_discard)> archive(
      zip_open(archiveFilenameIn.c_str(), ZIP_RDONLY, nullptr), zip_discard);
  if (!archive) throw std::runtime_error(archiveFilenameIn.string() + " is no archive");
  if (!password.empty()) zip_set_default_password(archive.get(), password.c_str());
  std::size_t room = kLargestUnpacked;
  // The count is signed, hence the comparison that respects signs.
  for (zip_uint64_t i = 0; std::cmp_less(i, zip_get_num_entries(archive.get(), 0)); ++i) {
    zip_stat_t entry;
    if (zip_stat_index(archive.get(), i, 0, &entry) != 0)
      throw std::runtime_error(zip_strerror(archive.get()));
    const std::string name = entry.name;
    if (leadsOut(name) || isLink(archive.get(), i))
      throw std::runtime_error(name + " leads out of its folder");
    // Turns down an entry by its claimed size before a file is made; `unpack` then counts the real
    // bytes.
    if (entry.size > room) throw std::runtime_error("the archive is too large");
    // Folder entries are skipped, as `unpack` makes the parents of each file. An empty folder
    // therefore doesn't appear.
    if (!name.ends_with('/')) unpack(archive.get(), i, outFolder / fs::path(name).lexically_normal(), room);
  }
}

}  // namespace carrom
