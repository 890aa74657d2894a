#include "base/CrashLog.h"

#include <fstream>
#include <typeinfo>

#include "base/LocalTime.h"
#include "base/Missing.h"

namespace carrom {
namespace {

std::string now() { return localTimeText("%F %T"); }

// A report ends with the failure's message and an empty line where a stack trace would stand.
void append(const std::filesystem::path& file, const std::string& head, const std::exception& failure) {
  constexpr std::uintmax_t kMost = 1 << 20;
  std::error_code unknown;
  const bool full = std::filesystem::file_size(file, unknown) > kMost && !unknown;
  std::ofstream(file, full ? std::ios::trunc : std::ios::app) << head << '\n' << failure.what() << "\n\n\n\n";
}

}  // namespace

void appendCrash(const std::filesystem::path& file, const std::exception& failure) {
  append(file, now() + "\n" + nameOf(typeid(failure)) + ": " + failure.what(), failure);
}

void appendQueueCrash(const std::filesystem::path& file, const std::exception& failure,
                      std::string_view state) {
  append(file, "//// ****\n" + now() + "\n" + std::string(state) + "\n****  ////", failure);
}

}  // namespace carrom
