// The game pings by `PeriodicPingOutTask` today.
#pragma once

#include <atomic>
#include <string>

#include "service/Presence.h"

namespace carrom::legacy {

// Keeps a connection alive with pings of the service's own kind. An answer may take 15 seconds; the quiet
// phase lasts 30.
class EmptyStringTask : public PeriodicPingTask {
 public:
  static constexpr std::string_view ns_zelvo_ping = "zelvo:ping";
  static inline const QName QN_ZELVO_PING{ns_zelvo_ping, "query"};

  explicit EmptyStringTask(Task& parent) : PeriodicPingTask(parent) {}
  static std::string NextId() { return "zelvo_ping" + std::to_string(m_nextId++); }

  XmppReturnStatus SendEmptyString() {  // only uses up an id: each phase makes its own ping
    if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
    NextId();
    return XMPP_RETURN_OK;
  }

 private:
  XmlElement nextPing() override {
    XmlElement ping = MakeIq(XmppConstants::STR_GET, {}, NextId());
    ping.AddElement(XmlElement(QN_ZELVO_PING, true));
    return ping;
  }
  int phaseSeconds(bool awaited) const override { return awaited ? 15 : 30; }

  static inline std::atomic<unsigned> m_nextId = 0;
};

}  // namespace carrom::legacy
