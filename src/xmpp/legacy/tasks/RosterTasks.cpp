/*
 * Builds roster requests and turns the server's answers and pushes into events. The two outgoing
 * tasks prepare their stanza in a send method, which has to be called before the task starts,
 * since starting without a stanza ends in an error. `RosterOutTask` raises its events while it
 * claims the answer, whereas `SubscriptionPushTask` queues each push and handles it in its own
 * step.
 */
#include "xmpp/legacy/tasks/RosterTasks.h"

#include "xmpp/XmppClient.h"

namespace carrom::legacy {
namespace {

using X = XmppConstants;

std::vector<RosterUpdateEventArgs> contactsOf(const XmlElement& query, RosterOutType type) {
  std::vector<RosterUpdateEventArgs> all;
  for (auto* item = query.FirstNamed(X::QN_ROSTER_ITEM); item; item = item->NextNamed(X::QN_ROSTER_ITEM))
    all.push_back({Jid(item->Attr(X::QN_JID)), item->Attr(X::QN_SUBSCRIPTION), item->Attr(X::QN_NAME),
                   item->TextNamed(X::QN_ROSTER_GROUP), type});
  return all;
}

}  // namespace

RosterOutTask::RosterOutTask(Task& parent, RosterOutType inType)
    : PreparedTask(parent, HL_SINGLE), type_(inType) {
  timeout_seconds(45);
}

XmlElement& RosterOutTask::prepareQuery(std::string_view type) {
  // All tasks of this type share the counter, so the ids run "roster0", "roster1" and so on. An
  // answer is matched by its id, and a repeated one could be claimed by the wrong task.
  static std::atomic<unsigned> m_nextId = 0;
  return prepare(type, {}, "roster" + std::to_string(m_nextId++), X::QN_ROSTER_QUERY);
}

XmppReturnStatus RosterOutTask::Send() {
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  prepareQuery(X::STR_GET);
  return XMPP_RETURN_OK;
}

// Adding and removing are both a "set" with one item; only the subscription attribute marks a
// removal. The stanza names the bare address, while `iJid` keeps the address as given for the
// `Subscription` event.
XmppReturnStatus RosterOutTask::SendRequest(const Jid& jid, bool add, const std::string& nick) {
  XmlElement& item = prepareQuery(X::STR_SET).AddElement(X::QN_ROSTER_ITEM);
  item.AddAttr(X::QN_JID, jid.BareJid().Str());
  if (!nick.empty()) item.AddAttr(X::QN_NAME, nick);
  if (!add) item.AddAttr(X::QN_SUBSCRIPTION, X::STR_REMOVE);
  iJid = jid;
  iAdd = add;
  return XMPP_RETURN_OK;
}

// The base class queues the claimed answer, which lets `ProcessResponse` finish the task. A result
// with a query is the list, and an empty list still raises `EndBuddyList`. A result without one
// confirms a change, provided that `SendRequest` has set `iJid`.
bool RosterOutTask::HandleStanza(const XmlElement& stanza) {
  if (!PreparedTask::HandleStanza(stanza)) return false;
  if (stanza.Attr(X::QN_TYPE) != X::STR_RESULT) {
    iAdd ? RosterAddError(type_) : RosterError();
  } else if (const auto* query = stanza.FirstNamed(X::QN_ROSTER_QUERY)) {
    for (const auto& contact : contactsOf(*query, type_)) RosterUpdate(contact);
    EndBuddyList();
  } else if (iJid.IsValid()) {
    Subscription({iJid, iAdd, type_});
  }
  return true;
}

int RosterOutTask::OnTimeout() {
  RosterError();
  return STATE_DONE;
}

XmppReturnStatus SubscriptionOutTask::Send(const Jid& jid, const std::string& contact) {
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  prepare(X::STR_SET, jid, "ADD", X::QN_ROSTER_QUERY)
      .AddElement(X::QN_ROSTER_ITEM)
      .AddAttr(X::QN_JID, contact);
  return XMPP_RETURN_OK;
}

// A claimed push is sure to contain a query, and `ProcessStart` relies on that when it
// dereferences the element unchecked.
bool SubscriptionPushTask::HandleStanza(const XmlElement& stanza) {
  const bool own =
      !stanza.HasAttr(X::QN_FROM) || Jid(stanza.Attr(X::QN_FROM)) == GetClient()->jid().BareJid();
  if (!own || stanza.Attr(X::QN_TYPE) != X::STR_SET || !stanza.FirstNamed(X::QN_ROSTER_QUERY)) return false;
  QueueStanza(stanza);
  return true;
}

int SubscriptionPushTask::ProcessStart() {
  const auto push = NextStanza();
  if (!push) return STATE_BLOCKED;
  const XmlElement& query = *push->FirstNamed(X::QN_ROSTER_QUERY);
  // The result is made from the query alone, so the id has to be copied from the push. The answer
  // goes out before any event, and if it can't be sent, the contacts aren't reported.
  if (SendStanza(MakeIqResult(query).SetAttr(X::QN_ID, push->Attr(X::QN_ID))) != XMPP_RETURN_OK)
    return STATE_ERROR;
  for (const auto& contact : contactsOf(query, BUDDYLIST))
    if (contact.subscribe != X::STR_REMOVE) RosterUpdate(contact);
  return STATE_START;
}

}  // namespace carrom::legacy
