#pragma once

#include <filesystem>
#include <optional>
#include <string_view>

namespace carrom {

// Where a file is kept whose name came from outside: in the data directory, or in a folder that the game has
// chosen. None for a name that is empty, hidden or too long, that leads elsewhere, or that one of the game's
// own files has.
//   if (const auto file = cachePath(product.name, ".png")) replaceFile(*file, bytes);
// Without an extension it names a folder, which can be the `folder` of the next call.
std::optional<std::filesystem::path> cachePath(std::string_view name, std::string_view extension,
                                               const std::filesystem::path& folder = {});

}  // namespace carrom
