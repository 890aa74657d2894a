#include "xmpp/XmppLoginTask.h"

#include "xmpp/Sasl.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppEngine.h"

namespace carrom {
namespace {

using X = XmppConstants;

bool acceptable(const XmlElement& header) {
  return header.Name() == X::QN_STREAM_STREAM && header.Attr(X::QN_VERSION) == "1.0" &&
         header.HasAttr(X::QN_ID);
}

// Why the answer refuses the login, or none when it grants it. Only a plain refusal counts as one of the
// player's credentials, which are given up for it; whatever else a service says that isn't ready is worth
// another try.
XmppError refusal(const XmlElement& answer) {
  if (answer.Name().Namespace() == X::ns_sasl_ && answer.Name() != X::QN_SASL_FAILURE)
    return XmppError::ERROR_NONE;
  if (answer.FirstNamed(X::QN_MISSING_USERNAME)) return XmppError::ERROR_MISSING_USERNAME;
  const bool refused =
      answer.Name() == X::QN_SASL_FAILURE && !answer.FirstNamed(X::QN_SASL_TEMPORARY_AUTH_FAILURE);
  return refused ? XmppError::ERROR_UNAUTHORIZED : XmppError::ERROR_AUTH;
}

}  // namespace

void XmppLoginTask::Advance(const XmlElement* element) {
  XmppError error = XmppError::ERROR_NONE;
  switch (state_) {
    case LOGINSTATE_INIT: {
      engine_.InternalSendStart(engine_.GetUser().Domain());
      const auto mechanism =
          engine_.sasl_handler_ ? engine_.sasl_handler_->CreateSaslMechanism("PLAIN") : nullptr;
      if (mechanism) {
        engine_.write(mechanism->StartSaslAuth());
      } else {
        error = XmppError::ERROR_AUTH;
      }
      state_ = LOGINSTATE_AUTH_SENT;
      break;
    }
    case LOGINSTATE_AUTH_SENT:
      if (!acceptable(*element)) error = XmppError::ERROR_AUTH;
      state_ = LOGINSTATE_AUTH_SUCCESS;
      break;
    case LOGINSTATE_AUTH_SUCCESS:
      error = refusal(*element);
      if (error == XmppError::ERROR_NONE) succeed(*element);
      break;
    case LOGINSTATE_DONE:
      return;
  }
  if (error == XmppError::ERROR_NONE) return;
  engine_.close(error);
  state_ = LOGINSTATE_DONE;
}

void XmppLoginTask::succeed(const XmlElement& answer) {
  if (const auto* jid = answer.FirstNamed(X::QN_SASL_JID)) engine_.bound_jid_ = Jid(jid->BodyText());
  engine_.state_ = XmppState::STATE_OPEN;
  for (const auto& stanza : pvecQueuedStanzas_) engine_.write(stanza);
  state_ = LOGINSTATE_DONE;
}

}  // namespace carrom
