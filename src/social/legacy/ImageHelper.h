// The game gets its pictures from `ImageCache` today.
#pragma once

#include "base/PictureBytes.h"
#include "ui/Script.h"

namespace carrom {

// Downloads a picture into a file, for as long as the host is active. What fails, or is no picture, is logged
// and leaves the old file. No flow uses it: the screens get their pictures from `ImageCache`.
struct ImageHelper {
  static void DownloadImage(Component& host, std::string link, std::string imagePath);
  static Sequence DownloadImage_(Component& host, std::string link, std::string imagePath);
  static Sequence saveImage(std::string path, PictureBytes data);
};

}  // namespace carrom
