#include "base/CrashLog.h"

#include <fstream>
#include <typeinfo>

#include "base/LocalTime.h"
#include "base/Missing.h"

namespace carrom {

void appendCrash(const std::filesystem::path& file, const std::exception& failure) {
  constexpr std::uintmax_t kMost = 1 << 20;
  std::error_code unknown;
  const bool full = std::filesystem::file_size(file, unknown) > kMost && !unknown;
  std::ofstream log(file, full ? std::ios::trunc : std::ios::app);
  log << localTimeText("%F %T") << '\n' << nameOf(typeid(failure)) << ": " << failure.what() << "\n\n\n";
}

}  // namespace carrom
