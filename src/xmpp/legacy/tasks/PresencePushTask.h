#pragma once

#include <string>
#include <string_view>

#include "service/Presence.h"

namespace carrom::legacy {

struct MucAuthenticationRequestEventArgs {
  Status status;
  std::string code;
};

struct MucErrorEventArgs {
  Jid jid;
  std::string msg, code;
};

// Claims every presence as long as the connection lasts, and raises at most one event for each.
class PresencePushTask : public XmppTask {
 public:
  Event<const Status&> StatusUpdate;
  Event<const Jid&> SubscriptionReceived;  // somebody asks to see the user's presence
  // A gateway does, for a contact that the user has there already.
  Event<const Jid&> SubscriptionReceivedAuto;
  // Of group chats (XEP-0045); the second is for a presence with a status code.
  Event<const Status&> MucStatusUpdate;
  Event<const MucAuthenticationRequestEventArgs&> MucAuthenticationRequest;
  Event<const MucErrorEventArgs&> MucError;

  explicit PresencePushTask(Task& parent) : XmppTask(parent, HL_TYPE) {}
  bool HandleStanza(const XmlElement& stanza) override;

  static bool ListContainsToken(std::string_view list, std::string_view token);  // between white space
  static bool IsXmlSpace(int ch) { return ch == ' ' || ch == '\t' || ch == '\r' || ch == '\n'; }
  static bool IsUtf8FirstByte(int c) { return c < 0x80 || (c >= 0xC0 && c <= 0xFD); }

 private:
  int ProcessStart() override;
  void tell(const XmlElement& presence);
  void tellOfOccupant(const XmlElement& presence, const XmlElement& occupant, Status status);
  void tellOfSubscription(const XmlElement& presence, const Jid& from);
};

}  // namespace carrom::legacy
