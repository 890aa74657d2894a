// The game asks by `RequestTask` today.
#pragma once

#include <optional>
#include <string>

#include "xmpp/XmppTask.h"

namespace carrom::legacy {

// Sends one stanza that was prepared before its start. At `HL_SINGLE` it claims the `iq` with the same id,
// from whomever.
class PreparedTask : public XmppTask {
 public:
  bool HandleStanza(const XmlElement& stanza) override {
    if (!stanza_ || !MatchResponseIqFromArbitrary(stanza, stanza_->Attr(XmppConstants::QN_ID))) return false;
    QueueStanza(stanza);
    return true;
  }

 protected:
  using XmppTask::XmppTask;

  // Prepares an `iq`, and gives its one child to be filled.
  XmlElement& prepare(std::string_view type, const Jid& to, const std::string& id, const QName& child) {
    return stanza_.emplace(MakeIq(type, to, id)).AddElement(XmlElement(child, true));
  }
  int ProcessStart() override {
    return stanza_ && SendStanza(*stanza_) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
  }

 private:
  std::optional<XmlElement> stanza_;
};

}  // namespace carrom::legacy
