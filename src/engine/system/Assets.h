#pragma once

#include <optional>
#include <string>

namespace engine {

// The folder of assets, which stands beside the program.
std::string assetPath(const std::string& name);

// The bytes of an asset; none, and one line in the log, when it can't be read.
std::optional<std::string> readAsset(const std::string& name);

}  // namespace engine
