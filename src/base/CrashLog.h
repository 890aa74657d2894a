#pragma once

#include <exception>
#include <filesystem>
#include <string_view>

namespace carrom {

// Adds a failure with its time to a file. One that has grown past a megabyte begins anew.
void appendCrash(const std::filesystem::path& file, const std::exception& failure);
// The same for a failure that no handler has caused; `state` tells what there was to see.
void appendQueueCrash(const std::filesystem::path& file, const std::exception& failure,
                      std::string_view state);

}  // namespace carrom
