#include "xmpp/XmppLoginTask.h"

#include "xmpp/Sasl.h"
#include "xmpp/XmppConstants.h"
#include "xmpp/XmppEngine.h"

namespace carrom {
namespace {

using X = XmppConstants;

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

void XmppLoginTask::IncomingStanza(const XmlElement* element, bool isStart) {
  pelStanza_ = element;
  isStart_ = isStart;
  Advance();
  pelStanza_ = nullptr;
}

bool XmppLoginTask::Advance() {
  for (;;) {
    switch (state_) {
      case LOGINSTATE_TLS_INIT:
        return Failure(XmppError::ERROR_TLS);
      case LOGINSTATE_INIT:
        pelFeatures_.reset();
        engine_.InternalSendStart(engine_.GetUser().Domain());
        state_ = LOGINSTATE_AUTH_INIT;
        break;
      case LOGINSTATE_AUTH_INIT: {
        const auto mechanism = engine_.GetSaslMechanism("PLAIN");
        if (!mechanism) return Failure(XmppError::ERROR_AUTH);
        engine_.write(mechanism->StartSaslAuth());
        state_ = LOGINSTATE_AUTH_SENT;
        break;
      }
      case LOGINSTATE_AUTH_SENT:
        if (!pelStanza_) return true;
        if (!isStart_ || !HandleStartStream(*NextStanza())) return Failure(XmppError::ERROR_AUTH);
        state_ = LOGINSTATE_AUTH_SUCCESS;
        break;
      case LOGINSTATE_AUTH_SUCCESS:
        return !pelStanza_ || handleAnswer(*NextStanza());
      case LOGINSTATE_DONE:
        return false;
    }
  }
}

bool XmppLoginTask::HandleStartStream(const XmlElement& header) {
  if (header.Name() != X::QN_STREAM_STREAM || header.Attr(X::QN_VERSION) != "1.0" ||
      !header.HasAttr(X::QN_ID))
    return false;
  streamId_ = header.Attr(X::QN_ID);
  return true;
}

bool XmppLoginTask::handleAnswer(const XmlElement& answer) {
  if (const XmppError reason = refusal(answer); reason != XmppError::ERROR_NONE) return Failure(reason);
  if (const auto* jid = answer.FirstNamed(X::QN_SASL_JID)) engine_.bound_jid_ = Jid(jid->BodyText());
  engine_.state_ = XmppState::STATE_OPEN;
  FlushQueuedStanzas();
  state_ = LOGINSTATE_DONE;
  return true;
}

void XmppLoginTask::FlushQueuedStanzas() {
  for (const auto& stanza : std::exchange(pvecQueuedStanzas_, {})) engine_.write(stanza);
}

bool XmppLoginTask::Failure(XmppError reason) {
  state_ = LOGINSTATE_DONE;
  engine_.close(reason);
  return false;
}

std::string XmppLoginTask::NextId() { return engine_.NextId(); }

bool XmppLoginTask::HandleFeatures(const XmlElement& features) {
  if (features.Name() != X::QN_STREAM_FEATURES) return false;
  pelFeatures_ = features;
  return true;
}

}  // namespace carrom
