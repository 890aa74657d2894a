#pragma once

#include <filesystem>
#include <map>
#include <optional>

#include "base/PictureBytes.h"
#include "engine/system/Worker.h"
#include "engine/widgets/Picture.h"
#include "ui/Script.h"

namespace carrom {

// A picture that comes from an address, and where it is kept. The sidecar is the ".txt" file beside the
// picture; it holds the address that the picture came from. Without one, any picture in the file counts.
struct ImageSource {
  std::string url;
  std::optional<std::filesystem::path> file;  // none: it is kept in memory only
  bool sidecar = true;

  static ImageSource at(std::string url) { return {std::move(url), {}}; }
  // NAME.png in the data directory; in memory only where `cachePath` refuses the name.
  static ImageSource named(std::string_view name, std::string url, bool sidecar = true);
};

struct CachedImage {
  Handle<Texture> texture;  // none when there is no picture
  PictureBytes bytes;
  bool inFile = false;  // the source's file holds it, or is about to

  explicit operator bool() const { return static_cast<bool>(texture); }
};

// The pictures from outside. Each is downloaded and decoded once, and kept only when it decodes; a download
// that fails is logged, leaves the old files, and is tried again when the picture is next asked for. Threads
// decode and write them, beside the frames.
//   ImageCache::show(icon, ImageSource::named(achievement.name, achievement.achievementImageUrl));
//   ImageCache::load(source, *this, [this](const CachedImage& image) { OnBannerDownloadComplete(); });
class ImageCache : public Component {
 public:
  using Done = std::function<void(const CachedImage&)>;

  // From memory or from its file, without a download. Without an address, whatever its file holds.
  static CachedImage kept(const ImageSource& source);
  // Sees to it that the picture is kept. `done` is told once, at once or when the picture has come, unless
  // its owner is destroyed by then; the download goes on whatever becomes of the owner.
  static void load(const ImageSource& source, Ref<Component> owner = {}, Done done = {});
  // The same for a picture that may have changed behind its address: it is downloaded whatever is kept.
  static void reload(const ImageSource& source, Ref<Component> owner = {}, Done done = {});
  // The widget keeps what it shows until the picture is there. Of several calls for one widget the last
  // counts.
  static void show(Picture& widget, const ImageSource& source);

  // Of bytes that came another way: decoded once while somebody holds them. None when they are no picture.
  static Handle<Texture> textureOf(const PictureBytes& bytes);
  // The same for a sequence, which goes on when a thread has decoded them.
  //   const auto texture = co_await ImageCache::decode(file.bytes);
  class Decoding : public engine::Wait {
   public:
    explicit Decoding(const PictureBytes& bytes)
        : Wait([bytes] { return isDecoded(bytes); }), bytes_(bytes) {}
    bool await_ready() const { return isDecoded(bytes_); }
    Handle<Texture> await_resume() const { return textureOf(bytes_); }

   private:
    PictureBytes bytes_;
  };
  static Decoding decode(const PictureBytes& bytes) { return Decoding(bytes); }

  ~ImageCache() override;

 private:
  using Decoded = std::shared_future<Handle<Texture>>;
  struct Entry {
    std::weak_ptr<const std::string> bytes;
    Decoded texture;
  };

  static ImageCache& get();
  static bool isDecoded(const PictureBytes& bytes);  // if not, it begins
  Decoded& entryOf(const PictureBytes& bytes);
  Sequence find(ImageSource source, PictureBytes known, Ref<Component> owner, Done done);
  PictureBytes bytesOf(const ImageSource& source) const;
  CachedImage remember(const ImageSource& source, const PictureBytes& bytes);

  std::map<std::string, PictureBytes> byAddress_;
  std::map<const std::string*, Entry> decoded_;
  engine::Worker decoder_;
};

}  // namespace carrom
