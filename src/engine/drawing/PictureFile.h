#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// What a PNG or JPEG file claims, and what of it is needed to show it, read before anything is decoded: a few
// bytes may claim gigabytes, and unpack to as much. A file that is neither claims nothing.
struct PictureFile {
  explicit PictureFile(std::string_view file);

  std::int64_t width = 0, height = 0;  // pixels; one with two bytes for each colour counts as two
  int scans = 0;                       // of a JPEG, which may go over its pixels time and again
  bool isPng = false;
  std::string bytes;  // without texts, colour profiles, previews and the like

  // Whether decoding it takes a fraction of a second, whoever has made it. The dearest are those for printing:
  // 2000 pixels a side in their usual 18 scans take up to a quarter of one where the memory is busy.
  bool isModest() const;

 private:
  void readPng(std::string_view file);
  void readJpeg(std::string_view file);
  void claim(std::int64_t itsWidth, std::int64_t itsHeight);
};

}  // namespace engine
