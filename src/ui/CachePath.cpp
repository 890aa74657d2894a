/*
 * Turns a name from outside into the path of a file, or refuses it. It judges the name alone:
 * nothing is looked up or created on disk, so a path that is returned may or may not exist.
 */
#include "ui/CachePath.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/system/Storage.h"

namespace carrom {
namespace {

constexpr std::size_t kLongestName = 200;  // bytes; leaves room for the endings of a file that is replaced

// What the game itself keeps in the data directory, up to the first point and in small letters.
constexpr std::string_view kOwnFiles[] = {"all_gifts",
                                          "avatardirectory",
                                          "banner",
                                          "corners",
                                          "currentuserserialized",
                                          "device_id",
                                          "gamecrash",
                                          "jabbercrash",
                                          "info",
                                          "oneplayercampaignfinal",
                                          "oneplayercampaignfinalserialized",
                                          "shapename",
                                          "opponentavatardirectory",
                                          "logs",
                                          "player_avatar",
                                          "pdm",
                                          "preferences",
                                          "protected",
                                          "purchases",
                                          "second"};

// Compares only what stands before the first point, in small letters: "Info.v2" gives "info" and
// is refused, while "info2" passes.
bool isOwn(std::string_view name) {
  const std::string stem = lower(name.substr(0, name.find('.')));
  return std::ranges::count(kOwnFiles, stem) > 0;
}

// A point in front rules out "." and ".." as well as hidden files. The bytes are compared
// unsigned, for where char is signed those of UTF-8 letters would be negative and count as control
// characters.
bool isPlain(std::string_view name) {
  return !name.empty() && name.size() <= kLongestName && name.front() != '.' &&
         std::ranges::none_of(name, [](unsigned char c) { return c < ' ' || c == '/' || c == '\\'; });
}

}  // namespace

std::optional<std::filesystem::path> cachePath(std::string_view name, std::string_view extension,
                                               const std::filesystem::path& folder) {
  // In a folder of the caller's choice the game's own names are free; they matter only in the data
  // directory.
  if (!isPlain(name) || (folder.empty() && isOwn(name))) return {};
  // The extension is appended, not replaced, so a point in the name survives: "v1.2" becomes
  // "v1.2.png".
  return (folder.empty() ? engine::dataDirectory() : folder) / std::string(name).append(extension);
}

}  // namespace carrom
