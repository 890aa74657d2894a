#pragma once

#include <exception>
#include <filesystem>

namespace carrom {

// Adds a failure with its time to a file. One that has grown past a megabyte begins anew.
void appendCrash(const std::filesystem::path& file, const std::exception& failure);

}  // namespace carrom
