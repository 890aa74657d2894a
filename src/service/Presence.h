#pragma once

#include "base/Jid.h"
#include "requests/Tasks.h"

// How the player shows to others, and the pings that find out when the connection has gone silent.
namespace carrom {

struct Status {
  enum Show { SHOW_NONE, SHOW_OFFLINE, SHOW_XA, SHOW_AWAY, SHOW_DND, SHOW_ONLINE, SHOW_CHAT };

  Jid jid;
  int Priority = 0;
  Show show = SHOW_NONE;
  std::string status;  // free text
  std::string photo_hash;
  bool Available = false;
  std::string Version;  // told with the client's abilities; empty: they are kept quiet
};

class PresenceOutTask : public XmppTask {
 public:
  explicit PresenceOutTask(Task& parent) : XmppTask(parent) {}
  XmppReturnStatus Send(const Status& status);

 private:
  int ProcessStart() override;
  std::optional<XmlElement> stanza_;
};

// Asks the service for a sign of life as long as the connection lasts: about every 30 seconds, and once more
// as soon as that was answered. `Error` is raised when there is no answer within 30 seconds; the task ends
// then.
class PeriodicPingOutTask : public XmppTask {
 public:
  Event<> Error;
  explicit PeriodicPingOutTask(Task& parent);
  bool HandleStanza(const XmlElement& stanza) override;

 private:
  int ProcessStart() override;
  int ProcessResponse() override { return NextStanza() ? STATE_START : STATE_BLOCKED; }
  int OnTimeout() override;

  bool actual_ = false;  // the last ping's answer is waited for
  std::string last_id_;
};

// Asks once, and waits five seconds.
class PingOutTask : public XmppTask {
 public:
  Event<> Error;
  explicit PingOutTask(Task& parent);
  bool HandleStanza(const XmlElement& stanza) override;

 private:
  int ProcessStart() override;
  int ProcessResponse() override { return NextStanza() ? STATE_DONE : STATE_BLOCKED; }
  int OnTimeout() override;
};

}  // namespace carrom
