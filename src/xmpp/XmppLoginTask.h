#pragma once

#include <vector>

#include "xmpp/Registration.h"
#include "xmpp/xml/XmlElement.h"

namespace carrom {

class XmppEngine;

// The exchange that opens a stream: our header and the login leave together, then the server's header comes,
// then one element that grants or refuses the login. What is sent meanwhile is kept, and leaves after a
// success.
class XmppLoginTask : public RegistrationEvents {
 public:
  enum LoginTaskState {
    LOGINSTATE_INIT = 1,
    LOGINSTATE_DONE = 3,
    LOGINSTATE_AUTH_SENT = 4,    // waits for the server's header
    LOGINSTATE_AUTH_SUCCESS = 5  // the header was fine, waits for the answer
  };

  XmppLoginTask(XmppEngine& engine, bool doRegister) : register_(doRegister), engine_(engine) {}

  const bool register_;  // a new account was asked for; the exchange is the same

  void Advance(const XmlElement* element);  // none to begin with
  void OutgoingStanza(const XmlElement& stanza) { pvecQueuedStanzas_.push_back(stanza); }
  bool IsDone() const { return state_ == LOGINSTATE_DONE; }

 private:
  void succeed(const XmlElement& answer);

  XmppEngine& engine_;
  LoginTaskState state_ = LOGINSTATE_INIT;
  std::vector<XmlElement> pvecQueuedStanzas_;
};

}  // namespace carrom
