/*
 * Loads PNG and JPEG pictures, keeps their pixels in memory and hands them to OpenGL when a
 * texture's id is asked for. Loading checks the claimed size, decodes to RGBA and ends in
 * setPixels, which raises version_. glId compares that with uploaded_ and uploads when they
 * differ, so pixels can change without a context at hand. The smaller levels are built here from
 * the full picture.
 */
#include "engine/Texture.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <algorithm>
#include <memory>
#include <optional>
#include <stdexcept>

#include "base/Log.h"
#include "engine/Assets.h"
#include "engine/Gl.h"
#include "engine/Resource.h"

namespace engine {
namespace {

constexpr int kLargest = 8192;  // pixels on a side

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

struct Size {
  int width, height;
};

int number(std::string_view bytes, std::size_t at, std::size_t length) {
  int value = 0;
  // The first byte weighs most: 0x01 0x02 gives 258. at() throws past the end, which claimedSize
  // turns into no size. Four bytes from 0x80000000 up come out negative, which decode refuses.
  for (std::size_t i = 0; i < length; ++i) value = value << 8 | static_cast<std::uint8_t>(bytes.at(at + i));
  return value;
}

bool isPng(std::string_view bytes) { return bytes.substr(0, 8) == "\x89PNG\r\n\x1a\n"; }

// The size that a picture claims, read before anything is decoded: a few bytes may claim gigabytes.
std::optional<Size> claimedSize(std::string_view bytes) {
  try {
    // In a PNG the first chunk follows 8 bytes of signature and has 4 of length and 4 of type, so
    // its width is at 16 and its height at 20.
    if (isPng(bytes)) return Size{number(bytes, 16, 4), number(bytes, 20, 4)};
    if (bytes.substr(0, 2) != "\xff\xd8") return std::nullopt;
    for (std::size_t at = 2;;) {
      if (number(bytes, at, 1) != 0xff) return std::nullopt;
      const int kind = number(bytes, at + 1, 1);
      // JPEG's frame headers carry the size. The three kinds left out lie in the same range but
      // are no frame headers.
      const bool frame = kind >= 0xc0 && kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
      if (frame) return Size{number(bytes, at + 7, 2), number(bytes, at + 5, 2)};
      // The length counts its own two bytes but not the marker's: from 2, a length of 16 leads to
      // 20. A repeated 0xff is padding and is passed by one. Since at grows each time, the loop
      // can't run on without end.
      at += kind == 0xff ? 1 : 2 + static_cast<std::size_t>(number(bytes, at + 2, 2));
    }
  } catch (const std::out_of_range&) {
    return std::nullopt;
  }
}

Surface decode(std::string_view bytes) {
  const auto size = claimedSize(bytes);
  const auto fits = [](int side) { return side > 0 && side <= kLargest; };
  if (!size || !fits(size->width) || !fits(size->height)) return {nullptr, SDL_FreeSurface};
  SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  const Surface read(isPng(bytes) ? IMG_LoadPNG_RW(file) : IMG_LoadJPG_RW(file), SDL_FreeSurface);
  SDL_RWclose(file);
  return {read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr, SDL_FreeSurface};
}

// The picture as a file, written by one of SDL_image's savers.
template <class Save>
std::string encode(const Texture& texture, const Save& save) {
  const int width = texture.width(), height = texture.height();
  const Surface surface(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Texture::Pixel*>(texture.pixels().data()), width, height,
                                         32, width * 4, SDL_PIXELFORMAT_RGBA32),
      SDL_FreeSurface);
  // The memory stream can't grow, so this allows for four bytes a pixel, one more to spare and
  // 65536 for the rest. At 8192 by 8192 that is 335,609,856, which still fits an int.
  std::string bytes(static_cast<std::size_t>(width * height * 5 + 65536), '\0');
  SDL_RWops* file = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
  const bool saved = surface && save(surface.get(), file) == 0;
  bytes.resize(saved ? static_cast<std::size_t>(SDL_RWtell(file)) : 0);
  SDL_RWclose(file);
  if (!saved) throw std::runtime_error(std::string("a picture can't be encoded: ") + SDL_GetError());
  return bytes;
}

using Level = std::vector<Texture::Pixel>;

// Half as wide and high. Clear pixels lend no colour, or dark rims would appear around small pictures.
Level halve(const Level& from, int width, int height, int newWidth, int newHeight) {
  Level to(static_cast<std::size_t>(newWidth * newHeight));
  for (int y = 0; y < newHeight; ++y)
    for (int x = 0; x < newWidth; ++x) {
      int sum[4] = {};
      for (const int dy : {0, 1})
        for (const int dx : {0, 1}) {
          // The limits use the only row or column twice when the picture is one pixel high or
          // wide.
          const int row = std::min(2 * y + dy, height - 1), column = std::min(2 * x + dx, width - 1);
          const auto& pixel = from[static_cast<std::size_t>(row * width + column)];
          // Colours are weighted by alpha: one opaque pixel of 200 among three clear ones gives
          // 200 with an alpha of 64, not a darkened 50.
          for (std::size_t i = 0; i < 3; ++i) sum[i] += pixel[i] * pixel[3];
          sum[3] += pixel[3];
        }
      auto& pixel = to[static_cast<std::size_t>(y * newWidth + x)];
      for (std::size_t i = 0; i < 3 && sum[3]; ++i) pixel[i] = static_cast<std::uint8_t>(sum[i] / sum[3]);
      pixel[3] = static_cast<std::uint8_t>((sum[3] + 2) / 4);
    }
  return to;
}

}  // namespace

