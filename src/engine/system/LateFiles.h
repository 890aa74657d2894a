#pragma once

#include <filesystem>
#include <future>
#include <memory>
#include <optional>
#include <string>

namespace engine {

// Gives a file a new content without a wait for the disk: `readFile` gives it at once, and a thread writes
// one after another. For what can be had again, as a picture from an address: where writing fails, that is
// logged, and the old file goes, since it is outdated. True once the content is on the disk.
std::shared_future<bool> replaceFileLater(const std::filesystem::path& path,
                                          std::shared_ptr<const std::string> bytes);

// What a file is about to hold; none where nothing waits to be written, and for the thread that writes.
std::optional<std::string> lateContent(const std::filesystem::path& path);

void finishFiles();  // waits until all is written

// For the end of the program, where nobody waits any more: what hasn't begun to be written is let go, and so
// are the old files that it would have replaced.
void dropFiles();

}  // namespace engine
