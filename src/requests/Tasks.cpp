/*
 * Carries requests, messages and pushes between the game's task classes and the XMPP client. A
 * request or message is built while its task is in STATE_INIT, kept in stanza_ and sent by
 * ProcessStart; a task started without a stanza goes to STATE_ERROR. Replies and pushes come in
 * through HandleStanza, which claims a stanza by returning true and queues it for the Process
 * methods. A request's callbacks run inside HandleStanza, before its state moves on.
 */
#include "requests/Tasks.h"

#include "xmpp/XmppClient.h"

namespace carrom {

using X = XmppConstants;

namespace {

// None where this error answer is passed over.
std::optional<std::string> errorOf(const XmlElement& iq, const Reader& query, const RequestKind& kind) {
  using enum Refused;
  const Refused rule = kind.refused;
  // Has to come before the lookup below, which goes into the query under INSIDE_QUERY.
  if (!query && (rule == ONLY_WITH_TEXT_AND_QUERY || rule == INSIDE_QUERY)) return {};
  const Reader error =
      rule == INSIDE_QUERY ? query.child("error") : Reader(iq.FirstNamed(QName(kind.ns, "error")));
  if (!error && (rule == ONLY_WITH_TEXT_AND_QUERY || rule == ONLY_WITH_TEXT)) return {};
  // INSIDE_QUERY with a query but no `error` in it gets this far and tells errorText. An `error`
  // that is there but empty tells its own body, not errorText.
  return error && rule != WITH_FIXED_TEXT ? error.body() : std::string(kind.errorText);
}

}  // namespace

RequestTask::RequestTask(Task& parent, RequestKind& kind) : XmppTask(parent, HL_SINGLE), kind_(kind) {
  timeout_seconds(30);
}

XmppReturnStatus RequestTask::ask(const Jid& to, const Fill& fill, std::string_view type) {
  // Checked in STATE_INIT alone, so that a late call gets BADSTATE from prepare whatever its
  // address. askOwnServer goes straight to prepare, which lets it leave the address empty.
  if (GetState() == STATE_INIT && !to.IsValid()) return XMPP_RETURN_BADARGUMENT;
  return prepare(to, fill, type);
}

XmppReturnStatus RequestTask::prepare(const Jid& to, const Fill& fill, std::string_view type) {
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  // The counter belongs to the class's kind, not to the task: with the prefix "TipDealerTask" the
  // ids run TipDealerTask0, TipDealerTask1 and so on, and replies are matched by them.
  id_ = std::string(kind_.idPrefix) + std::to_string(kind_.next++);
  stanza_ = MakeIq(type.empty() ? kind_.type : type, to, id_);
  Writer query(stanza_->AddElement(XmlElement(QName(kind_.ns, "query"), true)));
  // Runs before prepare returns and isn't kept, so callers may capture their parameters by
  // reference. A refused call doesn't get here, and members that are set in a fill keep their
  // values.
  if (fill) fill(query);
  return XMPP_RETURN_OK;
}

int RequestTask::ProcessStart() {
  return stanza_ && SendStanza(*stanza_) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

bool RequestTask::HandleStanza(const XmlElement& stanza) {
  if (!stanza_ || !MatchResponseIqFromArbitrary(stanza, id_)) return false;
  QueueStanza(stanza);
  GetClient()->RemoveXmppTask(*this);  // a second reply isn't ours
  read(stanza);
  return true;
}

void RequestTask::read(const XmlElement& iq) {
  Answer answer{&iq, Reader(iq.FirstNamed(QName(kind_.ns, "query"))), Jid(iq.Attr(X::QN_FROM))};
  if (iq.Attr(X::QN_TYPE) == X::STR_RESULT) {
    // Neither callback runs for an answer passed over, but the task still ends, as HandleStanza
    // has queued the stanza for ProcessResponse.
    if (!answer.query && kind_.needsQuery) return;
    try {
      // Whatever succeeded did before a BadField stands, and failed follows; so read all fields
      // first and raise the event last.
      return succeeded(answer);
    } catch (const BadField&) {
      answer.error = kind_.errorText;
    }
  } else {
    const auto error = errorOf(iq, answer.query, kind_);
    if (!error) return;
    answer.error = *error;
  }
  failed(answer);
}

int RequestTask::OnTimeout() {
  // An empty timeoutText still tells; it's the missing one that keeps quiet. The Answer has no iq
  // here, so failed must check before it uses it.
  if (kind_.timeoutText) failed({.error = std::string(*kind_.timeoutText)});
  return STATE_DONE;
}

XmppReturnStatus MessageTask::say(const Jid& to, std::string_view child,
                                  const std::function<void(Writer&)>& fill) {
  XmlElement message = chatTo(to);
  Writer content(message.AddElement(XmlElement(QName(X::ns_client_, child), true)));
  fill(content);
  return prepare(std::move(message));
}

XmlElement MessageTask::chatTo(const Jid& to) {
  XmlElement message(X::QN_MESSAGE);
  message.AddAttr(X::QN_TO, to.Str()).AddAttr(X::QN_TYPE, "chat");
  return message;
}

XmppReturnStatus MessageTask::prepare(XmlElement message) {
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  if (message.Attr(X::QN_TO).empty()) return XMPP_RETURN_BADARGUMENT;
  stanza_ = std::move(message);
  return XMPP_RETURN_OK;
}

int MessageTask::ProcessStart() {
  return stanza_ && SendStanza(*stanza_) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

bool PushTask::HandleStanza(const XmlElement& stanza) {
  const bool mine = claim_ == NOTICE || claim_ == SET_ONLY ? MatchRequestIq(stanza, X::STR_SET, child_)
                    : claim_ == RELAYED                    ? stanza.FirstNamed(child_) != nullptr
                                        : stanza.Name() == X::QN_IQ && stanza.FirstNamed(child_);
  if (!mine) return false;
  QueueStanza(stanza);
  if (claim_ != NOTICE) tell(stanza);
  return true;
}

void PushTask::tell(const XmlElement& stanza) {
  // Push refers to the stanza and doesn't own it, so received must copy what it wants to keep.
  received({stanza, Reader(stanza.FirstNamed(child_)), Jid(stanza.Attr(X::QN_FROM))});
}

int PushTask::ProcessStart() {
  const auto next = NextStanza();
  // Blocks until HandleStanza queues the next push. STATE_START below leads back here, one stanza
  // a step, so the task doesn't end by itself.
  if (!next) return STATE_BLOCKED;
  if (claim_ == NOTICE)
    tell(*next);
  else if (claim_ != ANSWERS_SET || next->Attr(X::QN_TYPE) == X::STR_SET)
    SendResponseToServer(*next);
  return STATE_START;
}

}  // namespace carrom