Texture::Texture(int width, int height, Pixel colour)
    : width_(std::clamp(width, 1, kLargest)),
      height_(std::clamp(height, 1, kLargest)),
      pixels_(static_cast<std::size_t>(width_ * height_), colour) {}
Texture::~Texture() { forget(); }

carrom::Handle<Texture> Texture::named(const std::string& name) {
  auto& texture = resource<Texture>(name);
  if (texture) return texture;
  // Stored before the file is read, so a missing or broken picture leaves this grey square under
  // its name.
  texture = carrom::make<Texture>(4, 4, Pixel{128, 128, 128, 255});
  const std::string file = "pictures/" + name + ".png";
  const auto bytes = readAsset(file);
  if (bytes && !texture->load(*bytes)) carrom::log("The picture " + assetPath(file) + " is broken");
  return texture;
}
carrom::Handle<Texture> Texture::fromBytes(std::string_view bytes) {
  const auto texture = carrom::make<Texture>();
  return texture->load(bytes) ? texture : carrom::Handle<Texture>();
}

bool Texture::load(std::string_view bytes) {
  const Surface surface = decode(bytes);
  if (!surface) return false;
  std::vector<Pixel> pixels;
  pixels.reserve(static_cast<std::size_t>(surface->w * surface->h));
  for (int y = 0; y < surface->h; ++y) {
    const auto* row =
        reinterpret_cast<const Pixel*>(static_cast<char*>(surface->pixels) + y * surface->pitch);
    // Rows are copied one by one, since a surface may pad them: pitch can be more than the width
    // times 4.
    pixels.insert(pixels.end(), row, row + surface->w);
  }
  setPixels(surface->w, surface->h, std::move(pixels));
  return true;
}

void Texture::setPixels(int width, int height, std::vector<Pixel> pixels) {
  // Checked before anything changes, so a throw leaves the old picture whole.
  if (pixels.size() != static_cast<std::size_t>(width) * static_cast<std::size_t>(height) || pixels.empty())
    throw std::invalid_argument("the pixels don't fill the texture");
  width_ = width;
  height_ = height;
  pixels_ = std::move(pixels);
  ++version_;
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
  if (context_ != glContext) {
    // The old id is dropped without deleting it, as it means nothing in the new context.
    id_ = 0;
    context_ = glContext;
    uploaded_ = 0;
  }
  if (std::exchange(uploaded_, version_) != version_) upload();
  return id_;
}

void Texture::forget() const {
  if (id_ && context_ == glContext) glDeleteTextures(1, &id_);
  id_ = 0;
}

void Texture::upload() const {
  if (!id_) glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);  // others may have left their own
  const GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);

  struct Step {
    int width, height;
    Level pixels;
  };
  std::vector<Step> levels{{width_, height_, pixels_}};
  // Sides are halved and rounded down, but not below 1: 5 by 2, then 2 by 1, then 1 by 1. The
  // mipmap filter needs the chain to go down to 1 by 1.
  while (levels.back().width > 1 || levels.back().height > 1) {
    const Step& last = levels.back();
    const int width = std::max(1, last.width / 2), height = std::max(1, last.height / 2);
    // last refers into levels, which push_back may move, but the new step is complete before that
    // happens.
    levels.push_back({width, height, halve(last.pixels, last.width, last.height, width, height)});
  }
  // Clear pixels take on the colour around them, since smoothing mixes it in.
  for (std::size_t i = levels.size() - 1; i-- > 0;) {
    // The loop goes from coarse to fine, so a clear coarse pixel has already taken its colour when
    // finer ones borrow it.
    const Step& coarse = levels[i + 1];
    Step& fine = levels[i];
    for (int y = 0; y < fine.height; ++y)
      for (int x = 0; x < fine.width; ++x) {
        auto& pixel = fine.pixels[static_cast<std::size_t>(y * fine.width + x)];
        if (pixel[3]) continue;
        // An odd side needs the limit: at width 5 the coarse level is 2 wide, and x = 4 gives 2,
        // which is brought back to 1.
        const int row = std::min(y / 2, coarse.height - 1), column = std::min(x / 2, coarse.width - 1);
        pixel = coarse.pixels[static_cast<std::size_t>(row * coarse.width + column)];
        // Only the colour is borrowed; the pixel itself stays clear.
        pixel[3] = 0;
      }
  }
  for (std::size_t i = 0; i < levels.size(); ++i)
    glTexImage2D(GL_TEXTURE_2D, static_cast<GLint>(i), GL_RGBA8, levels[i].width, levels[i].height, 0,
                 GL_RGBA, GL_UNSIGNED_BYTE, levels[i].pixels.data());
}

}  // namespace engine
