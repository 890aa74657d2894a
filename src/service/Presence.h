#pragma once

#include "base/Jid.h"
#include "requests/Tasks.h"

// How the player shows to others, and the pings that find out when the connection has gone silent.
namespace carrom {

struct Status {
  enum Show { SHOW_NONE, SHOW_OFFLINE, SHOW_XA, SHOW_AWAY, SHOW_DND, SHOW_ONLINE, SHOW_CHAT };

  Jid jid;
  int Priority = 0;
  Show show = SHOW_NONE;
  std::string status;  // free text
  std::string nick;
  std::string photo_hash;
  bool Available = false;
  int error_code = 0;  // these two of a presence that tells of an error
  std::string error_string;
  bool feedback_probation = false;
  bool know_capabilities = false;  // the next three are known
  bool phone_capability = false, video_capability = false, fileshare_capability = false;
  bool is_google_client = false;  // known abilities are announced, with the version
  std::string Version;
  std::string sent_time;  // of a presence that was delayed

  // --- Not reached by any flow

  std::string ShowStatus() const;                        // `show` in a word for people
  static std::string TrimStatus(std::string_view text);  // single blanks between the words, none around them
  std::string QuietStatus() const;  // the trimmed text, unless another client has written it by itself
  bool HasQuietStatus() const { return !QuietStatus().empty(); }
  std::string ExplicitStatus() const { return HasQuietStatus() ? QuietStatus() : ShowStatus(); }
  bool Equals(const Status& other) const;                // never without a picture's hash, so it is no `==`
  bool checkPhoneCapability(const Status& other) const;  // the other one is at least as good to call
  bool operator<(const Status& newer) const;  // the newer one is to be preferred, also of two alike
};

class PresenceOutTask : public XmppTask {
 public:
  explicit PresenceOutTask(Task& parent) : XmppTask(parent) {}
  XmppReturnStatus Send(const Status& status) { return SendHash({}, status.photo_hash, status); }
  XmppReturnStatus SendHash(const Jid& /*unused*/, Text hash, const Status& status);
  static XmlElement TranslateStatus(const Status& status);

  // --- Not reached by any flow

  XmppReturnStatus SendDirected(const Jid& to, const Status& status);
  XmppReturnStatus SendProbe(const Jid& to) { return sendTyped(to, "probe"); }
  XmppReturnStatus SendSubscribe(const Jid& to, bool add) {
    return sendTyped(to, add ? "subscribe" : "unsubscribe");
  }
  XmppReturnStatus SendSubscribed(const Jid& to, bool add) {
    return sendTyped(to.BareJid(), add ? "subscribed" : "unsubscribed");
  }
  XmppReturnStatus SendJoinRoom(const Jid& room) { return sendJoin(room, {}); }
  XmppReturnStatus SendRejoinRoom(const Jid& room, Text historySeconds) {
    return sendJoin(room, historySeconds);
  }
  XmppReturnStatus SendLeaveRoom(const Jid& room) { return sendTyped(room, "unavailable"); }

 private:
  XmppReturnStatus sendTyped(const Jid& to, std::string_view type);
  XmppReturnStatus sendJoin(const Jid& room, const std::optional<std::string>& historySeconds);
  XmppReturnStatus prepare(XmlElement presence);
  int ProcessStart() override;
  std::optional<XmlElement> stanza_;
};

// Pings in two phases that take turns: one waits for the answer and ends with it, the other lets its time
// pass. `Error` is raised when an answer that was waited for doesn't come; the task ends then.
class PeriodicPingTask : public XmppTask {
 public:
  Event<> Error;
  bool HandleStanza(const XmlElement& stanza) final;

  void Suspend() { suspend_ = true; }  // it ends at its next step, without an error

 protected:
  explicit PeriodicPingTask(Task& parent) : XmppTask(parent, HL_SINGLE) {}
  virtual XmlElement nextPing() = 0;  // with an id of its own
  virtual int phaseSeconds(bool awaited) const = 0;

 private:
  int ProcessStart() final;
  int ProcessResponse() final { return NextStanza() ? STATE_START : STATE_BLOCKED; }
  int OnTimeout() final;

  bool actual_ = false;  // the last ping's answer is waited for
  bool suspend_ = false;
  std::string last_id_;
};

// Asks the service for a sign of life as long as the connection lasts: about every 30 seconds, and once more
// as soon as that was answered. An answer may take 30 seconds.
class PeriodicPingOutTask : public PeriodicPingTask {
 public:
  explicit PeriodicPingOutTask(Task& parent) : PeriodicPingTask(parent) {}
  XmppReturnStatus Send();  // before the start; each ping is built when it is due, so this only uses up an id
  static std::string NextId();  // counts up over all logins

  // --- Not reached by any flow

  void changeTimeout(bool delay) { delay_ = delay; }  // from the next ping on an answer may take 180 seconds

 private:
  XmlElement nextPing() override;
  int phaseSeconds(bool awaited) const override { return awaited && delay_ ? 180 : 30; }

  bool delay_ = false;
};

// Asks once, and waits five seconds.
class PingOutTask : public XmppTask {
 public:
  Event<> Error;
  explicit PingOutTask(Task& parent);
  XmppReturnStatus Send() { return GetState() == STATE_INIT ? XMPP_RETURN_OK : XMPP_RETURN_BADSTATE; }
  bool HandleStanza(const XmlElement& stanza) override;

 private:
  int ProcessStart() override;
  int ProcessResponse() override { return NextStanza() ? STATE_DONE : STATE_BLOCKED; }
  int OnTimeout() override;
};

}  // namespace carrom
