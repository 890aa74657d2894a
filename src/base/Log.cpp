/*
 * Hands lines to one replaceable function, under a mutex that keeps lines from different threads
 * apart.
 */
#include "base/Log.h"

#include <cstdio>
#include <mutex>

namespace carrom {
namespace {

std::mutex mutex;
// Built on first use, so that logging works even while other globals are being constructed.
std::function<void(const std::string&)>& sink() {
  static std::function<void(const std::string&)> function;
  return function;
}

}  // namespace

void log(std::string_view line) {
  const std::string text(line);
  const std::lock_guard lock(mutex);
  // Called with the mutex held, so the function must not log or call setLog itself.
  if (sink()) return sink()(text);
  std::fprintf(stderr, "%s\n", text.c_str());
}

void logDetail(std::string_view line) {
  const std::lock_guard lock(mutex);
  if (sink()) sink()(std::string(line));
}

void setLog(std::function<void(const std::string&)> function) {
  const std::lock_guard lock(mutex);
  sink() = std::move(function);
}

}  // namespace carrom
