#include "ui/ImageCache.h"

#include "base/Log.h"
#include "engine/scene/Engine.h"
#include "engine/system/Storage.h"
#include "records/Singleton.h"
#include "ui/CachePath.h"
#include "ui/Fetch.h"

namespace carrom {
namespace {

constexpr std::size_t kMostRemembered = 256;  // beyond these, the pictures that nobody shows are let go

std::filesystem::path sidecarOf(const ImageSource& source) {
  return std::filesystem::path(*source.file).replace_extension(".txt");
}

PictureBytes readPicture(const ImageSource& source) {
  if (!source.file) return {};
  if (source.sidecar && !source.url.empty() && readFile(sidecarOf(source)) != source.url) return {};
  auto bytes = readFile(*source.file);
  return bytes ? make<const std::string>(std::move(*bytes)) : nullptr;
}

bool writePicture(const ImageSource& source, const std::string& bytes) try {
  if (!source.file) return false;
  if (const PictureBytes old = readPicture(source); old && *old == bytes) return true;
  replaceFile(*source.file, bytes);
  if (source.sidecar) replaceFile(sidecarOf(source), source.url);
  return true;
} catch (const std::system_error& error) {
  log(std::string("A picture isn't kept: ") + error.what());
  return false;
}

// Decoding and keeping a picture takes a millisecond or two, and those of a long list arrive all at once.
bool takeTurn() {
  constexpr int kMostInAFrame = 3;
  static int frame = -1, taken = 0;
  if (std::exchange(frame, engine::frameCount()) != engine::frameCount()) taken = 0;
  return ++taken <= kMostInAFrame;
}

// Stands on a widget while it waits for a picture.
struct Awaited : Component {};

}  // namespace

ImageSource ImageSource::named(std::string_view name, std::string url, bool sidecar) {
  return {std::move(url), cachePath(name, ".png"), sidecar};
}

ImageCache& ImageCache::get() {
  static Ref<ImageCache> cache;
  if (!cache) cache = makeLasting<ImageCache>();
  return *cache;
}

Handle<Texture> ImageCache::textureOf(const PictureBytes& bytes) {
  if (!bytes) return {};
  auto& decoded = get().decoded_;
  std::erase_if(decoded, [](const auto& entry) { return entry.second.bytes.expired(); });
  const auto [entry, isNew] = decoded.try_emplace(bytes.get(), Decoded{bytes.shared(), {}});
  if (isNew) entry->second.texture = Texture::fromBytes(*bytes);
  return entry->second.texture;
}

CachedImage ImageCache::remember(const std::string& url, const PictureBytes& bytes) {
  const auto texture = textureOf(bytes);
  if (!texture) return {};
  if (byAddress_.size() >= kMostRemembered)
    std::erase_if(byAddress_, [this](const auto& entry) {
      return decoded_.at(entry.second.get()).texture.shared().use_count() == 1;
    });
  if (!url.empty()) byAddress_[url] = bytes;
  return {texture, bytes};
}

CachedImage ImageCache::kept(const ImageSource& source) {
  ImageCache& cache = get();
  if (const auto known = cache.byAddress_.find(source.url); known != cache.byAddress_.end())
    return {textureOf(known->second), known->second, writePicture(source, *known->second)};
  CachedImage image = cache.remember(source.url, readPicture(source));
  image.inFile = static_cast<bool>(image);
  return image;
}

void ImageCache::load(const ImageSource& source, Ref<Component> owner, Done done) {
  const CachedImage image = kept(source);
  if (!image && !source.url.empty())
    get().start(get().download(source, owner, std::move(done)));
  else if (owner && done)
    done(image);
}

void ImageCache::reload(const ImageSource& source, Ref<Component> owner, Done done) {
  if (!source.url.empty())
    get().start(get().download(source, owner, std::move(done)));
  else if (owner && done)
    done({});
}

Sequence ImageCache::download(ImageSource source, Ref<Component> owner, Done done) {
  const Fetched file = co_await fetch(source.url);
  while (file && !takeTurn()) co_await engine::nextFrame();
  CachedImage image = remember(source.url, file.bytes);
  if (image)
    image.inFile = writePicture(source, *image.bytes);
  else
    log("pic with link " + source.url + " has error " + (file ? "it is no picture" : file.error));
  if (owner && done) done(image);
}

void ImageCache::show(Picture& widget, const ImageSource& source) {
  if (const auto earlier = widget.object().get<Awaited>()) earlier->destroy();
  load(source, widget.object().add<Awaited>(), [shown = Ref<Picture>(widget)](const CachedImage& image) {
    if (image) shown->texture = image.texture;
  });
}

}  // namespace carrom
