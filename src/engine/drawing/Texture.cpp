/*
 * Decodes PNG and JPEG bytes into RGBA pixels, shrinks them if asked, makes their mipmap levels
 * and keeps an OpenGL texture in step with them. A texture got by name holds just that name until
 * its size, pixels, version or id is asked for; then ready() takes the picture from the read-ahead
 * or reads the file on the spot. New pixels bring a new version number, which is the key under
 * which levels made beforehand wait for the upload, and the sign by which glId() sees that the GL
 * copy is stale. Decoding, scaling and making levels need no GL context.
 */
#include "engine/drawing/Texture.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <turbojpeg.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstring>
#include <filesystem>
#include <glm/glm.hpp>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>

#include "base/Log.h"
#include "engine/drawing/Gl.h"
#include "engine/drawing/PictureFile.h"
#include "engine/drawing/ReadAhead.h"
#include "engine/scene/Resource.h"
#include "engine/system/Assets.h"

namespace engine {
namespace {

constexpr int kLargest = 4096;                    // pixels on a side
// Both are areas, not sides. A picture of 1200 by 1000 from outside has 1,200,000 pixels and is
// brought down to 600 by 500, while 4096 by 4096 is far below the second number, so our own are
// never scaled.
constexpr double kMostKept = 300000, kAll = 1e9;  // pixels of a picture from outside, and of our own
constexpr Texture::Pixel kMissing{128, 128, 128, 255};

// No two pictures have the same, so one that takes another's place in memory isn't taken for it.
int newVersion() {
  // Atomic, since textures may be made on several threads. The first number given is 1, so the 0
  // in `uploaded_` matches no version.
  static std::atomic<int> last = 0;
  return ++last;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Of one that is cut off it gives what has come.
Surface decodeJpeg(const std::string& bytes) {
  Surface picture(nullptr, SDL_FreeSurface);
  const std::unique_ptr<void, decltype(&tjDestroy)> decoder(tjInitDecompress(), tjDestroy);
  const auto* file = reinterpret_cast<const unsigned char*>(bytes.data());
  int width = 0, height = 0, sampling = 0, colours = 0;
  // What it returns doesn't count: it also fails for rare samplings that can be decoded.
  tjDecompressHeader3(decoder.get(), file, bytes.size(), &width, &height, &sampling, &colours);
  // Both sides start at 0, so a header that can't be read ends here.
  if (width <= 0 || height <= 0) return picture;
  // Pictures in inks come out as four bytes a pixel. The BGRA format is just a carrier of that
  // size: its channel names don't apply, and take() must pick readInks for it rather than convert
  // it.
  const bool inks = colours == TJCS_CMYK || colours == TJCS_YCCK;
  picture.reset(SDL_CreateRGBSurfaceWithFormat(0, width, height, inks ? 32 : 24,
                                               inks ? SDL_PIXELFORMAT_BGRA32 : SDL_PIXELFORMAT_RGB24));
  if (!picture) return picture;
  auto* pixels = static_cast<unsigned char*>(picture->pixels);
  pixels[0] = 1;  // tells a black picture from one of which nothing comes
  if (tjDecompress2(decoder.get(), file, bytes.size(), pixels, width, picture->pitch, height,
                    inks ? TJPF_CMYK : TJPF_RGB, 0) == 0)
    return picture;
  // A fatal error behind a warning is told as a warning; then nothing has come.
  const auto isEmpty = [](unsigned char value) { return value == 0; };
  // SDL hands out zeroed pixels. If the first byte is still the 1 put there and the rest is 0, the
  // decoder has written nothing. A cut off picture also fails above, but has left some rows and is
  // kept.
  if (tjGetErrorCode(decoder.get()) == TJERR_FATAL ||
      (pixels[0] == 1 && std::all_of(pixels + 1, pixels + picture->pitch * height, isEmpty)))
    picture.reset();
  return picture;
}

// Null when the bytes are no picture.
Surface decode(const PictureFile& picture) {
  // Checked before anything is decoded, so a header that claims 100000 by 100000 costs no memory
  // here, and the products of width and height further on fit an int.
  const auto fits = [](std::int64_t side) { return side > 0 && side <= kLargest; };
  if (!fits(picture.width) || !fits(picture.height)) return {nullptr, SDL_FreeSurface};
  if (!picture.isPng) return decodeJpeg(picture.bytes);
  // The stream reads the bytes where they lie, without a copy. The loader leaves it open, so it is
  // closed by hand once the surface is read.
  SDL_RWops* file = SDL_RWFromConstMem(picture.bytes.data(), static_cast<int>(picture.bytes.size()));
  Surface read(IMG_LoadPNG_RW(file), SDL_FreeSurface);
  SDL_RWclose(file);
  return read;
}

// The picture as a file, written by one of SDL_image's savers.
template <class Save>
std::string encode(const Texture& texture, const Save& save) {
  const int width = texture.width(), height = texture.height();
  // The surface borrows the texture's pixels: nothing is copied, and freeing it leaves them alone.
  // The savers just read, which is why the const may be cast away.
  const Surface surface(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Texture::Pixel*>(texture.pixels().data()), width, height,
                                         32, width * 4, SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  // A stream over memory can't grow, so the room is set beforehand: 5 bytes a pixel and 64 KB
  // besides, which is 65616 bytes for 4 by 4. A file that doesn't fit makes the saver fail, and
  // that throws below.
  std::string bytes(static_cast<std::size_t>(width * height * 5 + 65536), '\0');
  SDL_RWops* file = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
  const bool saved = surface && save(surface.get(), file) == 0;
  // Where the stream stands after saving is the length of the file.
  bytes.resize(saved ? static_cast<std::size_t>(SDL_RWtell(file)) : 0);
  SDL_RWclose(file);
  if (!saved) throw std::runtime_error(std::string("a picture can't be encoded: ") + SDL_GetError());
  return bytes;
}

using Pixels = std::vector<Texture::Pixel>;

// Half as wide and high. Clear pixels lend no colour, or dark rims would appear around small pictures.
Pixels halve(const Pixels& from, glm::ivec2 size, glm::ivec2 newSize) {
  Pixels to(static_cast<std::size_t>(newSize.x * newSize.y));
  auto pixel = to.begin();
  // An odd side loses its last row or column: 5 becomes 2, which reads 0 to 3. Just a side of 1
  // has no second row or column, and then the first counts twice.
  for (int y = 0; y < newSize.y; ++y) {
    const auto* above = from.data() + 2 * y * size.x;
    const auto* below = 2 * y + 1 < size.y ? above + size.x : above;
    for (int x = 0; x < newSize.x; ++x, ++pixel) {
      const int left = 2 * x, right = std::min(2 * x + 1, size.x - 1);
      const Texture::Pixel four[] = {above[left], above[right], below[left], below[right]};
      // Colours are weighed by alpha. One opaque red pixel among three clear ones gives 255: red
      // stays (255 * 255 + 127) / 255 = 255, and alpha becomes (255 + 2) / 4 = 64.
      const int whole = four[0][3] + four[1][3] + four[2][3] + four[3][3];
      // Avoids a division by zero. The pixel stays clear black, as it was made; colourClear() may
      // colour it later.
      if (!whole) continue;
      for (std::size_t i = 0; i < 3; ++i) {
        int sum = 0;
        for (const auto& one : four) sum += one[i] * one[3];
        (*pixel)[i] = static_cast<std::uint8_t>((sum + whole / 2) / whole);
      }
      (*pixel)[3] = static_cast<std::uint8_t>((whole + 2) / 4);
    }
  }
  return to;
}

// Reads a row of a decoded picture.
using ReadRow = void (*)(const std::uint8_t* from, Texture::Pixel* to, Texture::Pixel* end);
void readColours(const std::uint8_t* from, Texture::Pixel* to, Texture::Pixel* end) {
  for (; to != end; ++to, from += 3) *to = {from[0], from[1], from[2], 255};
}
void readAll(const std::uint8_t* from, Texture::Pixel* to, Texture::Pixel* end) {
  std::memcpy(to, from, static_cast<std::size_t>(end - to) * sizeof *to);
}
// As pictures for printing have them: what each ink leaves of the light, the black one last.
void readInks(const std::uint8_t* from, Texture::Pixel* to, Texture::Pixel* end) {
  // 255 means no ink here, so the values multiply: a colour of 200 under a black of 128 gives 200
  // * 128 / 255 = 100.
  const auto light = [](int colour, int black) { return static_cast<std::uint8_t>(colour * black / 255); };
  for (; to != end; ++to, from += 4)
    *to = {light(from[0], from[3]), light(from[1], from[3]), light(from[2], from[3]), 255};
}

// A smaller picture. Each pixel is the mean of what it covers, part pixels by their share.
Pixels shrink(const SDL_Surface& picture, ReadRow readRow, glm::ivec2 newSize) {
  // Calls `add` with each old place that a new one covers, and how much of it. From 5 places to 2,
  // each covers 2.5: the first gets 0 and 1 whole and half of 2, the second the other half of 2,
  // then 3 and 4.
  const auto cover = [](int place, int whole, int places, const auto& add) {
    const float part = static_cast<float>(whole) / static_cast<float>(places);
    const float begin = part * static_cast<float>(place);
    // Held to the old size, so that rounding can't lead to a place beyond the last.
    const float end = std::min(begin + part, static_cast<float>(whole));
    for (int i = static_cast<int>(begin); static_cast<float>(i) < end; ++i)
      add(i, std::min(static_cast<float>(i + 1), end) - std::max(static_cast<float>(i), begin));
  };
  const float area = static_cast<float>(picture.w) / static_cast<float>(newSize.x) *
                     static_cast<float>(picture.h) / static_cast<float>(newSize.y);
  Pixels smaller, line(static_cast<std::size_t>(picture.w));
  smaller.reserve(static_cast<std::size_t>(newSize.x * newSize.y));
  std::vector<glm::vec4> row(line.size());  // the sum of colours by their alpha, and of that
  for (int y = 0; y < newSize.y; ++y) {
    std::ranges::fill(row, glm::vec4(0));
    // Rows are summed first, each column by itself, and columns after that, so one row of sums is
    // enough. A row on the border of two new ones is read for both.
    cover(y, picture.h, newSize.y, [&](int from, float share) {
      readRow(static_cast<const std::uint8_t*>(picture.pixels) + from * picture.pitch, line.data(),
              line.data() + line.size());
      for (std::size_t x = 0; x < line.size(); ++x) {
        const auto& [red, green, blue, alpha] = line[x];
        row[x] += glm::vec4(red, green, blue, 1) * (share * static_cast<float>(alpha));
      }
    });
    for (int x = 0; x < newSize.x; ++x) {
      glm::vec4 sum(0);
      cover(x, picture.w, newSize.x,
            [&](int from, float share) { sum += row[static_cast<std::size_t>(from)] * share; });
      // Colour is divided by the summed alpha, alpha by the area. An opaque and a clear pixel of
      // equal share keep the full colour at alpha 128. The tiny lower bound avoids 0 / 0 where all
      // is clear, and 0.5 makes the cast round.
      const glm::vec4 mean = glm::vec4(glm::vec3(sum) / std::max(sum.w, 1e-6f), sum.w / area) + 0.5f;
      smaller.push_back({static_cast<std::uint8_t>(mean.x), static_cast<std::uint8_t>(mean.y),
                         static_cast<std::uint8_t>(mean.z), static_cast<std::uint8_t>(mean.w)});
    }
  }
  return smaller;
}

// Clear pixels take on the colour around them, since smoothing mixes it in.
void colourClear(Pixels& pixels, glm::ivec2 size, const Pixels& coarse, glm::ivec2 coarseSize) {
  for (int y = 0; y < size.y; ++y)
    for (int x = 0; x < size.x; ++x) {
      auto& pixel = pixels[static_cast<std::size_t>(y * size.x + x)];
      if (pixel[3]) continue;
      // The last column of an odd size has no pixel of its own in the coarser level: with 5
      // columns over 2, column 4 would ask for 2 and gets 1.
      const glm::ivec2 above = glm::min(glm::ivec2(x, y) / 2, coarseSize - 1);
      pixel = coarse[static_cast<std::size_t>(above.y * coarseSize.x + above.x)];
      pixel[3] = 0;
    }
}

// The texture is touched only once the pixels are complete, so false leaves it as it was.
bool take(const PictureFile& file, double mostPixels, Texture& texture) {
  Surface picture = decode(file);
  if (!picture) return false;
  // The order of these cases counts: a JPEG in inks must be caught before the last one, which
  // would convert its bytes as if they were colours.
  ReadRow readRow = readAll;
  if (picture->format->format == SDL_PIXELFORMAT_RGB24)
    readRow = readColours;
  else if (!file.isPng)
    readRow = readInks;
  else if (picture->format->format != SDL_PIXELFORMAT_RGBA32)
    picture.reset(SDL_ConvertSurfaceFormat(picture.get(), SDL_PIXELFORMAT_RGBA32, 0));
  if (!picture) return false;

  const glm::ivec2 size(picture->w, picture->h);
  // The root, because the scale applies to both sides. Rounding down below keeps the result within
  // the limit.
  const double scale = std::sqrt(mostPixels / (static_cast<double>(size.x) * size.y));
  if (scale < 1) {
    const glm::ivec2 newSize = glm::max(glm::ivec2(glm::dvec2(size) * scale), 1);
    texture.setPixels(newSize.x, newSize.y, shrink(*picture, readRow, newSize));
    return true;
  }
  // Copied row by row, because a surface's rows may be padded to a pitch wider than their pixels.
  Pixels pixels(static_cast<std::size_t>(size.x * size.y));
  for (int y = 0; y < size.y; ++y)
    readRow(static_cast<const std::uint8_t*>(picture->pixels) + y * picture->pitch,
            pixels.data() + y * size.x, pixels.data() + (y + 1) * size.x);
  texture.setPixels(size.x, size.y, std::move(pixels));
  return true;
}

// The sizes OpenGL expects of mipmaps: 300 by 200 has 37 by 25 at level 3 and ends with 1 by 1 at
// level 8. Making and uploading levels must both use this.
glm::ivec2 sizeOf(glm::ivec2 picture, std::size_t level) { return glm::max(picture >> int(level), 1); }

// Ever smaller ones, down to a single pixel. The first stays empty unless it differs from the picture.
std::vector<Pixels> levelsOf(const Pixels& pixels, glm::ivec2 picture) {
  std::vector<Pixels> levels(1);
  const auto size = [&](std::size_t level) { return sizeOf(picture, level); };
  while (size(levels.size() - 1) != glm::ivec2(1)) {
    // May point into `levels`; halve() is done with it before push_back can move the vector's
    // contents.
    const Pixels& last = levels.size() == 1 ? pixels : levels.back();
    levels.push_back(halve(last, size(levels.size() - 1), size(levels.size())));
  }
  if (std::any_of(pixels.begin(), pixels.end(), [](const Texture::Pixel& pixel) { return pixel[3] == 0; })) {
    // Colouring works on a copy, so the texture's own pixels keep what they were given. It goes
    // from the coarsest level to the finest, so that each takes its colours from a level already
    // filled.
    levels[0] = pixels;
    for (std::size_t level = levels.size() - 1; level-- > 0;)
      colourClear(levels[level], size(level), levels[level + 1], size(level + 1));
  }
  return levels;
}

// The levels that a thread has made, by the version of the texture, until the upload takes them.
class Prepared {
 public:
  void add(int version, std::vector<Pixels> levels) {
    constexpr std::size_t kMost = 24;  // some are never drawn
    const std::lock_guard lock(mutex_);
    levels_[version] = std::move(levels);
    // Versions grow, so the first is the oldest. If its texture is drawn after all, upload() makes
    // the levels again.
    if (levels_.size() > kMost) levels_.erase(levels_.begin());
  }
  std::optional<std::vector<Pixels>> take(int version) {
    const std::lock_guard lock(mutex_);
    auto found = levels_.extract(version);
    return found ? std::optional(std::move(found.mapped())) : std::nullopt;
  }

 private:
  std::mutex mutex_;
  std::map<int, std::vector<Pixels>> levels_;
} prepared;

void readFileOf(const std::string& name, Texture& texture) {
  const std::string jpeg = "pictures/" + name + ".jpg";
  const std::string file = std::filesystem::exists(assetPath(jpeg)) ? jpeg : "pictures/" + name + ".png";
  const auto bytes = readAsset(file);
  // Without bytes, or with a broken picture, the texture keeps what it came with, which is the
  // grey for a named one.
  if (bytes && !take(PictureFile(*bytes), kAll, texture))
    carrom::log("The picture " + assetPath(file) + " is broken");
}

}  // namespace

ReadAhead::Picture ReadAhead::readPicture(const std::string& name) {
  // A texture of its own, never given an id, so its destructor makes no GL call either.
  Texture texture(4, 4, kMissing);
  readFileOf(name, texture);
  const glm::ivec2 size(texture.width(), texture.height());
  return {size.x, size.y, texture.pixels(), levelsOf(texture.pixels(), size)};
}

Texture::Texture(int width, int height, Pixel colour)
    : width_(std::clamp(width, 1, kLargest)),
      height_(std::clamp(height, 1, kLargest)),
      pixels_(static_cast<std::size_t>(width_ * height_), colour),
      version_(newVersion()) {}
Texture::~Texture() { forget(); }

carrom::Handle<Texture> Texture::named(const std::string& name) {
  auto& texture = resource<Texture>(name);
  if (!texture) {
    // No file is read here; the name is noted, and ready() sees to it later.
    texture = carrom::make<Texture>(4, 4, kMissing);
    texture->unread_ = name;
  }
  return texture;
}
const Texture& Texture::ready() const {
  // The name is taken out first, so a picture that is missing or broken isn't tried again at each
  // call.
  if (const std::string name = std::exchange(unread_, {}); !name.empty()) {
    Texture& self = const_cast<Texture&>(*this);
    ReadAhead* ahead = Engine::exists() ? Engine::get().find<ReadAhead>() : nullptr;
    if (auto picture = ahead ? ahead->take(name) : std::nullopt) {
      self.setPixels(picture->width, picture->height, std::move(picture->pixels));
      // After setPixels(), which gives the version that upload() will ask for.
      prepared.add(version_, std::move(picture->levels));
    } else {
      readFileOf(name, self);
    }
  }
  return *this;
}
carrom::Handle<Texture> Texture::fromBytes(std::string_view bytes) {
  const auto texture = carrom::make<Texture>();
  if (!texture->load(bytes)) return {};
  // Made here, on the caller's thread, so that the first upload needn't.
  prepared.add(texture->version_, levelsOf(texture->pixels_, {texture->width_, texture->height_}));
  return texture;
}

bool Texture::load(std::string_view bytes) {
  const PictureFile file(bytes);
  return file.isModest() && take(file, kMostKept, *this);
}

void Texture::setPixels(int width, int height, std::vector<Pixel> pixels) {
  // Checked before anything changes. An empty list is refused too, so a texture has at least one
  // pixel.
  if (pixels.size() != static_cast<std::size_t>(width) * static_cast<std::size_t>(height) || pixels.empty())
    throw std::invalid_argument("the pixels don't fill the texture");
  width_ = width;
  height_ = height;
  pixels_ = std::move(pixels);
  // Drops a picture not read yet; otherwise the next ready() would put it over these pixels.
  unread_.clear();
  version_ = newVersion();
}

std::string Texture::toPng() const {
  return encode(*this,
                [](SDL_Surface* surface, SDL_RWops* file) { return IMG_SavePNG_RW(surface, file, 0); });
}
std::string Texture::toJpeg() const {
  return encode(*this,
                [](SDL_Surface* surface, SDL_RWops* file) { return IMG_SaveJPG_RW(surface, file, 0, 90); });
}

// --- OpenGL

unsigned Texture::glId() const {
  // First, since reading the picture may change the version compared below.
  ready();
  // An id from another context means nothing in this one, so it is dropped without deleting, and
  // the 0 forces a new upload.
  if (context_ != glContext) {
    id_ = 0;
    context_ = glContext;
    uploaded_ = 0;
  }
  // Binds the texture only when it uploads, so whoever draws must still bind the id.
  if (std::exchange(uploaded_, version_) != version_) upload();
  return id_;
}

void Texture::forget() const {
  // In another context the same number could be some other texture.
  if (id_ && context_ == glContext) glDeleteTextures(1, &id_);
  id_ = 0;
}

void Texture::upload() const {
  if (!id_) glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);  // others may have left their own
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  // This filter needs the whole chain down to 1 by 1, or OpenGL treats the texture as incomplete.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);

  const glm::ivec2 picture(width_, height_);
  auto ahead = prepared.take(version_);
  const std::vector<Pixels> levels = ahead ? std::move(*ahead) : levelsOf(pixels_, picture);
  for (std::size_t level = 0; level < levels.size(); ++level) {
    const glm::ivec2 size = sizeOf(picture, level);
    // An empty first level stands for the texture's own pixels.
    const Pixels& pixels = levels[level].empty() ? pixels_ : levels[level];
    glTexImage2D(GL_TEXTURE_2D, static_cast<GLint>(level), GL_RGBA8, size.x, size.y, 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, pixels.data());
  }
}

}  // namespace engine
