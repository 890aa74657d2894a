#include "base/CrashLog.h"

#include <ctime>
#include <fstream>
#include <iomanip>
#include <typeinfo>

#include "base/Missing.h"

namespace carrom {

void appendCrash(const std::filesystem::path& file, const std::exception& failure) {
  constexpr std::uintmax_t kMost = 1 << 20;
  std::error_code unknown;
  const bool full = std::filesystem::file_size(file, unknown) > kMost && !unknown;
  std::ofstream log(file, full ? std::ios::trunc : std::ios::app);
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  log << std::put_time(&local, "%F %T") << '\n'
      << nameOf(typeid(failure)) << ": " << failure.what() << "\n\n\n";
}

}  // namespace carrom
