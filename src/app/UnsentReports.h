#pragma once

#include <set>
#include <string>

#include "ui/Script.h"

namespace carrom {

class MainApp;

// What the player has earned, and the service doesn't know yet. It is kept in the preferences, so it outlasts
// the program, and is sent after the next login of the same account. It stands beside the core.
//
// The service takes one result for each entry, so a tourney result is kept until it is decided, and may be
// sent twice. It pays for each report of a video, and none carries an id: so only those are kept that had no
// connection to leave by, or that it couldn't save. The wheel's claim is kept where there is no connection;
// the service keeps its prize anyway.
class UnsentReports : public Component {
  using Text = const std::string&;

 public:
  static constexpr const char* kKey = "unsentReports";  // a line for each

  explicit UnsentReports(MainApp& app);

  int entriesAsked = 0;  // for tourney plays, without an answer yet

  void keepResult(Text score, Text eventId);  // as it is being sent
  void keepVideo() { keep("video", "-"); }
  // True if there is no connection, and the report is kept for the next.
  bool holdsVideo() { return holds("video", "-"); }
  bool holdsClaim(Text amount) { return holds("claim", amount); }

  void send();                  // all that hasn't left by this connection
  void sendResults(bool tell);  // of them the results; their news are told where no screen waits for them

 private:
  bool canSend() const;
  static void keep(Text kind, Text value);
  bool holds(Text kind, Text value);
  void refused(Text error, Text eventId);
  bool answered(Text eventId, Text news);  // whether its result was still kept

  MainApp& app_;
  std::set<std::string> sent_;  // events whose result has left by this connection
  std::set<std::string> late_;  // of them, those for which no screen waits
};

UnsentReports& unsentReports();  // those of the core

}  // namespace carrom
