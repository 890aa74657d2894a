/*
 * Sorts incoming presences by kind and raises the matching event. `HandleStanza` only claims and
 * queues a stanza; `ProcessStart` later takes one off the queue and hands it to `tell`. That looks
 * for group chat elements first and for the type attribute after them, and the helpers fill a
 * `Status` from the child elements. Apart from the queue, nothing is carried over from one
 * presence to the next.
 */
#include "xmpp/legacy/tasks/PresencePushTask.h"

#include "base/Settings.h"
#include "base/Text.h"

namespace carrom::legacy {
namespace {

using X = XmppConstants;

// The comparison is exact, and a text outside the table, an empty one included, counts as online.
Status::Show showOf(std::string_view text) {
  static constexpr std::pair<std::string_view, Status::Show> words[] = {
      {X::STR_SHOW_AWAY, Status::SHOW_AWAY},
      {X::STR_SHOW_XA, Status::SHOW_XA},
      {X::STR_SHOW_DND, Status::SHOW_DND},
      {X::STR_SHOW_CHAT, Status::SHOW_CHAT}};
  for (const auto& [word, show] : words)
    if (text == word) return show;
  return Status::SHOW_ONLINE;
}

// Works on its own copy of `status`. The capability, delay and card fields are touched only if
// their element is there, so `know_capabilities` tells whether the three flags after it were read
// from this presence.
Status available(const XmlElement& presence, Status status) {
  status.Available = true;
  status.status = presence.TextNamed(X::QN_STATUS);
  status.Priority = toInt(presence.TextNamed(X::QN_PRIORITY));
  status.show = showOf(presence.TextNamed(X::QN_SHOW));
  if (const auto* abilities = presence.FirstNamed(X::QN_CAPS_C)) {
    const auto can = [&](const char* token) {
      return PresencePushTask::ListContainsToken(abilities->Attr(X::QN_EXT), token);
    };
    status.know_capabilities = true;
    status.Version = abilities->Attr(X::QN_VER);
    status.is_google_client = abilities->Attr(X::QN_NODE) == setting("client_abilities");
    status.phone_capability = can("voice-v1");
    status.fileshare_capability = can("share-v1");
    status.video_capability = can("video-v1");
  }
  if (const auto* delay = presence.FirstNamed(X::kQnDelayX)) status.sent_time = delay->Attr(X::kQnStamp);
  if (const auto* card = presence.FirstNamed(X::kQnVCardX)) {
    status.nick = card->TextNamed(X::kQnVCardNickName);
    status.photo_hash = card->TextNamed(X::kQnVCardPhoto);
  }
  return status;
}

}  // namespace

// Compares whole words: in "voice-v1 share-v1" the token "voice-v1" is found, but "voice" isn't.
// All XML white space becomes a blank first, because `split` cuts at that one character. An empty
// token is never contained.
bool PresencePushTask::ListContainsToken(std::string_view list, std::string_view token) {
  std::string words(list);
  std::ranges::replace_if(words, IsXmlSpace, ' ');
  return !token.empty() && std::ranges::count(split(words, ' '), token) > 0;
}

bool PresencePushTask::HandleStanza(const XmlElement& stanza) {
  if (stanza.Name() != X::QN_PRESENCE) return false;
  QueueStanza(stanza);
  return true;
}

// Handles one presence per call. `STATE_START` brings the task back here for the next one, and an
// empty queue blocks it.
int PresencePushTask::ProcessStart() {
  const auto presence = NextStanza();
  if (!presence) return STATE_BLOCKED;
  tell(*presence);
  return STATE_START;
}

// The order of the tests matters: an occupant who leaves a group chat also has the type
// "unavailable", and would be reported by `StatusUpdate` if that were tested first.
void PresencePushTask::tell(const XmlElement& presence) {
  Status status;
  status.jid = Jid(presence.Attr(X::QN_FROM));
  const std::string& type = presence.Attr(X::QN_TYPE);
  if (const auto* occupant = presence.FirstNamed(X::QN_MUC_USER)) {
    tellOfOccupant(presence, *occupant, status);
  } else if (presence.FirstNamed(X::QN_MUC_X)) {
    // Any other presence with this element ends here without an event.
    if (const auto* error = presence.FirstNamed(X::QN_ERROR); error && type == X::STR_ERROR)
      MucError({status.jid, error->TextNamed(X::QN_STANZA_TEXT), error->Attr(X::QN_CODE)});
  } else if (type == X::STR_UNAVAILABLE) {
    StatusUpdate(status);
  } else if (type == X::STR_SUBSCRIBE) {
    tellOfSubscription(presence, status.jid);
  } else if (!presence.HasAttr(X::QN_TYPE)) {
    // Only a missing type attribute means available. Types not named above, such as an error
    // outside group chats, raise nothing.
    StatusUpdate(available(presence, status));
  }
}

// The show value comes from the type alone; the text of a show element isn't read for occupants.
// Just the first status element decides: with one, the event carries its code, and without one it
// is a plain update.
void PresencePushTask::tellOfOccupant(const XmlElement& presence, const XmlElement& occupant, Status status) {
  status.Available = presence.Attr(X::QN_TYPE) != X::STR_UNAVAILABLE;
  status.show = status.Available ? Status::SHOW_ONLINE : Status::SHOW_OFFLINE;
  if (const auto* item = occupant.FirstNamed(X::QN_MUC_USER_ITEM)) status.nick = item->Attr(X::QN_NICK);
  if (const auto* notice = occupant.FirstNamed(X::QN_MUC_USER_STATUS)) {
    MucAuthenticationRequest({status, notice->Attr(X::QN_CODE)});
  } else {
    MucStatusUpdate(status);
  }
}

// Without the sync element `known` is empty, which leads to the ordinary request. The second
// branch can therefore use `sync` unchecked. If the contact is known but no item is enclosed,
// nothing is raised.
void PresencePushTask::tellOfSubscription(const XmlElement& presence, const Jid& from) {
  const auto* sync = presence.FirstNamed(X::QN_ROSTERSUBSYNC);
  const std::string known = sync ? sync->Attr(X::QN_SUBSCRIPTION) : "";
  if (known != X::STR_BOTH && known != X::STR_TO) {
    SubscriptionReceived(from);
  } else if (sync->FirstNamed(X::QN_ROSTERSUBSYNC_ITEM)) {
    SubscriptionReceivedAuto(from);
  }
}

}  // namespace carrom::legacy
