#pragma once

#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "xmpp/XmppConstants.h"
#include "xmpp/XmppEngine.h"
#include "xmpp/threads/Task.h"

namespace carrom {

class XmppClient;

// The base of everything that is asked, sent or listened for on the connection. From its creation to its end
// a task is offered the stanzas of its level, in the order in which the tasks were created:
//
//   HL_SINGLE  requests, offered each stanza first, to find their reply
//   HL_TYPE    listeners for what the service pushes
//   HL_NONE    tasks that only send
//
// `HandleStanza` claims a stanza by queueing it and returning true; nobody else sees it then. The next step
// takes it with `NextStanza`. A step of a listener that throws drops the stanza it was about, and the
// listener stays.
class XmppTask : public Task, public XmppStanzaHandler {
 public:
  std::string TaskID;  // counts the tasks of a connection; a request has an id of its own on the wire

  explicit XmppTask(Task& parent, HandlerLevel level = HL_NONE);
  ~XmppTask() override;

  bool HandleStanza(const XmlElement&) override { return false; }

  static XmlElement MakeIq(std::string_view type, const Jid& to, std::string_view id);  // empty: left out
  static XmlElement MakeIqResult(const XmlElement& query);  // acknowledges an `iq`

  // Whether the stanza answers to `id`, whoever sent it and whatever its type.
  static bool MatchResponseIqFromArbitrary(const XmlElement& stanza, std::string_view id);
  // The same, from `to` alone. `JID_EMPTY` itself, and no copy of it, also stands for the own server or
  // account.
  bool MatchResponseIq(const XmlElement& stanza, const Jid& to, std::string_view id) const;
  static bool MatchRequestIq(const XmlElement& stanza, std::string_view type, const QName& child);

 protected:
  XmppClient* GetClient() const { return client_; }  // none after the task has ended
  XmppReturnStatus SendStanza(const XmlElement& stanza);
  XmppReturnStatus SendStanzaError(const XmlElement& request, XmppStanzaError code,
                                   std::string_view text = {});

  void QueueStanza(const XmlElement& stanza);  // also ends the wait for an answer: no timeout follows
  std::optional<XmlElement> NextStanza();
  bool HasStanza() const { return !stanze_queue.empty(); }

  int Process(int state) override;
  void Stop() override;

 private:
  void leave();
  void client_Disconnected() { Error(); }

  XmppClient* client_;
  Subscription disconnected_;
  const HandlerLevel level_;
  std::deque<XmlElement> stanze_queue;
};

}  // namespace carrom
