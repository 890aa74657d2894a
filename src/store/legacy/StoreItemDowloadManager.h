// The game gets its pictures from `ImageCache` today.
#pragma once

#include <filesystem>

#include "engine/system/Http.h"
#include "store/legacy/StoreItem.h"

namespace carrom {

// Downloads the picture of one item at a time into the file that the store manager reads, and unpacks
// archives. Each download ends with one completion, unless a newer one has taken its place.
class StoreItemDowloadManager {
 public:
  static constexpr std::size_t kLargestUnpacked = 256 << 20;  // bytes of a whole archive

  static StoreItemDowloadManager& Instance();
  static void Instance(const StoreItemDowloadManager&) {}  // there is no other

  Event<const HttpReply&> OnDownloadVirtualItemCompleted;  // also when it failed or was stopped
  Event<std::int64_t, std::int64_t> OnVirtualItemDownloadProgressCompleted;  // bytes so far; of all, or -1

  // Of the download that was started last.
  std::string StoreItemName, CategoryName;
  std::filesystem::path appPath;  // the data directory
  int Index = 0;
  Ref<StoreItem> DownloadingStoreItem;
  bool IsDownloading = false;
  std::int64_t BytesReceived = 0;

  void DownloadStoreItem(StoreItem& item, const std::string& StoreItemUrl, const std::string& name,
                         const std::string& StoreCatName);
  void StopThemeDownloading();
  void OnProgressChanged(std::int64_t received, std::int64_t total);
  void DownloadDataCompleted(HttpReply reply);

  // Throws at the first entry that can't be unpacked, is a link, leads out of the folder or makes the whole
  // too large. The files before it stay.
  static void ExtractZipFile(const std::filesystem::path& archiveFilenameIn, const std::string& password,
                             const std::filesystem::path& outFolder);

 private:
  Sequence download(std::string url);
  void dropClient();

  Ref<Component> client;                       // runs the download
  std::optional<std::filesystem::path> file_;  // below `appPath`
};

}  // namespace carrom
