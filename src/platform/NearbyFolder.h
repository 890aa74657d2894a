#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

#include "platform/Phone.h"

namespace carrom {

// A desktop's way to find players nearby, behind the phone's methods: the games of one user that publish in
// the same folder are near each other. Each holds a locked file with its profile there, and looks at the
// others' once a second; a file that nobody holds any more is that of a game which has gone.
class NearbyFolder {
 public:
  // The folder is made when it is needed. Publishing fails unless it belongs to the user alone.
  NearbyFolder(Phone& phone, std::filesystem::path folder);
  NearbyFolder(const NearbyFolder&) = delete;
  ~NearbyFolder() { withdraw(); }

  static std::filesystem::path of(const std::string& service);  // for the games that play at that service

  void step();  // once a frame

 private:
  bool publish(const Phone::Texts& profile);
  void withdraw();
  void look();

  Phone& phone_;
  const std::filesystem::path folder_;
  std::filesystem::path file_;
  int held_ = -1;                            // the own file, while it is published
  std::map<std::string, std::string> near_;  // the profiles that were reported, by the player's address
  bool tellAll_ = false;                     // the game may have forgotten them
  std::int64_t lookedAt_ = 0;
};

}  // namespace carrom
