/*
 * Finds assets by name in a folder whose path is worked out once, and treats an empty file like
 * one that can't be read.
 */
#include "engine/system/Assets.h"

#include "base/Log.h"
#include "base/Settings.h"
#include "engine/system/Storage.h"

namespace engine {

std::string assetPath(const std::string& name) {
  static const auto folder = carrom::programDirectory() / "assets";
  return folder / name;
}

std::optional<std::string> readAsset(const std::string& name) {
  auto bytes = readFile(assetPath(name));
  if (bytes && !bytes->empty()) return bytes;
  carrom::log("The asset " + assetPath(name) + " can't be read");
  return std::nullopt;
}

}  // namespace engine
