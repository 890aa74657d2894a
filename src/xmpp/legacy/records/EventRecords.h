#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Text.h"
#include "xmpp/legacy/records/MessagingRecords.h"
#include "xmpp/sockets/TalkSocketAddress.h"
#include "xmpp/xml/XmlElement.h"

// What events of packets, messaging, gateways and card tables carry.
namespace carrom::legacy {

// A datagram or frame, and who sent it.
struct ReadPacketEventArgs {
  std::string data;
  std::uint32_t len = 0;
  TalkSocketAddress address;
};

// An error stanza, with its condition and its error element.
struct ErrorMessageEventArgs {
  XmlElement stanza;
  QName name;
  std::string type, text;
  XmlElement elem;
};

// The servers that help media sessions through.
struct JingleInfoEventArgs {
  std::string relay_token;
  std::vector<std::string> relay_hosts;
  std::vector<TalkSocketAddress> stun_hosts;
};

struct MessagingResourceEventArgs {
  std::string to, res;
  bool video = false;
};

// Changes of the address book.
struct MessagingUserUpdateEventArgs {
  std::vector<MessagingContactInfo> addVect, removeVect;
};

struct MucInfoEventArgs {
  Jid jid;
  std::string text;
};

struct ZelvoCountryCodeSuccessEventArgs {
  std::string code, country;
};

struct ZelvoGroupEventArgs {
  std::string group, item, itemLabel;
};

struct ZelvoGroupUpdateEventArgs {
  std::string group, item, itemLabel;
  bool add = false;
};

struct ZelvoMessageDeliveryReportEventArgs {
  std::string serverMsgId, deliveryTS, messageStatus;
};

struct ZelvoMessageReceivedEventArgs {
  std::string message, serverMsgId, serverTS, clientTS, deliverTS;
  std::vector<BasicContactInfo> strtList;  // the recipients
};

struct ZelvoMessageRemoveEventArgs {
  std::string tofromid_, servermessageid_;
};

// The server has taken a message: its time and id at the client and at the server.
struct ZelvoMessageSuccessEventArgs {
  std::string cTimeStamp, sTimeStamp, cMsgId, sMsgId;
};

// The user has sent a message from another device.
struct ZelvoSendMessageReceivedEventArgs {
  std::string message, clientMID, to, toType, clientTS;
};

struct RegisterQueryErrorEventArgs {
  Jid jid;
  std::string errorStr;
};

// The account that is registered with a gateway.
struct RegisterQueryUpdateEventArgs {
  Jid jid;
  std::string usernmae, password;
};

struct ResourceInfoEventArgs {
  Jid jid;
  std::string id;
};

struct SipRegisterQueryUpdateEventArgs {
  Jid jid;
  SIPInfoStrt infosrt;
};

struct SmsSuccessErrorEventArgs {
  Jid jid;
  std::string to_, messgae_;
};

struct StatusGetSuccessEventArgs {
  std::string statusStr, showStatus;
};

struct TableInvitationResponseEventArgs {
  bool Accepted;
  std::string TableId;
  Jid FriendId;
  TableInvitationResponseEventArgs(Jid friendId, std::string tableId, bool accepted)
      : Accepted(accepted), TableId(std::move(tableId)), FriendId(std::move(friendId)) {}
};

// An invitation to a card table. Here and below, money in a text that is no whole number counts as 0.
struct TableRequestEventArgs {
  std::string TableId, TableName;
  Jid Sender;
  std::int64_t MinBuy;

  TableRequestEventArgs(std::string tableId, std::string name, Jid sender, std::int64_t minBuy)
      : TableId(std::move(tableId)), TableName(std::move(name)), Sender(std::move(sender)), MinBuy(minBuy) {}
  TableRequestEventArgs(std::string tableId, std::string name, Jid sender, std::string_view minBuy)
      : TableRequestEventArgs(std::move(tableId), std::move(name), std::move(sender), toLong(minBuy)) {}

  void SetParams(std::string tableId, std::string name, Jid sender) {
    *this = {std::move(tableId), std::move(name), std::move(sender), MinBuy};
  }
  void SetMinBuy(std::int64_t minBuy) { MinBuy = minBuy; }
  void SetMinBuy(std::string_view minBuy) { MinBuy = toLong(minBuy); }
};

struct TablePlayerJoinedEventArgs {
  std::string PlayerName;
  std::int64_t PlayerMoney;
  std::string TableId;
  Jid FriendId;
  int Index;  // of the seat

  TablePlayerJoinedEventArgs(Jid friendId, std::string tableId, std::string name, std::int64_t money,
                             int index)
      : PlayerName(std::move(name)),
        PlayerMoney(money),
        TableId(std::move(tableId)),
        FriendId(std::move(friendId)),
        Index(index) {}
  TablePlayerJoinedEventArgs(Jid friendId, std::string tableId, std::string name, std::string_view money,
                             int index)
      : TablePlayerJoinedEventArgs(std::move(friendId), std::move(tableId), std::move(name), toLong(money),
                                   index) {}
};

struct TablePlayerWatchingEventArgs : TablePlayerJoinedEventArgs {
  using TablePlayerJoinedEventArgs::TablePlayerJoinedEventArgs;
};

}  // namespace carrom::legacy
