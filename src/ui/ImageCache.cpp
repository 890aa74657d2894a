/*
 * Gets pictures from memory, from disk or from the network, and keeps them. A request starts the
 * sequence `find` with the bytes that are already known; it decodes them, downloads when that
 * gives no picture, and ends in `remember`, which stores the bytes under their address and queues
 * the files for writing. `byAddress_` owns the bytes. `decoded_` holds the textures, each tied by
 * a weak pointer to the bytes that it was made from.
 */
#include "ui/ImageCache.h"

#include "base/Log.h"
#include "engine/scene/Engine.h"
#include "engine/system/LateFiles.h"
#include "engine/system/Storage.h"
#include "records/Singleton.h"
#include "ui/CachePath.h"
#include "ui/Fetch.h"

namespace carrom {
namespace {

constexpr std::size_t kMostRemembered = 256;  // beyond these, the pictures that nobody shows are let go

// A picture that is still being decoded counts as shown, so that it isn't dropped halfway. After
// that, a use count above 1 means a holder besides the cache.
bool isShown(const std::shared_future<Handle<Texture>>& texture) {
  return texture.valid() && (!isDone(texture) || texture.get().shared().use_count() > 1);
}

std::filesystem::path sidecarOf(const ImageSource& source) {
  return std::filesystem::path(*source.file).replace_extension(".txt");
}

PictureBytes readPicture(const ImageSource& source) {
  if (!source.file) return {};
  // A sidecar with another address means that the file holds an older picture, so it is passed
  // over and the download follows.
  if (source.sidecar && !source.url.empty() && readFile(sidecarOf(source)) != source.url) return {};
  auto bytes = readFile(*source.file);
  return bytes ? make<const std::string>(std::move(*bytes)) : nullptr;
}

bool writePicture(const ImageSource& source, const PictureBytes& bytes) {
  if (!source.file || !bytes) return false;
  replaceFileLater(*source.file, bytes.shared());
  if (source.sidecar && !source.url.empty())
    replaceFileLater(sidecarOf(source), std::make_shared<const std::string>(source.url));
  return true;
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

ImageCache::~ImageCache() {
  decoder_.drop();
  engine::dropFiles();
}

ImageCache::Decoded& ImageCache::entryOf(const PictureBytes& bytes) {
  const auto known = decoded_.find(bytes.get());
  // The key is a bare pointer, and a new string can come to lie where a dead one was. The check
  // for expiry keeps the dead one's texture from being taken for the new one's.
  if (known != decoded_.end() && !known->second.bytes.expired()) return known->second.texture;
  const bool full = decoded_.size() >= kMostRemembered;
  // Entries whose bytes are gone leave whenever a new one is made; those that merely aren't shown
  // leave only when the map is full.
  std::erase_if(decoded_, [full](const auto& entry) {
    return entry.second.bytes.expired() || (full && !isShown(entry.second.texture));
  });
  // Callers may hold on to this reference, as a std::map doesn't move its other entries when one
  // is added or erased.
  return (decoded_[bytes.get()] = {bytes.shared(), {}}).texture;
}

bool ImageCache::isDecoded(const PictureBytes& bytes) {
  // No bytes count as decoded, or a sequence would wait for them without end; `textureOf` then
  // gives no texture.
  if (!bytes) return true;
  Decoded& texture = get().entryOf(bytes);
  // The lambda holds its own handle, which keeps the bytes alive until the thread has read them.
  if (!texture.valid()) texture = get().decoder_.run([bytes] { return Texture::fromBytes(*bytes); });
  return isDone(texture);
}

Handle<Texture> ImageCache::textureOf(const PictureBytes& bytes) {
  if (!bytes) return {};
  Decoded& texture = get().entryOf(bytes);
  // Decodes on the calling thread, and puts the result in place of one that may still be under
  // way.
  if (!texture.valid() || !isDone(texture)) {  // there is no time to wait for the thread
    texture = engine::done(Texture::fromBytes(*bytes));
  }
  return texture.get();
}

CachedImage ImageCache::remember(const ImageSource& source, const PictureBytes& bytes) {
  const auto texture = textureOf(bytes);
  if (!texture) return {};
  // No hard limit: if all the pictures are being shown, none is erased and the map grows on.
  if (byAddress_.size() >= kMostRemembered)
    std::erase_if(byAddress_, [this](const auto& entry) { return !isShown(entryOf(entry.second)); });
  if (!source.url.empty()) byAddress_[source.url] = bytes;
  return {texture, bytes, writePicture(source, bytes)};
}

PictureBytes ImageCache::bytesOf(const ImageSource& source) const {
  // `remember` never stores an empty address, so a source without one isn't found here and goes to
  // its file.
  const auto known = byAddress_.find(source.url);
  return known == byAddress_.end() ? readPicture(source) : known->second;
}

CachedImage ImageCache::kept(const ImageSource& source) {
  return get().remember(source, get().bytesOf(source));
}

void ImageCache::load(const ImageSource& source, Ref<Component> owner, Done done) {
  get().start(get().find(source, get().bytesOf(source), owner, std::move(done)));
}

void ImageCache::reload(const ImageSource& source, Ref<Component> owner, Done done) {
  get().start(get().find(source, {}, owner, std::move(done)));
}

// The sequence outlives the call that began it, so its parameters are taken by value.
Sequence ImageCache::find(ImageSource source, PictureBytes bytes, Ref<Component> owner, Done done) {
  // Without bytes, as in `reload`, this is ready at once and gives nothing, which leads to the
  // download.
  const auto known = co_await decode(bytes);
  if (!known && !source.url.empty()) {
    const Fetched file = co_await fetch(source.url);
    // After a failed download this is null. `remember` then returns an empty image and stores
    // nothing, and `done` is still told.
    bytes = file.bytes;
    const auto texture = co_await decode(bytes);
    if (!texture)
      log("pic with link " + source.url + " has error " + (file ? "it is no picture" : file.error));
  }
  const CachedImage image = remember(source, bytes);
  if (owner && done) done(image);
}

void ImageCache::show(Picture& widget, const ImageSource& source) {
  // The marker is the owner of the load that is under way. Destroying it silences that load, so a
  // slow earlier picture can't replace a later one; its download still ends up in the cache.
  if (const auto earlier = widget.object().get<Awaited>()) earlier->destroy();
  load(source, widget.object().add<Awaited>(), [shown = Ref<Picture>(widget)](const CachedImage& image) {
    if (image) shown->texture = image.texture;
  });
}

}  // namespace carrom
