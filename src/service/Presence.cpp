#include "service/Presence.h"

#include "base/Settings.h"

namespace carrom {

using X = XmppConstants;

namespace {

XmlElement ping(std::string_view id) {
  XmlElement iq = XmppTask::MakeIq(X::STR_GET, {}, id);
  iq.AddElement(XmlElement(X::QN_RELAY_QUERY, true));
  return iq;
}

XmlElement presenceOf(const Status& status) {
  XmlElement presence(X::QN_PRESENCE);
  if (!status.Available) {
    presence.AddAttr(X::QN_TYPE, X::STR_UNAVAILABLE);
    return presence;
  }
  Writer content(presence);
  if (status.show != Status::SHOW_OFFLINE && status.show != Status::SHOW_ONLINE)
    content.text("show", status.show == Status::SHOW_XA     ? X::STR_SHOW_XA
                         : status.show == Status::SHOW_DND  ? X::STR_SHOW_DND
                         : status.show == Status::SHOW_CHAT ? X::STR_SHOW_CHAT
                                                            : X::STR_SHOW_AWAY);
  content.text("status", status.status).number("priority", status.Priority);
  if (!status.Version.empty())
    presence.AddElement(XmlElement(X::QN_CAPS_C, true))
        .AddAttr(X::QN_NODE, setting("client_abilities"))
        .AddAttr(X::QN_VER, status.Version);
  presence.AddElement(XmlElement(X::kQnDelayX, true));
  return presence;
}

}  // namespace

XmppReturnStatus PresenceOutTask::Send(const Status& status) {
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  stanza_ = presenceOf(status);
  Writer(stanza_->AddElement(XmlElement(X::kQnVCardX, true))).text("photo", status.photo_hash);
  return XMPP_RETURN_OK;
}

int PresenceOutTask::ProcessStart() {
  return stanza_ && SendStanza(*stanza_) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

PeriodicPingOutTask::PeriodicPingOutTask(Task& parent) : XmppTask(parent, HL_SINGLE) { timeout_seconds(30); }

int PeriodicPingOutTask::ProcessStart() {
  static std::atomic<int> next = 1;  // also counts over several logins
  actual_ = !actual_;
  last_id_ = "ping" + std::to_string(next++);
  return SendStanza(ping(last_id_)) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

bool PeriodicPingOutTask::HandleStanza(const XmlElement& stanza) {
  if (!actual_ || !MatchResponseIq(stanza, {}, last_id_)) return false;
  QueueStanza(stanza);
  return true;
}

int PeriodicPingOutTask::OnTimeout() {
  if (!actual_) return STATE_START;
  Error();
  return STATE_DONE;
}

namespace {
constexpr std::string_view kSinglePing = "pingx";
}

PingOutTask::PingOutTask(Task& parent) : XmppTask(parent, HL_SINGLE) { timeout_seconds(5); }

int PingOutTask::ProcessStart() {
  return SendStanza(ping(kSinglePing)) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

bool PingOutTask::HandleStanza(const XmlElement& stanza) {
  if (!MatchResponseIq(stanza, {}, kSinglePing)) return false;
  QueueStanza(stanza);
  return true;
}

int PingOutTask::OnTimeout() {
  Error();
  return STATE_DONE;
}

}  // namespace carrom
