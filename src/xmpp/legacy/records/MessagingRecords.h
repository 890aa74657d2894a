#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Jid.h"
#include "service/JabberRecords.h"

// Data of messaging, groups, SMS and calls.
namespace carrom::legacy {

struct GroupItemStruct {
  std::string m_group, m_item, m_itemLabel;
};

struct SipGatewayItemStruct {
  std::string m_jid, m_name;
  SipGatewayItemStruct(std::string name, std::string jid) : m_jid(std::move(jid)), m_name(std::move(name)) {}
};

struct SmsMessageStruct {
  Jid iJid;  // the gateway
  std::string iTo, iMessage;
};

// An entry of the call log.
struct SipLogStruct {
  std::string m_stTimeStr, m_numberStr, m_durationStr;
  bool m_in = false;  // the call came in
};

// A number of the address book: in its normal form, and as it was entered.
struct MessagingContactInfo {
  std::string MNumber, OrigNumber;
  bool operator==(const MessagingContactInfo&) const = default;
  bool Equals(const MessagingContactInfo& other) const { return *this == other; }
};

enum MESSAGE_DIRECTION { RECEIVED_MESSAGE = 0, SENT_MESSAGE = 1 };
enum MESSAGE_DELIVERY_STATUS {
  MESSAGE_PENDING = 0,
  MESSAGE_SENDING = 1,
  MESSAGE_DELIVERED = 2,
  MESSAGE_READ = 3
};

// A message, of a conversation or to a list of recipients.
struct MessagingMessageStruct {
  std::string iId, iMessageContent;
  MESSAGE_DIRECTION iMessageType;
  MESSAGE_DELIVERY_STATUS iMessageStatus;
  std::string iClientMessageId, iServerMessageId;
  double iMessagePendingTime, iMessageSendingTime, iMessageDeliveryTime;
  std::vector<BasicContactInfo> iStrtList;

  MessagingMessageStruct(std::string id, std::string clientMessageId, std::string serverMessageId,
                         MESSAGE_DELIVERY_STATUS status, std::string content, MESSAGE_DIRECTION direction,
                         double pendingTime, double sendingTime, double deliveryTime)
      : iId(std::move(id)),
        iMessageContent(std::move(content)),
        iMessageType(direction),
        iMessageStatus(status),
        iClientMessageId(std::move(clientMessageId)),
        iServerMessageId(std::move(serverMessageId)),
        iMessagePendingTime(pendingTime),
        iMessageSendingTime(sendingTime),
        iMessageDeliveryTime(deliveryTime) {}
  template <class... Rest>  // as above
  explicit MessagingMessageStruct(std::vector<BasicContactInfo> recipients, Rest... rest)
      : MessagingMessageStruct(std::string(), std::move(rest)...) {
    iStrtList = std::move(recipients);
  }

  static MESSAGE_DIRECTION GetMessageType(std::string_view type) {
    return type == "to" ? RECEIVED_MESSAGE : SENT_MESSAGE;
  }
};

struct ZelvoPairStrt {
  std::string m_Key, m_Val;
};

// Keys and values in the order in which they came; a key may come again.
struct ZelvoMap {
  std::vector<ZelvoPairStrt> m_settings;

  int size() const { return static_cast<int>(m_settings.size()); }
  const std::string& GetKey(int i) const { return m_settings.at(static_cast<std::size_t>(i)).m_Key; }
  const std::string& GetVal(int i) const { return m_settings.at(static_cast<std::size_t>(i)).m_Val; }
  void GetAt(int i, std::string& key, std::string& val) const {
    key = GetKey(i);
    val = GetVal(i);
  }
  int find(std::string_view key) const {  // the first place, or -1
    const auto found = std::ranges::find(m_settings, key, &ZelvoPairStrt::m_Key);
    return found == m_settings.end() ? -1 : static_cast<int>(found - m_settings.begin());
  }
  void push_back(std::string key, std::string val) { m_settings.push_back({std::move(key), std::move(val)}); }
};

// The SIP settings of an account at a gateway.
struct SIPInfoStrt {
  ZelvoMap m_settingsMap;
  bool m_disable = false, m_registered = false;
  Jid m_server;
  std::string m_sipGateway;
};

struct HttpAuthContext {
  std::string auth_method;
};

}  // namespace carrom::legacy
