#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

#include "base/PictureBytes.h"

namespace carrom {

// What the avatar directory holds of the picture of a social account. Beside the picture stands a ".txt"
// file that says from which address it came, and when that was last looked up.
struct SocialPicture {
  PictureBytes bytes;   // none where a file is missing, or the picture doesn't decode
  std::string address;  // empty where it isn't known
  bool fresh = false;   // looked up less than two days ago

  static SocialPicture read(const std::filesystem::path& file);
  // Notes a lookup of this moment. Throws when it can't.
  static void writeSidecar(const std::filesystem::path& file, std::string_view account,
                           std::string_view address);

  static std::string lookupAddress(std::string_view account);
  static std::optional<std::string> addressIn(std::string_view lookupReply);
};

}  // namespace carrom
