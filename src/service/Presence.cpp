/*
 * Builds the presence stanzas by which the player is seen, and runs the pings that find a silent
 * connection. A presence task is filled first by one of its sending methods, which end in
 * `prepare`, and puts the stanza on the wire only when it is started. The periodic ping goes round
 * through start, response and timeout, flipping between a phase that demands an answer and one
 * that lets time pass; the single ping takes the same steps once.
 */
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

}  // namespace

XmlElement PresenceOutTask::TranslateStatus(const Status& status) {
  XmlElement presence(X::QN_PRESENCE);
  if (!status.Available) {
    presence.AddAttr(X::QN_TYPE, X::STR_UNAVAILABLE);
    return presence;
  }
  Writer content(presence);
  // Whatever is left falls to the last branch, so SHOW_NONE goes out as away.
  if (status.show != Status::SHOW_OFFLINE && status.show != Status::SHOW_ONLINE)
    content.text("show", status.show == Status::SHOW_XA     ? X::STR_SHOW_XA
                         : status.show == Status::SHOW_DND  ? X::STR_SHOW_DND
                         : status.show == Status::SHOW_CHAT ? X::STR_SHOW_CHAT
                                                            : X::STR_SHOW_AWAY);
  content.text("status", status.status).number("priority", status.Priority);
  if (status.know_capabilities && status.is_google_client)
    presence.AddElement(XmlElement(X::QN_CAPS_C, true))
        .AddAttr(X::QN_NODE, setting("client_abilities"))
        .AddAttr(X::QN_VER, status.Version);
  presence.AddElement(XmlElement(X::kQnDelayX, true));
  return presence;
}

std::string Status::ShowStatus() const {
  if (!Available) return "Offline";
  return show == SHOW_XA     ? "Idle"
         : show == SHOW_AWAY ? "Away"
         : show == SHOW_DND  ? "Busy"
         : show == SHOW_CHAT ? "Chat"
                             : "Available";
}

std::string Status::TrimStatus(std::string_view text) {
  std::string trimmed;
  for (const char letter : text) {
    // Without the cast a byte above 127, as in UTF-8 letters, could count as negative and be taken
    // for a blank. " A\t b " comes out as "A b".
    if (static_cast<unsigned char>(letter) > ' ')
      trimmed += letter;
    else if (!trimmed.empty() && trimmed.back() != ' ')
      trimmed += ' ';
  }
  if (trimmed.ends_with(' ')) trimmed.pop_back();
  return trimmed;
}

std::string Status::QuietStatus() const {
  const auto holds = [](Text text, const char* part) { return text.find(part) != text.npos; };
  if (holds(jid.Resource(), "Psi") && (status == "Online" || holds(status, "Auto Status"))) return {};
  if (holds(jid.Resource(), "Gaim") && status == "Sorry, I ran out for a bit!") return {};
  return TrimStatus(status);
}

bool Status::Equals(const Status& other) const {
  return show == other.show && status == other.status && nick == other.nick && jid == other.jid &&
         photo_hash == other.photo_hash && !photo_hash.empty();
}

bool Status::checkPhoneCapability(const Status& other) const {
  // With equal phone ability the order of the `Show` values decides: SHOW_AWAY is 3 and
  // SHOW_ONLINE is 5, so an online one beats one that is away.
  return phone_capability == other.phone_capability ? other.show >= show : !phone_capability;
}

// Holds in both directions for two alike, so it is no ordering for std::sort or std::map.
bool Status::operator<(const Status& newer) const {
  return !(video_capability && !newer.video_capability) && checkPhoneCapability(newer);
}

XmppReturnStatus PresenceOutTask::SendDirected(const Jid& to, const Status& status) {
  return prepare(TranslateStatus(status).AddAttr(X::QN_TO, to.Str()));
}

XmppReturnStatus PresenceOutTask::SendHash(const Jid&, Text hash, const Status& status) {
  XmlElement presence = TranslateStatus(status);
  Writer(presence.AddElement(XmlElement(X::kQnVCardX, true))).text("photo", hash);
  return prepare(std::move(presence));
}

XmppReturnStatus PresenceOutTask::sendTyped(const Jid& to, std::string_view type) {
  return prepare(XmlElement(X::QN_PRESENCE).AddAttr(X::QN_TO, to.Str()).AddAttr(X::QN_TYPE, type));
}

XmppReturnStatus PresenceOutTask::sendJoin(const Jid& room,
                                           const std::optional<std::string>& historySeconds) {
  XmlElement presence(X::QN_PRESENCE);
  XmlElement& join = presence.AddAttr(X::QN_TO, room.Str()).AddElement(XmlElement(X::QN_MUC_X, true));
  if (historySeconds) join.AddElement(X::QN_HISTORY).AddAttr(X::QN_SECONDS, *historySeconds);
  return prepare(std::move(presence));
}

XmppReturnStatus PresenceOutTask::prepare(XmlElement presence) {
  // Only a task that has not started takes a stanza; a second call before the start replaces the
  // first.
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  stanza_ = std::move(presence);
  return XMPP_RETURN_OK;
}

int PresenceOutTask::ProcessStart() {
  return stanza_ && SendStanza(*stanza_) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

std::string PeriodicPingOutTask::NextId() {
  static std::atomic<int> next = 0;
  return "ping" + std::to_string(next++);
}

XmppReturnStatus PeriodicPingOutTask::Send() {
  if (GetState() != STATE_INIT) return XMPP_RETURN_BADSTATE;
  NextId();
  return XMPP_RETURN_OK;
}

XmlElement PeriodicPingOutTask::nextPing() { return ping(NextId()); }

int PeriodicPingTask::ProcessStart() {
  if (suspend_) return STATE_DONE;
  // Starts out false, so the first ping is one that demands an answer. That answer leads straight
  // to the other phase, whose time must run out before the flag flips back.
  actual_ = !actual_;
  timeout_seconds(phaseSeconds(actual_));
  const XmlElement stanza = nextPing();
  last_id_ = stanza.Attr(X::QN_ID);
  return SendStanza(stanza) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

bool PeriodicPingTask::HandleStanza(const XmlElement& stanza) {
  // In the other phase the answer isn't taken: queued, it would bring the next start at once, and
  // pings would follow each other without a pause.
  if (!actual_ || !MatchResponseIq(stanza, X::JID_EMPTY, last_id_)) return false;
  QueueStanza(stanza);
  return true;
}

int PeriodicPingTask::OnTimeout() {
  // A suspended task goes back to the start too, where it ends without an error.
  if (!actual_ || suspend_) return STATE_START;
  Error();
  return STATE_DONE;
}

namespace {
// Can't equal an id from `NextId`, which has digits after "ping", so this task and the periodic
// one don't take each other's answers.
constexpr std::string_view kSinglePing = "pingx";
}

PingOutTask::PingOutTask(Task& parent) : XmppTask(parent, HL_SINGLE) { timeout_seconds(5); }

int PingOutTask::ProcessStart() {
  return SendStanza(ping(kSinglePing)) == XMPP_RETURN_OK ? STATE_RESPONSE : STATE_ERROR;
}

bool PingOutTask::HandleStanza(const XmlElement& stanza) {
  if (!MatchResponseIq(stanza, X::JID_EMPTY, kSinglePing)) return false;
  QueueStanza(stanza);
  return true;
}

int PingOutTask::OnTimeout() {
  Error();
  return STATE_DONE;
}

}  // namespace carrom
