// The game gets players' cards by `FriendsVcardTask` today.
#pragma once

#include <string>

#include "service/JabberRecords.h"
#include "xmpp/legacy/tasks/PreparedTask.h"

namespace carrom::legacy {

struct BuddyVCardUpdatedEventArgs {
  Jid jid;
  std::string fileName, nickName, phoneNumber;
  bool mine = false;
};

struct VCardErrorEventArgs {
  Jid jid;
  bool set = false;  // it was to be stored
};

// Fetches a contact's card (XEP-0054) or stores the own nickname, and waits 30 seconds. A fetched card isn't
// read.
class VCardTask : public PreparedTask {
 public:
  Event<> VCardSetOk;
  Event<const VCardErrorEventArgs&> VCardError;                // refused, or no answer came
  Event<const BuddyVCardUpdatedEventArgs&> BuddyVCardUpdated;  // nothing raises it

  VCardTask(Task& parent, bool mine);
  XmppReturnStatus SendGet(const Jid& to, const std::string& file_name);
  XmppReturnStatus SendSet(const VCardInfoStrt& info);

 private:
  XmlElement& prepareCard(std::string_view type, const Jid& to);
  int ProcessResponse() override;
  int OnTimeout() override;

  Jid m_jid;
  bool set_ = false;
  const bool mine_;
  std::string file_name_;
};

}  // namespace carrom::legacy
