#pragma once

#include <filesystem>

namespace engine {

// Keeps a file or a folder for this program until it ends, however it comes to that; its children don't have
// it. A missing file is made. False: another program has it. Where no lock can be had, as on some network
// disks, it counts as free.
bool lockForThisProgram(const std::filesystem::path& path);

}  // namespace engine
