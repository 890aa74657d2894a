#pragma once

#include <atomic>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "xmpp/Fields.h"
#include "xmpp/XmppTask.h"

// The three kinds of small classes that the game's protocol is made of. One that asks:
//
//   class LeaveTask : public RequestTask {
//    public:
//     Event<const std::string&> OnLeft, OnRefused;
//     explicit LeaveTask(Task& parent) : RequestTask(parent, kind) {}
//     XmppReturnStatus Leave(const std::string& table) { return ask(Jid(table)); }
//
//    private:
//     static RequestKind kind;
//     void succeeded(const Answer& answer) override { OnLeft(answer.table()); }
//     void failed(const Answer& answer) override { OnRefused(answer.error); }
//   };
//
// Its builder is called before its start, and refuses afterwards; a refused task must be aborted.
namespace carrom {

using Text = const std::string&;

// Which text an error answer tells, and whether it tells at all.
enum class Refused {
  WITH_ITS_TEXT,             // that of the `error` under the `iq`, else the class's own
  WITH_FIXED_TEXT,           // the class's own, whatever the answer says
  ONLY_WITH_TEXT,            // without that `error` the answer is passed over
  ONLY_WITH_TEXT_AND_QUERY,  // and also without the `query` beside it
  INSIDE_QUERY               // the `error` stands in the `query`; without a `query` nothing is told
};

// What is fixed for a class of requests.
struct RequestKind {
  std::string_view ns;              // of the operation
  std::string_view type;            // "get" or "set"
  std::string_view idPrefix;        // of the request ids; a number follows that counts up for the whole run
  std::string_view errorText = "";  // where an error answer has no text
  std::optional<std::string_view> timeoutText =
      {};                  // told as an error when no answer comes; none: nothing is
  bool needsQuery = true;  // a good answer without the operation's `query` is passed over
  Refused refused = Refused::WITH_ITS_TEXT;
  std::atomic<int> next = 0;
};

struct Answer {
  const XmlElement* iq = nullptr;  // none when no answer came
  Reader query{nullptr};
  Jid from = {};
  std::string error = {};

  std::string table() const { return from.BareJid().Str(); }  // tables answer under their own address
};

// Asks the service or a table for something, and waits 30 seconds for one reply, which is known by its id.
class RequestTask : public XmppTask {
 public:
  bool HandleStanza(const XmlElement& stanza) final;

 protected:
  using Fill = std::function<void(Writer&)>;

  RequestTask(Task& parent, RequestKind& kind);

  // Prepares the request. `type` takes the place of the class's own.
  XmppReturnStatus ask(const Jid& to, const Fill& fill = {}, std::string_view type = {});
  XmppReturnStatus askOwnServer(const Fill& fill, const Jid& server = {}) {
    return prepare(server, fill, {});
  }

  virtual void succeeded(const Answer& answer) = 0;
  virtual void failed(const Answer& answer) = 0;

  int ProcessStart() override;
  int ProcessResponse() override { return HasStanza() ? STATE_DONE : STATE_BLOCKED; }
  int OnTimeout() override;

 private:
  XmppReturnStatus prepare(const Jid& to, const Fill& fill, std::string_view type);
  void read(const XmlElement& iq);

  RequestKind& kind_;
  std::string id_;
  std::optional<XmlElement> stanza_;
};

// Sends a message to another player and ends.
class MessageTask : public XmppTask {
 public:
  explicit MessageTask(Task& parent) : XmppTask(parent) {}

 protected:
  XmppReturnStatus say(const Jid& to, std::string_view child, const std::function<void(Writer&)>& fill);
  static XmlElement chatTo(const Jid& to);
  XmppReturnStatus prepare(XmlElement message);
  int ProcessStart() override;

 private:
  std::optional<XmlElement> stanza_;
};

struct Push {
  const XmlElement& stanza;
  Reader query;
  Jid from;

  std::string table() const { return from.BareJid().Str(); }
};

// Listens for one kind of push as long as the connection lasts. A push that can't be read raises nothing.
class PushTask : public XmppTask {
 public:
  bool HandleStanza(const XmlElement& stanza) final;
  void SendResponseToServer(const XmlElement& push) { SendStanza(MakeIqResult(push)); }  // acknowledges it

 protected:
  enum Claim {
    ACKNOWLEDGED,  // any `iq` with the child: told at once, then acknowledged
    RELAYED,       // the same for any stanza
    SET_ONLY,      // the same for an `iq` of type "set" only
    ANSWERS_SET,   // any `iq` with the child is told; only one of type "set" is acknowledged
    NOTICE         // an `iq` of type "set": told in the next step, never acknowledged
  };
  PushTask(Task& parent, std::string_view ns, Claim claim = ACKNOWLEDGED, std::string_view child = "query")
      : XmppTask(parent, HL_TYPE), child_(ns, child), claim_(claim) {}

  virtual void received(const Push& push) = 0;
  int ProcessStart() override;

 private:
  void tell(const XmlElement& stanza);

  const QName child_;
  const Claim claim_;
};

}  // namespace carrom
