/*
 * Keeps the settings in one map, which is read from the file at the first `setting` or
 * `setSetting` and lives for the rest of the run. Both lock the same mutex around that first read
 * and their own access; changes stay in memory and aren't written back.
 */
#include "base/Settings.h"

#include <fstream>
#include <map>
#include <mutex>

#include "base/Log.h"
#include "base/Text.h"

namespace carrom {
namespace {

using Values = std::map<std::string, std::string>;

Values readSettings() {
  const auto path = programDirectory() / "settings.conf";
  std::ifstream file(path);
  if (!file) log("There are no settings: " + path.string() + " can't be read");
  Values values;
  for (std::string line; std::getline(file, line);) {
    const auto equals = line.find('=');
    if (line.starts_with('#') || equals == line.npos) continue;
    // The first '=' splits, so "a=b=c" gives `a` the value "b=c". A repeated name keeps its last
    // value.
    values[std::string(trim(line.substr(0, equals)))] = trim(line.substr(equals + 1));
  }
  return values;
}

std::mutex mutex;
Values& values() {
  static Values all = readSettings();
  return all;
}

}  // namespace

std::filesystem::path programDirectory() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path();
}

std::string setting(const std::string& name) {
  const std::lock_guard lock(mutex);
  const auto found = values().find(name);
  return found == values().end() ? std::string() : found->second;
}

void setSetting(const std::string& name, std::string value) {
  const std::lock_guard lock(mutex);
  values()[name] = std::move(value);
}

}  // namespace carrom
