// The game gets its contacts by `FriendsInfoTask` today.
#pragma once

#include <string>

#include "service/JabberRecords.h"
#include "xmpp/legacy/tasks/PreparedTask.h"

// The user's list of contacts at the server (RFC 6121).
namespace carrom::legacy {

// Asks for the roster, or adds or removes a contact, and waits 45 seconds. `type` only labels its events.
class RosterOutTask : public PreparedTask {
 public:
  Event<const RosterUpdateEventArgs&> RosterUpdate;  // for each contact; `EndBuddyList` follows
  Event<> EndBuddyList;
  Event<const SubscriptionEventArgs&> Subscription;  // the change was made
  Event<RosterOutType> RosterAddError;               // a contact was refused
  Event<> RosterError;                               // anything else was, or no answer came
  Event<> RosterCleaned;                             // nothing raises it

  RosterOutTask(Task& parent, RosterOutType inType);
  XmppReturnStatus Send();
  XmppReturnStatus SendRequest(const Jid& jid, bool add, const std::string& nick);
  bool HandleStanza(const XmlElement& stanza) override;

 private:
  XmlElement& prepareQuery(std::string_view type);
  int ProcessResponse() override { return HasStanza() ? STATE_DONE : STATE_BLOCKED; }
  int OnTimeout() override;

  Jid iJid;
  bool iAdd = false;
  const RosterOutType type_;
};

// Tells `jid` to add a contact to its roster, and waits for nothing.
class SubscriptionOutTask : public PreparedTask {
 public:
  explicit SubscriptionOutTask(Task& parent) : PreparedTask(parent) {}
  XmppReturnStatus Send(const Jid& jid, const std::string& contact);
};

// Acknowledges the changes of the roster that the own server pushes, and tells of all but removals. Pushes
// from anybody else aren't claimed.
class SubscriptionPushTask : public XmppTask {
 public:
  Event<const RosterUpdateEventArgs&> RosterUpdate;
  Event<> Error;  // for a push of another type than "set", which is never claimed

  explicit SubscriptionPushTask(Task& parent) : XmppTask(parent, HL_TYPE) {}
  bool HandleStanza(const XmlElement& stanza) override;

 private:
  int ProcessStart() override;
};

}  // namespace carrom::legacy
