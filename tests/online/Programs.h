#pragma once

#include <chrono>
#include <string>
#include <thread>
#include <vector>

#include "base/Settings.h"
#include "base/Text.h"
#include "engine/system/Storage.h"
#include "server/Process.h"

namespace carrom::testing {

// Whether something comes about in another process, within the time that a test may take.
template <class Condition>
bool comesAbout(const Condition& condition) {
  using namespace std::chrono;
  for (const auto end = steady_clock::now() + seconds(280); steady_clock::now() < end;) {
    if (condition()) return true;
    std::this_thread::sleep_for(milliseconds(10));
  }
  return false;
}

// One of the programs that were built with the tests, and what it says.
class Program : public server::Process {
 public:
  Program(std::vector<std::string> words, const std::filesystem::path& output)
      : Process(found(std::move(words), output), output), output_(output) {}

  std::string said() const { return engine::readFile(output_).value_or(""); }
  std::vector<std::string> lines() const {  // that are whole
    auto all = split(said(), '\n');
    all.pop_back();
    return all;
  }
  int end() {
    return comesAbout([this] { return exitCode().has_value(); }) ? *exitCode() : -1;
  }

 private:
  static std::vector<std::string> found(std::vector<std::string> words, const std::filesystem::path& output) {
    std::filesystem::remove(output);
    words.front() = programDirectory() / words.front();
    return words;
  }
  const std::filesystem::path output_;
};

}  // namespace carrom::testing
