/*
 * Fetches a picture, decodes it just to learn whether it is one, and writes the bytes as they came
 * to a file.
 */
#include "social/legacy/ImageHelper.h"

#include "base/Log.h"
#include "engine/system/Storage.h"
#include "ui/Fetch.h"
#include "ui/ImageCache.h"

namespace carrom {

void ImageHelper::DownloadImage(Component& host, std::string link, std::string imagePath) {
  host.start(DownloadImage_(host, std::move(link), std::move(imagePath)));
}

// The strings are taken by value, because a reference could dangle while the coroutine waits; the
// host must outlive it.
Sequence ImageHelper::DownloadImage_(Component& host, std::string link, std::string imagePath) {
  const Fetched file = co_await fetch(link);
  const auto texture = co_await ImageCache::decode(file.bytes);
  if (texture)
    host.start(saveImage(imagePath, file.bytes));
  else
    log(" DownloadImage_ error " + (file ? "it is no picture" : file.error));
}

Sequence ImageHelper::saveImage(std::string path, PictureBytes data) {
  try {
    if (!path.empty() && data) replaceFile(path, *data);
  } catch (const std::system_error& error) {
    log(std::string("A picture isn't saved: ") + error.what());
  }
  // Without a co_await this would be no coroutine and would have to return a Sequence itself.
  co_await nextFrame();
}

}  // namespace carrom
