/*
 * Ties a task to the client above it: from its construction it is registered for the stanzas of
 * its level and listens for a disconnect, and leaving undoes both. A claimed stanza is copied into
 * the queue and wakes the task, whose next step takes it out. The iq helpers build and match
 * stanzas without changing the task.
 */
#include "xmpp/XmppTask.h"

#include "base/Log.h"
#include "xmpp/XmppClient.h"

namespace carrom {

using X = XmppConstants;

XmppTask::XmppTask(Task& parent, HandlerLevel level)
    : Task(parent),
      client_(dynamic_cast<XmppClient*>(parent.GetParent(XmppClient::XMPP_CLIENT_TASK_CODE))),
      level_(level) {
  if (!client_) throw std::logic_error("a task of the connection needs its client above it");
  TaskID = client_->NextId();
  client_->AddXmppTask(*this, level);
  disconnected_ = client_->Disconnected.listen([this] { client_Disconnected(); });
}

XmppTask::~XmppTask() { leave(); }

XmlElement XmppTask::MakeIq(std::string_view type, const Jid& to, std::string_view id) {
  XmlElement iq(X::QN_IQ);
  if (!type.empty()) iq.AddAttr(X::QN_TYPE, type);
  if (!to.IsEmpty()) iq.AddAttr(X::QN_TO, to.Str());
  if (!id.empty()) iq.AddAttr(X::QN_ID, id);
  return iq;
}

XmlElement XmppTask::MakeIqResult(const XmlElement& query) {
  XmlElement iq = MakeIq(X::STR_RESULT, {}, {});
  // The answer goes back to the sender; a query that names none gets an answer without an address.
  if (query.HasAttr(X::QN_FROM)) iq.AddAttr(X::QN_TO, query.Attr(X::QN_FROM));
  iq.AddAttr(X::QN_ID, query.Attr(X::QN_ID));
  return iq;
}

bool XmppTask::MatchResponseIqFromArbitrary(const XmlElement& stanza, std::string_view id) {
  return stanza.Name() == X::QN_IQ && stanza.Attr(X::QN_ID) == id;
}

bool XmppTask::MatchResponseIq(const XmlElement& stanza, const Jid& to, std::string_view id) const {
  if (!MatchResponseIqFromArbitrary(stanza, id)) return false;
  const Jid from(stanza.Attr(X::QN_FROM));
  if (from == to) return true;
  if (&to != &X::JID_EMPTY || !client_) return false;
  const Jid& own = client_->jid();
  return from == Jid("", own.Domain(), "") || from == own.BareJid();
}

bool XmppTask::MatchRequestIq(const XmlElement& stanza, std::string_view type, const QName& child) {
  return stanza.Name() == X::QN_IQ && stanza.Attr(X::QN_TYPE) == type && stanza.FirstNamed(child);
}

XmppReturnStatus XmppTask::SendStanza(const XmlElement& stanza) {
  return client_ ? client_->SendStanza(stanza) : XMPP_RETURN_BADSTATE;
}

XmppReturnStatus XmppTask::SendStanzaError(const XmlElement& request, XmppStanzaError code,
                                           std::string_view text) {
  return client_ ? client_->SendStanzaError(request, code, text) : XMPP_RETURN_BADSTATE;
}

void XmppTask::QueueStanza(const XmlElement& stanza) {
  stanze_queue.push_back(stanza);
  ClearTimeout();
  Wake();
}

std::optional<XmlElement> XmppTask::NextStanza() {
  if (stanze_queue.empty()) return {};
  std::optional<XmlElement> next(std::move(stanze_queue.front()));
  stanze_queue.pop_front();
  return next;
}

int XmppTask::Process(int state) {
  const auto queued = stanze_queue.size();
  try {
    return Task::Process(state);
  } catch (const std::exception& failure) {
    // Only a listener that had a stanza waiting survives a failure; in other cases the exception
    // goes on to the caller.
    if (level_ != HL_TYPE || queued == 0) throw;
    log(std::string("Dropped a push: ") + failure.what());
    // The step may have taken its stanza before it threw. With two queued and one left, the bad
    // one is gone already; with two still there, the head is dropped, or the same state would meet
    // it again.
    if (stanze_queue.size() == queued) stanze_queue.pop_front();
    return state;
  }
}

void XmppTask::Stop() {
  leave();
  Task::Stop();
}

// Runs from Stop and again from the destructor, so the second run has to find no client and do
// nothing more to it.
void XmppTask::leave() {
  stanze_queue.clear();
  if (client_) client_->RemoveXmppTask(*this);
  disconnected_.end();
  client_ = nullptr;
}

}  // namespace carrom
