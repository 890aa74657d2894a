#pragma once

#include <deque>
#include <functional>
#include <string>

namespace carrom {

// Brings the results of games on this device to the service. They wait in two preferences, of local games and
// of campaign levels, as records joined by "|". An answer doesn't say what it is about, so one upload is on
// its way at a time; only its own records leave the preference, and only when the service has taken them.
class LedgerUploads {
 public:
  using Send = std::function<void(const std::string& records, bool singlePlayer)>;
  explicit LedgerUploads(Send send) : send_(std::move(send)) {}

  void upload(const std::string& records, bool singlePlayer);
  void uploadWaiting();  // those of local games first
  void answered(bool taken);
  void giveUp() { uploads_.clear(); }  // the connection has ended; the records wait for the next one

 private:
  struct Upload {
    std::string records;
    bool singlePlayer;
  };
  Send send_;
  std::deque<Upload> uploads_;  // the first is on its way
};

}  // namespace carrom
