#pragma once

#include "requests/Tasks.h"
#include "service/JabberRecords.h"

// What the connection asks and hears beside the game's own requests.
namespace carrom {

// The table at which the player still sits since an earlier connection.
class ActiveTableGetTask : public RequestTask {
 public:
  Event<const Jid&> OnActiveTableRetrieved;  // an empty address: there is none
  Event<Text> OnActiveTableRetrieveError;
  explicit ActiveTableGetTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetActiveTables(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnActiveTableRetrieved(Jid(answer.query.text("table"))); }
  void failed(const Answer& answer) override { OnActiveTableRetrieveError(answer.error); }
};

// Whether the player comes back to that table.
class RejoinActiveTableTask : public RequestTask {
 public:
  Event<const Jid&, bool> OnRejoinTableSuccess;
  Event<const Jid&, bool, Text> OnRejoinTableError;
  explicit RejoinActiveTableTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus RejoinActiveTables(const Jid& tableId, bool join, Text platform);

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { OnRejoinTableSuccess(tableId_, rejoin_); }
  void failed(const Answer& answer) override { OnRejoinTableError(tableId_, rejoin_, answer.error); }
  Jid tableId_;
  bool rejoin_ = false;
};

class GamePromotionsTask : public RequestTask {
 public:
  Event<const Handles<PromotionalGame>&> OnPromotionalGamesSuccess;
  Event<Text> OnPromotionalGamesError;
  explicit GamePromotionsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetPromotionalGames(const Jid& server, Text platform) {
    return ask(server, [&](Writer& query) { query.text("platform", platform); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer& answer) override { OnPromotionalGamesError(answer.iq ? "" : answer.error); }
};

// The phrases to choose from in a chat.
class GetPdmsTask : public RequestTask {
 public:
  Event<const std::vector<std::string>&> OnGetPdmsSuccess;
  Event<Text> OnGetPdmsError;
  explicit GetPdmsTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus GetPdms(const Jid& server) { return ask(server); }

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override { OnGetPdmsSuccess(answer.query.texts("pdm")); }
  void failed(const Answer& answer) override;
};

// Has the service credit a purchase for money. Without an address it goes to the server of the login.
class PaymentReceiptTask : public RequestTask {
 public:
  Event<Text> OnPaymentReceiptSuccess;            // the product
  Event<Text, Text, Text> OnPaymentReceiptError;  // the product, text and code of the error
  explicit PaymentReceiptTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus SendPaymentReceipt(const Jid& server, Text deviceId, Text platform, Text productId,
                                      Text purchaseToken, Text version, Text signature);

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { OnPaymentReceiptSuccess(productId_); }
  void failed(const Answer& answer) override;
  std::string productId_;
};

// Says where notices for this device go; an empty token: nowhere.
class DeviceTokenTask : public RequestTask {
 public:
  Event<> DeviceTokenSuccess, DeviceTokenError;
  explicit DeviceTokenTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus SendDeviceToken(Text token, Text platform) {
    return askOwnServer([&](Writer& query) { query.text("token", token).text("platform", platform); });
  }

 private:
  static RequestKind kind;
  void succeeded(const Answer&) override { DeviceTokenSuccess(); }
  void failed(const Answer&) override { DeviceTokenError(); }
};

// Fetches another player's picture, or publishes the player's own name and picture.
class FriendsVcardTask : public RequestTask {
 public:
  Event<const VCardInfoStrt&> VCardSet;
  Event<const FriendVCardEventArgs&> VCardUpdated, VCardError;
  explicit FriendsVcardTask(Task& parent) : RequestTask(parent, kind) {}
  XmppReturnStatus SendGet(const Jid& server, Text fbId, Text file_name, Text hash, Text domain);
  XmppReturnStatus SetVcard(const Jid& gameServer, const VCardInfoStrt& vcard);

 private:
  static RequestKind kind;
  void succeeded(const Answer& answer) override;
  void failed(const Answer&) override { VCardError(asked_); }
  FriendVCardEventArgs asked_;
  std::optional<VCardInfoStrt> vcard_;  // the one to set
};

// The player's friends, who come in one or more pages.
class FriendsInfoTask : public PushTask {
 public:
  Event<const std::vector<FriendInfo>&, bool> FriendsList;  // a page, whether it is the last one
  explicit FriendsInfoTask(Task& parent) : PushTask(parent, "zelvo:game:contacts") {}

 private:
  void received(const Push& push) override;
};

class MessageOutTask : public MessageTask {
 public:
  using MessageTask::MessageTask;
  XmppReturnStatus Send(const Jid& jid, Text text, Text tableId);

  // --- Not reached by any flow

  XmppReturnStatus SendGroup(const Jid& jid, Text text);
  XmppReturnStatus SendBot(const Jid& jid, Text text);

 private:
  XmppReturnStatus sendToRoom(const Jid& jid, Text text, XmlElement mark);
};

// Every message with a text for people.
class MessagePushTask : public XmppTask {
 public:
  Event<const MessageEventArgs&> Message;
  Event<const NormalMessageEventArgs&> NormalMessage;
  explicit MessagePushTask(Task& parent) : XmppTask(parent, HL_TYPE) {}
  bool HandleStanza(const XmlElement& stanza) override;

 private:
  int ProcessStart() override;
  void tell(const XmlElement& message);
};

// The service wants a text posted on the player's social wall.
class FacebookPostListenerTask : public PushTask {
 public:
  Event<Text> OnFbPostRequest;
  explicit FacebookPostListenerTask(Task& parent) : PushTask(parent, "game:iq:fbpost", NOTICE) {}

 private:
  void received(const Push& push) override {
    if (push.query.has("post")) OnFbPostRequest(push.query.text("post"));
  }
};

}  // namespace carrom
