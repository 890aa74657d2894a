/*
 * Reads whole files from the assets folder beside the running program, found through Linux's
 * /proc/self/exe, so the working directory doesn't matter.
 */
#include "engine/Assets.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "base/Log.h"

namespace engine {

std::string assetPath(const std::string& name) {
  static const std::filesystem::path folder =
      std::filesystem::read_symlink("/proc/self/exe").parent_path() / "assets";
  return folder / name;
}

std::optional<std::string> readAsset(const std::string& name) {
  const std::string path = assetPath(name);
  std::ifstream file(path, std::ios::binary);
  std::string bytes{std::istreambuf_iterator<char>(file), {}};
  // An empty file counts as a failure too, so a returned string has at least one byte.
  if (file && !bytes.empty()) return bytes;
  carrom::log("The asset " + path + " can't be read");
  return std::nullopt;
}

}  // namespace engine
