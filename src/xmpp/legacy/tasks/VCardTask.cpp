/*
 * Prepares a request to get or set a card, and reports how it ended. `SendGet` or `SendSet` has to
 * come before the start; `set_` remembers which it was, for the answer and for the timeout.
 */
#include "xmpp/legacy/tasks/VCardTask.h"

namespace carrom::legacy {

using X = XmppConstants;

VCardTask::VCardTask(Task& parent, bool mine) : PreparedTask(parent, HL_SINGLE), mine_(mine) {
  timeout_seconds(30);
}

XmlElement& VCardTask::prepareCard(std::string_view type, const Jid& to) {
  static std::atomic<unsigned> m_nextId = 0;
  return prepare(type, to, "vcard" + std::to_string(m_nextId++), X::QN_VCARD);
}

// The request goes to the bare address, but `m_jid` keeps the full one for `VCardError`.
XmppReturnStatus VCardTask::SendGet(const Jid& to, const std::string& file_name) {
  m_jid = to;
  set_ = false;
  file_name_ = file_name;
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  prepareCard(X::STR_GET, to.BareJid());
  return XMPP_RETURN_OK;
}

XmppReturnStatus VCardTask::SendSet(const VCardInfoStrt& info) {
  set_ = true;
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  XmlElement& card = prepareCard(X::STR_SET, {});
  if (!info.m_nick.empty()) card.AddElement(X::QN_VCARD_NICKNAME).AddText(info.m_nick);
  return XMPP_RETURN_OK;
}

// Any answer ends the task. A result raises `VCardSetOk` only after `SendSet`, so a successful
// fetch ends without an event.
int VCardTask::ProcessResponse() {
  const auto reply = NextStanza();
  if (!reply) return STATE_BLOCKED;
  if (reply->Attr(X::QN_TYPE) == X::STR_ERROR) VCardError({m_jid, set_});
  if (reply->Attr(X::QN_TYPE) == X::STR_RESULT && set_) VCardSetOk();
  return STATE_DONE;
}

int VCardTask::OnTimeout() {
  VCardError({m_jid, set_});
  return STATE_DONE;
}

}  // namespace carrom::legacy
