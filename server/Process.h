#pragma once

#include <sys/types.h>

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

namespace carrom::server {

// Another program. It ends with this object at the latest, and with the thread that has started it, however
// that comes to its end.
class Process {
 public:
  // The program and its arguments. What it says goes to a file. One that can't be started ends with 127.
  Process(const std::vector<std::string>& words, const std::filesystem::path& output);
  Process(const Process&) = delete;
  ~Process();

  std::optional<int> exitCode();  // none while it runs; 128 and its number where a signal has ended it
  void signal(int number);
  pid_t id() const { return id_; }

 private:
  void collect(int options);

  pid_t id_ = 0;
  std::optional<int> exitCode_;
};

}  // namespace carrom::server
