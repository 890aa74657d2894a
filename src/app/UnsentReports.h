#pragma once

#include <set>
#include <string>

#include "ui/Script.h"

namespace carrom {

class MainApp;

// What the player has earned, and the service doesn't know yet. It is kept in the preferences, so it outlasts
// the program, and is sent after the next login of the same account. It stands beside the core.
//
// The service takes one result for each entry, so a tourney result is kept until it is answered, and may be
// sent twice. It pays for each report of a video, and none carries an id: so only those are kept that had no
// connection to leave by. The same goes for the wheel's claim, whose prize the service keeps anyway.
class UnsentReports : public Component {
  using Text = const std::string&;

 public:
  static constexpr const char* kKey = "unsentReports";  // a line for each

  explicit UnsentReports(MainApp& app);

  void keepResult(Text score, Text eventId);  // as it is being sent
  // True if there is no connection, and the report is kept for the next.
  bool holdsVideo() { return holds("video", "-"); }
  bool holdsClaim(Text amount) { return holds("claim", amount); }

  void send();  // all that hasn't left by this connection

 private:
  bool canSend() const;
  bool holds(Text kind, Text value);
  void answered(Text eventId, Text news);

  MainApp& app_;
  std::set<std::string> sent_;  // events whose result has left by this connection
  std::set<std::string> late_;  // of them, those for which no screen waits
};

UnsentReports& unsentReports();  // those of the core

}  // namespace carrom
