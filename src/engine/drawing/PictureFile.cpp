/*
 * Walks through the blocks of a PNG or JPEG without decoding them, notes the largest width and
 * height that they state, and copies the blocks needed for showing it into `bytes`. The
 * constructor picks the reader by the first bytes, and afterwards counts the scans in what a JPEG
 * has kept. `isModest` judges by these figures alone.
 */
#include "engine/drawing/PictureFile.h"

#include <algorithm>
#include <stdexcept>

namespace engine {
namespace {

constexpr std::string_view kPng = "\x89PNG\r\n\x1a\n", kJpeg = "\xff\xd8", kScan = "\xff\xda",
                           kEnd = "\xff\xd9";

// Big-endian, as both formats store their numbers: 01 2c gives 300. Reading past the end throws
// std::out_of_range through at(), which stops either reader at a header that is cut off.
std::uint32_t number(std::string_view bytes, std::size_t at, std::size_t length) {
  std::uint32_t value = 0;
  for (std::size_t i = 0; i < length; ++i) value = value << 8 | static_cast<std::uint8_t>(bytes.at(at + i));
  return value;
}

// Where the next marker stands that ends what a scan has drawn.
std::size_t endOfScan(std::string_view file, std::size_t at) {
  // The last byte can't begin a marker, since its second byte would be missing.
  while ((at = file.find('\xff', at)) < file.size() - 1) {
    const std::uint32_t next = number(file, at + 1, 1);
    const bool isRestart = next >= 0xd0 && next <= 0xd7;
    // Within a scan, ff 00 is data and ff d0 to ff d7 are restarts, so none of these ends it.
    // After ff ff only one byte is passed, as the second may begin a marker: ff ff d9 ends at its
    // second ff.
    if (next != 0 && next != 0xff && !isRestart) return at;
    at += next == 0xff ? 1 : 2;
  }
  return file.size();
}

}  // namespace

PictureFile::PictureFile(std::string_view file) : isPng(file.starts_with(kPng)) {
  try {
    if (isPng)
      readPng(file);
    else if (file.starts_with(kJpeg))
      readJpeg(file);
  } catch (const std::out_of_range&) {  // it is cut off; what has come may do
  }
  for (std::size_t at = 0; !isPng && (at = bytes.find(kScan, at)) != bytes.npos; ++at) ++scans;
}

void PictureFile::readPng(std::string_view file) {
  constexpr std::string_view kNeeded[] = {"IHDR", "PLTE", "tRNS", "IDAT", "IEND"};
  constexpr std::size_t kAround = 12;  // length, kind and checksum
  bytes = kPng;
  for (std::size_t at = kPng.size(); at < file.size();) {
    const std::size_t whole = kAround + number(file, at, 4);
    const std::string_view kind = file.substr(at + 4, 4);
    if (kind == "IHDR")
      claim(number(file, at + 8, 4) * (number(file, at + 16, 1) > 8 ? 2LL : 1LL), number(file, at + 12, 4));
    // substr stops at the end of the file, so a block that is cut off is kept as far as it goes.
    if (std::ranges::count(kNeeded, kind) > 0) bytes += file.substr(at, whole);
    at += whole;
  }
}

void PictureFile::readJpeg(std::string_view file) {
  constexpr std::string_view kNeeded =
      "\xc0\xc1\xc2\xc4\xda\xdb\xdd\xe0\xee";  // frame, tables, scan, colours
  bytes = kJpeg;
  for (std::size_t at = kJpeg.size(); at < file.size();) {
    const std::uint32_t kind = number(file, at + 1, 1);
    if (number(file, at, 1) != 0xff || kind == 0xff) {
      ++at;
      continue;
    }
    if (file.substr(at, 2) == kEnd) break;
    const std::uint32_t length = number(file, at + 2, 2);
    if (length < 2) break;  // it counts itself; the decoder would go on elsewhere
    // The length leaves out the two bytes of the marker: 17 means 19 in all.
    std::size_t end = at + 2 + length;
    if (kind >= 0xc0 && kind <= 0xc2) claim(number(file, at + 7, 2), number(file, at + 5, 2));
    if (file.substr(at, 2) == kScan) end = endOfScan(file, end);
    if (kNeeded.find(file[at + 1]) != kNeeded.npos) bytes += file.substr(at, end - at);
    at = end;
  }
}

// Of several claims the decoder may believe any.
void PictureFile::claim(std::int64_t itsWidth, std::int64_t itsHeight) {
  width = std::max(width, itsWidth);
  height = std::max(height, itsHeight);
}

bool PictureFile::isModest() const {
  constexpr std::int64_t kMostPixels = 4'000'000;
  constexpr int kMostScans = 20;
  constexpr std::size_t kLargestJpeg = 2 << 20;
  // Dividing keeps huge claims from overflowing: 2000 by 2000 just passes, as 4,000,000 / 2000 is
  // 2000, but 2001 by 2000 doesn't.
  return width > 0 && height > 0 && width <= kMostPixels / height && scans <= kMostScans &&
         (isPng || bytes.size() <= kLargestJpeg);
}

}  // namespace engine
