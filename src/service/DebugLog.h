#pragma once

#include <array>
#include <filesystem>
#include <string>
#include <string_view>

namespace carrom {

// Writes the traffic of the connection to "logs.txt" in the data directory, and to the game's log, in a form
// that people can read: each tag and each text on its own, with the direction and the time. What identifies a
// player or pays for something is masked. A file that has grown past a few megabytes becomes "logs.old.txt",
// and a new one begins. A failure stays here.
class DebugLog {
 public:
  explicit DebugLog(std::filesystem::path directory) : directory_(std::move(directory)) {}

  void Input(std::string_view bytes) { add(directions_[0], bytes); }
  void Output(std::string_view bytes) { add(directions_[1], bytes); }

 private:
  struct Direction {
    std::string_view title;
    std::string waiting = {};  // a tag or text that isn't complete yet
    bool censor = false;       // the next text is a secret
  };
  struct Printed {
    std::string indented, plain;  // both with the secrets masked
  };
  void add(Direction& direction, std::string_view bytes);
  static Printed DebugPrint(
      Direction& direction);  // takes the complete tags and texts out of what is waiting
  void write(const std::string& entry) const;

  const std::filesystem::path directory_;
  std::array<Direction, 2> directions_{
      {{"RECV <<<<<<<<<<<<<<<<<<<<<<<<<"}, {"SEND >>>>>>>>>>>>>>>>>>>>>>>>>"}}};
};

}  // namespace carrom
