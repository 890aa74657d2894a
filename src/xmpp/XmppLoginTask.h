#pragma once

#include <optional>
#include <string>
#include <vector>

#include "xmpp/Registration.h"
#include "xmpp/xml/XmlElement.h"

namespace carrom {

class XmppEngine;
enum class XmppError;

// The exchange that opens a stream: our header and the login leave together, then the server's header comes,
// then one element that grants or refuses the login. What is sent meanwhile is kept, and leaves after a
// success.
class XmppLoginTask : public RegistrationEvents {
 public:
  enum LoginTaskState {
    LOGINSTATE_TLS_INIT = 0,  // never entered: the service offers no encryption
    LOGINSTATE_INIT = 1,
    LOGINSTATE_AUTH_INIT = 2,
    LOGINSTATE_DONE = 3,
    LOGINSTATE_AUTH_SENT = 4,    // waits for the server's header
    LOGINSTATE_AUTH_SUCCESS = 5  // the header was fine, waits for the answer
  };

  XmppLoginTask(XmppEngine& engine, bool doRegister) : register_(doRegister), engine_(engine) {}

  const bool register_;  // a new account was asked for; the exchange is the same

  bool Advance();  // takes steps until one has to wait; false when the login has failed, or was over before
  void IncomingStanza(const XmlElement* element, bool isStart);  // advances with that element in hand
  void OutgoingStanza(const XmlElement& stanza) { pvecQueuedStanzas_.push_back(stanza); }
  bool IsDone() const { return state_ == LOGINSTATE_DONE; }

  // --- Not reached by any flow

  std::string NextId();
  bool HandleFeatures(const XmlElement& features);  // keeps them; false when it is another element
  const XmlElement* GetFeature(const QName& name) const {
    return pelFeatures_ ? pelFeatures_->FirstNamed(name) : nullptr;
  }

 private:
  const XmlElement* NextStanza() { return std::exchange(pelStanza_, nullptr); }
  bool HandleStartStream(const XmlElement& header);
  bool handleAnswer(const XmlElement& answer);
  void FlushQueuedStanzas();
  bool Failure(XmppError reason);

  XmppEngine& engine_;
  LoginTaskState state_ = LOGINSTATE_INIT;
  const XmlElement* pelStanza_ = nullptr;
  bool isStart_ = false;  // that element is the server's header
  std::optional<XmlElement> pelFeatures_;
  std::string streamId_;
  std::vector<XmlElement> pvecQueuedStanzas_;
};

}  // namespace carrom
